#include "imaging/buffertools/Drawing.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <numeric>

#include "imaging/buffertools/PlaneOps.h"

namespace {

// Coordinates may lie far outside the image.
using Coordinate = std::int64_t;

// Calls draw(plane view, value) for every plane until one fails.
template <class Draw>
bool DrawOnPlanes(const BufferTools* tools, const BDBuffer2D& buffer, std::span<const int> values, int shift,
                  Draw draw) {
    if (!tools || !buffer.IsValid()) return false;
    std::size_t next = 0;
    for (int i = 0; i < buffer.components; ++i) {
        BDBuffer2D plane;
        const int value = buffer.ClampShifted(NextCyclicValue(values, next), shift);
        if (!buffer.GetPlane(plane, i) || !draw(plane, value)) return false;
    }
    return true;
}

// Moves the start of a span to 0 and cuts it at the size; true when nothing is left.
bool ClipLength(int& start, int& length, int size) {
    if (length <= 0 || start >= size) return true;
    const Coordinate end = std::min<Coordinate>(static_cast<Coordinate>(start) + length, size);
    start = std::max(start, 0);
    length = static_cast<int>(std::max<Coordinate>(end - start, 0));
    return length < 1;
}

bool FillRectangle(const BufferTools* tools, const BDBuffer2D& plane, int x, int y, int width, int height,
                   int value) {
    if (ClipLength(x, width, plane.width) || ClipLength(y, height, plane.height)) return true;
    BDBuffer2D part;
    return plane.GetSubBuffer(part, x, y, width, height) && SetBufferValue(tools, part, value);
}

// The samples from x before to x after the centre, on the two rows y above and below it.
bool FillRows(const BufferTools* tools, const BDBuffer2D& plane, Coordinate cx, Coordinate cy, Coordinate x,
              Coordinate y, int value) {
    const Coordinate first = std::max<Coordinate>(cx - x, 0);
    const Coordinate last = std::min<Coordinate>(cx + x, plane.width);
    if (first >= last) return true;
    const auto fill = [&](Coordinate row) {
        return row < 0 || row >= plane.height ||
               FillRectangle(tools, plane, static_cast<int>(first), static_cast<int>(row),
                             static_cast<int>(last - first), 1, value);
    };
    return fill(cy - y) && (y == 0 || fill(cy + y));
}

struct Point {
    Coordinate x, y;
};

// Cuts a segment to the plane; false when it misses it.
bool ClipSegment(Point& a, Point& b, Coordinate width, Coordinate height) {
    enum Side { kBelow = 1, kAbove = 2, kLeft = 4, kRight = 8 };
    const auto sidesOf = [&](const Point& p) {
        return (p.y > height - 1 ? kBelow
                : p.y < 0        ? kAbove
                                 : 0) |
               (p.x > width - 1 ? kRight
                : p.x < 0       ? kLeft
                                : 0);
    };
    for (;;) {
        const int sidesA = sidesOf(a);
        const int sidesB = sidesOf(b);
        if ((sidesA | sidesB) == 0) return true;
        if (sidesA & sidesB) return false;
        Point& outside = sidesA ? a : b;
        const int sides = sidesA ? sidesA : sidesB;
        const Coordinate dx = b.x - a.x;
        const Coordinate dy = b.y - a.y;
        if (sides & (kBelow | kAbove)) {
            const Coordinate y = sides & kBelow ? height - 1 : 0;
            outside = {a.x + (y - a.y) * dx / dy, y};
        } else {
            const Coordinate x = sides & kRight ? width - 1 : 0;
            outside = {x, a.y + (x - a.x) * dy / dx};
        }
    }
}

// Bresenham's line between two points inside the plane.
template <class Sample>
void DrawSegment(const BDBuffer2D& plane, Point from, Point to, Sample value) {
    // The longer direction takes a step for every sample, the other one when the error says so.
    Coordinate along = std::abs(to.x - from.x);
    Coordinate across = std::abs(to.y - from.y);
    Point stepAlong{from.x <= to.x ? 1 : -1, 0};
    Point stepAcross{0, from.y <= to.y ? 1 : -1};
    if (along < across) {
        std::swap(along, across);
        std::swap(stepAlong, stepAcross);
    }
    Coordinate error = 2 * across - along;
    for (Coordinate i = 0; i <= along; ++i) {
        plane.GetRowAs<Sample>(0, static_cast<int>(from.y))[from.x] = value;
        from = {from.x + stepAlong.x, from.y + stepAlong.y};
        if (error > 0) {
            from = {from.x + stepAcross.x, from.y + stepAcross.y};
            error -= 2 * along;
        }
        error += 2 * across;
    }
}

bool DrawSegmentOnPlane(const BDBuffer2D& plane, Point a, Point b, int value) {
    const int container = plane.GetContainerBits();
    if (container != 8 && container != 16) return false;
    if (!ClipSegment(a, b, plane.width, plane.height)) return true;
    if (container == 8) {
        DrawSegment(plane, a, b, static_cast<std::uint8_t>(value));
    } else {
        DrawSegment(plane, a, b, static_cast<std::uint16_t>(value));
    }
    return true;
}

// Calls report(x, y) for the points of an eighth of a circle, from the top.
template <class Report>
bool WalkCircle(int radius, Report report) {
    Coordinate x = 0, y = radius;
    Coordinate error = 1 - y, ahead = 3, down = 5 - 2 * y;
    if (!report(x, y)) return false;
    while (y > x) {
        if (error < 0) {
            error += ahead;
            down += 2;
        } else {
            error += down;
            down += 4;
            --y;
        }
        ahead += 2;
        ++x;
        if (!report(x, y)) return false;
    }
    return true;
}

// Calls report(x, y) for the points of a quarter of an ellipse, from the right end upwards.
template <class Report>
bool WalkEllipse(Coordinate rx, Coordinate ry, Report report) {
    const Coordinate rx2 = rx * rx, ry2 = ry * ry;
    Coordinate x = rx, y = 0;
    Coordinate slopeX = 4 * rx * ry2, slopeY = 0;
    Coordinate steep = ry2 / 2 - 2 * rx * ry2 + 2 * rx2;
    Coordinate flat = rx2 / 2 - slopeX + 2 * ry2;
    while (flat < 0) {
        if (!report(x, y)) return false;
        ++y;
        slopeY += 4 * rx2;
        if (steep < 0) {
            steep += slopeY + 2 * rx2;
            flat += slopeY;
        } else {
            slopeX -= 4 * ry2;
            steep += slopeY - slopeX + 2 * rx2;
            --x;
            flat += slopeY - slopeX + 2 * ry2;
        }
    }
    do {
        if (!report(x, y)) return false;
        slopeX -= 4 * ry2;
        --x;
        if (flat < 0) {
            slopeY += 4 * rx2;
            ++y;
            flat += slopeY - slopeX + 2 * ry2;
        } else {
            flat += 2 * ry2 - slopeX;
        }
    } while (x >= 0);
    return true;
}

}  // namespace

bool ClipSpan(int& x, int y, int& length, int width, int height) {
    return y < 0 || y >= height || ClipLength(x, length, width);
}

bool ClipVerticalSpan(int x, int& y, int& length, int width, int height) {
    return x < 0 || x >= width || ClipLength(y, length, height);
}

bool DrawFilledRectangle(const BufferTools* tools, const BDBuffer2D& buffer, int x, int y, int width,
                         int height, std::span<const int> values, int shift) {
    return DrawOnPlanes(tools, buffer, values, shift, [&](const BDBuffer2D& plane, int value) {
        return FillRectangle(tools, plane, x, y, width, height, value);
    });
}

bool DrawFilledCircle(const BufferTools* tools, const BDBuffer2D& buffer, int cx, int cy, int radius,
                      std::span<const int> values, int shift) {
    if (radius < 0) return false;
    return DrawOnPlanes(tools, buffer, values, shift, [&](const BDBuffer2D& plane, int value) {
        return WalkCircle(radius, [&](Coordinate x, Coordinate y) {
            return FillRows(tools, plane, cx, cy, x, y, value) && FillRows(tools, plane, cx, cy, y, x, value);
        });
    });
}

bool DrawFilledEllipse(const BufferTools* tools, const BDBuffer2D& buffer, int cx, int cy, int rx, int ry,
                       std::span<const int> values, int shift) {
    if (rx == ry) return DrawFilledCircle(tools, buffer, cx, cy, rx, values, shift);
    if (rx < 0 || ry < 0) return false;
    return DrawOnPlanes(tools, buffer, values, shift, [&](const BDBuffer2D& plane, int value) {
        return WalkEllipse(
            rx, ry, [&](Coordinate x, Coordinate y) { return FillRows(tools, plane, cx, cy, x, y, value); });
    });
}

bool DrawFilledEllipseValue(const BufferTools* tools, const BDBuffer2D& buffer, int cx, int cy, int rx,
                            int ry, int value, int shift) {
    return DrawFilledEllipse(tools, buffer, cx, cy, rx, ry, std::span(&value, 1), shift);
}

bool DrawLine(const BufferTools* tools, const BDBuffer2D& buffer, int x0, int y0, int x1, int y1,
              std::span<const int> values, int shift) {
    return DrawOnPlanes(tools, buffer, values, shift, [&](const BDBuffer2D& plane, int value) {
        return DrawSegmentOnPlane(plane, {x0, y0}, {x1, y1}, value);
    });
}

bool DrawLineValue(const BufferTools* tools, const BDBuffer2D& buffer, int x0, int y0, int x1, int y1,
                   int value, int shift) {
    return DrawLine(tools, buffer, x0, y0, x1, y1, std::span(&value, 1), shift);
}

bool DrawHorizontalLine(const BufferTools* tools, const BDBuffer2D& buffer, int x, int y, int length,
                        std::span<const int> values, int shift) {
    return DrawFilledRectangle(tools, buffer, x, y, length, 1, values, shift);
}

bool DrawVerticalLine(const BufferTools* tools, const BDBuffer2D& buffer, int x, int y, int length,
                      std::span<const int> values, int shift) {
    return DrawFilledRectangle(tools, buffer, x, y, 1, length, values, shift);
}
