#pragma once

// Where the ticks and labels of the three grids lie on the device. A layer file may ask for any number of
// ticks, so only those that can touch the wanted area are laid out, and of these no more than kMaxGridTicks.

#include <cstdint>
#include <vector>

#include "gui/controls/annotations/CoordinateMapping.h"

inline constexpr int kMaxGridTicks = 10000;

struct DeviceArea {
    double left = 0;
    double top = 0;
    double right = 0;
    double bottom = 0;

    DeviceArea Widened(double by) const { return {left - by, top - by, right + by, bottom + by}; }
    bool Contains(double x, double y) const { return x >= left && x <= right && y >= top && y <= bottom; }
};

struct GridTick {
    DevicePoint from;
    DevicePoint to;
    auto operator<=>(const GridTick&) const = default;
};

// It hangs from its anchor, which is in whole pixels.
struct GridLabel {
    std::int64_t value = 0;
    DevicePoint anchor;
    bool endsAtAnchor = false;  // else it is centred on it
    bool lowered = false;       // by its own height
};

struct GridLayout {
    int precision = 1;  // steps in a pixel, of the ticks and the curve
    std::vector<GridTick> ticks;
    std::vector<GridLabel> labels;
    std::vector<DevicePoint> curve;
};

// Empty for an even count of ticks, and for 0 ticks per unit.
GridLayout LayOutGrid(const GraphicObjectGrid& grid, const DrawingInfos& infos, const DeviceArea& area);
// Empty for 0 ticks per unit, and without an orientation or a direction.
GridLayout LayOutGrid(const GraphicObjectGridOrient& grid, const DrawingInfos& infos, const DeviceArea& area);
GridLayout LayOutGrid(const GraphicObjectGridCurved& grid, const DrawingInfos& infos, const DeviceArea& area);
