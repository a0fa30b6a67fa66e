#pragma once

// The annotations that measure: a ruler along a side of the image, and three rows of numbered ticks, called
// grids. They hold settings; RulerTicks.h and GridTicks.h make ticks of them.

#include "gui/controls/annotations/GraphicTexts.h"

class GraphicObjectBaseAxis : public GraphicObjectBaseText {
  public:
    void SetShowLabels(bool show) { m_showLabels = show; }
    void SetShowLabelsBothSides(bool show) { m_showLabelsBothSides = show; }
    void SetShowSecondaryLabels(bool show) { m_showSecondaryLabels = show; }

    bool GetShowLabels() const { return m_showLabels; }
    bool GetShowLabelsBothSides() const { return m_showLabelsBothSides; }
    bool GetShowSecondaryLabels() const { return m_showSecondaryLabels; }

  private:
    bool m_showLabels = true;
    bool m_showLabelsBothSides = false;
    bool m_showSecondaryLabels = false;
};

struct RulerPlacement {
    enum Enum : int { Left, Top, Right, Bottom };
};

class GraphicObjectRuler : public GraphicObjectBaseAxis {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Ruler; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitRuler(*this); }

    bool SetPlacement(int placement) { return StoreUpTo(RulerPlacement::Bottom, placement, m_placement); }
    // Only kept: a ruler is always drawn in millimetres.
    void SetUnits(std::string units) { m_units = std::move(units); }
    void SetShowBaseline(bool show) { m_showBaseline = show; }
    void SetShowZero(bool show) { m_showZero = show; }
    void SetShowFirstUnitOnly(bool show) { m_showFirstUnitOnly = show; }

    int GetPlacement() const { return m_placement; }
    const std::string& GetUnits() const { return m_units; }
    bool GetShowBaseline() const { return m_showBaseline; }
    bool GetShowZero() const { return m_showZero; }
    bool GetShowFirstUnitOnly() const { return m_showFirstUnitOnly; }

  private:
    std::string m_units;
    int m_placement = RulerPlacement::Top;
    bool m_showBaseline = false;
    bool m_showZero = false;
    bool m_showFirstUnitOnly = false;
};

class GraphicObjectGridBase : public GraphicObjectBaseAxis {
  public:
    void SetTickCount(int count) { m_tickCount = count; }
    // The length of a full tick.
    void SetTickBranch(int length) { m_tickBranch = length; }
    // The value of the first label.
    void SetTickStart(int value) { m_tickStart = value; }
    // So many ticks from one long tick to the next.
    void SetTicksPerUnit(int count) { m_ticksPerUnit = count; }

    int GetTickCount() const { return m_tickCount; }
    int GetTickBranch() const { return m_tickBranch; }
    int GetTickStart() const { return m_tickStart; }
    int GetTicksPerUnit() const { return m_ticksPerUnit; }

  protected:
    GraphicObjectGridBase() { SetShowLabelsBothSides(true); }

  private:
    int m_tickCount = 0;
    int m_tickBranch = 0;
    int m_tickStart = 0;
    int m_ticksPerUnit = 10;
};

// A horizontal row whose middle tick stands on the object's position.
class GraphicObjectGrid : public GraphicObjectGridBase {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Grid; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitGrid(*this); }

    // From tick to tick: the distance, and the growth of the label too.
    void SetTickStep(int step) { m_tickStep = step; }
    // Tilts the ticks, not the row.
    void SetAngle(float angle) { m_angle = angle; }

    int GetTickStep() const { return m_tickStep; }
    float GetAngle() const { return m_angle; }

  private:
    int m_tickStep = 0;
    float m_angle = 0;
};

struct GraphicVector {
    float x = 0;
    float y = 0;
};

// A row that starts at the object's position and runs in any direction.
class GraphicObjectGridOrient : public GraphicObjectGridBase {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::GridOrient; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitGridOrient(*this); }

    // Where the ticks point, and where the row runs. The lengths do not matter.
    void SetOrientation(float x, float y) { m_orientation = {x, y}; }
    void SetDirection(float x, float y) { m_direction = {x, y}; }
    void SetTickLabelStep(int step) { m_tickLabelStep = step; }
    void SetTickSpacing(float spacing) { m_tickSpacing = spacing; }

    GraphicVector GetOrientation() const { return m_orientation; }
    GraphicVector GetDirection() const { return m_direction; }
    int GetTickLabelStep() const { return m_tickLabelStep; }
    float GetTickSpacing() const { return m_tickSpacing; }

  private:
    GraphicVector m_orientation{0, 1};
    GraphicVector m_direction{1, 0};
    int m_tickLabelStep = 1;
    float m_tickSpacing = 1;
};

// A tick across a curve at each of its points. Up to version 1 the points are in thousandths of the unit.
class GraphicObjectGridCurved : public GraphicObjectGridOrient {
  public:
    GraphicObjectGridCurved() { SetVersion(1.1); }

    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::GridCurved; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitGridCurved(*this); }
    bool SetUnit(int unit) override { return GraphicObjectBase::SetUnit(unit) && m_curve.SetUnit(unit); }

    void SetPoints(std::vector<GraphicObjectPoint> points) { m_curve.SetPoints(std::move(points)); }
    void SetOffsetX(int offset) { m_curve.SetOffsetX(offset); }
    void SetOffsetY(int offset) { m_curve.SetOffsetY(offset); }
    // Points and offsets. Colour and pen are the grid's.
    const GraphicObjectBaseChain& GetCurve() const { return m_curve; }

  private:
    GraphicObjectPolyLine m_curve;
};
