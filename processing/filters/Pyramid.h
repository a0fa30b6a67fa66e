#pragma once

// Changes the detail of an image size by size. Each level of the pyramid holds what a smaller copy of the
// image cannot show: level 0 the finest detail, the next levels detail of twice the size each. Every level is
// strengthened or weakened by a curve of its own, and the image is put together again.

#include <span>

#include "imaging/bdcodec/BDBuffer.h"

// Detail weaker than the knee is multiplied by the gain. What exceeds the knee grows with the outer slope.
struct LevelCurve {
    float gain = 1;
    float knee = 25;
    float outerSlope = 1;
};

// Works on one plane of real samples, with a curve for each level, the finest first. False, and nothing done,
// when the plane is too small for so many levels (each side needs more than 2^(levels - 1) samples). False
// also when there is no memory.
bool EnhanceLevels(const BDBuffer2D& plane, std::span<const LevelCurve> curves);
