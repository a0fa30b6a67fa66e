#include "gui/controls/annotations/GraphicObjectBase.h"

std::string_view GraphicObjectTypeName(int type) {
    constexpr std::string_view names[] = {
        "POINT", "LINE", "POLYLINE", "POLYGON",    "SPLINE",     "TEXT", "RECTANGLE",      "ELLIPSE",
        "ARC",   "GRID", "RULER",    "GRIDORIENT", "GRIDCURVED", "NOTE", "NOTEPOSITIONER",
    };
    return IsValidType(type) ? names[type] : "UNKNOWN";
}

bool GraphicObjectBase::SetUnit(int unit) {
    if (!IsValidUnit(unit)) return false;
    m_unit = static_cast<GraphicObjectUnit::Enum>(unit);
    return true;
}

bool GraphicObjectBase::SetColour(const GraphicObjectColor& colour) {
    if (!colour.IsOk()) return false;
    m_colour = colour;
    return true;
}

std::size_t CountAttached(const GraphicObjectBase& object) {
    std::size_t count = 0;
    for (auto* next = object.GetAttachedObject(); next; next = next->GetAttachedObject()) ++count;
    return count;
}

GraphicObjectPoint::GraphicObjectPoint(float x, float y, const GraphicObjectBase& like) : m_x(x), m_y(y) {
    GraphicObjectBase::SetUnit(like.GetUnit());
    GraphicObjectBase::SetColour(like.GetColour());
}
