// Turns and mirrors, and the extremes of two planes.

#include <utility>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

enum Mirroring { kLeftRight = 1, kTopBottom = 2, kBoth = 3 };

template <class Sample>
void MirrorInPlace(Sample* plane, int width, int height, int code, int stride) {
    if (code & kLeftRight) {
        for (int y = 0; y < height; ++y) {
            Sample* row = RowAt(plane, y, stride);
            std::reverse(row, row + width);
        }
    }
    if (code & kTopBottom) {
        for (int y = 0; y < height / 2; ++y) {
            Sample* row = RowAt(plane, y, stride);
            std::swap_ranges(row, row + width, RowAt(plane, height - 1 - y, stride));
        }
    }
}

template <class Sample>
bool Mirror(const Sample* src, Sample* dst, int width, int height, int code, int srcStride, int dstStride) {
    if (code == 0) return CopyPlane(src, dst, width, height, srcStride, dstStride);
    if (code < 0 || code > kBoth || !src || !dst || width < 1 || height < 1) return false;
    if (src == dst) {
        MirrorInPlace(dst, width, height, code, dstStride);
        return true;
    }
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, y, srcStride);
        Sample* d = RowAt(dst, code & kTopBottom ? height - 1 - y : y, dstStride);
        if (code & kLeftRight) {
            std::reverse_copy(s, s + width, d);
        } else {
            std::copy_n(s, width, d);
        }
    }
    return true;
}

// Calls turn(x, y, count) for short runs down the columns of the source, in squares that the processor's
// cache holds for both planes.
template <class Turn>
void WalkSquares(int width, int height, Turn turn) {
    constexpr int side = 32;
    for (int top = 0; top < height; top += side) {
        const int count = std::min(side, height - top);
        for (int left = 0; left < width; left += side) {
            for (int x = left; x < std::min(left + side, width); ++x) turn(x, top, count);
        }
    }
}

template <class Sample>
bool Rotate(const Sample* src, Sample* dst, int width, int height, int code, int srcStride, int dstStride) {
    if (code == 0) return CopyPlane(src, dst, width, height, srcStride, dstStride);
    if (code == 2) return Mirror(src, dst, width, height, kBoth, srcStride, dstStride);
    if ((code != 1 && code != 3) || !src || !dst || src == dst || width < 1 || height < 1) return false;
    WalkSquares(width, height, [&](int x, int y, int count) {
        if (code == 1) {
            Sample* d = RowAt(dst, width - 1 - x, dstStride) + y;
            for (int i = 0; i < count; ++i) d[i] = RowAt(src, y + i, srcStride)[x];
        } else {
            Sample* d = RowAt(dst, x, dstStride) + (height - y - count);
            for (int i = 0; i < count; ++i) d[i] = RowAt(src, y + count - 1 - i, srcStride)[x];
        }
    });
    return true;
}

template <class Sample>
bool LargerOfTwo(const Sample* src1, const Sample* src2, Sample* dst, int width, int height, int src1Stride,
                 int src2Stride, int dstStride) {
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](Sample a, Sample b) { return a > b ? a : b; });
}

template <class Sample>
bool SmallerOfTwo(const Sample* src1, const Sample* src2, Sample* dst, int width, int height, int src1Stride,
                  int src2Stride, int dstStride) {
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](Sample a, Sample b) { return a < b ? a : b; });
}

template <class Sample>
bool SortTwo(const Sample* src1, const Sample* src2, Sample* minimum, Sample* maximum, int width, int height,
             int src1Stride, int src2Stride, int minimumStride, int maximumStride) {
    if (!src1 || !src2 || !minimum || !maximum) return false;
    for (int y = 0; y < height; ++y) {
        const Sample* a = RowAt(src1, y, src1Stride);
        const Sample* b = RowAt(src2, y, src2Stride);
        Sample* low = RowAt(minimum, y, minimumStride);
        Sample* high = RowAt(maximum, y, maximumStride);
#pragma GCC ivdep
        for (int x = 0; x < width; ++x) {
            const Sample va = a[x];
            const Sample vb = b[x];
            low[x] = va < vb ? va : vb;
            high[x] = va < vb ? vb : va;
        }
    }
    return true;
}

}  // namespace

bool BufferTools::Max2Buffers8u(const U8* src1, const U8* src2, U8* dst, int width, int height,
                                int src1Stride, int src2Stride, int dstStride) const {
    return LargerOfTwo(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Max2Buffers16u(const U16* src1, const U16* src2, U16* dst, int width, int height,
                                 int src1Stride, int src2Stride, int dstStride) const {
    return LargerOfTwo(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Min2Buffers8u(const U8* src1, const U8* src2, U8* dst, int width, int height,
                                int src1Stride, int src2Stride, int dstStride) const {
    return SmallerOfTwo(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Min2Buffers16u(const U16* src1, const U16* src2, U16* dst, int width, int height,
                                 int src1Stride, int src2Stride, int dstStride) const {
    return SmallerOfTwo(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::MinMax2Buffers8u(const U8* src1, const U8* src2, U8* minimum, U8* maximum, int width,
                                   int height, int src1Stride, int src2Stride, int minimumStride,
                                   int maximumStride) const {
    return SortTwo(src1, src2, minimum, maximum, width, height, src1Stride, src2Stride, minimumStride,
                   maximumStride);
}
bool BufferTools::MinMax2Buffers16u(const U16* src1, const U16* src2, U16* minimum, U16* maximum, int width,
                                    int height, int src1Stride, int src2Stride, int minimumStride,
                                    int maximumStride) const {
    return SortTwo(src1, src2, minimum, maximum, width, height, src1Stride, src2Stride, minimumStride,
                   maximumStride);
}

bool BufferTools::Rotate8u(const U8* src, U8* dst, int width, int height, int code, int srcStride,
                           int dstStride) const {
    return Rotate(src, dst, width, height, code, srcStride, dstStride);
}
bool BufferTools::Rotate16u(const U16* src, U16* dst, int width, int height, int code, int srcStride,
                            int dstStride) const {
    return Rotate(src, dst, width, height, code, srcStride, dstStride);
}
bool BufferTools::Mirror8u(const U8* src, U8* dst, int width, int height, int code, int srcStride,
                           int dstStride) const {
    return Mirror(src, dst, width, height, code, srcStride, dstStride);
}
bool BufferTools::Mirror16u(const U16* src, U16* dst, int width, int height, int code, int srcStride,
                            int dstStride) const {
    return Mirror(src, dst, width, height, code, srcStride, dstStride);
}
