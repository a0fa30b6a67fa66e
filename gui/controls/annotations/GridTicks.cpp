#include "gui/controls/annotations/GridTicks.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

struct Vector {
    double x = 0;
    double y = 0;

    Vector operator+(Vector other) const { return {x + other.x, y + other.y}; }
    Vector operator*(double factor) const { return {x * factor, y * factor}; }
    bool IsZero() const { return x == 0 && y == 0; }
    DevicePoint OnDevice() const { return ToDevicePoint(x, y); }
};

// Zero where it has no direction.
Vector Normalised(double x, double y) {
    const double length = std::hypot(x, y);
    return length > 0 && std::isfinite(length) ? Vector{x / length, y / length} : Vector{};
}

Vector MirroredDirection(GraphicVector stored, const DrawingInfos& infos) {
    const GraphicVector mirrored = MirrorPoint(stored, infos);
    return Normalised(mirrored.x, mirrored.y);
}

Vector PositionOf(const GraphicObjectGridBase& grid, const DrawingInfos& infos) {
    const DevicePoint position = ToDisplayPoint(grid, infos);
    return {static_cast<double>(position.x), static_cast<double>(position.y)};
}

// A size in the grid's unit, across and down. Unlike that of a rectangle, it is mirrored.
Vector DeviceSize(double size, const GraphicObjectGridBase& grid, const DrawingInfos& infos) {
    const GraphicObjectPoint point(static_cast<float>(size), static_cast<float>(size), grid);
    return {ToDisplayX(point, infos), ToDisplayY(point, infos)};
}

// The ticks of a straight row that stand in an area.
class VisibleTicks {
  public:
    VisibleTicks(int count, Vector start, Vector step, const DeviceArea& area) : m_last(count - 1.0) {
        Narrow(start.x, step.x, area.left, area.right);
        Narrow(start.y, step.y, area.top, area.bottom);
    }

    void ForEach(auto function) const {
        if (m_first > m_last) return;
        const auto last = static_cast<std::int64_t>(std::min(m_last, m_first + kMaxGridTicks - 1));
        for (auto i = static_cast<std::int64_t>(m_first); i <= last; ++i) function(i);
    }

  private:
    void Narrow(double start, double step, double low, double high) {
        if (!std::isfinite(start) || !std::isfinite(step) || (step == 0 && (start < low || start > high))) {
            m_last = -1;
        } else if (step != 0) {
            m_first = std::max(m_first, std::ceil(((step > 0 ? low : high) - start) / step));
            m_last = std::min(m_last, std::floor(((step > 0 ? high : low) - start) / step));
        }
    }

    double m_first = 0;
    double m_last;
};

// 0 for the first tick of a unit, 1 for the one in its middle, 2 for all others.
int RankOfTick(std::int64_t index, int ticksPerUnit) {
    if (index % ticksPerUnit == 0) return 0;
    return ticksPerUnit % 2 == 0 && index % (ticksPerUnit / 2) == 0 ? 1 : 2;
}

bool ShowsLabel(const GraphicObjectGridBase& grid, bool primary) {
    return grid.GetShowLabels() && (primary || grid.GetShowSecondaryLabels());
}

std::vector<double> Sides(const GraphicObjectGridBase& grid) {
    return grid.GetShowLabelsBothSides() ? std::vector<double>{1, -1} : std::vector<double>{1};
}

// The point that lies one part in 2^shift of the way from an end to the other.
DevicePoint PartOfTheWay(DevicePoint end, DevicePoint other, int shift) {
    const int weight = (1 << shift) - 1;
    return {(weight * end.x + other.x) >> shift, (weight * end.y + other.y) >> shift};
}

// Ticks that are closer than a pixel fall on one another.
GridLayout WithoutRepeatedTicks(GridLayout layout) {
    std::set<GridTick> seen;
    std::erase_if(layout.ticks, [&](const GridTick& tick) { return !seen.insert(tick).second; });
    return layout;
}

// In steps of the precision.
std::vector<Vector> CurvePoints(const GraphicObjectBaseChain& curve, const DrawingInfos& infos,
                                double precision, double divisor) {
    std::vector<Vector> points;
    for (const GraphicObjectPoint& point : curve.GetPoints()) {
        points.push_back({RoundHalfUp(ToDisplayX(point, infos) * precision) / divisor,
                          RoundHalfUp(ToDisplayY(point, infos) * precision) / divisor});
    }
    return points;
}

}  // namespace

GridLayout LayOutGrid(const GraphicObjectGrid& grid, const DrawingInfos& infos, const DeviceArea& area) {
    const int count = grid.GetTickCount();
    if (count % 2 == 0 || grid.GetTicksPerUnit() == 0) return {};

    // The step is not rounded: its error would add up from tick to tick.
    const double step = DeviceSize(grid.GetTickStep(), grid, infos).x;
    const int branch = ToDevice(DeviceSize(grid.GetTickBranch(), grid, infos).y);
    const double tilt = ToRadians(grid.GetAngle() + 90.0);
    Vector half{std::trunc(std::cos(tilt) * branch / 2), -std::trunc(std::sin(tilt) * branch / 2)};
    // A mirror along one axis reverses the tilt, and the labels stay at the upper ends.
    const bool upsideDown = infos.GetOrientation() == DrawingInfos::MirroredTopBottom;
    if (upsideDown) half.y = -half.y;
    if (infos.GetOrientation() == DrawingInfos::MirroredLeftRight) half.x = -half.x;

    const Vector first = PositionOf(grid, infos) + Vector{-step * (count / 2), 0};
    GridLayout layout;
    VisibleTicks(count, first, {step, 0}, area.Widened(std::abs(branch))).ForEach([&](std::int64_t i) {
        const int x = LimitToDevice(std::floor(first.x + step * static_cast<double>(i) + 0.5));
        const auto endAt = [&](double side) {
            return DevicePoint{x + static_cast<int>(side * half.x),
                               static_cast<int>(first.y + side * half.y)};
        };
        const DevicePoint end = endAt(1);
        const int rank = RankOfTick(i, grid.GetTicksPerUnit());
        layout.ticks.push_back({PartOfTheWay(end, endAt(-1), rank == 0 ? 0 : rank + 1), end});
        if (ShowsLabel(grid, rank == 0))
            layout.labels.push_back({grid.GetTickStart() + i * grid.GetTickStep(), end, false, upsideDown});
    });
    return WithoutRepeatedTicks(std::move(layout));
}

GridLayout LayOutGrid(const GraphicObjectGridOrient& grid, const DrawingInfos& infos,
                      const DeviceArea& area) {
    const Vector orientation = MirroredDirection(grid.GetOrientation(), infos);
    const Vector direction = MirroredDirection(grid.GetDirection(), infos);
    if (grid.GetTicksPerUnit() == 0 || orientation.IsZero() || direction.IsZero()) return {};

    const int branch = ToDevice(DeviceSize(grid.GetTickBranch(), grid, infos).y);
    const Vector thousandths = DeviceSize(std::trunc(grid.GetTickSpacing() * 1000), grid, infos);
    const Vector step{RoundHalfUp(std::abs(thousandths.x)) / 1000 * direction.x,
                      RoundHalfUp(std::abs(thousandths.y)) / 1000 * direction.y};
    const Vector first = PositionOf(grid, infos);
    const std::vector<double> sides = Sides(grid);

    GridLayout layout;
    VisibleTicks(grid.GetTickCount(), first, step, area.Widened(std::abs(branch)))
        .ForEach([&](std::int64_t i) {
            const bool major = i == 0 || i == grid.GetTickCount() - 1;
            const int rank = RankOfTick(i, grid.GetTicksPerUnit());
            const int length = major ? branch : branch >> (3 + rank);
            for (const double side : sides) {
                const Vector inward = orientation * -side;
                const Vector outer = first + step * static_cast<double>(i) + inward * -(branch / 2);
                layout.ticks.push_back({(outer + inward * length).OnDevice(), outer.OnDevice()});
                if (!ShowsLabel(grid, major || rank == 0)) continue;
                layout.labels.push_back({grid.GetTickStart() + i * grid.GetTickLabelStep(),
                                         (outer + inward * (branch / 8)).OnDevice(), major});
            }
        });
    return WithoutRepeatedTicks(std::move(layout));
}

GridLayout LayOutGrid(const GraphicObjectGridCurved& grid, const DrawingInfos& infos,
                      const DeviceArea& area) {
    const bool inThousandths = grid.GetVersion() <= 1;
    const double divisor = inThousandths ? 1000 : 1;
    const double storedBranch = DeviceSize(grid.GetTickBranch() * divisor, grid, infos).y;
    const GraphicObjectBaseChain& curve = grid.GetCurve();
    const int precision = inThousandths ? 1 : FinestPrecision(curve, infos, std::abs(storedBranch));
    const double toPixels = 1.0 / precision;
    const int branch = ToDevice(std::abs(RoundHalfUp(storedBranch * precision)) / divisor);
    const std::vector<Vector> points = CurvePoints(curve, infos, precision, divisor);
    const Vector offset = Vector{1.0 * curve.GetOffsetX(), 1.0 * curve.GetOffsetY()} *
                          (inThousandths ? 1.0 : 1.0 * precision / kSubPixels);
    const std::vector<double> sides = Sides(grid);

    GridLayout layout;
    layout.precision = precision;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vector point = points[i];
        layout.curve.push_back(
            {LimitToDevice(std::trunc(point.x) + offset.x), LimitToDevice(std::trunc(point.y) + offset.y)});
        if (layout.ticks.size() == kMaxGridTicks ||
            !area.Widened(branch * toPixels).Contains(point.x * toPixels, point.y * toPixels))
            continue;

        const Vector previous = points[i == 0 ? i : i - 1];
        const Vector next = points[std::min(i + 1, points.size() - 1)];
        const bool major = i % 10 == 0 || i + 1 == points.size();
        const bool medium = i % 5 == 0;
        const int length = major ? branch : branch / (medium ? 2 : 5);
        const Vector half = Normalised(next.y - previous.y, previous.x - next.x) * length;
        layout.ticks.push_back({(point + half).OnDevice(), (point + half * -1).OnDevice()});
        if (!(major || medium) || !ShowsLabel(grid, major)) continue;
        for (const double side : sides) {
            layout.labels.push_back(
                {grid.GetTickStart() + static_cast<std::int64_t>(i) * grid.GetTickLabelStep(),
                 ((point + half * -side) * toPixels).OnDevice(), i == 0});
        }
    }
    return layout;
}
