#pragma once

#include <sstream>
#include <string>

#include "processing/algorithms/TestImages.h"

// The first plane as a plain PGM file, one number a line.
inline std::string ToPgm(const BDBuffer2D& image) {
    std::ostringstream text;
    text << "P2\n" << image.width << '\n' << image.height << '\n' << image.GetMaxValue() << '\n';
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) text << GetSample(image, x, y) << '\n';
    }
    return text.str();
}
