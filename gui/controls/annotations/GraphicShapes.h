#pragma once

// The geometric annotations. Coordinates and sizes are in the object's unit, and the points of a shape always
// have that unit too. Angles are in degrees, counter-clockwise on the screen.

#include <vector>

#include "gui/controls/annotations/GraphicObjectBase.h"

// An object with a position and a size. The position is the corner of a rectangle or ellipse, the centre of
// an arc, and the anchor of a text or grid.
class GraphicObjectBaseRectangle : public GraphicObjectBasePoint {
  public:
    void SetX(int x) { m_x = x; }
    void SetY(int y) { m_y = y; }
    void SetWidth(int width) { m_width = width; }
    void SetHeight(int height) { m_height = height; }

    int GetX() const { return m_x; }
    int GetY() const { return m_y; }
    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }

  private:
    int m_x = 0;
    int m_y = 0;
    int m_width = 0;
    int m_height = 0;
};

class GraphicObjectLine : public GraphicObjectBaseRectangle {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Line; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitLine(*this); }
    bool SetUnit(int unit) override;

    void SetStartPoint(const GraphicObjectPoint& point);
    void SetEndPoint(const GraphicObjectPoint& point);
    const GraphicObjectPoint& GetStartPoint() const { return m_start; }
    const GraphicObjectPoint& GetEndPoint() const { return m_end; }

  private:
    GraphicObjectPoint m_start;
    GraphicObjectPoint m_end;
};

class GraphicObjectBaseMultiPoint : public GraphicObjectBaseRectangle {
  public:
    bool SetUnit(int unit) override;

    void SetPoints(std::vector<GraphicObjectPoint> points);
    const std::vector<GraphicObjectPoint>& GetPoints() const { return m_points; }

  private:
    std::vector<GraphicObjectPoint> m_points;
};

// Straight segments from point to point.
class GraphicObjectBaseChain : public GraphicObjectBaseMultiPoint {
  public:
    // Moves the drawing, in hundredths of a device pixel.
    void SetOffsetX(int offset) { m_offsetX = offset; }
    void SetOffsetY(int offset) { m_offsetY = offset; }
    int GetOffsetX() const { return m_offsetX; }
    int GetOffsetY() const { return m_offsetY; }

  private:
    int m_offsetX = 0;
    int m_offsetY = 0;
};

class GraphicObjectPolyLine : public GraphicObjectBaseChain {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::PolyLine; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitPolyLine(*this); }
};

struct GraphicFillingRule {
    enum Enum : int { OddEven, Winding };
};

class GraphicObjectPolygon : public GraphicObjectBaseChain {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Polygon; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitPolygon(*this); }

    bool SetFillingRule(int rule) { return StoreUpTo(GraphicFillingRule::Winding, rule, m_fillingRule); }
    int GetFillingRule() const { return m_fillingRule; }

  private:
    int m_fillingRule = GraphicFillingRule::OddEven;
};

class GraphicObjectSpline : public GraphicObjectBaseMultiPoint {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Spline; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitSpline(*this); }
};

// A shape that fills its rectangle, which is turned about its corner.
class GraphicObjectBaseBox : public GraphicObjectBaseRectangle {
  public:
    void SetAngle(float angle) { m_angle = angle; }
    float GetAngle() const { return m_angle; }

  private:
    float m_angle = 0;
};

class GraphicObjectRectangle : public GraphicObjectBaseBox {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Rectangle; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitRectangle(*this); }

    // In device pixels.
    void SetCornerRadius(float radius) { m_cornerRadius = radius; }
    float GetCornerRadius() const { return m_cornerRadius; }

  private:
    float m_cornerRadius = 0;
};

class GraphicObjectEllipse : public GraphicObjectBaseBox {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Ellipse; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitEllipse(*this); }
};

// Part of a circle, counter-clockwise from the start to the end.
class GraphicObjectArc : public GraphicObjectBaseRectangle {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Arc; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitArc(*this); }

    void SetStartX(int x) { m_startX = x; }
    void SetStartY(int y) { m_startY = y; }
    void SetEndX(int x) { m_endX = x; }
    void SetEndY(int y) { m_endY = y; }

    int GetStartX() const { return m_startX; }
    int GetStartY() const { return m_startY; }
    int GetEndX() const { return m_endX; }
    int GetEndY() const { return m_endY; }

  private:
    int m_startX = 0;
    int m_startY = 0;
    int m_endX = 0;
    int m_endY = 0;
};
