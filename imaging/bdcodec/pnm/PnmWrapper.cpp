#include "imaging/bdcodec/pnm/PnmWrapper.h"

#include <algorithm>
#include <cstring>

#include "imaging/bdcodec/pnm/PnmReader.h"

namespace {

// Files have the high byte first.
void SwapBytes(std::uint8_t* samples, std::size_t bytes) {
    for (std::size_t i = 0; i + 1 < bytes; i += 2) std::swap(samples[i], samples[i + 1]);
}

}  // namespace

bool BDEncoderPnm::BeginCompress(std::vector<std::uint8_t>& stream) {
    m_stream = &stream;
    std::string header = components == 1 ? "P5 " : "P6 ";
    for (const int number : {width, height, (1 << bits) - 1}) header += std::to_string(number) + ' ';
    stream.reserve(header.size() + GetRowBytes() * height);
    stream.assign(header.begin(), header.end());
    return true;
}

bool BDEncoderPnm::WriteRow(int, const std::uint8_t* samples, std::size_t bytes) {
    m_stream->insert(m_stream->end(), samples, samples + bytes);
    if (GetContainerBits() == 16) SwapBytes(m_stream->data() + m_stream->size() - bytes, bytes);
    return true;
}

bool BDDecoderPnm::ReadHeader(std::span<const std::uint8_t> stream) {
    PnmReader reader(stream);
    PnmHeader header;
    if (!reader.ReadHeader(header)) return false;
    m_data = reader.GetRest();
    m_isBitmap = header.kind == 1 || header.kind == 4;
    m_isRaw = header.kind >= 4;
    width = static_cast<int>(header.width);
    height = static_cast<int>(header.height);
    components = header.kind == 3 || header.kind == 6 ? 3 : 1;
    bits = m_isBitmap ? 8 : BitsForValue(header.maxValue);
    m_pageCount = 1;
    return bits >= 8;
}

bool BDDecoderPnm::StartDecompress() {
    const std::size_t rowBytes = m_isBitmap ? (static_cast<std::size_t>(width) + 7) / 8 : GetRowBytes();
    return !m_isRaw || m_data.size() / rowBytes >= static_cast<std::size_t>(height);
}

bool BDDecoderPnm::ReadRow(int row, std::uint8_t* samples, std::size_t bytes) {
    constexpr std::uint8_t black = 0, white = 255;
    if (m_isRaw && m_isBitmap) {
        const std::uint8_t* line = m_data.data() + row * ((static_cast<std::size_t>(width) + 7) / 8);
        for (int x = 0; x < width; ++x) samples[x] = (line[x / 8] >> (7 - x % 8) & 1) != 0 ? black : white;
        return true;
    }
    if (m_isRaw) {
        std::memcpy(samples, m_data.data() + row * bytes, bytes);
        if (bits > 8) SwapBytes(samples, bytes);
        return true;
    }
    PnmReader reader(m_data);
    if (m_isBitmap) {
        std::generate_n(samples, width, [&] { return reader.ReadBit() ? black : white; });
    } else if (bits <= 8) {
        std::generate_n(samples, bytes, [&] { return static_cast<std::uint8_t>(reader.ReadNumber()); });
    } else {
        auto* values = reinterpret_cast<std::uint16_t*>(samples);
        std::generate_n(values, bytes / 2, [&] { return static_cast<std::uint16_t>(reader.ReadNumber()); });
    }
    m_data = reader.GetRest();
    return true;
}
