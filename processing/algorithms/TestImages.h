#pragma once

// Images for tests, made from a formula.

#include <cstdint>

#include "imaging/bdcodec/BDBuffer.h"

inline void SetSample(const BDBuffer2D& image, int x, int y, int plane, int value) {
    switch (image.GetBytesPerSample()) {
        case 1: image.GetRowAs<std::uint8_t>(plane, y)[x] = static_cast<std::uint8_t>(value); break;
        case 2: image.GetRowAs<std::uint16_t>(plane, y)[x] = static_cast<std::uint16_t>(value); break;
        default: image.GetRowAs<std::uint32_t>(plane, y)[x] = static_cast<std::uint32_t>(value);
    }
}

inline int GetSample(const BDBuffer2D& image, int x, int y, int plane = 0) {
    switch (image.GetBytesPerSample()) {
        case 1: return image.GetRowAs<std::uint8_t>(plane, y)[x];
        case 2: return image.GetRowAs<std::uint16_t>(plane, y)[x];
        default: return static_cast<int>(image.GetRowAs<std::uint32_t>(plane, y)[x]);
    }
}

class TestImage : public BDImage {
  public:
    // formula(x, y, plane) gives each sample.
    template <class Formula>
    TestImage(int width, int height, int components, int bits, Formula formula) {
        if (!Create(width, height, components, bits)) return;
        for (int plane = 0; plane < components; ++plane) {
            for (int y = 0; y < height; ++y) {
                for (int x = 0; x < width; ++x) SetSample(*this, x, y, plane, formula(x, y, plane));
            }
        }
    }
};
