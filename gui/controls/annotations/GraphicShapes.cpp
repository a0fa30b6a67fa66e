#include "gui/controls/annotations/GraphicShapes.h"

bool GraphicObjectLine::SetUnit(int unit) {
    return GraphicObjectBase::SetUnit(unit) && m_start.SetUnit(unit) && m_end.SetUnit(unit);
}

void GraphicObjectLine::SetStartPoint(const GraphicObjectPoint& point) {
    m_start = point;
    m_start.SetUnit(GetUnit());
}

void GraphicObjectLine::SetEndPoint(const GraphicObjectPoint& point) {
    m_end = point;
    m_end.SetUnit(GetUnit());
}

bool GraphicObjectBaseMultiPoint::SetUnit(int unit) {
    if (!GraphicObjectBase::SetUnit(unit)) return false;
    for (GraphicObjectPoint& point : m_points) point.SetUnit(unit);
    return true;
}

void GraphicObjectBaseMultiPoint::SetPoints(std::vector<GraphicObjectPoint> points) {
    m_points = std::move(points);
    SetUnit(GetUnit());
}
