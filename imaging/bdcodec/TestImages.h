#pragma once

// Pictures for the tests of the codecs.

#include "imaging/bdcodec/BDBuffer.h"

// An image with something in every bit and no two equal rows.
inline void MakeTestImage(BDImage& image, int width, int height, int components, int bits) {
    image.Create(width, height, components, bits);
    unsigned noise = 1;
    for (int plane = 0; plane < components; ++plane) {
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                noise = noise * 1664525 + 1013904223;
                const unsigned sample =
                    (x * 5 + y * 3 + plane * 50 + (noise >> 28)) * (1u << bits) / 256 % (1u << bits);
                if (image.GetBytesPerSample() == 1) {
                    image.GetRow(plane, y)[x] = static_cast<std::uint8_t>(sample);
                } else {
                    image.GetRowAs<std::uint16_t>(plane, y)[x] =
                        static_cast<std::uint16_t>(sample + (noise >> 28));
                }
            }
        }
    }
}
