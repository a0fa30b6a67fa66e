#include "processing/filters/PeakResidue.h"

#include <algorithm>
#include <cstdint>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/PlaneOps.h"

namespace {

constexpr Kernels::Larger Larger;
constexpr Kernels::Smaller Smaller;

// The extremes are those that the samples leave behind when they come one by one: a new largest sample does
// not make the old one the second largest.
class TrimmedSum {
  public:
    TrimmedSum(std::int16_t first, std::int16_t second)
        : m_sum(first + second),
          m_largest(Larger(first, second)),
          m_secondLargest(Smaller(first, second)),
          m_smallest(m_secondLargest),
          m_secondSmallest(m_largest) {}

    void Add(std::int16_t sample) {
        m_sum += sample;
        const bool isHigh = sample > m_secondLargest;
        const std::int16_t low = sample < m_smallest ? m_secondSmallest : Smaller(m_secondSmallest, sample);
        m_secondSmallest = isHigh ? m_secondSmallest : low;
        m_smallest = isHigh ? m_smallest : Smaller(m_smallest, sample);
        m_secondLargest = sample > m_largest ? m_secondLargest : Larger(m_secondLargest, sample);
        m_largest = Larger(m_largest, sample);
    }
    int Get() const { return m_sum - m_largest - m_secondLargest - m_smallest - m_secondSmallest; }

  private:
    std::int16_t m_sum;
    std::int16_t m_largest;
    std::int16_t m_secondLargest;
    std::int16_t m_smallest;
    std::int16_t m_secondSmallest;
};

WIDE_VECTORS void TrimRow(const std::uint8_t* above, const std::uint8_t* row, const std::uint8_t* below,
                          int width, std::uint8_t* result) {
#pragma GCC ivdep
    for (int x = 1; x < width - 1; ++x) {
        TrimmedSum sum(above[x - 1], above[x]);
        sum.Add(above[x + 1]);
        sum.Add(row[x - 1]);
        sum.Add(row[x]);
        sum.Add(row[x + 1]);
        sum.Add(below[x - 1]);
        sum.Add(below[x]);
        sum.Add(below[x + 1]);
        result[x] = static_cast<std::uint8_t>(sum.Get() / 5);
    }
}

}  // namespace

bool TrimmedMean(const BDBuffer2D& source, const BDBuffer2D& destination) {
    if (!source.CopyTo(destination)) return false;
    for (int y = 1; y < source.height - 1; ++y) {
        TrimRow(source.GetRow(0, y - 1), source.GetRow(0, y), source.GetRow(0, y + 1), source.width,
                destination.GetRow(0, y));
    }
    return true;
}

bool PeakResidue(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination) {
    constexpr int kMinimum = 0;  // code of BufferTools::Morphology
    BDImageMemory eroded;
    if (!eroded.Create(source) || !MorphologyPlanes(tools, source, eroded, kMinimum, 3) ||
        !MorphologyPlanes(tools, eroded, destination, kMinimum, 3)) {
        return false;
    }
    return source.width <= 2 || source.height <= 2 ||
           tools->Sub8u(source.GetRow(0, 1) + 1, destination.GetRow(0, 1) + 1, destination.GetRow(0, 1) + 1,
                        source.width - 2, source.height - 2, source.stride, destination.stride,
                        destination.stride);
}
