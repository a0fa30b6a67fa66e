#pragma once

// Annotations are vector objects that are drawn over an image. Here is what all of them have, and the
// simplest of them, the point. A new object has the values that a layer file leaves it with when it says
// nothing. A setter that returns false has refused the value and changed nothing.

#include <cstddef>
#include <memory>
#include <string_view>

#include "gui/controls/annotations/GraphicObjectColor.h"
#include "gui/controls/annotations/GraphicProcessor.h"

struct GraphicObjectType {
    enum Enum : int {
        Point,
        Line,
        PolyLine,
        Polygon,
        Spline,
        Text,
        Rectangle,
        Ellipse,
        Arc,
        Grid,
        Ruler,
        GridOrient,
        GridCurved,
        Note,
        NotePositioner,  // only in files: it is read as a note
    };
};

struct GraphicObjectUnit {
    enum Enum : int {
        Pixel,    // of the image
        Display,  // percent of the image, or of the owner's rectangle
    };
};

struct GraphicPenStyle {
    enum Enum : int { Transparent, Solid, Dot, LongDash, ShortDash, DotDash };
};

struct GraphicBrushStyle {
    enum Enum : int {
        Transparent,
        Solid,
        BackwardDiagonalHatch,
        CrossedDiagonalHatch,
        ForwardDiagonalHatch,
        CrossHatch,
        HorizontalHatch,
        VerticalHatch,
    };
};

constexpr bool IsValidType(int type) {
    return type >= GraphicObjectType::Point && type <= GraphicObjectType::NotePositioner;
}
constexpr bool IsValidUnit(int unit) {
    return unit == GraphicObjectUnit::Pixel || unit == GraphicObjectUnit::Display;
}
// In capitals; "UNKNOWN" for a code that is no type.
std::string_view GraphicObjectTypeName(int type);

class GraphicObjectBase {
  public:
    virtual ~GraphicObjectBase() = default;

    virtual GraphicObjectType::Enum GetType() const = 0;
    virtual bool Accept(GraphicProcessor& processor) const = 0;
    std::string_view GetTypeName() const { return GraphicObjectTypeName(GetType()); }

    // Of the object's description in the layer file.
    void SetVersion(double version) { m_version = version; }
    double GetVersion() const { return m_version; }

    void SetVisible(bool visible) { m_visible = visible; }
    bool IsVisible() const { return m_visible; }

    virtual bool SetUnit(int unit);
    GraphicObjectUnit::Enum GetUnit() const { return m_unit; }

    virtual bool SetColour(const GraphicObjectColor& colour);
    const GraphicObjectColor& GetColour() const { return m_colour; }

    // The object that display units refer to. It must live as long as this one.
    void SetOwner(const GraphicObjectBase* owner) { m_owner = owner; }
    const GraphicObjectBase* GetOwner() const { return m_owner; }

    // An object that is drawn right after this one and goes with it. Copies of this one share it.
    void SetAttachedObject(std::unique_ptr<GraphicObjectBase> object) { m_attached = std::move(object); }
    const GraphicObjectBase* GetAttachedObject() const { return m_attached.get(); }

  protected:
    GraphicObjectBase() = default;
    GraphicObjectBase(const GraphicObjectBase&) = default;
    GraphicObjectBase& operator=(const GraphicObjectBase&) = default;

  private:
    double m_version = 1;
    const GraphicObjectBase* m_owner = nullptr;
    std::shared_ptr<const GraphicObjectBase> m_attached;
    GraphicObjectUnit::Enum m_unit = GraphicObjectUnit::Pixel;
    GraphicObjectColor m_colour = GraphicObjectColor::White();
    bool m_visible = true;
};

// The length of the chain of attached objects behind this one.
std::size_t CountAttached(const GraphicObjectBase& object);

// An object with a pen and a brush.
class GraphicObjectBasePoint : public GraphicObjectBase {
  public:
    static constexpr int kMaxPenWidth = 20;

    bool SetPenWidth(int width) { return StoreUpTo(kMaxPenWidth, width, m_penWidth); }
    bool SetPenStyle(int style) { return StoreUpTo(GraphicPenStyle::DotDash, style, m_penStyle); }
    bool SetBrushStyle(int style) { return StoreUpTo(GraphicBrushStyle::VerticalHatch, style, m_brushStyle); }
    // A point is then drawn as a small cross.
    void SetCrossed(bool crossed) { m_crossed = crossed; }

    int GetPenWidth() const { return m_penWidth; }
    int GetPenStyle() const { return m_penStyle; }
    int GetBrushStyle() const { return m_brushStyle; }
    bool IsCrossed() const { return m_crossed; }

  protected:
    static bool StoreUpTo(int limit, int value, int& field) {
        if (value <= limit) field = value;
        return value <= limit;
    }

  private:
    int m_penWidth = 1;
    int m_penStyle = GraphicPenStyle::Solid;
    int m_brushStyle = GraphicBrushStyle::Transparent;
    bool m_crossed = false;
};

class GraphicObjectPoint : public GraphicObjectBasePoint {
  public:
    GraphicObjectPoint() = default;
    // A point with the unit and colour of an object.
    GraphicObjectPoint(float x, float y, const GraphicObjectBase& like);

    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Point; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitPoint(*this); }

    void SetX(float x) { m_x = x; }
    void SetY(float y) { m_y = y; }
    float GetX() const { return m_x; }
    float GetY() const { return m_y; }

  private:
    float m_x = 0;
    float m_y = 0;
};
