// Conversions between colour spaces.

#include <array>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

template <class Sample>
bool HasPlanes(Sample* const* planes) {
    return planes && planes[0] && planes[1] && planes[2];
}

// Converts three planes into three: convert(s0, s1, s2, d0, d1, d2) for each pixel.
template <class Sample, class Convert>
WIDE_VECTORS bool MapPixels(const Sample* const* src, Sample* const* dst, int width, int height,
                            int srcStride, int dstStride, Convert convert) {
    if (!HasPlanes(src) || !HasPlanes(dst)) return false;
    for (int y = 0; y < height; ++y) {
        const Sample* s0 = RowAt(src[0], y, srcStride);
        const Sample* s1 = RowAt(src[1], y, srcStride);
        const Sample* s2 = RowAt(src[2], y, srcStride);
        Sample* d0 = RowAt(dst[0], y, dstStride);
        Sample* d1 = RowAt(dst[1], y, dstStride);
        Sample* d2 = RowAt(dst[2], y, dstStride);
#pragma GCC ivdep
        for (int x = 0; x < width; ++x) convert(s0[x], s1[x], s2[x], d0[x], d1[x], d2[x]);
    }
    return true;
}

// What a sample adds to a result, with 20 bits after the point. Single precision belongs to the result: that
// of a grey lies so close to a whole number that the last bit of the shares decides.
int Share(int sample, float weight) { return Round(static_cast<float>(sample) * (weight * 1048576.0f)); }

std::uint8_t LimitToByte(int value) { return Saturate<std::uint8_t>(value); }

// Whole quotients through single precision, which is exact below 2^24 and can be vector code.
int Quotient(int dividend, int divisor) {
    return static_cast<int>(static_cast<float>(dividend) / static_cast<float>(divisor));
}

// One of the three colours of a hue, in HLS scaled by 255.
int ColourOfHue(int hue, int low, int high) {
    const int wrapped = hue < 0 ? hue + 255 : hue >= 255 ? hue - 255 : hue;
    const int q = 6 * wrapped;
    const int distance = q < 255 ? q : q < 765 ? 255 : q < 1020 ? 1020 - q : 0;
    return Quotient(255 * low + (high - low) * distance, 65025);
}

template <class Sample>
bool Twist(const Sample* const* src, Sample* const* dst, const std::int32_t* matrix, int shift, int width,
           int height, int srcStride, int dstStride) {
    if (!matrix || shift < 0 || shift > 31) return false;
    std::array<std::int64_t, 9> m;
    std::copy_n(matrix, 9, m.begin());
    return MapPixels(src, dst, width, height, srcStride, dstStride,
                     [m, shift](int s0, int s1, int s2, Sample& d0, Sample& d1, Sample& d2) {
                         d0 = Saturate<Sample>((s0 * m[0] + s1 * m[1] + s2 * m[2]) >> shift);
                         d1 = Saturate<Sample>((s0 * m[3] + s1 * m[4] + s2 * m[5]) >> shift);
                         d2 = Saturate<Sample>((s0 * m[6] + s1 * m[7] + s2 * m[8]) >> shift);
                     });
}

}  // namespace

bool BufferTools::RGBToYUV8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                             int dstStride) const {
    return MapPixels(src, dst, width, height, srcStride, dstStride,
                     [](int r, int g, int b, U8& y, U8& u, U8& v) {
                         const auto sum = [&](float red, float green, float blue) {
                             return (Share(r, red) + Share(g, green) + Share(b, blue)) >> 20;
                         };
                         y = LimitToByte(sum(0.299f, 0.587f, 0.114f));
                         u = LimitToByte(sum(-0.147f, -0.289f, 0.436f) + 128);
                         v = LimitToByte(sum(0.615f, -0.515f, -0.1f) + 128);
                     });
}

bool BufferTools::YUVToRGB8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                             int dstStride) const {
    return MapPixels(src, dst, width, height, srcStride, dstStride,
                     [](int y, int u, int v, U8& r, U8& g, U8& b) {
                         u -= 128;
                         v -= 128;
                         r = LimitToByte(y + (Share(v, 1.14f) >> 20));
                         g = LimitToByte(y + ((Share(u, -0.394f) + Share(v, -0.581f)) >> 20));
                         b = LimitToByte(y + (Share(u, 2.032f) >> 20));
                     });
}

bool BufferTools::RGBToGray8u(const U8* const src[3], U8* dst, int width, int height, int srcStride,
                              int dstStride) const {
    if (!HasPlanes(src) || !dst) return false;
    for (int y = 0; y < height; ++y) {
        const U8* r = RowAt(src[0], y, srcStride);
        const U8* g = RowAt(src[1], y, srcStride);
        const U8* b = RowAt(src[2], y, srcStride);
        U8* d = RowAt(dst, y, dstStride);
#pragma GCC ivdep
        for (int x = 0; x < width; ++x) {
            d[x] = static_cast<U8>((76 * r[x] + 150 * g[x] + 29 * b[x] + 128) >> 8);
        }
    }
    return true;
}

bool BufferTools::RGBToHLS8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                             int dstStride) const {
    return MapPixels(src, dst, width, height, srcStride, dstStride,
                     [](int r, int g, int b, U8& hue, U8& lightness, U8& saturation) {
                         const int high = std::max(std::max(r, g), b);
                         const int low = std::min(std::min(r, g), b);
                         const int sum = high + low;
                         // Greys have neither hue nor saturation: all that is divided is 0 for them.
                         const int difference = std::max(high - low, 1);
                         const int span = std::max(sum > 255 ? 510 - sum : sum, 1);
                         // The colours after the largest one, and how far round the circle it stands.
                         const int next = r == high ? g - b : g == high ? b - r : r - g;
                         const int turn = r == high ? (next < 0 ? 1530 : 0) : g == high ? 510 : 1020;
                         const int angle = next * 255 + turn * (high - low);
                         hue = static_cast<U8>(Quotient(angle, 6 * difference));
                         lightness = static_cast<U8>(sum >> 1);
                         saturation = static_cast<U8>(Quotient((high - low) * 255, span));
                     });
}

bool BufferTools::HLSToRGB8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                             int dstStride) const {
    return MapPixels(src, dst, width, height, srcStride, dstStride,
                     [](int hue, int lightness, int saturation, U8& r, U8& g, U8& b) {
                         const int high = lightness < 128 ? lightness * (255 + saturation)
                                                          : saturation * 255 + (255 - saturation) * lightness;
                         const int low = 510 * lightness - high;
                         r = static_cast<U8>(ColourOfHue(hue + 85, low, high));
                         g = static_cast<U8>(ColourOfHue(hue, low, high));
                         b = static_cast<U8>(ColourOfHue(hue - 85, low, high));
                     });
}

bool BufferTools::ColorTwist8u(const U8* const src[3], U8* const dst[3], const std::int32_t matrix[9],
                               int shift, int width, int height, int srcStride, int dstStride) const {
    return Twist(src, dst, matrix, shift, width, height, srcStride, dstStride);
}
bool BufferTools::ColorTwist16u(const U16* const src[3], U16* const dst[3], const std::int32_t matrix[9],
                                int shift, int width, int height, int srcStride, int dstStride) const {
    return Twist(src, dst, matrix, shift, width, height, srcStride, dstStride);
}
