#pragma once

// Changes the detail of an image size by size. Each level of the pyramid holds what a smaller copy of the
// image cannot show: level 0 the finest detail, the next levels detail of twice the size each. Every level is
// strengthened or weakened by a curve of its own, and the image is put together again.

#include <span>
#include <vector>

// One plane of real samples.
struct FloatPlane {
    int width = 0;
    int height = 0;
    std::vector<float> samples;

    FloatPlane() = default;
    FloatPlane(int planeWidth, int planeHeight)
        : width(planeWidth),
          height(planeHeight),
          samples(static_cast<std::size_t>(planeWidth) * planeHeight) {}
    float* GetRow(int y) { return samples.data() + static_cast<std::size_t>(y) * width; }
    const float* GetRow(int y) const { return samples.data() + static_cast<std::size_t>(y) * width; }
};

// Detail weaker than the knee is multiplied by the gain. What exceeds the knee grows with the outer slope.
struct LevelCurve {
    float gain = 1;
    float knee = 25;
    float outerSlope = 1;
};

// A curve for each level, the finest first. False, and nothing done, when the plane is too small for so many
// levels (each side needs more than 2^(levels - 1) samples) or when there is no memory.
bool EnhanceLevels(FloatPlane& plane, std::span<const LevelCurve> curves);
