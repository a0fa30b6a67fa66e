// Scaling a plane, in fixed point.

#include <array>
#include <new>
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

    const Sample* SourceRow(int y) const { return RowAt(src, std::clamp(y, 0, srcHeight - 1), srcStride); }
    Sample* ResultRow(int y) const { return RowAt(dst, y, dstStride); }
    Sample Limit(int value) const {
        return static_cast<Sample>(value < low ? low : value > high ? high : value);
    }
};

// Distance between destination samples on the source, with the first on the first and the last on the last.
std::int64_t StepFromEndToEnd(int srcSize, int dstSize, int fractionBits) {
    return dstSize > 1 ? (static_cast<std::int64_t>(srcSize - 1) << fractionBits) / (dstSize - 1) : 0;
}

template <class Sample>
bool ResizeNearest(const Scaling<Sample>& scaling) {
    if (scaling.srcWidth >= 1 << 16 || scaling.srcHeight >= 1 << 16) return false;
    constexpr std::int64_t half = 1 << 15;
    const std::int64_t stepX = StepFromEndToEnd(scaling.srcWidth, scaling.dstWidth, 16);
    const std::int64_t stepY = StepFromEndToEnd(scaling.srcHeight, scaling.dstHeight, 16);
    std::vector<int> columns(scaling.dstWidth);
    for (int x = 0; x < scaling.dstWidth; ++x) columns[x] = static_cast<int>((half + x * stepX) >> 16);
    for (int y = 0; y < scaling.dstHeight; ++y) {
        const Sample* s = scaling.SourceRow(static_cast<int>((half + y * stepY) >> 16));
        Sample* d = scaling.ResultRow(y);
        for (int x = 0; x < scaling.dstWidth; ++x) d[x] = scaling.Limit(s[columns[x]]);
    }
    return true;
}

// The value between two samples at a fraction of 14 bits.
inline int Between(int a, int b, int fraction) { return ((b - a) * fraction + (a << 14) + (1 << 13)) >> 14; }

template <class Sample>
bool ResizeLinear(const Scaling<Sample>& scaling) {
    if (scaling.srcWidth >= 1 << 18 || scaling.srcHeight >= 1 << 18) return false;
    const std::int64_t stepX = StepFromEndToEnd(scaling.srcWidth, scaling.dstWidth, 14);
    const std::int64_t stepY = StepFromEndToEnd(scaling.srcHeight, scaling.dstHeight, 14);
    const int lastColumn = scaling.dstWidth - 1;
    const int lastRow = scaling.dstHeight - 1;
    std::vector<int> columns(scaling.dstWidth);
    std::vector<int> fractions(scaling.dstWidth);
    for (int x = 0; x <= lastColumn; ++x) {
        columns[x] = static_cast<int>((x * stepX) >> 14);
        fractions[x] = static_cast<int>((x * stepX) & 0x3FFF);
    }

    // Two source rows scaled in width; going down, the lower one often becomes the upper one.
    std::array<std::vector<int>, 2> scaled{std::vector<int>(scaling.dstWidth),
                                           std::vector<int>(scaling.dstWidth)};
    std::array<int, 2> scaledRow{-1, -1};
    const auto scaleRow = [&](int y) -> const int* {
        std::vector<int>& row = scaled[y & 1];
        if (scaledRow[y & 1] != y) {
            scaledRow[y & 1] = y;
            const Sample* s = scaling.SourceRow(y);
            for (int x = 0; x < lastColumn; ++x) {
                const int right = std::min(columns[x] + 1, scaling.srcWidth - 1);
                row[x] = Between(s[columns[x]], s[right], fractions[x]);
            }
        }
        return row.data();
    };

    for (int y = 0; y < lastRow; ++y) {
        const int top = static_cast<int>((y * stepY) >> 14);
        const int fraction = static_cast<int>((y * stepY) & 0x3FFF);
        const int* upper = scaleRow(top);
        const int* lower = scaleRow(top + 1);
        Sample* d = scaling.ResultRow(y);
        for (int x = 0; x < lastColumn; ++x) d[x] = scaling.Limit(Between(upper[x], lower[x], fraction));
        d[lastColumn] = scaling.Limit(scaling.SourceRow(top)[columns[lastColumn]]);
    }
    const Sample* s = scaling.SourceRow(static_cast<int>((lastRow * stepY) >> 14));
    Sample* d = scaling.ResultRow(lastRow);
    for (int x = 0; x <= lastColumn; ++x) d[x] = scaling.Limit(s[columns[x]]);
    return true;
}

// Twice the weights of the four neighbours as polynomials of the fraction: coefficients of 1, t, t^2, t^3.
constexpr int kCubicWeights[4][4] = {{0, -1, 2, -1}, {2, 0, -5, 3}, {0, 1, 4, -3}, {0, 0, -1, 1}};

std::int64_t CubicStep(int srcSize, int dstSize) {
    const std::int64_t size = static_cast<std::int64_t>(srcSize) << 13;
    return size / dstSize - size / (static_cast<std::int64_t>(dstSize) * dstSize);
}

// 1, t, t^2, t^3 with 13 bits after the point.
std::array<int, 4> Powers(int fraction) {
    const int square = (fraction * fraction) >> 13;
    return {1 << 13, fraction, square, (fraction * square) >> 13};
}

template <class Sample>
bool ResizeCubic(const Scaling<Sample>& scaling) {
    const std::int64_t stepX = CubicStep(scaling.srcWidth, scaling.dstWidth);
    const std::int64_t stepY = CubicStep(scaling.srcHeight, scaling.dstHeight);
    const int count = scaling.dstWidth;
    std::array<std::vector<int>, 4> columns, powers;
    for (auto& line : columns) line.resize(count);
    for (auto& line : powers) line.resize(count);
    for (int x = 0; x < count; ++x) {
        const int column = static_cast<int>((x * stepX) >> 13);
        const auto power = Powers(static_cast<int>((x * stepX) & 0x1FFF));
        for (int i = 0; i < 4; ++i) {
            columns[i][x] = std::clamp(column - 1 + i, 0, scaling.srcWidth - 1);
            powers[i][x] = power[i];
        }
    }
    for (int y = 0; y < scaling.dstHeight; ++y) {
        const int row = static_cast<int>((y * stepY) >> 13);
        const auto powerY = Powers(static_cast<int>((y * stepY) & 0x1FFF));
        const Sample* s[4];
        for (int k = 0; k < 4; ++k) s[k] = scaling.SourceRow(row - 1 + k);
        Sample* d = scaling.ResultRow(y);
        for (int x = 0; x < count; ++x) {
            // Products of the powers are cut one by one, so the weights cannot be split into a part for
            // the row and one for the column.
            int cross[4][4];
            for (int p = 0; p < 4; ++p) {
                for (int q = 0; q < 4; ++q) cross[p][q] = (powers[p][x] * powerY[q]) >> 13;
            }
            std::int64_t sum = 0;
            for (int k = 0; k < 4; ++k) {
                for (int i = 0; i < 4; ++i) {
                    int weight = 0;
                    for (int p = 0; p < 4; ++p) {
                        for (int q = 0; q < 4; ++q) {
                            weight += kCubicWeights[i][p] * kCubicWeights[k][q] * cross[p][q];
                        }
                    }
                    sum += static_cast<std::int64_t>(s[k][columns[i][x]]) * (weight >> 2);
                }
            }
            d[x] = scaling.Limit(static_cast<int>((sum + (1 << 12)) >> 13));
        }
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
