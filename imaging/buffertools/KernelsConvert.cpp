// Conversions between sample types, thresholds and look-up tables.

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

// Exact for the values that a sample type can hold.
template <class Sample, class Source>
bool Widen(const Source* src, Sample* dst, int width, int height, int srcStride, int dstStride) {
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [](Source v) { return static_cast<Sample>(v); });
}

// Unsigned and signed samples of one width differ by half the range, which is the top bit.
template <class Sample, class Source>
bool FlipTopBit(const Source* src, Sample* dst, int width, int height, int srcStride, int dstStride) {
    constexpr unsigned top = 1u << (8 * sizeof(Sample) - 1);
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [](Source v) { return static_cast<Sample>(static_cast<unsigned>(v) ^ top); });
}

template <class Sample>
bool RoundFromFloat(const float* src, Sample* dst, int width, int height, int srcStride, int dstStride) {
    constexpr float low = std::numeric_limits<Sample>::min();
    constexpr float high = std::numeric_limits<Sample>::max();
    return MapPlane(src, dst, width, height, srcStride, dstStride, [](float v) {
        const float raised = v > low ? v : low;
        const float limited = raised < high ? raised : high;
        return static_cast<Sample>(Round(limited));
    });
}

template <class Sample>
bool IsFullRange(Sample low, Sample high) {
    // For floats the lower end is the smallest normal number above 0, by which callers say "no limits".
    return low == std::numeric_limits<Sample>::min() && high == std::numeric_limits<Sample>::max();
}

template <class Sample>
bool ThresholdOutside(const Sample* src, Sample* dst, int width, int height, Sample low, Sample high,
                      Sample below, Sample above, int srcStride, int dstStride) {
    if (!src || !dst || !(high >= low) || width < 1 || height < 1) return false;
    if (IsFullRange(low, high)) return CopyPlane(src, dst, width, height, srcStride, dstStride);
    return MapPlane(src, dst, width, height, srcStride, dstStride, [=](Sample v) {
        const Sample lowered = v > high ? above : v;
        return v < low ? below : lowered;
    });
}

template <class Sample>
bool LookUp(const Sample* src, Sample* dst, const Sample* table, int tableSize, int width, int height,
            int srcStride, int dstStride) {
    constexpr int full = std::numeric_limits<Sample>::max() + 1;
    if (!table || tableSize < 1 || tableSize > full || (tableSize & (tableSize - 1)) != 0) return false;
    if (tableSize == full) {
        return MapPlane(src, dst, width, height, srcStride, dstStride,
                        [table](Sample v) { return table[v]; });
    }
    const int mask = tableSize - 1;
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [table, mask](Sample v) { return table[v & mask]; });
}

}  // namespace

bool BufferTools::Convert8u16u(const U8* src, U16* dst, int width, int height, int srcStride,
                               int dstStride) const {
    return Widen(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert16u8u(const U16* src, U8* dst, int width, int height, int srcStride,
                               int dstStride) const {
    return MapPlane(src, dst, width, height, srcStride, dstStride,
                    [](U16 v) { return static_cast<U8>(v > 255 ? 255 : v); });
}
bool BufferTools::Convert8u8s(const U8* src, S8* dst, int width, int height, int srcStride,
                              int dstStride) const {
    return FlipTopBit(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert8s8u(const S8* src, U8* dst, int width, int height, int srcStride,
                              int dstStride) const {
    return FlipTopBit(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert16u16s(const U16* src, S16* dst, int width, int height, int srcStride,
                                int dstStride) const {
    return FlipTopBit(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert16s16u(const S16* src, U16* dst, int width, int height, int srcStride,
                                int dstStride) const {
    return FlipTopBit(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert8u32f(const U8* src, float* dst, int width, int height, int srcStride,
                               int dstStride) const {
    return Widen(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert16u32f(const U16* src, float* dst, int width, int height, int srcStride,
                                int dstStride) const {
    return Widen(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert16s32f(const S16* src, float* dst, int width, int height, int srcStride,
                                int dstStride) const {
    return Widen(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert32f8u(const float* src, U8* dst, int width, int height, int srcStride,
                               int dstStride) const {
    return RoundFromFloat(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert32f16u(const float* src, U16* dst, int width, int height, int srcStride,
                                int dstStride) const {
    return RoundFromFloat(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Convert32f16s(const float* src, S16* dst, int width, int height, int srcStride,
                                int dstStride) const {
    return RoundFromFloat(src, dst, width, height, srcStride, dstStride);
}

bool BufferTools::ThresholdOutside8u(const U8* src, U8* dst, int width, int height, U8 low, U8 high, U8 below,
                                     U8 above, int srcStride, int dstStride) const {
    return ThresholdOutside(src, dst, width, height, low, high, below, above, srcStride, dstStride);
}
bool BufferTools::ThresholdOutside16u(const U16* src, U16* dst, int width, int height, U16 low, U16 high,
                                      U16 below, U16 above, int srcStride, int dstStride) const {
    return ThresholdOutside(src, dst, width, height, low, high, below, above, srcStride, dstStride);
}
bool BufferTools::ThresholdOutside32f(const float* src, float* dst, int width, int height, float low,
                                      float high, float below, float above, int srcStride,
                                      int dstStride) const {
    return ThresholdOutside(src, dst, width, height, low, high, below, above, srcStride, dstStride);
}
bool BufferTools::ThresholdOutsideInPlace8u(U8* plane, int width, int height, U8 low, U8 high, U8 below,
                                            U8 above, int stride) const {
    return ThresholdOutside(plane, plane, width, height, low, high, below, above, stride, stride);
}
bool BufferTools::ThresholdOutsideInPlace16u(U16* plane, int width, int height, U16 low, U16 high, U16 below,
                                             U16 above, int stride) const {
    return ThresholdOutside(plane, plane, width, height, low, high, below, above, stride, stride);
}
bool BufferTools::ThresholdOutsideInPlace32f(float* plane, int width, int height, float low, float high,
                                             float below, float above, int stride) const {
    return ThresholdOutside(plane, plane, width, height, low, high, below, above, stride, stride);
}

bool BufferTools::LUT8u(const U8* src, U8* dst, const U8* table, int tableSize, int width, int height,
                        int srcStride, int dstStride) const {
    return LookUp(src, dst, table, tableSize, width, height, srcStride, dstStride);
}
bool BufferTools::LUT16u(const U16* src, U16* dst, const U16* table, int tableSize, int width, int height,
                         int srcStride, int dstStride) const {
    return LookUp(src, dst, table, tableSize, width, height, srcStride, dstStride);
}
