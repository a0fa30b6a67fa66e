// Sums, differences, products and bitwise operations.

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

// Adding more than this reaches the end of the range whatever the samples are, so larger constants are cut
// to it and 32 bits suffice.
int LimitOffset(int offset) { return std::clamp(offset, -0x20000, 0x20000); }

bool IsShift(int shift) { return shift >= 0 && shift <= 31; }

template <class Sample>
bool AddConstant(const Sample* src, Sample* dst, int constant, int width, int height, int srcStride,
                 int dstStride) {
    const int k = LimitOffset(constant);
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [k](Sample v) { return Saturate<Sample>(v + k); });
}

template <class Sample>
bool AddWithOffset(const Sample* src1, const Sample* src2, Sample* dst, int offset, int width, int height,
                   int src1Stride, int src2Stride, int dstStride) {
    const int k = LimitOffset(offset);
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [k](Sample a, Sample b) { return Saturate<Sample>(a + b + k); });
}

template <class Sample>
bool SubtractWithOffset(const Sample* src1, const Sample* src2, Sample* dst, int offset, int width,
                        int height, int src1Stride, int src2Stride, int dstStride) {
    const int k = LimitOffset(offset);
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [k](Sample a, Sample b) { return Saturate<Sample>(a - b + k); });
}

template <class Sample>
bool Subtract(const Sample* src1, const Sample* src2, Sample* dst, int width, int height, int src1Stride,
              int src2Stride, int dstStride) {
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](Sample a, Sample b) { return static_cast<Sample>(a > b ? a - b : 0); });
}

template <class Sample>
bool AbsoluteDifference(const Sample* src1, const Sample* src2, Sample* dst, int width, int height,
                        int src1Stride, int src2Stride, int dstStride) {
    if (width < 1 || height < 1) return false;
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](Sample a, Sample b) { return static_cast<Sample>(a > b ? a - b : b - a); });
}

template <class Sample>
bool MultiplyConstant(const Sample* src, Sample* dst, Sample factor, int shift, int width, int height,
                      int srcStride, int dstStride) {
    if (!IsShift(shift)) return false;
    const std::uint32_t c = factor;
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [c, shift](Sample v) { return Saturate<Sample>((c * v) >> shift); });
}

template <class Sample>
bool MultiplyScaled(const Sample* src1, const Sample* src2, Sample* dst, int scale, int width, int height,
                    int src1Stride, int src2Stride, int dstStride) {
    if (!IsShift(scale)) return false;
    const std::int64_t round = scale > 0 ? (std::int64_t{1} << (scale - 1)) - 1 : 0;
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [round, scale](std::int64_t a, std::int64_t b) {
                            return Saturate<Sample>((a * b + round) >> scale);
                        });
}

}  // namespace

bool BufferTools::Add8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride,
                        int src2Stride, int dstStride) const {
    return AddWithOffset(src1, src2, dst, 0, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Add16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                         int src2Stride, int dstStride) const {
    return AddWithOffset(src1, src2, dst, 0, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Add32f(const float* src1, const float* src2, float* dst, int width, int height,
                         int src1Stride, int src2Stride, int dstStride) const {
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](float a, float b) { return a + b; });
}

bool BufferTools::AddC8u(const U8* src, U8* dst, int constant, int width, int height, int srcStride,
                         int dstStride) const {
    return AddConstant(src, dst, constant, width, height, srcStride, dstStride);
}
bool BufferTools::AddC16u(const U16* src, U16* dst, int constant, int width, int height, int srcStride,
                          int dstStride) const {
    return AddConstant(src, dst, constant, width, height, srcStride, dstStride);
}
bool BufferTools::AddC8s(const S8* src, S8* dst, int constant, int width, int height, int srcStride,
                         int dstStride) const {
    return AddConstant(src, dst, constant, width, height, srcStride, dstStride);
}
bool BufferTools::AddC16s(const S16* src, S16* dst, int constant, int width, int height, int srcStride,
                          int dstStride) const {
    return AddConstant(src, dst, constant, width, height, srcStride, dstStride);
}
bool BufferTools::AddC32f(const float* src, float* dst, float constant, int width, int height, int srcStride,
                          int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [constant](float v) { return v + constant; });
}

bool BufferTools::AddOffset8u(const U8* src1, const U8* src2, U8* dst, int offset, int width, int height,
                              int src1Stride, int src2Stride, int dstStride) const {
    return AddWithOffset(src1, src2, dst, offset, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::AddOffset16u(const U16* src1, const U16* src2, U16* dst, int offset, int width, int height,
                               int src1Stride, int src2Stride, int dstStride) const {
    return AddWithOffset(src1, src2, dst, offset, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::SubOffset8u(const U8* src1, const U8* src2, U8* dst, int offset, int width, int height,
                              int src1Stride, int src2Stride, int dstStride) const {
    return SubtractWithOffset(src1, src2, dst, offset, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::SubOffset16u(const U16* src1, const U16* src2, U16* dst, int offset, int width, int height,
                               int src1Stride, int src2Stride, int dstStride) const {
    return SubtractWithOffset(src1, src2, dst, offset, width, height, src1Stride, src2Stride, dstStride);
}

bool BufferTools::Sub8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride,
                        int src2Stride, int dstStride) const {
    return Subtract(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Sub16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                         int src2Stride, int dstStride) const {
    return Subtract(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Sub32f(const float* src1, const float* src2, float* dst, int width, int height,
                         int src1Stride, int src2Stride, int dstStride) const {
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](float a, float b) { return a - b; });
}

bool BufferTools::AbsDiff8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride,
                            int src2Stride, int dstStride) const {
    return AbsoluteDifference(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::AbsDiff16u(const U16* src1, const U16* src2, U16* dst, int width, int height,
                             int src1Stride, int src2Stride, int dstStride) const {
    return AbsoluteDifference(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride);
}

bool BufferTools::MulC8u(const U8* src, U8* dst, U8 factor, int shift, int width, int height, int srcStride,
                         int dstStride) const {
    return MultiplyConstant(src, dst, factor, shift, width, height, srcStride, dstStride);
}
bool BufferTools::MulC16u(const U16* src, U16* dst, U16 factor, int shift, int width, int height,
                          int srcStride, int dstStride) const {
    return MultiplyConstant(src, dst, factor, shift, width, height, srcStride, dstStride);
}
bool BufferTools::MulC32f(const float* src, float* dst, float factor, int width, int height, int srcStride,
                          int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride, [factor](float v) { return v * factor; });
}

bool BufferTools::MulScaled8u(const U8* src1, const U8* src2, U8* dst, int scale, int width, int height,
                              int src1Stride, int src2Stride, int dstStride) const {
    return MultiplyScaled(src1, src2, dst, scale, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::MulScaled16u(const U16* src1, const U16* src2, U16* dst, int scale, int width, int height,
                               int src1Stride, int src2Stride, int dstStride) const {
    return MultiplyScaled(src1, src2, dst, scale, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::MulScaled16s(const S16* src1, const S16* src2, S16* dst, int scale, int width, int height,
                               int src1Stride, int src2Stride, int dstStride) const {
    return MultiplyScaled(src1, src2, dst, scale, width, height, src1Stride, src2Stride, dstStride);
}
bool BufferTools::Mul32f(const float* src1, const float* src2, float* dst, int width, int height,
                         int src1Stride, int src2Stride, int dstStride) const {
    return MapTwoPlanes(src1, src2, dst, width, height, src1Stride, src2Stride, dstStride,
                        [](float a, float b) { return a * b; });
}

bool BufferTools::XorC8u(const U8* src, U8* dst, U8 constant, int width, int height, int srcStride,
                         int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride, [constant](U8 v) { return v ^ constant; });
}
bool BufferTools::XorC16u(const U16* src, U16* dst, U16 constant, int width, int height, int srcStride,
                          int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [constant](U16 v) { return v ^ constant; });
}
bool BufferTools::OrC8u(const U8* src, U8* dst, U8 constant, int width, int height, int srcStride,
                        int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride, [constant](U8 v) { return v | constant; });
}
bool BufferTools::OrC16u(const U16* src, U16* dst, U16 constant, int width, int height, int srcStride,
                         int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [constant](U16 v) { return v | constant; });
}
bool BufferTools::AndC8u(const U8* src, U8* dst, U8 constant, int width, int height, int srcStride,
                         int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride, [constant](U8 v) { return v & constant; });
}
bool BufferTools::AndC16u(const U16* src, U16* dst, U16 constant, int width, int height, int srcStride,
                          int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [constant](U16 v) { return v & constant; });
}
