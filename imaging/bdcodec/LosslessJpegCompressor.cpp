// Lossless JPEG with the predictor that every DICOM reader knows, the sample to the left. The JPEG library
// could write it too, but would hold another copy of the image and take several times as long.
//
// The rows come twice: the first time they are counted, so that the code fits them.

#include <algorithm>
#include <array>
#include <bit>
#include <cstdlib>

#include "imaging/bdcodec/BDJpegBuild.h"

namespace {

constexpr int longestCode = 16;
// A difference is written as the number of its bits, in a Huffman code, and the bits themselves.
constexpr int categories = 17;
using Counts = std::array<std::uint64_t, categories + 1>;

// Differences are taken modulo 65536. Of the one with 16 bits there is nothing more to say.
int GetCategory(std::uint16_t difference) {
    return std::bit_width(static_cast<unsigned>(std::abs(static_cast<std::int16_t>(difference))));
}

class HuffmanTable {
  public:
    void Fit(Counts counts) {
        // No code may have ones only: this category, which does not occur, gets that code.
        counts[categories] = 1;
        while (!FindLengths(counts))
            for (std::uint64_t& count : counts) count = (count + 1) / 2;
        unsigned code = 0;
        m_symbols.clear();
        for (int length = 1; length <= longestCode; ++length, code <<= 1) {
            for (int i = 0; i < categories; ++i) {
                if (m_lengths[i] != length) continue;
                m_codes[i] = code++;
                m_symbols.push_back(static_cast<std::uint8_t>(i));
            }
        }
    }

    unsigned GetCode(int category) const { return m_codes[category]; }
    int GetLength(int category) const { return m_lengths[category]; }

    void AppendTo(std::vector<std::uint8_t>& segment) const {
        for (int length = 1; length <= longestCode; ++length)
            segment.push_back(static_cast<std::uint8_t>(
                std::count(m_lengths.begin(), m_lengths.begin() + categories, length)));
        segment.insert(segment.end(), m_symbols.begin(), m_symbols.end());
    }

  private:
    // False when a code would be too long.
    bool FindLengths(const Counts& counts) {
        struct Group {
            std::uint64_t count;
            unsigned members;  // one bit each
        };
        std::vector<Group> groups;
        for (unsigned i = 0; i < counts.size(); ++i)
            if (counts[i] != 0) groups.push_back({counts[i], 1u << i});
        m_lengths.fill(0);
        while (groups.size() > 1) {
            std::sort(groups.begin(), groups.end(),
                      [](const Group& a, const Group& b) { return a.count > b.count; });
            const Group last = groups.back();
            groups.pop_back();
            groups.back().count += last.count;
            groups.back().members |= last.members;
            for (unsigned i = 0; i < counts.size(); ++i) m_lengths[i] += groups.back().members >> i & 1;
        }
        const auto longest = std::max_element(m_lengths.begin(), m_lengths.end());
        std::swap(*longest, m_lengths[categories]);
        return m_lengths[categories] <= longestCode;
    }

    std::array<int, categories + 1> m_lengths{};
    std::array<unsigned, categories> m_codes{};
    std::vector<std::uint8_t> m_symbols;
};

class LosslessCompressor : public BDJpegCompressor {
  public:
    bool Begin(const BDJpegParameters& parameters, std::vector<std::uint8_t>& stream) override {
        m_parameters = parameters;
        m_stream = &stream;
        m_differences.resize(static_cast<std::size_t>(parameters.width) * parameters.components);
        // A code and its bits take four bytes at most, and a zero byte may follow each.
        m_rowBytes.resize(m_differences.size() * 8 + 8);
        StartPass();
        return true;
    }

    bool WriteRow(const std::uint8_t* samples) override {
        if (m_row == m_parameters.height) {
            m_table.Fit(m_counts);
            WriteHeaders();
            StartPass();
            m_isWriting = true;
        }
        ++m_row;
        if (m_parameters.precision <= 8)
            Predict(samples);
        else
            Predict(reinterpret_cast<const std::uint16_t*>(samples));
        if (m_isWriting)
            WriteDifferences();
        else
            for (const std::uint16_t difference : m_differences) ++m_counts[GetCategory(difference)];
        return true;
    }

    bool Finish() override {
        std::uint8_t* end = m_rowBytes.data();
        // Ones fill the last byte.
        if (m_bitCount != 0) end = PutByte(end, m_bits << (8 - m_bitCount) | 0xFF >> m_bitCount);
        m_stream->insert(m_stream->end(), m_rowBytes.data(), end);
        m_stream->insert(m_stream->end(), {0xFF, 0xD9});
        return true;
    }

  private:
    using Bytes = std::vector<std::uint8_t>;

    void StartPass() {
        m_row = 0;
        m_above.fill(static_cast<std::uint16_t>(1 << (m_parameters.precision - 1)));
    }

    template <class Sample>
    void Predict(const Sample* samples) {
        const std::size_t components = static_cast<std::size_t>(m_parameters.components);
        for (std::size_t i = 0; i < components; ++i) {
            m_differences[i] = static_cast<std::uint16_t>(samples[i] - m_above[i]);
            m_above[i] = samples[i];
        }
        for (std::size_t i = components; i < m_differences.size(); ++i)
            m_differences[i] = static_cast<std::uint16_t>(samples[i] - samples[i - components]);
    }

    void WriteDifferences() {
        std::uint8_t* end = m_rowBytes.data();
        for (const std::uint16_t difference : m_differences) {
            const int category = GetCategory(difference);
            const int extra = category == 16 ? 0 : category;
            // Negative ones are written one less, so that they begin with a zero.
            const unsigned bits = difference - (difference >> 15);
            m_bits = m_bits << m_table.GetLength(category) | m_table.GetCode(category);
            m_bits = m_bits << extra | (bits & ((1u << extra) - 1));
            m_bitCount += m_table.GetLength(category) + extra;
            for (; m_bitCount >= 8; m_bitCount -= 8) end = PutByte(end, m_bits >> (m_bitCount - 8));
        }
        m_stream->insert(m_stream->end(), m_rowBytes.data(), end);
    }

    // A zero after FF tells readers that it is no marker.
    static std::uint8_t* PutByte(std::uint8_t* place, std::uint64_t bits) {
        *place = static_cast<std::uint8_t>(bits);
        place[1] = 0;
        return place + (*place == 0xFF ? 2 : 1);
    }

    static std::uint8_t High(int number) { return static_cast<std::uint8_t>(number >> 8); }
    static std::uint8_t Low(int number) { return static_cast<std::uint8_t>(number); }

    void WriteSegment(std::uint8_t marker, const Bytes& content) {
        const int length = static_cast<int>(content.size()) + 2;
        m_stream->insert(m_stream->end(), {0xFF, marker, High(length), Low(length)});
        m_stream->insert(m_stream->end(), content.begin(), content.end());
    }

    void WriteHeaders() {
        const int width = m_parameters.width, height = m_parameters.height;
        const int components = m_parameters.components;
        m_stream->insert(m_stream->end(), {0xFF, 0xD8});
        // Tells that the colours are RGB.
        if (components == 3) WriteSegment(0xEE, {'A', 'd', 'o', 'b', 'e', 0, 100, 0, 0, 0, 0, 0});
        if (!m_parameters.comment.empty())
            WriteSegment(0xFE, Bytes(m_parameters.comment.begin(), m_parameters.comment.end()));

        Bytes table{0};
        m_table.AppendTo(table);
        WriteSegment(0xC4, table);

        Bytes frame{
            Low(m_parameters.precision), High(height), Low(height), High(width), Low(width), Low(components)};
        Bytes scan{Low(components)};
        for (int i = 0; i < components; ++i) {
            const std::uint8_t name = components == 3 ? "RGB"[i] : 1;
            frame.insert(frame.end(), {name, 0x11, 0});
            scan.insert(scan.end(), {name, 0});
        }
        constexpr std::uint8_t sampleToTheLeft = 1;
        scan.insert(scan.end(), {sampleToTheLeft, 0, 0});
        WriteSegment(0xC3, frame);
        WriteSegment(0xDA, scan);
    }

    BDJpegParameters m_parameters{};
    Bytes* m_stream = nullptr;
    int m_row = 0;
    bool m_isWriting = false;
    std::array<std::uint16_t, 3> m_above{};  // the first samples of the row above
    std::vector<std::uint16_t> m_differences;
    Counts m_counts{};
    HuffmanTable m_table;
    std::uint64_t m_bits = 0;
    int m_bitCount = 0;
    Bytes m_rowBytes;
};

}  // namespace

std::unique_ptr<BDJpegCompressor> CreateLosslessJpegCompressor() {
    return std::make_unique<LosslessCompressor>();
}
