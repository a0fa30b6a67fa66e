#pragma once

// A layer file comes from outside, and a single call of the graphics library cannot be stopped. These limits
// lie far beyond what anybody draws, and below what would freeze a window.

#include <cstdint>

#include "gui/controls/annotations/GraphicObjectBase.h"

inline constexpr std::uint64_t kMaxLayerFileBytes = 8 << 20;

// False for a text of many pages, and for a shape with a vast number of points or that crosses itself all
// over.
bool IsWithinLimits(const GraphicObjectBase& object);
