// Scaling a plane, in fixed point.

#include <array>
#include <new>
#include <utility>
#include <vector>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

enum Interpolation { kCubic = 0, kLinear = 1, kNearest = 2 };

template <class Sample>
struct Scaling {
    const Sample* src;
    Sample* dst;
    int srcWidth, srcHeight, dstWidth, dstHeight, srcStride, dstStride;
    Sample low, high;

    // Beyond the edges the plane goes on as it ends.
    const Sample* SourceRow(int y) const { return RowAt(src, std::clamp(y, 0, srcHeight - 1), srcStride); }
    int SourceColumn(int x) const { return std::clamp(x, 0, srcWidth - 1); }
    Sample* ResultRow(int y) const { return RowAt(dst, y, dstStride); }
    Sample Limit(int value) const {
        return static_cast<Sample>(value < low ? low : value > high ? high : value);
    }
};

// A place on the source, in whole samples and a fraction of some bits.
struct Place {
    int whole;
    int fraction;

    Place(std::int64_t position, int bits)
        : whole(static_cast<int>(position >> bits)),
          fraction(static_cast<int>(position & ((std::int64_t{1} << bits) - 1))) {}
};

// Distance between destination samples on the source, with the first on the first and the last on the last.
std::int64_t StepFromEndToEnd(int srcSize, int dstSize, int bits) {
    return dstSize > 1 ? (static_cast<std::int64_t>(srcSize - 1) << bits) / (dstSize - 1) : 0;
}

template <class Sample>
bool ResizeNearest(const Scaling<Sample>& scaling) {
    constexpr int bits = 16;
    constexpr std::int64_t half = 1 << (bits - 1);
    if (scaling.srcWidth >= 1 << bits || scaling.srcHeight >= 1 << bits) return false;
    const std::int64_t stepX = StepFromEndToEnd(scaling.srcWidth, scaling.dstWidth, bits);
    const std::int64_t stepY = StepFromEndToEnd(scaling.srcHeight, scaling.dstHeight, bits);
    std::vector<int> columns(scaling.dstWidth);
    for (int x = 0; x < scaling.dstWidth; ++x) columns[x] = Place(half + x * stepX, bits).whole;
    for (int y = 0; y < scaling.dstHeight; ++y) {
        const Sample* s = scaling.SourceRow(Place(half + y * stepY, bits).whole);
        Sample* d = scaling.ResultRow(y);
        for (int x = 0; x < scaling.dstWidth; ++x) d[x] = scaling.Limit(s[columns[x]]);
    }
    return true;
}

constexpr int kLinearBits = 14;

// The value between two samples.
inline int Between(int a, int b, int fraction) {
    return ((b - a) * fraction + (a << kLinearBits) + (1 << (kLinearBits - 1))) >> kLinearBits;
}

template <class Sample>
WIDE_VECTORS void ScaleRowLinear(const Sample* s, const int* left, const int* right, const int* fractions,
                                 int count, int* scaled) {
    for (int x = 0; x < count; ++x) scaled[x] = Between(s[left[x]], s[right[x]], fractions[x]);
}

template <class Sample>
WIDE_VECTORS void MixRows(const int* upper, const int* lower, int fraction, const Scaling<Sample>& scaling,
                          Sample* d, int count) {
    const Scaling<Sample> limits = scaling;
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) d[x] = limits.Limit(Between(upper[x], lower[x], fraction));
}

// The last column and the last row are taken as they stand, without anything between samples.
template <class Sample>
bool ResizeLinear(const Scaling<Sample>& scaling) {
    if (scaling.srcWidth >= 1 << 18 || scaling.srcHeight >= 1 << 18) return false;
    const std::int64_t stepX = StepFromEndToEnd(scaling.srcWidth, scaling.dstWidth, kLinearBits);
    const std::int64_t stepY = StepFromEndToEnd(scaling.srcHeight, scaling.dstHeight, kLinearBits);
    const int lastColumn = scaling.dstWidth - 1;
    const int lastRow = scaling.dstHeight - 1;
    std::vector<int> left, right, fractions;
    for (int x = 0; x <= lastColumn; ++x) {
        const Place place(x * stepX, kLinearBits);
        left.push_back(place.whole);
        right.push_back(scaling.SourceColumn(place.whole + 1));
        fractions.push_back(place.fraction);
    }

    // Two source rows scaled in width; going down, the lower one often becomes the upper one.
    std::array<std::vector<int>, 2> scaled{std::vector<int>(scaling.dstWidth),
                                           std::vector<int>(scaling.dstWidth)};
    std::array<int, 2> scaledRow{-1, -1};
    const auto scaleRow = [&](int y) -> const int* {
        int* row = scaled[y & 1].data();
        if (std::exchange(scaledRow[y & 1], y) != y) {
            ScaleRowLinear(scaling.SourceRow(y), left.data(), right.data(), fractions.data(), lastColumn,
                           row);
        }
        return row;
    };
    for (int y = 0; y < lastRow; ++y) {
        const Place place(y * stepY, kLinearBits);
        const int* upper = scaleRow(place.whole);
        const int* lower = scaleRow(place.whole + 1);
        Sample* d = scaling.ResultRow(y);
        MixRows(upper, lower, place.fraction, scaling, d, lastColumn);
        d[lastColumn] = scaling.Limit(scaling.SourceRow(place.whole)[left[lastColumn]]);
    }
    const Sample* s = scaling.SourceRow(Place(lastRow * stepY, kLinearBits).whole);
    Sample* d = scaling.ResultRow(lastRow);
    for (int x = 0; x <= lastColumn; ++x) d[x] = scaling.Limit(s[left[x]]);
    return true;
}

constexpr int kCubicBits = 13;

std::int64_t CubicStep(int srcSize, int dstSize) {
    const std::int64_t size = static_cast<std::int64_t>(srcSize) << kCubicBits;
    return size / dstSize - size / (static_cast<std::int64_t>(dstSize) * dstSize);
}

// 1, t, t^2 and t^3 of a fraction t.
std::array<int, 4> Powers(int fraction) {
    const int square = (fraction * fraction) >> kCubicBits;
    return {1 << kCubicBits, fraction, square, (fraction * square) >> kCubicBits};
}

// Twice the weights of the four neighbours of a place between the middle ones, from its powers.
struct Weights {
    int w0, w1, w2, w3;

    Weights(int t0, int t1, int t2, int t3) : w0(2 * t2 - t1 - t3), w2(t1 + t2 - 3 * (t3 - t2)), w3(t3 - t2) {
        w1 = 2 * t0 - w0 - w2 - w3;
    }
};

// Sorts groups of four samples into four lines, the first ones of all groups in the first line.
template <class Sample>
WIDE_VECTORS void PartGroups(const Sample* groups, int count, Sample* lines) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        lines[x] = groups[4 * x];
        lines[x + count] = groups[4 * x + 1];
        lines[x + 2 * count] = groups[4 * x + 2];
        lines[x + 3 * count] = groups[4 * x + 3];
    }
}

// Each of the rows holds four lines, of the source samples at the first neighbour of every destination
// column, at the second one, and so on.
template <class Sample>
WIDE_VECTORS void MixRowsCubic(const std::array<const Sample*, 4>& rows,
                               const std::array<std::vector<int>, 4>& powersX,
                               const std::array<int, 4>& powersY, const Scaling<Sample>& scaling, Sample* d) {
    const Scaling<Sample> limits = scaling;
    const Sample *row0 = rows[0], *row1 = rows[1], *row2 = rows[2], *row3 = rows[3];
    const int *xs1 = powersX[1].data(), *xs2 = powersX[2].data(), *xs3 = powersX[3].data();
    const auto [y0, y1, y2, y3] = powersY;
    const int count = limits.dstWidth;
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        // The products of the powers are cut one by one, so the weights cannot be parted into one for the
        // row and one for the column.
        const auto cross = [](int a, int b) { return (a * b) >> kCubicBits; };
        const int x1 = xs1[x], x2 = xs2[x], x3 = xs3[x];
        const Weights v0(y0, y1, y2, y3);
        const Weights v1(x1, cross(x1, y1), cross(x1, y2), cross(x1, y3));
        const Weights v2(x2, cross(x2, y1), cross(x2, y2), cross(x2, y3));
        const Weights v3(x3, cross(x3, y1), cross(x3, y2), cross(x3, y3));
        const auto sumOfRow = [=](const Weights& w, const Sample* samples) {
            return samples[x] * (w.w0 >> 2) + samples[x + count] * (w.w1 >> 2) +
                   samples[x + 2 * count] * (w.w2 >> 2) + samples[x + 3 * count] * (w.w3 >> 2);
        };
        const int sum = sumOfRow(Weights(v0.w0, v1.w0, v2.w0, v3.w0), row0) +
                        sumOfRow(Weights(v0.w1, v1.w1, v2.w1, v3.w1), row1) +
                        sumOfRow(Weights(v0.w2, v1.w2, v2.w2, v3.w2), row2) +
                        sumOfRow(Weights(v0.w3, v1.w3, v2.w3, v3.w3), row3);
        d[x] = limits.Limit((sum + (1 << (kCubicBits - 1))) >> kCubicBits);
    }
}

template <class Sample>
bool ResizeCubic(const Scaling<Sample>& scaling) {
    const std::int64_t stepX = CubicStep(scaling.srcWidth, scaling.dstWidth);
    const std::int64_t stepY = CubicStep(scaling.srcHeight, scaling.dstHeight);
    std::vector<int> columns;
    std::array<std::vector<int>, 4> powers;
    for (int x = 0; x < scaling.dstWidth; ++x) {
        const Place place(x * stepX, kCubicBits);
        columns.push_back(place.whole);
        for (int i = 0; i < 4; ++i) powers[i].push_back(Powers(place.fraction)[i]);
    }

    // The four source rows around a place; going down, most of them stay.
    std::array<std::vector<Sample>, 4> spread;
    std::array<int, 4> spreadRow{-9, -9, -9, -9};
    std::vector<Sample> extended(static_cast<std::size_t>(scaling.srcWidth) + 3);
    std::vector<Sample> groups(4 * columns.size());
    const auto spreadOut = [&](int y) -> const Sample* {
        std::vector<Sample>& row = spread[y & 3];
        if (std::exchange(spreadRow[y & 3], y) != y) {
            const Sample* s = scaling.SourceRow(y);
            std::copy_n(s, scaling.srcWidth, extended.begin() + 1);
            extended.front() = s[0];
            std::fill(extended.end() - 2, extended.end(), s[scaling.srcWidth - 1]);
            row.resize(groups.size());
            for (std::size_t x = 0; x < columns.size(); ++x) {
                std::memcpy(&groups[4 * x], &extended[columns[x]], 4 * sizeof(Sample));
            }
            PartGroups(groups.data(), scaling.dstWidth, row.data());
        }
        return row.data();
    };
    for (int y = 0; y < scaling.dstHeight; ++y) {
        const Place place(y * stepY, kCubicBits);
        const std::array<const Sample*, 4> rows{spreadOut(place.whole - 1), spreadOut(place.whole),
                                                spreadOut(place.whole + 1), spreadOut(place.whole + 2)};
        MixRowsCubic(rows, powers, Powers(place.fraction), scaling, scaling.ResultRow(y));
    }
    return true;
}

template <class Sample>
bool Resize(const Scaling<Sample>& scaling, int interpolation) {
    if (!scaling.src || !scaling.dst || scaling.src == scaling.dst || scaling.high < scaling.low)
        return false;
    if (scaling.srcWidth < 1 || scaling.srcHeight < 1 || scaling.dstWidth < 1 || scaling.dstHeight < 1) {
        return false;
    }
    try {
        switch (interpolation) {
            case kCubic:
                return ResizeCubic(scaling);
            case kLinear:
                return ResizeLinear(scaling);
            case kNearest:
                return ResizeNearest(scaling);
            default:
                return false;
        }
    } catch (const std::bad_alloc&) {
        return false;
    }
}

}  // namespace

bool BufferTools::Resize8u(const U8* src, U8* dst, int srcWidth, int srcHeight, int dstWidth, int dstHeight,
                           int interpolation, int srcStride, int dstStride, U8 low, U8 high) const {
    return Resize<U8>({src, dst, srcWidth, srcHeight, dstWidth, dstHeight, srcStride, dstStride, low, high},
                      interpolation);
}
bool BufferTools::Resize16u(const U16* src, U16* dst, int srcWidth, int srcHeight, int dstWidth,
                            int dstHeight, int interpolation, int srcStride, int dstStride, U16 low,
                            U16 high) const {
    return Resize<U16>({src, dst, srcWidth, srcHeight, dstWidth, dstHeight, srcStride, dstStride, low, high},
                       interpolation);
}
