#include "processing/filters/SensorEnhance.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/PlaneOps.h"
#include "processing/filters/BlockScaling.h"
#include "processing/filters/EightBitAdapter.h"
#include "processing/filters/PeakResidue.h"

namespace {

constexpr int kBlock = 3;
constexpr int kReach = 5 * kBlock;  // of all filters here
constexpr int kNoise = 8;           // weaker detail does not count

// Codes of BufferTools::Morphology.
enum Morphology { kMinimum = 0, kMaximum = 1, kMean = 2, kMedian = 6 };

// The means of blocks of 3 x 3 samples.
bool ReduceToThird(const BDBuffer2D& source, BDImageMemory& small) {
    return small.Create(source.width / kBlock, source.height / kBlock, 1, 8) &&
           ReduceByBlocks<std::uint8_t>(PlaneRows<std::uint8_t>(source), small, kBlock, false);
}

// Detail found in an image of a third of the size. Beyond the image there is none.
class ThirdSizeDetail {
  public:
    explicit ThirdSizeDetail(const BDBuffer2D& image)
        : m_stride(image.width / kBlock + 2),
          m_values(static_cast<std::size_t>(m_stride) * (image.height / kBlock + 1)),
          m_sums(static_cast<std::size_t>(m_stride) * kBlock) {}

    std::int16_t* GetRow(int y) { return &m_values[static_cast<std::size_t>(y) * m_stride]; }

    // Each value fills a block of the image. Gives the sums over the 3 x 3 samples around those of a row;
    // that of the first one is not complete.
    const int* SumAround(int row) {
        const std::int16_t* above = GetRow((row - 1) / kBlock);
        const std::int16_t* middle = GetRow(row / kBlock);
        const std::int16_t* below = GetRow((row + 1) / kBlock);
        int left = 0;
        int column = above[0] + middle[0] + below[0];
        for (int x = 0; x + 1 < m_stride; ++x) {
            const int right = above[x + 1] + middle[x + 1] + below[x + 1];
            int* sums = &m_sums[static_cast<std::size_t>(x) * kBlock];
            sums[0] = left + 2 * column;
            sums[1] = 3 * column;
            sums[2] = 2 * column + right;
            left = column;
            column = right;
        }
        return m_sums.data();
    }

  private:
    int m_stride;
    std::vector<std::int16_t> m_values;
    std::vector<int> m_sums;
};

// The extreme one of the eight samples around a sample.
template <class Pick>
std::uint8_t PickAround(const std::uint8_t* above, const std::uint8_t* row, const std::uint8_t* below,
                        int x) {
    constexpr Pick pick;
    const std::uint8_t left = pick(pick(above[x - 1], row[x - 1]), below[x - 1]);
    const std::uint8_t right = pick(pick(above[x + 1], row[x + 1]), below[x + 1]);
    return pick(pick(left, right), pick(above[x], below[x]));
}

// Takes samples that lie outside the range of their eight neighbours back into it.
WIDE_VECTORS void ClipRow(const std::uint8_t* above, const std::uint8_t* row, const std::uint8_t* below,
                          int width, std::uint8_t* result) {
#pragma GCC ivdep
    for (int x = 1; x < width - 1; ++x) {
        const std::uint8_t low = PickAround<Kernels::Smaller>(above, row, below, x);
        const std::uint8_t high = PickAround<Kernels::Larger>(above, row, below, x);
        result[x] = Kernels::Smaller()(Kernels::Larger()(row[x], low), high);
    }
}

void ClipSpikes(const BDBuffer2D& source, const BDBuffer2D& destination) {
    source.CopyTo(destination);
    for (int y = 1; y < source.height - 1; ++y) {
        ClipRow(source.GetRow(0, y - 1), source.GetRow(0, y), source.GetRow(0, y + 1), source.width,
                destination.GetRow(0, y));
    }
}

// How much each sample differs from those up to two samples away.
void FindDetail(const BDBuffer2D& small, int divisor, ThirdSizeDetail& detail) {
    for (int y = 2; y < small.height - 2; ++y) {
        const std::uint8_t* rows[5];
        for (int i = 0; i < 5; ++i) rows[i] = small.GetRow(0, y + i - 2);
        std::int16_t* result = detail.GetRow(y);
        for (int x = 2; x < small.width - 2; ++x) {
            const int direct = rows[1][x] + rows[2][x - 1] + rows[2][x + 1] + rows[3][x];
            const int diagonal = rows[1][x - 1] + rows[1][x + 1] + rows[3][x - 1] + rows[3][x + 1];
            const int distant = rows[0][x] + rows[2][x - 2] + rows[2][x + 2] + rows[4][x];
            const int value = (2 * (8 * rows[2][x] - direct) - diagonal - distant) / divisor;
            result[x] = static_cast<std::int16_t>(value - std::clamp(value, -kNoise, kNoise));
        }
    }
}

void SmoothDetail(const BDBuffer2D& small, ThirdSizeDetail& detail, ThirdSizeDetail& smooth) {
    for (int y = 2; y < small.height - 2; ++y) {
        const std::int16_t* above = detail.GetRow(y - 1);
        const std::int16_t* row = detail.GetRow(y);
        const std::int16_t* below = detail.GetRow(y + 1);
        std::int16_t* result = smooth.GetRow(y);
        for (int x = 2; x < small.width - 2; ++x) {
            int sum = 0;
            for (int i = x - 1; i <= x + 1; ++i) sum += above[i] + row[i] + below[i];
            result[x] = static_cast<std::int16_t>(sum / 9);
        }
    }
}

WIDE_VECTORS void AddDetail(const std::uint8_t* samples, const int* sums, int count, int strength,
                            std::uint8_t* result) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        result[x] = Kernels::Saturate<std::uint8_t>(samples[x] + sums[x] * strength / 36);
    }
}

bool AddThirdSizeDetail(const BDBuffer2D& source, const BDBuffer2D& destination, int strength, int divisor) {
    constexpr int kFrame = 2;
    BDImageMemory small;
    BDImageMemory clipped;
    if (std::min(source.width, source.height) < 3 * kBlock || !ReduceToThird(source, small) ||
        !clipped.Create(small) || !source.CopyTo(destination)) {
        return false;
    }
    ClipSpikes(small, clipped);
    ThirdSizeDetail detail(source);
    ThirdSizeDetail smooth(source);
    FindDetail(clipped, divisor, detail);
    SmoothDetail(clipped, detail, smooth);
    for (int y = kFrame; y < source.height - kFrame; ++y) {
        const int* sums = smooth.SumAround(y);
        AddDetail(source.GetRow(0, y) + kFrame, sums + kFrame, source.width - 2 * kFrame, strength,
                  destination.GetRow(0, y) + kFrame);
    }
    return true;
}

// How far each sample lies below its surroundings in an image of a third of the size.
bool FindValleys(const BufferTools* tools, const BDBuffer2D& image, ThirdSizeDetail& valleys) {
    BDImageMemory small;
    BDImageMemory once;
    BDImageMemory twice;
    if (!ReduceToThird(image, small) || !once.Create(small) || !twice.Create(small) ||
        !MorphologyPlanes(tools, small, once, kMaximum, 3) ||
        !MorphologyPlanes(tools, once, twice, kMaximum, 3)) {
        return false;
    }
    for (int y = 1; y < small.height - 1; ++y) {
        for (int x = 1; x < small.width - 1; ++x) {
            valleys.GetRow(y)[x] = static_cast<std::int16_t>(twice.GetRow(0, y)[x] - small.GetRow(0, y)[x]);
        }
    }
    return true;
}

WIDE_VECTORS void AddResidues(const std::uint8_t* samples, const std::uint8_t* peaks, const int* valleySums,
                              int count, int strength, std::uint8_t* result) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        const int valley = valleySums[x] / 9;
        result[x] =
            Kernels::Saturate<std::uint8_t>(samples[x] + peaks[x] * strength / 4 - valley * strength / 4);
    }
}

// Peaks become brighter and valleys darker.
bool EnhancePano(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                 int strength) {
    BDImageMemory smooth;
    BDImageMemory peaks;
    ThirdSizeDetail valleys(source);
    if (!smooth.Create(source) || !peaks.Create(source) || !TrimmedMean(source, smooth) ||
        !PeakResidue(tools, smooth, peaks) || !source.CopyTo(destination)) {
        return false;
    }
    if (std::min(source.width, source.height) >= 3 * kBlock && !FindValleys(tools, smooth, valleys))
        return false;
    for (int y = 1; y < source.height - 1; ++y) {
        AddResidues(source.GetRow(0, y) + 1, peaks.GetRow(0, y) + 1, valleys.SumAround(y) + 1,
                    source.width - 2, strength, destination.GetRow(0, y) + 1);
    }
    return true;
}

// Moves samples away from the brightest and from the darkest of their surroundings. Small differences count
// less.
WIDE_VECTORS void AddContrast(const std::uint8_t* samples, const std::uint8_t* smooth,
                              const std::uint8_t* bright, const std::uint8_t* dark, int count, int strength,
                              std::uint8_t* result) {
    const auto gain = [=](int difference) {
        return difference < 2 * strength ? difference * difference / 8 : difference * strength / 4;
    };
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        result[x] = Kernels::Saturate<std::uint8_t>(samples[x] - gain(bright[x] - smooth[x]) +
                                                    gain(smooth[x] - dark[x]));
    }
}

}  // namespace

bool QvtEnhanceFilter::ProcessWithStrength(const BDBuffer2D& input, BDBuffer2D& output, int strength) {
    const auto enhance = [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
        return EnhancePlane(source, destination, strength);
    };
    return ForEachPlane(input, output, [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
        return FilterAt8Bits(source, destination, kReach, enhance);
    });
}

bool Algorithm_QVT6EnhanceFilter::EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                                               int strength) const {
    return AddThirdSizeDetail(source, destination, strength, 2);
}

bool Algorithm_QVT5HREnhanceFilter::EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                                                 int strength) const {
    return strength > 0 && AddThirdSizeDetail(source, destination, strength, 1);
}

bool Algorithm_QVT5HSEnhanceFilter::EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                                                 int strength) const {
    BDImageMemory smooth;
    BDImageMemory work;
    BDImageMemory bright;
    BDImageMemory dark;
    if (strength <= 0 || !smooth.Create(source) || !work.Create(source) || !bright.Create(source) ||
        !dark.Create(source)) {
        return false;
    }
    const auto filter = [&](Morphology code, int side, const BDBuffer2D& from, const BDBuffer2D& to) {
        return MorphologyPlanes(m_tools, from, to, code, side);
    };
    if (!filter(kMedian, 3, source, work) || !filter(kMean, 5, work, smooth) ||
        !filter(kMaximum, 3, smooth, bright) || !filter(kMaximum, 3, bright, work) ||
        !filter(kMaximum, 3, work, bright) || !filter(kMinimum, 3, smooth, work) ||
        !filter(kMinimum, 3, work, dark)) {
        return false;
    }
    for (int y = 0; y < source.height; ++y) {
        AddContrast(source.GetRow(0, y), smooth.GetRow(0, y), bright.GetRow(0, y), dark.GetRow(0, y),
                    source.width, strength, destination.GetRow(0, y));
    }
    return true;
}

bool Algorithm_PanoV1EnhanceFilter::ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                                                 int strength) {
    return strength >= GetMinStrength() && strength <= GetMaxStrength() &&
           FilterAt8Bits(source, destination, kReach, [&](const BDBuffer2D& from, const BDBuffer2D& to) {
               return EnhancePano(m_tools, from, to, strength);
           });
}
