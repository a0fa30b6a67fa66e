#include "datamodel/adapters/transform/Codec.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <span>
#include <vector>

#include "datamodel/adapters/transform/FrameSamples.h"
#include "datamodel/codes/TransferSyntax.h"
#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/BDRowConverters.h"
#include "imaging/bdcodec/CharlsCodec.h"
#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"
#include "imaging/bdcodec/tiff/TiffWrapper.h"

namespace BrelmontDental::DataModule::DataTransformerModule {
namespace {

// The value of a sample as the frame's attributes want it. Lossless streams may have more bits than the
// image, filled with the sign or with anything; in others a sample near the end of the range may have left
// it.
template <class Sample>
void FitSamples(std::span<Sample> samples, const FrameFormat& format, int streamBits, bool isLossless) {
    const int mask = (1 << format.bitsStored) - 1;
    const int signBit = format.isSigned ? 1 << (format.bitsStored - 1) : 0;
    if (isLossless) {
        for (Sample& sample : samples) sample = static_cast<Sample>(((sample & mask) ^ signBit) - signBit);
        return;
    }
    const int streamSign = format.isSigned ? 1 << (streamBits - 1) : 0;
    const int streamMask = (1 << streamBits) - 1;
    for (Sample& sample : samples) {
        const int value = ((sample & streamMask) ^ streamSign) - streamSign;
        sample = static_cast<Sample>(std::clamp(value, -signBit, mask - signBit));
    }
}

class FrameRowSink : public BDRowSink {
  public:
    FrameRowSink(FrameWriter& writer, bool isYbr) : m_writer(writer), m_isYbr(isYbr) {}

    bool BeginRows(const BDDecoder& decoder) override {
        const FrameFormat& format = m_writer.GetFormat();
        if (decoder.width != format.width || decoder.height != format.height ||
            decoder.components != format.samplesPerPixel || decoder.bits > 8 * format.bytesPerSample) {
            return false;
        }
        m_streamBits = decoder.bits;
        m_isLossless = decoder.IsLossless();
        m_isYbr = m_isYbr && !decoder.HasConvertedColors();
        // A lossless stream as wide as the samples has them as they were, with whatever its maker keeps above
        // the stored bits: the sign, or an overlay.
        const bool isExact = m_isLossless && decoder.bits == 8 * format.bytesPerSample;
        m_mustFit = !isExact && (decoder.bits > format.bitsStored || format.isSigned);
        m_wideSamples.resize(decoder.bits <= 8 && format.bytesPerSample == 2 ? format.GetRowSamples() : 0);
        return !m_isYbr || format.bytesPerSample == 1;
    }

    bool StoreRow(int row, std::uint8_t* samples, std::size_t) override {
        const FrameFormat& format = m_writer.GetFormat();
        if (!m_wideSamples.empty()) {
            std::copy_n(samples, m_wideSamples.size(), m_wideSamples.begin());
            samples = reinterpret_cast<std::uint8_t*>(m_wideSamples.data());
        }
        if (m_mustFit) {
            const std::size_t count = format.GetRowSamples();
            if (format.bytesPerSample == 1) {
                FitSamples(std::span(samples, count), format, m_streamBits, m_isLossless);
            } else {
                FitSamples(std::span(reinterpret_cast<std::uint16_t*>(samples), count), format, m_streamBits,
                           m_isLossless);
            }
        }
        if (m_isYbr) ConvertYbrRow(samples, format.width);
        m_writer.WriteRow(row, samples);
        return true;
    }

  private:
    FrameWriter& m_writer;
    bool m_isYbr;
    int m_streamBits = 0;
    bool m_isLossless = true;
    bool m_mustFit = false;
    std::vector<std::uint16_t> m_wideSamples;
};

bool RunDecoder(BDDecoder& decoder, const FrameDataType& frame) {
    const PointerDataType& stream = frame.GetFragment(0);
    return decoder.DecodeMemory(stream.GetBuffer(), stream.GetSize()) && !decoder.IsDamaged();
}

bool StartsWith(const FrameDataType& frame, std::span<const std::uint8_t> bytes) {
    const auto stream = frame.GetFragment(0).GetBytes();
    return stream.size() >= bytes.size() && std::equal(bytes.begin(), bytes.end(), stream.begin());
}

// Rows for an encoder: samples hold the stored bits and nothing above, unless it takes them whole.
class FrameRowSource : public BDRowSource {
  public:
    FrameRowSource(const FrameDataType& frame, const FrameFormat& format)
        : m_reader(frame, format), m_format(format) {}

    // Keeps signed samples signed instead of cutting them to the stored bits.
    bool keepSign = false;
    bool allowNegative = true;
    bool keepAllBits = false;

    bool BeginRows(const BDEncoder& encoder) override {
        return m_reader.IsValid() && encoder.GetRowBytes() == m_format.GetRowBytes();
    }

    bool ReadRow(int row, std::uint8_t* samples, std::size_t) override {
        m_reader.ReadRow(row, samples);
        if (keepAllBits) return true;
        const std::size_t count = m_format.GetRowSamples();
        return m_format.bytesPerSample == 1
                   ? CutSamples(std::span(samples, count))
                   : CutSamples(std::span(reinterpret_cast<std::uint16_t*>(samples), count));
    }

  private:
    template <class Sample>
    bool CutSamples(std::span<Sample> samples) const {
        const int mask = (1 << m_format.bitsStored) - 1;
        const int signBit = m_format.isSigned ? 1 << (m_format.bitsStored - 1) : 0;
        const int keptSign = keepSign ? signBit : 0;
        int all = 0;
        for (Sample& sample : samples) {
            all |= sample;
            sample = static_cast<Sample>(((sample & mask) ^ keptSign) - keptSign);
        }
        return allowNegative || (all & signBit) == 0;
    }

    FrameReader m_reader;
    FrameFormat m_format;
};

bool RunEncoder(BDEncoder& encoder, PointerDataType& out) {
    const auto stream = std::make_shared<std::vector<std::uint8_t>>();
    if (!encoder.EncodeToMemory(*stream)) return false;
    out.SetBuffer(std::shared_ptr<std::uint8_t[]>(stream, stream->data()), stream->size());
    return true;
}

BDBuffer2DInfo GetStreamFormat(const FrameFormat& format, int bits) {
    return {format.width, format.height, format.samplesPerPixel, bits};
}

template <class Sample>
bool ExceedBitsAs(const FrameReader& reader, const FrameFormat& format, int bits, int signBit) {
    const int mask = (1 << bits) - 1;
    std::vector<Sample> samples(format.GetRowSamples());
    int lost = 0;
    for (int row = 0; row < format.height && lost == 0; ++row) {
        reader.ReadRow(row, reinterpret_cast<std::uint8_t*>(samples.data()));
        for (const Sample sample : samples)
            lost |= static_cast<Sample>(((sample & mask) ^ signBit) - signBit) ^ sample;
    }
    return lost != 0;
}

// True when a stream of so many bits would lose something that samples have above them, such as an overlay.
bool ExceedBits(const FrameDataType& frame, const FrameFormat& format, int bits, bool isSigned) {
    const FrameReader reader(frame, format);
    const int signBit = isSigned ? 1 << (bits - 1) : 0;
    return reader.IsValid() &&
           (format.bytesPerSample == 1 ? ExceedBitsAs<std::uint8_t>(reader, format, bits, signBit)
                                       : ExceedBitsAs<std::uint16_t>(reader, format, bits, signBit));
}

// The stream's precision tells other readers how wide the samples are stored. A lossless stream is wider when
// there is anything above.
int ChooseJpegBits(const FrameDataType& frame, const FrameFormat& format, bool lossless) {
    if (format.bytesPerSample == 1) return 8;
    return format.bitsStored > 12 || (lossless && ExceedBits(frame, format, 12, false)) ? 16 : 12;
}

bool IsLossless(int transferSyntax) {
    return transferSyntax == TransferSyntax::JPEGLosslessNonHierarchical_Process14 ||
           transferSyntax == TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14;
}

}  // namespace

bool DecodeJpegFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                     FrameWriter& writer) {
    static constexpr std::uint8_t jpegLS[] = {0xFF, 0xD8, 0xFF, 0xF7};
    static constexpr std::uint8_t codestream[] = {0xFF, 0x4F, 0xFF, 0x51};
    static constexpr std::uint8_t jp2[] = {0, 0, 0, 12, 'j', 'P', ' ', ' '};
    if (StartsWith(frame, jpegLS)) return DecodeJpegLSFrame(frame, colors, writer);
    if (StartsWith(frame, codestream) || StartsWith(frame, jp2))
        return DecodeJpeg2000Frame(frame, colors, writer);
    FrameRowSink sink(writer, IsYbr(colors));
    BDDecoderJpeg decoder(&sink);
    decoder.unmarkedIsRgb = colors == PhotometricInterpretation::RGB;
    decoder.keepLosslessColors = true;
    return RunDecoder(decoder, frame);
}

bool DecodeJpegLSFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                       FrameWriter& writer) {
    FrameRowSink sink(writer, IsYbr(colors));
    BDDecoderJpegLS decoder(&sink);
    return RunDecoder(decoder, frame);
}

bool DecodeJpeg2000Frame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                         FrameWriter& writer) {
    FrameRowSink sink(writer, IsYbr(colors));
    BDDecoderJpeg2000 decoder(&sink);
    return RunDecoder(decoder, frame);
}

bool DecodeTiffFrame(const FrameDataType& frame, PhotometricInterpretation::Enum, FrameWriter& writer) {
    FrameRowSink sink(writer, false);
    BDDecoderTiff decoder(&sink);
    decoder.frameIndex = static_cast<int>(frame.GetIndex());
    return RunDecoder(decoder, frame);
}

bool EncodeJpegFrame(const FrameDataType& frame, int transferSyntax, PointerDataType& out) {
    out.Reset();
    const auto format = FrameFormat::FromDescription(frame.GetDescription());
    if (!format) return false;
    const bool lossless = IsLossless(transferSyntax);
    const int bits = ChooseJpegBits(frame, *format, lossless);
    // A baseline stream of more bits would be one that no other reader opens.
    if (transferSyntax == TransferSyntax::JPEGBaseline_Process1 && bits > 8) return false;
    FrameRowSource source(frame, *format);
    source.allowNegative = lossless;
    source.keepAllBits = lossless;
    BDEncoderJpeg encoder(GetStreamFormat(*format, bits), source);
    encoder.lossless = lossless;
    encoder.keepRowColors = true;
    return RunEncoder(encoder, out);
}

bool EncodeJpeg2000Frame(const FrameDataType& frame, int, PointerDataType& out) {
    out.Reset();
    const auto format = FrameFormat::FromDescription(frame.GetDescription());
    if (!format) return false;
    FrameRowSource source(frame, *format);
    source.keepSign = true;
    source.keepAllBits = ExceedBits(frame, *format, format->bitsStored, format->isSigned);
    BDEncoderJpeg2000 encoder(GetStreamFormat(*format, 8 * format->bytesPerSample), source);
    encoder.precision = source.keepAllBits ? 8 * format->bytesPerSample : format->bitsStored;
    encoder.isSigned = format->isSigned;
    return RunEncoder(encoder, out);
}

bool EncodeTiffFrame(const FrameDataType& frame, int, PointerDataType& out) {
    out.Reset();
    const auto format = FrameFormat::FromDescription(frame.GetDescription());
    if (!format) return false;
    FrameRowSource source(frame, *format);
    BDEncoderTiff encoder(GetStreamFormat(*format, 8 * format->bytesPerSample), source);
    return RunEncoder(encoder, out);
}

}  // namespace BrelmontDental::DataModule::DataTransformerModule
