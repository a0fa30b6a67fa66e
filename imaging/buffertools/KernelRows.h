#pragma once

// How the kernel sources walk over planes. Loops stay plain so that the compiler turns them into vector
// code; "ivdep" tells it what holds for every caller: a destination is the source itself or apart from it.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <limits>
#include <type_traits>

// Stands before a function with a loop over samples: the compiler makes it once for every processor and once
// for those with wider vectors, and the program takes the right one. The results are the same. It does so
// before the thread sanitizer is ready, which would crash.
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_THREAD__)
#define WIDE_VECTORS __attribute__((target_clones("avx2", "default"), flatten))
#else
#define WIDE_VECTORS
#endif

namespace Kernels {

template <class Sample>
Sample* RowAt(Sample* plane, int row, int stride) {
    using Byte = std::conditional_t<std::is_const_v<Sample>, const std::uint8_t, std::uint8_t>;
    return reinterpret_cast<Sample*>(reinterpret_cast<Byte*>(plane) +
                                     static_cast<std::ptrdiff_t>(row) * stride);
}

template <class Sample>
std::size_t RowBytes(int width) {
    return width > 0 ? static_cast<std::size_t>(width) * sizeof(Sample) : 0;
}

// Limits a value of a wider type to the range of the sample type.
template <class Sample, class Value>
Sample Saturate(Value value) {
    constexpr Value low = std::numeric_limits<Sample>::min();
    constexpr Value high = std::numeric_limits<Sample>::max();
    return static_cast<Sample>(value < low ? low : value > high ? high : value);
}

// By value: loops that use the references of std::min and std::max often do not become vector code.
struct Smaller {
    template <class Sample>
    Sample operator()(Sample a, Sample b) const {
        return a < b ? a : b;
    }
};
struct Larger {
    template <class Sample>
    Sample operator()(Sample a, Sample b) const {
        return a > b ? a : b;
    }
};

// To the nearest, to the even one of two.
inline int Round(float value) { return __builtin_irintf(value); }

// dst = operation(src)
template <class Source, class Destination, class Operation>
WIDE_VECTORS bool MapPlane(const Source* src, Destination* dst, int width, int height, int srcStride,
                           int dstStride, Operation operation) {
    if (!src || !dst) return false;
    for (int y = 0; y < height; ++y) {
        const Source* s = RowAt(src, y, srcStride);
        Destination* d = RowAt(dst, y, dstStride);
#pragma GCC ivdep
        for (int x = 0; x < width; ++x) d[x] = operation(s[x]);
    }
    return true;
}

// destination[x] = table[source[x] & mask]
template <class Source, class Destination>
void LookUpRow(const Source* source, Destination* destination, int count, const std::uint16_t* table,
               unsigned mask) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) destination[x] = static_cast<Destination>(table[source[x] & mask]);
}

// dst = operation(src1, src2)
template <class Source1, class Source2, class Destination, class Operation>
WIDE_VECTORS bool MapTwoPlanes(const Source1* src1, const Source2* src2, Destination* dst, int width,
                               int height, int src1Stride, int src2Stride, int dstStride,
                               Operation operation) {
    if (!src1 || !src2 || !dst) return false;
    for (int y = 0; y < height; ++y) {
        const Source1* s1 = RowAt(src1, y, src1Stride);
        const Source2* s2 = RowAt(src2, y, src2Stride);
        Destination* d = RowAt(dst, y, dstStride);
#pragma GCC ivdep
        for (int x = 0; x < width; ++x) d[x] = operation(s1[x], s2[x]);
    }
    return true;
}

template <class Sample>
bool FillPlane(Sample* dst, int width, int height, Sample value, int stride) {
    if (!dst) return false;
    if (width <= 0) return true;
    for (int y = 0; y < height; ++y) std::fill_n(RowAt(dst, y, stride), width, value);
    return true;
}

template <class Sample>
bool CopyPlane(const Sample* src, Sample* dst, int width, int height, int srcStride, int dstStride) {
    if (!src || !dst) return false;
    const std::size_t bytes = RowBytes<Sample>(width);
    if (src == dst || bytes == 0) return true;
    for (int y = 0; y < height; ++y) {
        std::memcpy(RowAt(dst, y, dstStride), RowAt(src, y, srcStride), bytes);
    }
    return true;
}

// A frame along the edges of a plane, each width limited to the plane.
struct Frame {
    int left, right, top, bottom;

    Frame(int width, int height, int left, int right, int top, int bottom)
        : left(std::clamp(left, 0, std::max(width, 0))),
          right(std::clamp(right, 0, std::max(width, 0))),
          top(std::clamp(top, 0, std::max(height, 0))),
          bottom(std::clamp(bottom, 0, std::max(height, 0))) {}
    bool Covers(int width, int height) const { return left >= width - right || top >= height - bottom; }
};

// Calls run(row, first column, count) for every run of samples in the frame.
template <class Run>
void WalkFrame(int width, int height, const Frame& frame, Run run) {
    for (int y = 0; y < height; ++y) {
        if (y < frame.top || y >= height - frame.bottom) {
            run(y, 0, width);
        } else {
            run(y, 0, frame.left);
            run(y, width - frame.right, frame.right);
        }
    }
}

template <class Sample>
bool CopyFrame(const Sample* src, Sample* dst, int width, int height, const Frame& frame, int srcStride,
               int dstStride) {
    if (!src || !dst) return false;
    if (src == dst) return true;
    if (frame.Covers(width, height)) return CopyPlane(src, dst, width, height, srcStride, dstStride);
    WalkFrame(width, height, frame, [&](int y, int x, int count) {
        std::copy_n(RowAt(src, y, srcStride) + x, count, RowAt(dst, y, dstStride) + x);
    });
    return true;
}

template <class Sample>
bool FillFrame(Sample* dst, int width, int height, const Frame& frame, Sample value, int stride) {
    if (!dst) return false;
    if (frame.Covers(width, height)) return FillPlane(dst, width, height, value, stride);
    WalkFrame(width, height, frame,
              [&](int y, int x, int count) { std::fill_n(RowAt(dst, y, stride) + x, count, value); });
    return true;
}

}  // namespace Kernels
