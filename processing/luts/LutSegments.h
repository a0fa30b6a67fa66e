#pragma once

// Curves of straight lines, drawn on a scale of 0 to 255 and stretched to the depth of the table.

#include <span>

#include "imaging/luts/BDLut.h"

struct LutSegment {
    int x0, x1;  // input
    int y0, y1;  // output
    int channel = 0;
};

// Clears the table first: on deep tables the segments do not touch each other everywhere. Where they share
// an entry the later one holds.
bool FillSegments(BDLut& table, std::span<const LutSegment> segments);
