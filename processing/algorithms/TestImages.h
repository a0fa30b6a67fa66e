#pragma once

// Images for tests, made from a formula.

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "imaging/bdcodec/BDBuffer.h"

inline void SetSample(const BDBuffer2D& image, int x, int y, int plane, int value) {
    switch (image.GetBytesPerSample()) {
        case 1:
            image.GetRowAs<std::uint8_t>(plane, y)[x] = static_cast<std::uint8_t>(value);
            break;
        case 2:
            image.GetRowAs<std::uint16_t>(plane, y)[x] = static_cast<std::uint16_t>(value);
            break;
        default:
            image.GetRowAs<std::uint32_t>(plane, y)[x] = static_cast<std::uint32_t>(value);
    }
}

inline int GetSample(const BDBuffer2D& image, int x, int y, int plane = 0) {
    switch (image.GetBytesPerSample()) {
        case 1:
            return image.GetRowAs<std::uint8_t>(plane, y)[x];
        case 2:
            return image.GetRowAs<std::uint16_t>(plane, y)[x];
        default:
            return static_cast<int>(image.GetRowAs<std::uint32_t>(plane, y)[x]);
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

// Something like jaws: dark air around a bright arch with teeth, and noise. The seed moves it.
inline TestImage MakeRadiograph(int width, int height, int components, int bits, int seed) {
    const double fullScale = std::exp2(bits) - 1;
    std::uint32_t noise = 12345u + static_cast<std::uint32_t>(seed);
    return TestImage(width, height, components, bits, [&, fullScale](int x, int y, int plane) {
        noise = noise * 1664525u + 1013904223u;
        const double u = (x + 0.5) / width - 0.5;
        const double v = (y + 0.5) / height - 0.5 - 0.01 * seed;
        const double arch = std::exp(-20 * (v + u * u - 0.1) * (v + u * u - 0.1));
        const double teeth = arch > 0.8 ? 0.15 * std::sin(60 * u + seed) : 0;
        const double grey = 0.08 + 0.55 * arch + teeth + 0.04 * (noise >> 24) / 255.0 + 0.02 * plane;
        return static_cast<int>(std::clamp(grey, 0.0, 0.97) * fullScale);
    });
}
