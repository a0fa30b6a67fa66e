#include "gui/controls/annotations/LayerLimits.h"

#include <algorithm>
#include <vector>

#include "gui/controls/annotations/GraphicAxes.h"

namespace {

constexpr std::size_t kMaxTextBytes = 4096;
constexpr std::size_t kMaxPoints = 20000;
constexpr std::int64_t kMaxPassedPoints = 500000;

// For each segment, the points at whose height it passes. A plain outline has about two for each point; a
// scribble has the square of their number, and about as many crossings, each of which is work to draw.
std::int64_t CountPassedPoints(const std::vector<GraphicObjectPoint>& points) {
    std::vector<float> heights;
    for (const GraphicObjectPoint& point : points) heights.push_back(point.GetY());
    std::ranges::sort(heights);
    std::int64_t count = 0;
    for (std::size_t i = 1; i < points.size(); ++i) {
        const auto [top, bottom] = std::minmax({points[i - 1].GetY(), points[i].GetY()});
        count += std::ranges::lower_bound(heights, bottom) - std::ranges::lower_bound(heights, top);
    }
    return count;
}

bool IsPlain(const GraphicObjectBaseMultiPoint& shape) {
    return shape.GetPoints().size() <= kMaxPoints && CountPassedPoints(shape.GetPoints()) <= kMaxPassedPoints;
}

}  // namespace

bool IsWithinLimits(const GraphicObjectBase& object) {
    if (const auto* text = dynamic_cast<const GraphicObjectText*>(&object))
        return text->GetText().size() <= kMaxTextBytes;
    if (const auto* note = dynamic_cast<const GraphicObjectNote*>(&object))
        return note->GetLabel().size() <= kMaxTextBytes;
    if (const auto* grid = dynamic_cast<const GraphicObjectGridCurved*>(&object))
        return IsPlain(grid->GetCurve());
    const auto* shape = dynamic_cast<const GraphicObjectBaseMultiPoint*>(&object);
    return !shape || IsPlain(*shape);
}
