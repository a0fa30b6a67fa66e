#pragma once

// Something that is done to annotation objects, in a way of its own for each class. An object's Accept calls
// the operation for its class and hands the result on.

class GraphicObjectArc;
class GraphicObjectEllipse;
class GraphicObjectGrid;
class GraphicObjectGridCurved;
class GraphicObjectGridOrient;
class GraphicObjectLine;
class GraphicObjectNote;
class GraphicObjectPoint;
class GraphicObjectPolygon;
class GraphicObjectPolyLine;
class GraphicObjectRectangle;
class GraphicObjectRuler;
class GraphicObjectSpline;
class GraphicObjectText;

class GraphicProcessor {
  public:
    virtual ~GraphicProcessor() = default;

    virtual bool VisitNote(const GraphicObjectNote& note) = 0;
    virtual bool VisitArc(const GraphicObjectArc& arc) = 0;
    virtual bool VisitEllipse(const GraphicObjectEllipse& ellipse) = 0;
    virtual bool VisitRectangle(const GraphicObjectRectangle& rectangle) = 0;
    virtual bool VisitText(const GraphicObjectText& text) = 0;
    virtual bool VisitGridCurved(const GraphicObjectGridCurved& grid) = 0;
    virtual bool VisitGridOrient(const GraphicObjectGridOrient& grid) = 0;
    virtual bool VisitGrid(const GraphicObjectGrid& grid) = 0;
    virtual bool VisitRuler(const GraphicObjectRuler& ruler) = 0;
    virtual bool VisitSpline(const GraphicObjectSpline& spline) = 0;
    virtual bool VisitPolygon(const GraphicObjectPolygon& polygon) = 0;
    virtual bool VisitPolyLine(const GraphicObjectPolyLine& polyLine) = 0;
    virtual bool VisitLine(const GraphicObjectLine& line) = 0;
    virtual bool VisitPoint(const GraphicObjectPoint& point) = 0;
};
