#pragma once

// Small grey pictures that mark an image: 0 a cross, 1 a warning triangle, 2 a warning button, 3 and 4 the
// letters L and R, 5 pliers, 6 a hammer, 7 a spanner.

#include <cstdint>

struct Stamp {
    int width;
    int height;
    const std::uint8_t* samples;  // row by row
};

// Null for an index without a stamp.
const Stamp* GetStamp(int index);
