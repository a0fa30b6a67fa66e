#include "shell/com/DibSection.h"

#include "imaging/bdcodec/BDBuffer.h"

namespace Kestrin {

bool DibSection::Create(int width, int height, int bitCount) {
    if (width == m_width && height == m_height && bitCount == m_bitCount) return !m_bits.empty();
    Free();
    constexpr int rowAlignment = 4;
    const std::size_t size = CheckedImageBytes(width, height, 1, (bitCount + 7) / 8, rowAlignment);
    if (size == 0) return false;
    m_bits.resize(size);
    m_width = width;
    m_height = height;
    m_bitCount = bitCount;
    return true;
}

}  // namespace Kestrin
