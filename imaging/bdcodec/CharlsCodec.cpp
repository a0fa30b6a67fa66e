#include "imaging/bdcodec/CharlsCodec.h"

#include <charls/charls.h>

#include <algorithm>
#include <cstring>

namespace {

// One row of samples from planes that lie one after another.
template <class Sample>
void InterleaveRow(const std::uint8_t* planes, std::size_t planeBytes, int components, int width,
                   std::uint8_t* samples) {
    auto* to = reinterpret_cast<Sample*>(samples);
    for (int c = 0; c < components; ++c) {
        const auto* from = reinterpret_cast<const Sample*>(planes + c * planeBytes);
        for (int x = 0; x < width; ++x) to[x * components + c] = from[x];
    }
}

}  // namespace

bool BDEncoderJpegLS::BeginCompress(std::vector<std::uint8_t>& stream) {
    m_stream = &stream;
    m_pixels.reserve(GetRowBytes() * height);
    return true;
}

bool BDEncoderJpegLS::WriteRow(int, const std::uint8_t* samples, std::size_t bytes) {
    m_pixels.insert(m_pixels.end(), samples, samples + bytes);
    return true;
}

bool BDEncoderJpegLS::FinishCompress() {
    charls::jpegls_encoder encoder;
    encoder.frame_info({static_cast<std::uint32_t>(width), static_cast<std::uint32_t>(height),
                        GetContainerBits(), components});
    encoder.interleave_mode(components == 1 ? charls::interleave_mode::none : charls::interleave_mode::line);
    // Noise and tiny images grow
    m_stream->resize(encoder.estimated_destination_size());
    encoder.destination(*m_stream);
    m_stream->resize(encoder.encode(m_pixels));
    return true;
}

void BDEncoderJpegLS::Close() { m_pixels = {}; }

BDDecoderJpegLS::BDDecoderJpegLS(BDRowSink* sink, BDCodecProgress* progress) : BDDecoder(sink, progress) {}

BDDecoderJpegLS::~BDDecoderJpegLS() = default;

bool BDDecoderJpegLS::ReadHeader(std::span<const std::uint8_t> stream) {
    // Without an end mark the library goes on for seconds after the last byte of a stream that was cut.
    static constexpr std::uint8_t endMark[] = {0xFF, 0xD9};
    constexpr std::size_t maxPadding = 16;
    const auto tail = stream.last(std::min(stream.size(), maxPadding));
    if (std::ranges::search(tail, endMark).empty()) {
        m_endedStream.assign(stream.begin(), stream.end());
        m_endedStream.insert(m_endedStream.end(), std::begin(endMark), std::end(endMark));
        stream = m_endedStream;
    }
    m_decoder = std::make_unique<charls::jpegls_decoder>(stream.data(), stream.size());
    const charls::frame_info& frame = m_decoder->frame_info();
    if (frame.width > INT32_MAX || frame.height > INT32_MAX) return false;
    width = static_cast<int>(frame.width);
    height = static_cast<int>(frame.height);
    components = frame.component_count;
    bits = frame.bits_per_sample;
    m_isLossless = m_decoder->near_lossless() == 0;
    m_pageCount = 1;
    return true;
}

bool BDDecoderJpegLS::StartDecompress() {
    const std::size_t size = GetRowBytes() * height;
    if (m_decoder->destination_size() != size || m_pixels.Allocate(size) == nullptr) return false;
    m_isPlanar = components > 1 && m_decoder->interleave_mode() == charls::interleave_mode::none;
    m_decoder->decode(m_pixels.GetData(), size);
    return true;
}

bool BDDecoderJpegLS::ReadRow(int row, std::uint8_t* samples, std::size_t bytes) {
    if (!m_isPlanar) {
        std::memcpy(samples, m_pixels.GetData() + row * bytes, bytes);
        return true;
    }
    const std::size_t planeBytes = m_pixels.GetSize() / components;
    const std::uint8_t* planes = m_pixels.GetData() + row * (bytes / components);
    if (bits <= 8) {
        InterleaveRow<std::uint8_t>(planes, planeBytes, components, width, samples);
    } else {
        InterleaveRow<std::uint16_t>(planes, planeBytes, components, width, samples);
    }
    return true;
}

void BDDecoderJpegLS::Close() {
    m_decoder.reset();
    m_endedStream = {};
    m_pixels.Free();
}
