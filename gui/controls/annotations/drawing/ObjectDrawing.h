#pragma once

// Draws annotation objects on a device context that has a user scale of 1 and its origin where the
// orientation puts it. A visit draws the object when it is visible, and in any case the one attached to it.
// It fails only for a visible shape without points. The background of a text stays on for the texts after it.

#include "gui/controls/annotations/GraphicProcessor.h"

class DrawingInfos;
class GraphicObjectBase;
class GraphicObjectBaseMultiPoint;
class wxDC;

namespace Controls {

class wxGraphicProcessor : public GraphicProcessor {
  public:
    wxGraphicProcessor(const DrawingInfos& infos, wxDC& dc) : m_infos(infos), m_dc(dc) {}

    bool VisitNote(const GraphicObjectNote& note) override;
    bool VisitArc(const GraphicObjectArc& arc) override;
    bool VisitEllipse(const GraphicObjectEllipse& ellipse) override;
    bool VisitRectangle(const GraphicObjectRectangle& rectangle) override;
    bool VisitText(const GraphicObjectText& text) override;
    bool VisitGridCurved(const GraphicObjectGridCurved& grid) override;
    bool VisitGridOrient(const GraphicObjectGridOrient& grid) override;
    bool VisitGrid(const GraphicObjectGrid& grid) override;
    bool VisitRuler(const GraphicObjectRuler& ruler) override;
    bool VisitSpline(const GraphicObjectSpline& spline) override;
    bool VisitPolygon(const GraphicObjectPolygon& polygon) override;
    bool VisitPolyLine(const GraphicObjectPolyLine& polyLine) override;
    bool VisitLine(const GraphicObjectLine& line) override;
    bool VisitPoint(const GraphicObjectPoint& point) override;

  private:
    template <typename Object>
    bool Visit(const Object& object, void (*draw)(wxDC&, const Object&, const DrawingInfos&),
               const GraphicObjectBaseMultiPoint* points = nullptr);

    const DrawingInfos& m_infos;
    wxDC& m_dc;
};

}  // namespace Controls
