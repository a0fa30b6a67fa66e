// Convolution with kernels of any size.

#include <new>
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

// Sums in floating point, which is vector code on every processor. Whole numbers stay exact in it: see
// where Real is chosen.
template <class Real, class Sample, class Coefficient, class Finish>
bool ConvolveAs(const Sample* src, Sample* dst, int width, int height, const Kernel<Coefficient>& kernel,
                int srcStride, int dstStride, Finish finish) {
    const int columns = width - kernel.width + 1;
    std::vector<Real> rows;  // the source rows of a window, in turn
    std::vector<Real> sums;
    try {
        rows.resize(static_cast<std::size_t>(width) * kernel.height);
        sums.resize(columns);
    } catch (const std::bad_alloc&) {
        return false;
    }
    const auto rowOf = [&](int y) {
        return rows.data() + static_cast<std::size_t>(width) * (y % kernel.height);
    };
    const auto load = [&](int y) {
        const Sample* s = RowAt(src, y, srcStride);
        Real* row = rowOf(y);
        for (int x = 0; x < width; ++x) row[x] = static_cast<Real>(s[x]);
    };
    for (int y = 0; y < kernel.height - 1; ++y) load(y);
    for (int y = 0; y + kernel.height <= height; ++y) {
        load(y + kernel.height - 1);
        std::fill(sums.begin(), sums.end(), Real{0});
        const Coefficient* coefficient = kernel.coefficients;
        for (int i = kernel.height - 1; i >= 0; --i) {
            for (int j = kernel.width - 1; j >= 0; --j) {
                const Real c = static_cast<Real>(*coefficient++);
                const Real* row = rowOf(y + i) + j;
                Real* sum = sums.data();
#pragma GCC ivdep
                for (int x = 0; x < columns; ++x) sum[x] += c * row[x];
            }
        }
        Sample* d = RowAt(dst, y + kernel.top, dstStride) + kernel.left;
        const Real* sum = sums.data();
#pragma GCC ivdep
        for (int x = 0; x < columns; ++x) d[x] = finish(sum[x]);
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
        return ConvolveAs<float>(src, dst, width, height, kernel, srcStride, dstStride,
                                 DivideBy<float, Sample>(divisor));
    }
    return ConvolveAs<double>(src, dst, width, height, kernel, srcStride, dstStride,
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
    return ConvolveAs<float>(src, dst, width, height,
                             Kernel<float>(kernel, kernelWidth, kernelHeight, anchorX, anchorY), srcStride,
                             dstStride, [](float sum) { return sum; });
}
