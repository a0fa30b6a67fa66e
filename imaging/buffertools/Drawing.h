#pragma once

// Simple shapes, drawn into every plane of an image of 8 or 16 bits and clipped to it. Plane i takes value
// i, starting again at the first value when there are more planes; the values are shifted right by the
// shift (negative: left) and limited to the sample type. Having nothing to draw is a success.

#include <span>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

bool DrawFilledRectangle(const BufferTools* tools, const BDBuffer2D& buffer, int x, int y, int width,
                         int height, std::span<const int> values, int shift = 0);
// Covers the columns cx - radius to cx + radius - 1. A negative radius is refused.
bool DrawFilledCircle(const BufferTools* tools, const BDBuffer2D& buffer, int cx, int cy, int radius,
                      std::span<const int> values, int shift = 0);
bool DrawFilledEllipse(const BufferTools* tools, const BDBuffer2D& buffer, int cx, int cy, int rx, int ry,
                       std::span<const int> values, int shift = 0);
bool DrawFilledEllipseValue(const BufferTools* tools, const BDBuffer2D& buffer, int cx, int cy, int rx,
                            int ry, int value, int shift = 0);
// Both ends are drawn.
bool DrawLine(const BufferTools* tools, const BDBuffer2D& buffer, int x0, int y0, int x1, int y1,
              std::span<const int> values, int shift = 0);
bool DrawLineValue(const BufferTools* tools, const BDBuffer2D& buffer, int x0, int y0, int x1, int y1,
                   int value, int shift = 0);
bool DrawHorizontalLine(const BufferTools* tools, const BDBuffer2D& buffer, int x, int y, int length,
                        std::span<const int> values, int shift = 0);
bool DrawVerticalLine(const BufferTools* tools, const BDBuffer2D& buffer, int x, int y, int length,
                      std::span<const int> values, int shift = 0);

// Cuts a run of samples to a plane of the given size; true when nothing is left of it.
bool ClipSpan(int& x, int y, int& length, int width, int height);
bool ClipVerticalSpan(int x, int& y, int& length, int width, int height);
