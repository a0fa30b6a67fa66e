#include "processing/filters/CephCorrection.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/Distortion.h"
#include "processing/filters/ForEachPlane.h"

namespace {

// The range of the samples on the border of the square around each sample of a row.
template <class Sample>
class BorderRanges {
  public:
    explicit BorderRanges(int width) : m_low(width), m_high(width) {}

    void Find(const BDBuffer2D& source, int row, int radius) {
        std::copy_n(source.GetRowAs<Sample>(0, row - radius), source.width, m_low.begin());
        m_high = m_low;
        for (int x = -radius; x <= radius; ++x) {
            Add(source, row - radius, x, radius);
            Add(source, row + radius, x, radius);
        }
        for (int y = 1 - radius; y < radius; ++y) {
            Add(source, row + y, -radius, radius);
            Add(source, row + y, radius, radius);
        }
    }

    // Limits each sample of a row to the range of the square whose middle lies the given number of columns
    // further to the right.
    WIDE_VECTORS void Limit(Sample* samples, int columns, int radius) const {
        const int width = static_cast<int>(m_low.size());
        const Sample* low = m_low.data();
        const Sample* high = m_high.data();
#pragma GCC ivdep
        for (int x = radius - columns; x < width - radius - columns; ++x) {
            samples[x] = std::min(std::max(samples[x], low[x + columns]), high[x + columns]);
        }
    }

  private:
    WIDE_VECTORS void Add(const BDBuffer2D& source, int row, int columns, int radius) {
        const Sample* samples = source.GetRowAs<Sample>(0, row);
        Sample* low = m_low.data();
        Sample* high = m_high.data();
#pragma GCC ivdep
        for (int x = radius; x < source.width - radius; ++x) {
            low[x] = std::min(low[x], samples[x + columns]);
            high[x] = std::max(high[x], samples[x + columns]);
        }
    }

    std::vector<Sample> m_low;
    std::vector<Sample> m_high;
};

// The squares take their turn row by row, and in a row from left to right.
template <class Sample>
bool LimitToBorders(const BDBuffer2D& source, const BDBuffer2D& destination, int radius) {
    const int reach = radius - 1;  // of the inside of a square
    return ForRowBands(source.height, [&](int first, int last) {
        std::vector<BorderRanges<Sample>> ranges(2 * reach + 1, BorderRanges<Sample>(source.width));
        int next = std::max(first - reach, radius);
        for (int y = first; y < last; ++y) {
            const int end = std::min(y + reach + 1, source.height - radius);
            for (; next < end; ++next) ranges[next % ranges.size()].Find(source, next, radius);
            Sample* samples = destination.GetRowAs<Sample>(0, y);
            for (int middle = std::max(y - reach, radius); middle < end; ++middle) {
                for (int x = -reach; x <= reach; ++x) {
                    ranges[middle % ranges.size()].Limit(samples, x, radius);
                }
            }
        }
    });
}

// How far each sample of a row lies below white, if the light had been even. At the corners of a large image
// a third of it is left.
template <class Sample>
WIDE_VECTORS void FindDarkness(const BDBuffer2D& image, int row, double* darkness) {
    const Sample* samples = image.GetRowAs<Sample>(0, row);
    const int maxValue = image.GetMaxValue();
    const double middle = image.width * 0.5;
    const double dy = row - image.height * 0.5;
    for (int x = 0; x < image.width; ++x) {
        const double dx = x - middle;
        const double distance = std::sqrt(dx * dx + dy * dy);
        const double light =
            0.99825 + distance * (-1.1091e-04 + distance * (-7.5381e-07 + distance * 3.635e-10));
        darkness[x] = std::max(maxValue - samples[x], 0) / light;
    }
}

struct DarknessRange {
    double low = 65535;
    double high = 0;
    bool hasBlack = false;

    void Add(const DarknessRange& other) {
        low = std::min(low, other.low);
        high = std::max(high, other.high);
        hasBlack |= other.hasBlack;
    }
};

// Black does not count.
template <class Sample>
WIDE_VECTORS DarknessRange FindDarknessRange(const Sample* samples, const double* darkness, int count) {
    DarknessRange range;
    int blackCount = 0;
    for (int x = 0; x < count; ++x) {
        const bool isBlack = samples[x] == 0;
        blackCount += isBlack;
        range.low = Kernels::Smaller()(isBlack ? range.low : darkness[x], range.low);
        range.high = Kernels::Larger()(isBlack ? range.high : darkness[x], range.high);
    }
    range.hasBlack = blackCount > 0;
    return range;
}

template <class Sample>
WIDE_VECTORS void StretchDarkness(const double* darkness, double low, double scale, int maxValue, int count,
                                  Sample* samples) {
    for (int x = 0; x < count; ++x) {
        const double dark = samples[x] == 0 ? 0 : scale * (darkness[x] - low);
        const int light = maxValue - static_cast<int>(dark + 0.5);
        samples[x] = samples[x] == 0 ? Sample{0} : static_cast<Sample>(light);
    }
}

// In place. Black stays black, everything else is stretched to the full range.
template <class Sample>
bool CorrectLight(const BDBuffer2D& image) {
    const auto ranges = ForEachRow(image.height, [&](int y) {
        std::vector<double> darkness(image.width);
        FindDarkness<Sample>(image, y, darkness.data());
        return FindDarknessRange(image.GetRowAs<Sample>(0, y), darkness.data(), image.width);
    });
    if (ranges.empty()) return false;
    DarknessRange all;
    for (const DarknessRange& range : ranges) all.Add(range);
    if (all.high <= all.low) return true;

    const int maxValue = image.GetMaxValue();
    const double scale = (maxValue - (all.hasBlack ? 0 : 1)) / (all.high - all.low);
    return ForRowBands(image.height, [&](int first, int last) {
        std::vector<double> darkness(image.width);
        for (int y = first; y < last; ++y) {
            FindDarkness<Sample>(image, y, darkness.data());
            StretchDarkness(darkness.data(), all.low, scale, maxValue, image.width,
                            image.GetRowAs<Sample>(0, y));
        }
    });
}

}  // namespace

bool LocalMinMaxRange(const BDBuffer2D& source, const BDBuffer2D& destination, int radius) {
    if (radius <= 0 || radius >= source.width / 2 || !source.HasSameFormat(destination) ||
        !source.CopyTo(destination)) {
        return false;
    }
    return WithSampleType(
        source, [&](auto sample) { return LimitToBorders<decltype(sample)>(source, destination, radius); });
}

bool CephV1Correction(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination) {
    BDImageMemory work;
    if (!LocalMinMaxRange(source, destination, 1) || !work.Create(source) ||
        !LocalMinMaxRange(destination, work, 2)) {
        return false;
    }
    const bool isEven =
        WithSampleType(work, [&](auto sample) { return CorrectLight<decltype(sample)>(work); });
    BDBuffer2D output = destination;
    Algorithm_Distortion distortion(tools, {3.2879e-03, 0.99253, 1.27847e-03, -9.58284e-05},
                                    source.width >> 1, source.height >> 1);
    return isEven && distortion.Run(work, output);
}
