// Fill, copy, frames and margins.

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

// Where a place in the margins of a line takes its sample from; places inside stay.
int SourceOf(int place, int size, int before, int after, bool mirror) {
    if (place < before) return mirror ? 2 * before - 1 - place : before + place;
    const int beyond = place - (size - after);
    if (beyond < 0) return place;
    return mirror ? size - after - 1 - beyond : size - 2 * after + beyond;
}

bool HasRoomFor(int size, int before, int after) {
    return size >= static_cast<std::int64_t>(before) + after + std::max(before, after);
}

template <class Sample>
bool ExtendBorder(const Sample* src, Sample* dst, int width, int height, int left, int right, int top,
                  int bottom, bool mirror, int srcStride, int dstStride) {
    left = std::max(left, 0);
    right = std::max(right, 0);
    top = std::max(top, 0);
    bottom = std::max(bottom, 0);
    if (!src || !dst || !HasRoomFor(width, left, right) || !HasRoomFor(height, top, bottom)) return false;
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, SourceOf(y, height, top, bottom, mirror), srcStride);
        Sample* d = RowAt(dst, y, dstStride);
        if (y < top || y >= height - bottom) std::copy(s + left, s + width - right, d + left);
        for (int x = 0; x < left; ++x) d[x] = s[SourceOf(x, width, left, right, mirror)];
        for (int x = width - right; x < width; ++x) d[x] = s[SourceOf(x, width, left, right, mirror)];
    }
    return true;
}

}  // namespace

bool BufferTools::Set8u(U8* dst, int width, int height, U8 value, int stride) const {
    return FillPlane(dst, width, height, value, stride);
}
bool BufferTools::Set16u(U16* dst, int width, int height, U16 value, int stride) const {
    return FillPlane(dst, width, height, value, stride);
}

bool BufferTools::Copy8u(const U8* src, U8* dst, int width, int height, int srcStride, int dstStride) const {
    return CopyPlane(src, dst, width, height, srcStride, dstStride);
}
bool BufferTools::Copy16u(const U16* src, U16* dst, int width, int height, int srcStride,
                          int dstStride) const {
    return CopyPlane(src, dst, width, height, srcStride, dstStride);
}

bool BufferTools::CopyBorderFrame8u(const U8* src, U8* dst, int width, int height, int left, int right,
                                    int top, int bottom, int srcStride, int dstStride) const {
    return CopyFrame(src, dst, width, height, Frame(width, height, left, right, top, bottom), srcStride,
                     dstStride);
}
bool BufferTools::CopyBorderFrame16u(const U16* src, U16* dst, int width, int height, int left, int right,
                                     int top, int bottom, int srcStride, int dstStride) const {
    return CopyFrame(src, dst, width, height, Frame(width, height, left, right, top, bottom), srcStride,
                     dstStride);
}

bool BufferTools::FillBorderFrame8u(U8* dst, int width, int height, int left, int right, int top, int bottom,
                                    U8 value, int stride) const {
    return FillFrame(dst, width, height, Frame(width, height, left, right, top, bottom), value, stride);
}
bool BufferTools::FillBorderFrame16u(U16* dst, int width, int height, int left, int right, int top,
                                     int bottom, U16 value, int stride) const {
    return FillFrame(dst, width, height, Frame(width, height, left, right, top, bottom), value, stride);
}

bool BufferTools::ExtendBorder8u(const U8* src, U8* dst, int width, int height, int left, int right, int top,
                                 int bottom, bool mirror, int srcStride, int dstStride) const {
    return ExtendBorder(src, dst, width, height, left, right, top, bottom, mirror, srcStride, dstStride);
}
bool BufferTools::ExtendBorder16u(const U16* src, U16* dst, int width, int height, int left, int right,
                                  int top, int bottom, bool mirror, int srcStride, int dstStride) const {
    return ExtendBorder(src, dst, width, height, left, right, top, bottom, mirror, srcStride, dstStride);
}
