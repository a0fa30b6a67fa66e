#include "imaging/bdcodec/BDCodec.h"

#include <algorithm>
#include <cstring>
#include <exception>

#include "imaging/bdcodec/BDCodecUtils.h"
#include "platform/FileIo.h"

namespace {

bool ReportProgress(BDCodecProgress* progress, int percent) {
    return progress == nullptr || progress->OnProgress(std::clamp(percent, 0, 100));
}

// Tells the progress before each row whose percentage is a new one.
template <class Row>
bool RunRows(int height, BDCodecProgress* progress, Row&& row) {
    int lastPercent = 0;
    for (int i = 0; i < height; ++i) {
        const int percent = static_cast<int>(100 * (std::int64_t{i} + 1) / height);
        if (percent != lastPercent && !ReportProgress(progress, percent)) return false;
        lastPercent = percent;
        if (!row(i)) return false;
    }
    return height > 0;
}

}  // namespace

BDEncoder::BDEncoder(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress)
    : width(format.width),
      height(format.height),
      components(format.components),
      bits(format.bits),
      m_source(source),
      m_progress(progress) {}

bool BDEncoder::IsValid() const {
    return (components == 1 || components == 3) && bits >= 1 && bits <= 16 &&
           CheckedImageBytes(width, height, components, GetContainerBits() / 8) != 0;
}

std::size_t BDEncoder::GetRowBytes() const {
    const std::size_t bytesPerSample = bits - GetPrecisionShift() <= 8 ? 1 : 2;
    return static_cast<std::size_t>(width) * components * bytesPerSample;
}

bool BDEncoder::EncodeToMemory(std::vector<std::uint8_t>& stream) {
    stream.clear();
    if (!IsValid()) return false;
    bool done = false;
    ReportProgress(m_progress, 0);
    try {
        // Memory that the stream does not fill is never touched, while a growing one is copied over and over.
        stream.reserve(GetRowBytes() * height);
        done = Compress(stream);
    } catch (const std::exception&) {
        // No memory, or a library's complaint
    }
    Close();
    if (!done) stream.clear();
    ReportProgress(m_progress, 100);
    return done;
}

bool BDEncoder::Compress(std::vector<std::uint8_t>& stream) {
    if (!BeginCompress(stream) || !m_source.BeginRows(*this)) return false;
    std::vector<std::uint8_t> samples(GetRowBytes());
    const auto row = [&](int i) {
        return m_source.ReadRow(i, samples.data(), samples.size()) &&
               WriteRow(i, samples.data(), samples.size());
    };
    // The last pass is the one that people wait for.
    for (int pass = 1; pass < GetPassCount(); ++pass)
        if (!RunRows(height, nullptr, row)) return false;
    return RunRows(height, m_progress, row) && FinishCompress() && !stream.empty();
}

bool BDEncoder::EncodeToFile(const std::string& path) {
    std::vector<std::uint8_t> stream;
    return !path.empty() && EncodeToMemory(stream) &&
           Platform::WriteFileSafely(path, std::as_bytes(std::span(stream)));
}

BDDecoder::BDDecoder(BDRowSink* sink, BDCodecProgress* progress) : m_sink(sink), m_progress(progress) {}

std::size_t BDDecoder::GetRowBytes() const {
    return static_cast<std::size_t>(width) * components * (GetContainerBits() / 8);
}

bool BDDecoder::DecodeMemory(const void* data, std::size_t size, bool headerOnly) {
    width = height = components = bits = m_pageCount = 0;
    m_comment.clear();
    m_damaged = false;
    bool done = false;
    if (!headerOnly) ReportProgress(m_progress, 0);
    try {
        done = data != nullptr && Decompress({static_cast<const std::uint8_t*>(data), size}, headerOnly);
    } catch (const std::exception&) {
        // No memory, or a library's complaint
    }
    Close();
    if (headerOnly) return done;
    if (!done && m_sink != nullptr) m_sink->AbortRows();
    ReportProgress(m_progress, 100);
    return done;
}

bool BDDecoder::DecodeFile(const std::string& path, bool headerOnly) {
    BDCodecUtils::FileToMemory file;
    file.Read(path);
    return DecodeMemory(file.GetData(), file.GetSize(), headerOnly);
}

bool BDDecoder::Decompress(std::span<const std::uint8_t> stream, bool headerOnly) {
    if (!ReadHeader(stream)) return false;
    const std::size_t bytes = CheckedImageBytes(width, height, components, GetContainerBits() / 8);
    if (bytes == 0 || headerOnly) return bytes != 0;
    return m_sink != nullptr && (FillsGaps() || BDCodecUtils::CanHoldImage(stream.size(), bytes)) &&
           StartDecompress() && DecodeRows();
}

bool BDDecoder::DecodeRows() {
    if (!m_sink->BeginRows(*this)) return false;
    std::vector<std::uint8_t> samples(GetRowBytes());
    const auto row = [&](int i) {
        return ReadRow(i, samples.data(), samples.size()) &&
               m_sink->StoreRow(i, samples.data(), samples.size());
    };
    return RunRows(height, m_progress, row) && m_sink->EndRows();
}

bool BDMemoryRowSink::BeginRows(const BDDecoder& decoder) {
    pixels.resize(decoder.GetRowBytes() * decoder.height);
    return true;
}

bool BDMemoryRowSink::StoreRow(int row, std::uint8_t* samples, std::size_t bytes) {
    std::memcpy(pixels.data() + row * bytes, samples, bytes);
    return true;
}
