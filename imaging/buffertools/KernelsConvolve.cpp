// Convolution with kernels of any size.

#include <cmath>
#include <new>
#include <utility>
#include <vector>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

template <class Coefficient>
struct Kernel {
    const Coefficient* coefficients;
    int width, height;
    int left, top;  // place of the result in the window

    Kernel(const Coefficient* coefficients, int width, int height, int anchorX, int anchorY)
        : coefficients(coefficients),
          width(width),
          height(height),
          left(anchorX >= 0 && anchorX < width ? anchorX : width - width / 2 - 1),
          top(anchorY >= 0 && anchorY < height ? anchorY : height - height / 2 - 1) {}
};

// A coefficient with the sample of the window, from its top left, that it belongs to.
template <class Real>
struct Tap {
    Real coefficient;
    int x, y;
};

// The kernel is applied mirrored: its first coefficient belongs to the last sample.
template <class Real, class Coefficient>
std::vector<Tap<Real>> TapsOf(const Kernel<Coefficient>& kernel) {
    std::vector<Tap<Real>> taps;
    const Coefficient* coefficient = kernel.coefficients;
    for (int y = kernel.height - 1; y >= 0; --y) {
        for (int x = kernel.width - 1; x >= 0; --x, ++coefficient) {
            if (*coefficient != 0) taps.push_back({static_cast<Real>(*coefficient), x, y});
        }
    }
    return taps;
}

// Adds several products to each sum, from left to right as one by one.
template <class Real, class... Rows>
WIDE_VECTORS void AddProducts(Real* sums, int count, const Tap<Real>* taps, const Rows*... rows) {
    const auto add = [&]<std::size_t... I>(std::index_sequence<I...>) {
        const Real coefficients[] = {taps[I].coefficient...};
#pragma GCC ivdep
        for (int x = 0; x < count; ++x) sums[x] = (sums[x] + ... + (coefficients[I] * rows[x]));
    };
    add(std::index_sequence_for<Rows...>());
}

template <class Real, class Sample>
WIDE_VECTORS void LoadRow(const Sample* samples, Real* row, int count) {
    for (int x = 0; x < count; ++x) row[x] = static_cast<Real>(samples[x]);
}

template <class Real, class Sample, class Finish>
WIDE_VECTORS void StoreRow(const Real* sums, Sample* samples, int count, Finish finish) {
    for (int x = 0; x < count; ++x) samples[x] = finish(sums[x]);
}

// Sums in floating point, which every processor has vectors for. Whole numbers stay exact in it: see where
// Real is chosen.
template <class Real, class Sample, class Coefficient, class Finish>
void ConvolveAs(const Sample* src, Sample* dst, int width, int height, const Kernel<Coefficient>& kernel,
                int srcStride, int dstStride, Finish finish) {
    const int columns = width - kernel.width + 1;
    const std::vector<Tap<Real>> taps = TapsOf<Real>(kernel);
    std::vector<Real> rows(static_cast<std::size_t>(width) * kernel.height);  // of a window, in turn
    std::vector<Real> sums(columns);
    const auto rowOf = [&](int y) { return &rows[static_cast<std::size_t>(width) * (y % kernel.height)]; };
    for (int y = 0; y < kernel.height - 1; ++y) LoadRow(RowAt(src, y, srcStride), rowOf(y), width);
    for (int y = 0; y + kernel.height <= height; ++y) {
        const int last = y + kernel.height - 1;
        LoadRow(RowAt(src, last, srcStride), rowOf(last), width);
        std::fill(sums.begin(), sums.end(), Real{0});
        const auto samplesOf = [&](const Tap<Real>& tap) { return rowOf(y + tap.y) + tap.x; };
        std::size_t i = 0;
        for (; i + 4 <= taps.size(); i += 4) {
            AddProducts(sums.data(), columns, &taps[i], samplesOf(taps[i]), samplesOf(taps[i + 1]),
                        samplesOf(taps[i + 2]), samplesOf(taps[i + 3]));
        }
        for (; i < taps.size(); ++i) AddProducts(sums.data(), columns, &taps[i], samplesOf(taps[i]));
        StoreRow(sums.data(), RowAt(dst, y + kernel.top, dstStride) + kernel.left, columns, finish);
    }
}

// Convolves inside the frame and copies the frame.
template <class Real, class Sample, class Coefficient, class Finish>
bool ConvolveInFrame(const Sample* src, Sample* dst, int width, int height, const Kernel<Coefficient>& kernel,
                     int srcStride, int dstStride, Finish finish) {
    try {
        ConvolveAs<Real>(src, dst, width, height, kernel, srcStride, dstStride, finish);
    } catch (const std::bad_alloc&) {
        return false;
    }
    const Frame frame(width, height, kernel.left, kernel.width - 1 - kernel.left, kernel.top,
                      kernel.height - 1 - kernel.top);
    return CopyFrame(src, dst, width, height, frame, srcStride, dstStride);
}

bool Fits(int width, int height, int kernelWidth, int kernelHeight) {
    return kernelWidth >= 1 && kernelHeight >= 1 && width >= kernelWidth && height >= kernelHeight;
}

// The quotient, cut toward zero. Exact for whole numbers that Real holds exactly.
template <class Real, class Sample>
auto DivideBy(int divisor) {
    return [divisor = static_cast<Real>(divisor)](Real sum) {
        constexpr Real low = std::numeric_limits<Sample>::min();
        constexpr Real high = std::numeric_limits<Sample>::max();
        const Real quotient = sum / divisor;
        const Real raised = quotient > low ? quotient : low;
        return static_cast<Sample>(static_cast<int>(raised < high ? raised : high));
    };
}

template <class Sample>
bool ConvolveIntegers(const Sample* src, Sample* dst, int width, int height, const std::int32_t* coefficients,
                      int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY, int srcStride,
                      int dstStride) {
    if (!src || !dst || !coefficients || src == dst || divisor < 1) return false;
    if (!Fits(width, height, kernelWidth, kernelHeight)) {
        return CopyPlane(src, dst, width, height, srcStride, dstStride);
    }
    double largestSum = 0;
    for (std::int64_t i = 0; i < static_cast<std::int64_t>(kernelWidth) * kernelHeight; ++i) {
        largestSum +=
            std::abs(static_cast<double>(coefficients[i])) * (std::numeric_limits<Sample>::max() + 1);
    }
    const Kernel<std::int32_t> kernel(coefficients, kernelWidth, kernelHeight, anchorX, anchorY);
    if (largestSum < 1 << 24 && divisor < 1 << 24) {
        return ConvolveInFrame<float>(src, dst, width, height, kernel, srcStride, dstStride,
                                      DivideBy<float, Sample>(divisor));
    }
    return ConvolveInFrame<double>(src, dst, width, height, kernel, srcStride, dstStride,
                                   DivideBy<double, Sample>(divisor));
}

}  // namespace

bool BufferTools::Convolve8u(const U8* src, U8* dst, int width, int height, const std::int32_t* kernel,
                             int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY,
                             int srcStride, int dstStride) const {
    return ConvolveIntegers(src, dst, width, height, kernel, kernelWidth, kernelHeight, divisor, anchorX,
                            anchorY, srcStride, dstStride);
}
bool BufferTools::Convolve16u(const U16* src, U16* dst, int width, int height, const std::int32_t* kernel,
                              int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY,
                              int srcStride, int dstStride) const {
    return ConvolveIntegers(src, dst, width, height, kernel, kernelWidth, kernelHeight, divisor, anchorX,
                            anchorY, srcStride, dstStride);
}
bool BufferTools::Convolve8s(const S8* src, S8* dst, int width, int height, const std::int32_t* kernel,
                             int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY,
                             int srcStride, int dstStride) const {
    return ConvolveIntegers(src, dst, width, height, kernel, kernelWidth, kernelHeight, divisor, anchorX,
                            anchorY, srcStride, dstStride);
}
bool BufferTools::Convolve16s(const S16* src, S16* dst, int width, int height, const std::int32_t* kernel,
                              int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY,
                              int srcStride, int dstStride) const {
    return ConvolveIntegers(src, dst, width, height, kernel, kernelWidth, kernelHeight, divisor, anchorX,
                            anchorY, srcStride, dstStride);
}

bool BufferTools::Convolve32f(const float* src, float* dst, int width, int height, const float* kernel,
                              int kernelWidth, int kernelHeight, int anchorX, int anchorY, int srcStride,
                              int dstStride) const {
    if (!src || !dst || !kernel || src == dst) return false;
    if (!Fits(width, height, kernelWidth, kernelHeight)) {
        return CopyPlane(src, dst, width, height, srcStride, dstStride);
    }
    return ConvolveInFrame<float>(src, dst, width, height,
                                  Kernel<float>(kernel, kernelWidth, kernelHeight, anchorX, anchorY),
                                  srcStride, dstStride, [](float sum) { return sum; });
}
