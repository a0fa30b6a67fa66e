#include "imaging/bdcodec/BDCodecJpeg.h"

#include <algorithm>

#include "imaging/bdcodec/BDJpegBuild.h"

namespace {

constexpr std::uint8_t Marker = 0xFF;
constexpr std::uint8_t StartOfImage = 0xD8;

// Start of frame: C0 to CF but for the tables (C4, CC) and the reserved C8.
bool IsStartOfFrame(std::uint8_t code) {
    return code >= 0xC0 && code <= 0xCF && code != 0xC4 && code != 0xC8 && code != 0xCC;
}

// Bits of a sample according to the frame header; 0 when there is none.
int FindPrecision(std::span<const std::uint8_t> stream) {
    if (stream.size() < 2 || stream[0] != Marker || stream[1] != StartOfImage) return 0;
    std::size_t i = 2;
    while (i + 4 < stream.size()) {
        if (stream[i] != Marker || stream[i + 1] == Marker) {
            ++i;  // fill bytes, and garbage that the library would skip too
            continue;
        }
        if (IsStartOfFrame(stream[i + 1])) return stream[i + 4];
        const std::size_t length = stream[i + 2] * 256u + stream[i + 3];
        i += 2 + length;
    }
    return 0;
}

}  // namespace

BDEncoderJpeg::BDEncoderJpeg(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress)
    : BDEncoder(format, source, progress) {}

BDEncoderJpeg::~BDEncoderJpeg() = default;

int BDEncoderJpeg::GetPrecision() const {
    if (precision != 0) return precision;
    return bits <= 8 ? 8 : bits <= 12 ? 12 : 16;
}

bool BDEncoderJpeg::IsLossless() const { return lossless || GetPrecision() == 16; }

bool BDEncoderJpeg::IsValid() const {
    constexpr std::size_t maxComment = 65533;
    const int streamBits = GetPrecision();
    return BDEncoder::IsValid() && width <= 65535 && height <= 65535 && comment.size() <= maxComment &&
           (streamBits == 8 || streamBits == 12 || streamBits == 16);
}

bool BDEncoderJpeg::BeginCompress(std::vector<std::uint8_t>& stream) {
    m_compressor = IsLossless()          ? CreateLosslessJpegCompressor()
                   : GetPrecision() == 8 ? CreateJpegCompressor8()
                                         : CreateJpegCompressor12();
    const BDJpegParameters parameters{width,   height,        components, GetPrecision(),
                                      quality, keepRowColors, comment};
    return m_compressor->Begin(parameters, stream);
}

bool BDEncoderJpeg::WriteRow(int, const std::uint8_t* samples, std::size_t) {
    return m_compressor->WriteRow(samples);
}

bool BDEncoderJpeg::FinishCompress() { return m_compressor->Finish(); }

void BDEncoderJpeg::Close() { m_compressor.reset(); }

BDDecoderJpeg::BDDecoderJpeg(BDRowSink* sink, BDCodecProgress* progress) : BDDecoder(sink, progress) {}

BDDecoderJpeg::~BDDecoderJpeg() = default;

bool BDDecoderJpeg::ReadHeader(std::span<const std::uint8_t> stream) {
    switch (FindPrecision(stream)) {
        case 8:
            m_decompressor = CreateJpegDecompressor8();
            break;
        case 12:
            m_decompressor = CreateJpegDecompressor12();
            break;
        case 16:
            m_decompressor = CreateJpegDecompressor16();
            break;
        default:
            return false;
    }
    BDJpegHeader header{};
    if (!m_decompressor->ReadHeader(stream, header)) return false;
    if (header.components != 1 && header.components != 3) return false;
    width = header.width;
    height = header.height;
    components = header.components;
    bits = header.precision;
    m_pageCount = 1;
    m_comment = std::move(header.comment);
    m_isLossless = header.lossless;
    // Lossless streams are made without a change of colours, and often without a marker that says so; the
    // library would guess YCbCr.
    m_isRgb =
        header.lossless ? keepLosslessColors || !header.tellsColors : unmarkedIsRgb && !header.tellsColors;
    return true;
}

bool BDDecoderJpeg::StartDecompress() { return m_decompressor->Start(m_isRgb); }

bool BDDecoderJpeg::ReadRow(int, std::uint8_t* samples, std::size_t bytes) {
    if (!m_decompressor->ReadRow(samples, bytes)) return false;
    m_damaged = m_decompressor->IsDamaged();
    if (bits == 12) {
        auto* values = reinterpret_cast<std::uint16_t*>(samples);
        std::transform(values, values + bytes / 2, values,
                       [](std::uint16_t value) { return value & 0x0FFF; });
    }
    return true;
}

void BDDecoderJpeg::Close() { m_decompressor.reset(); }
