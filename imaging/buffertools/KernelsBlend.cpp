// Two planes, or a plane and a value, mixed through an 8-bit weight.

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

template <class Sample>
Sample Mix(int a, int b, int alpha) {
    return static_cast<Sample>(b + (((a - b) * alpha + 128) >> 8));
}

template <class Sample>
bool BlendConstAlpha(const Sample* a, const Sample* b, int alpha, Sample* dst, int width, int height,
                     int aStride, int bStride, int dstStride) {
    if (!a || !b || !dst) return false;
    if (alpha == 255) return CopyPlane(a, dst, width, height, aStride, dstStride);
    return MapTwoPlanes(a, b, dst, width, height, aStride, bStride, dstStride,
                        [alpha](Sample va, Sample vb) { return Mix<Sample>(va, vb, alpha); });
}

template <class Sample>
bool BlendWithColor(const Sample* a, Sample b, const std::uint8_t* alpha, Sample* dst, int width, int height,
                    int aStride, int alphaStride, int dstStride) {
    if (!a || !dst) return false;
    if (!alpha) return FillPlane(dst, width, height, b, dstStride);
    return MapTwoPlanes(a, alpha, dst, width, height, aStride, alphaStride, dstStride,
                        [b](Sample va, std::uint8_t weight) { return Mix<Sample>(va, b, weight); });
}

template <class Sample>
bool BlendColorWith(Sample a, const Sample* b, const std::uint8_t* alpha, Sample* dst, int width, int height,
                    int bStride, int alphaStride, int dstStride) {
    if (!alpha) return CopyPlane(b, dst, width, height, bStride, dstStride);
    return MapTwoPlanes(b, alpha, dst, width, height, bStride, alphaStride, dstStride,
                        [a](Sample vb, std::uint8_t weight) { return Mix<Sample>(a, vb, weight); });
}

template <class Sample>
WIDE_VECTORS bool BlendAlphaMap(const Sample* a, const Sample* b, const std::uint8_t* alpha, Sample* dst,
                                int width, int height, int aStride, int bStride, int alphaStride,
                                int dstStride) {
    if (!a || !b || !dst) return false;
    if (!alpha) return CopyPlane(b, dst, width, height, bStride, dstStride);
    for (int y = 0; y < height; ++y) {
        const Sample* aRow = RowAt(a, y, aStride);
        const Sample* bRow = RowAt(b, y, bStride);
        const std::uint8_t* weights = RowAt(alpha, y, alphaStride);
        Sample* d = RowAt(dst, y, dstStride);
#pragma GCC ivdep
        for (int x = 0; x < width; ++x) d[x] = Mix<Sample>(aRow[x], bRow[x], weights[x]);
    }
    return true;
}

}  // namespace

bool BufferTools::BlendConstAlpha8u(const U8* a, const U8* b, U8 alpha, U8* dst, int width, int height,
                                    int aStride, int bStride, int dstStride) const {
    return BlendConstAlpha(a, b, alpha, dst, width, height, aStride, bStride, dstStride);
}
bool BufferTools::BlendConstAlpha16u(const U16* a, const U16* b, U8 alpha, U16* dst, int width, int height,
                                     int aStride, int bStride, int dstStride) const {
    return BlendConstAlpha(a, b, alpha, dst, width, height, aStride, bStride, dstStride);
}

bool BufferTools::BlendWithColor8u(const U8* a, U8 b, const U8* alpha, U8* dst, int width, int height,
                                   int aStride, int alphaStride, int dstStride) const {
    return BlendWithColor(a, b, alpha, dst, width, height, aStride, alphaStride, dstStride);
}
bool BufferTools::BlendWithColor16u(const U16* a, U16 b, const U8* alpha, U16* dst, int width, int height,
                                    int aStride, int alphaStride, int dstStride) const {
    return BlendWithColor(a, b, alpha, dst, width, height, aStride, alphaStride, dstStride);
}

bool BufferTools::BlendColorWith8u(U8 a, const U8* b, const U8* alpha, U8* dst, int width, int height,
                                   int bStride, int alphaStride, int dstStride) const {
    return BlendColorWith(a, b, alpha, dst, width, height, bStride, alphaStride, dstStride);
}
bool BufferTools::BlendColorWith16u(U16 a, const U16* b, const U8* alpha, U16* dst, int width, int height,
                                    int bStride, int alphaStride, int dstStride) const {
    return BlendColorWith(a, b, alpha, dst, width, height, bStride, alphaStride, dstStride);
}

bool BufferTools::BlendAlphaMap8u(const U8* a, const U8* b, const U8* alpha, U8* dst, int width, int height,
                                  int aStride, int bStride, int alphaStride, int dstStride) const {
    return BlendAlphaMap(a, b, alpha, dst, width, height, aStride, bStride, alphaStride, dstStride);
}
bool BufferTools::BlendAlphaMap16u(const U16* a, const U16* b, const U8* alpha, U16* dst, int width,
                                   int height, int aStride, int bStride, int alphaStride,
                                   int dstStride) const {
    return BlendAlphaMap(a, b, alpha, dst, width, height, aStride, bStride, alphaStride, dstStride);
}
