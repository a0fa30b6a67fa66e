#pragma once

// A picture as the extension hands it to its host: rows from the bottom up, each padded to four bytes. A
// pixel of 8 bits is a grey from black to white, one of 24 bits is blue, green and red.

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace Kestrin {

class DibSection {
  public:
    // Keeps the memory, and what is in it, when nothing changes. False, and empty, for a size that is not
    // positive or too large.
    bool Create(int width, int height, int bitCount);
    void Free() { *this = {}; }

    // All 0 while it is empty.
    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }
    int GetBitCount() const { return m_bitCount; }
    int GetStride() const { return m_height == 0 ? 0 : static_cast<int>(m_bits.size() / m_height); }

    const std::vector<std::uint8_t>& GetBits() const { return m_bits; }
    // Row 0 is the one at the top.
    std::uint8_t* GetRow(int row) { return &m_bits[GetRowOffset(row)]; }
    const std::uint8_t* GetRow(int row) const { return &m_bits[GetRowOffset(row)]; }

  private:
    std::size_t GetRowOffset(int row) const {
        return static_cast<std::size_t>(m_height - 1 - row) * GetStride();
    }

    int m_width = 0;
    int m_height = 0;
    int m_bitCount = 0;
    std::vector<std::uint8_t> m_bits;
};

using BitmapHandle = std::unique_ptr<DibSection>;

}  // namespace Kestrin
