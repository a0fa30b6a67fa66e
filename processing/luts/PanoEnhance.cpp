#include "processing/luts/PanoEnhance.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numeric>
#include <vector>

#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/luts/HistogramWindows.h"

namespace {

// The light blur at full size, the heavy one on an image of a sixteenth of the size. Sigmas are in pixels.
constexpr int kFineSize = 3;
constexpr double kFineSigma = 0.6;
constexpr int kCoarseSize = 16;
constexpr double kCoarseSigma = 3.2;
constexpr int kReduction = 16;

// Square, row by row; the weights add up to 1.
std::vector<double> MakeGaussian(int size, double sigma) {
    constexpr double total = 1'000'000;
    const double centre = (size - 1) / 2.0;
    std::vector<double> weights;
    double sum = 0;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const double distance = (y - centre) * (y - centre) + (x - centre) * (x - centre);
            weights.push_back(std::exp(-distance / (2 * sigma * sigma)));
            sum += weights.back();
        }
    }
    double wholeSum = 0;
    for (double& weight : weights) wholeSum += weight = std::trunc(weight * total / sum);
    for (double& weight : weights) weight /= wholeSum;
    return weights;
}

// Where a sample of a resized image lies between two samples of the other one, along one direction.
struct Position {
    int before;
    int after;
    double share;  // of the one after
};

std::vector<Position> MakePositions(int sourceLength, int length) {
    const double step = static_cast<double>(sourceLength) / length;
    const double start = length < sourceLength ? step / 2 : -0.5;
    std::vector<Position> positions;
    for (int i = 0; i < length; ++i) {
        const double place = std::clamp(step * i + start, 0.0, sourceLength - 1.0);
        const int before = static_cast<int>(place);
        positions.push_back({before, std::min(before + 1, sourceLength - 1), place - before});
    }
    return positions;
}

// A small grey image.
struct Plane {
    int width;
    int height;
    std::vector<int> samples;

    const int* GetRow(int y) const { return samples.data() + static_cast<std::size_t>(y) * width; }
};

// The sample at a position of a row.
template <class Sample>
double Interpolate(const Sample* row, const Position& x) {
    return row[x.before] * (1 - x.share) + row[x.after] * x.share;
}

template <class Sample>
Plane Reduce(const BDBuffer2D& source) {
    Plane reduced{std::max(source.width / kReduction, 1), std::max(source.height / kReduction, 1), {}};
    const std::vector<Position> columns = MakePositions(source.width, reduced.width);
    for (const Position& row : MakePositions(source.height, reduced.height)) {
        const Sample* above = source.GetRowAs<Sample>(0, row.before);
        const Sample* below = source.GetRowAs<Sample>(0, row.after);
        for (const Position& column : columns) {
            reduced.samples.push_back(static_cast<int>(Interpolate(above, column) * (1 - row.share) +
                                                       Interpolate(below, column) * row.share));
        }
    }
    return reduced;
}

template <class Value, class Sample>
WIDE_VECTORS void AddWeighted(const Sample* samples, Value weight, int count, Value* sums) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) sums[x] += weight * static_cast<Value>(samples[x]);
}

// Beyond the edges the image goes on with its mean. Without samples when there was no memory.
Plane BlurCoarsely(const Plane& source) {
    const std::vector<double> weights = MakeGaussian(kCoarseSize, kCoarseSigma);
    const double mean = std::accumulate(source.samples.begin(), source.samples.end(), 0.0) /
                        static_cast<double>(source.samples.size());

    const std::size_t paddedWidth = static_cast<std::size_t>(source.width) + kCoarseSize;
    std::vector<double> padded(paddedWidth * (source.height + kCoarseSize), mean);
    for (int y = 0; y < source.height; ++y) {
        std::copy_n(source.GetRow(y), source.width,
                    &padded[(y + kCoarseSize / 2) * paddedWidth + kCoarseSize / 2]);
    }

    Plane blurred{source.width, source.height, std::vector<int>(source.samples.size())};
    const bool done = ForRows(source.height, [&](int y) {
        std::vector<double> sums(static_cast<std::size_t>(source.width), 0);
        for (std::size_t i = 0; i < weights.size(); ++i) {
            const double* from = &padded[(y + i / kCoarseSize) * paddedWidth + i % kCoarseSize];
            AddWeighted(from, weights[i], source.width, sums.data());
        }
        std::copy(sums.begin(), sums.end(), blurred.samples.begin() + std::ptrdiff_t{y} * source.width);
    });
    if (!done) blurred.samples.clear();
    return blurred;
}

// One row of the light blur. Beyond the edges there is nothing, so the outermost pixels come out darker.
template <class Sample>
void BlurRowFinely(const BDBuffer2D& source, int row, const std::vector<double>& weights,
                   std::vector<float>& sums) {
    constexpr int reach = kFineSize / 2;
    std::fill(sums.begin(), sums.end(), 0.0f);
    for (int y = std::max(row - reach, 0); y <= std::min(row + reach, source.height - 1); ++y) {
        const Sample* from = source.GetRowAs<Sample>(0, y);
        for (int offset = -reach; offset <= reach; ++offset) {
            const int index = (y - row + reach) * kFineSize + offset + reach;
            const auto weight = static_cast<float>(weights[static_cast<std::size_t>(index)]);
            const int start = std::max(0, -offset);
            AddWeighted(from + start + offset, weight, source.width - std::abs(offset), sums.data() + start);
        }
    }
}

// A row of a small image at the width of a large one.
std::vector<double> Widen(const int* row, const std::vector<Position>& columns) {
    std::vector<double> widened(columns.size());
    std::transform(columns.begin(), columns.end(), widened.begin(),
                   [row](const Position& column) { return Interpolate(row, column); });
    return widened;
}

// Where both blurs agree the detail is mid-grey.
template <class Sample>
WIDE_VECTORS void AddDetailToRow(const Sample* from, const float* fine, const double* above,
                                 const double* below, double share, int maximum, int count, Sample* to) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        const int blurred = static_cast<int>(above[x] * (1 - share) + below[x] * share);
        const int detail = (static_cast<int>(fine[x]) - blurred + maximum) / 2;
        to[x] = static_cast<Sample>((detail + from[x] + 1) / 2);
    }
}

template <class Sample>
bool AddDetail(const BDBuffer2D& source, const BDBuffer2D& destination) {
    const Plane coarse = BlurCoarsely(Reduce<Sample>(source));
    if (coarse.samples.empty()) return false;
    const std::vector<Position> columns = MakePositions(coarse.width, source.width);
    const std::vector<Position> rows = MakePositions(coarse.height, source.height);
    const std::vector<double> weights = MakeGaussian(kFineSize, kFineSigma);
    const int maximum = source.GetMaxValue();
    return ForRowBands(source.height, [&](int first, int last) {
        std::vector<float> fine(columns.size());
        std::vector<double> above;
        std::vector<double> below;
        int widenedRow = -1;
        for (int y = first; y < last; ++y) {
            const Position& row = rows[static_cast<std::size_t>(y)];
            if (row.before != widenedRow) {
                widenedRow = row.before;
                above = Widen(coarse.GetRow(row.before), columns);
                below = Widen(coarse.GetRow(row.after), columns);
            }
            BlurRowFinely<Sample>(source, y, weights, fine);
            AddDetailToRow(source.GetRowAs<Sample>(0, y), fine.data(), above.data(), below.data(), row.share,
                           maximum, source.width, destination.GetRowAs<Sample>(0, y));
        }
    });
}

}  // namespace

bool EnhancePanoImage(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      const ImageMargins& margins) {
    if (!source.IsValid() || !destination.IsValid() || !source.HasSameFormat(destination)) return false;
    const bool added =
        WithSampleType(source, [&](auto sample) { return AddDetail<decltype(sample)>(source, destination); });
    return added && ApplyAutoWindow(tools, destination, destination, margins, 0.01f, 0.99f, 0);
}
