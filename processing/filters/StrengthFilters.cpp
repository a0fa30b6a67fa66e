#include "processing/filters/StrengthFilters.h"

#include <algorithm>
#include <array>
#include <cstdint>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/Truncate.h"

namespace {

constexpr int kSide = 3;

// Weights for the samples of a square, row by row from its top left.
struct SquareKernel {
    int weights[kSide][kSide];
    int divisor;
    int anchor;  // the row and the column of the square where the result stands
};

constexpr SquareKernel kSharpen{{{0, -1, 0}, {-1, 5, -1}, {0, -1, 0}}, 1, 1};
constexpr SquareKernel kSoften{{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}}, 9, 1};
constexpr SquareKernel kEmboss{{{3, 2, 0}, {1, 1, -1}, {0, -2, -3}}, 1, 0};

// Mixes the filtered samples with those of the source, of which alpha / 256 stay.
template <class Sample>
WIDE_VECTORS void FilterRow(std::array<const Sample*, kSide> rows, SquareKernel kernel, int count, int white,
                            int alpha, Sample* result) {
    const auto& w = kernel.weights;
    const Sample* source = rows[kernel.anchor] + kernel.anchor;
    const auto divisor = static_cast<float>(kernel.divisor);
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        int sum = 0;
        for (int i = 0; i < kSide; ++i) {
            for (int j = 0; j < kSide; ++j) sum += w[i][j] * rows[i][x + j];
        }
        // Exact, since sums of so few samples fit a float.
        const int filtered = std::clamp(static_cast<int>(static_cast<float>(sum) / divisor), 0, white);
        result[x] = static_cast<Sample>(filtered + (((source[x] - filtered) * alpha + 128) >> 8));
    }
}

// The frame that no square reaches is copied.
template <class Sample>
bool FilterPlane(const BDBuffer2D& source, const BDBuffer2D& destination, const SquareKernel& kernel,
                 int alpha) {
    if (!source.CopyTo(destination)) return false;
    const int count = source.width - kSide + 1;
    const int rows = source.height - kSide + 1;
    if (count <= 0 || rows <= 0) return true;
    return ForRowBands(rows, [&](int first, int last) {
        for (int y = first; y < last; ++y) {
            FilterRow<Sample>({source.GetRowAs<Sample>(0, y), source.GetRowAs<Sample>(0, y + 1),
                               source.GetRowAs<Sample>(0, y + 2)},
                              kernel, count, source.GetMaxValue(), alpha,
                              destination.GetRowAs<Sample>(0, y + kernel.anchor) + kernel.anchor);
        }
    });
}

// With the full strength, 1, nothing of the source stays.
bool FilterWithStrength(const BDBuffer2D& source, const BDBuffer2D& destination, const SquareKernel& kernel,
                        double strength) {
    const auto rest = static_cast<float>((1 - strength) * 255);
    const int alpha = std::clamp(Truncate(rest + 0.5), 0, 255);
    return WithSampleType(source, [&](auto sample) {
        return FilterPlane<decltype(sample)>(source, destination, kernel, alpha);
    });
}

}  // namespace

bool Algorithm_SoftenSharpenFilter::ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                                                 int strength) {
    if (strength == 0) return source.CopyTo(destination);
    return strength > 0 ? FilterWithStrength(source, destination, kSharpen, strength / 127.0)
                        : FilterWithStrength(source, destination, kSoften, strength / -128.0);
}

bool Algorithm_EmbossColorFilter::ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                                               int strength) {
    if (strength <= 0) return strength == 0 && source.CopyTo(destination);
    return FilterWithStrength(source, destination, kEmboss, strength / 10.0);
}
