#include "gui/controls/annotations/ObjectReader.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>

#include "gui/controls/annotations/GraphicAxes.h"
#include "gui/controls/annotations/LayerLimits.h"
#include "gui/controls/annotations/LayerText.h"

namespace {

// Limited so that a number far too large stays finite, in a float and at any zoom.
float GetNumber(const LayerElement& element, const char* name) {
    return static_cast<float>(std::clamp(element.GetDoubleAttribute(name, 0), -1e30, 1e30));
}

// Hands attributes to the setters of an object. One that is absent or unreadable leaves the object as it is.
template <typename Object>
class Attributes {
  public:
    Attributes(const LayerElement& element, Object& object) : m_element(element), m_object(object) {}

    void Text(const char* name, auto setter) const {
        Parsed(name, setter, [](const std::string& text) { return text; });
    }
    void Colour(const char* name, auto setter) const {
        Parsed(name, setter,
               [](std::string_view text) { return ParseColour(text, GraphicObjectColor::White()); });
    }
    void Keyword(const char* name, auto setter, int (*parse)(std::string_view, int), int fallback) const {
        Parsed(name, setter, [=](std::string_view text) { return parse(text, fallback); });
    }
    void Integer(const char* name, auto setter) const {
        if (int value = 0; m_element.GetIntAttribute(name, value)) (m_object.*setter)(value);
    }
    void Boolean(const char* name, auto setter) const {
        if (const auto value = ParseBool(m_element.GetAttribute(name))) (m_object.*setter)(*value);
    }
    void Parsed(const char* name, auto setter, auto parse) const {
        if (std::string text; m_element.GetAttribute(name, text)) (m_object.*setter)(parse(text));
    }

  private:
    const LayerElement& m_element;
    Object& m_object;
};

void ReadPenWidth(const LayerElement& element, GraphicObjectBasePoint& object) {
    Attributes(element, object).Parsed("penwidth", &GraphicObjectBasePoint::SetPenWidth, ParsePenWidth);
}

void ReadPen(const LayerElement& element, GraphicObjectBasePoint& object) {
    ReadPenWidth(element, object);
    Attributes(element, object)
        .Keyword("penstyle", &GraphicObjectBasePoint::SetPenStyle, ParsePenStyle, GraphicPenStyle::Solid);
}

void ReadPenAndBrush(const LayerElement& element, GraphicObjectBasePoint& object) {
    ReadPen(element, object);
    Attributes(element, object)
        .Keyword("brushstyle", &GraphicObjectBasePoint::SetBrushStyle, ParseBrushStyle,
                 GraphicBrushStyle::Transparent);
}

void ReadFont(const LayerElement& element, GraphicObjectBaseText& object) {
    const Attributes read(element, object);
    read.Integer("fontsize", &GraphicObjectBaseText::SetFontSize);
    read.Keyword("fontfamily", &GraphicObjectBaseText::SetFontFamily, ParseFontFamily,
                 GraphicFontFamily::Default);
}

void ReadAxisAttributes(const LayerElement& element, GraphicObjectBaseAxis& axis) {
    const Attributes read(element, axis);
    read.Boolean("showlabels", &GraphicObjectBaseAxis::SetShowLabels);
    read.Boolean("showlabelsbothside", &GraphicObjectBaseAxis::SetShowLabelsBothSides);
    read.Boolean("showsecondarylabels", &GraphicObjectBaseAxis::SetShowSecondaryLabels);
    ReadFont(element, axis);
}

void ReadGridTickAttributes(const LayerElement& element, GraphicObjectGridBase& grid) {
    const Attributes read(element, grid);
    read.Integer("tickstart", &GraphicObjectGridBase::SetTickStart);
    read.Integer("ticksperunit", &GraphicObjectGridBase::SetTicksPerUnit);
    read.Integer("tickcount", &GraphicObjectGridBase::SetTickCount);
    read.Integer("tickbranch", &GraphicObjectGridBase::SetTickBranch);
    ReadAxisAttributes(element, grid);
}

void ReadGridOrientation(const LayerElement& element, GraphicObjectGridOrient& grid) {
    grid.SetOrientation(GetNumber(element, "orientationx"), GetNumber(element, "orientationy"));
    grid.SetDirection(GetNumber(element, "directionx"), GetNumber(element, "directiony"));
    Attributes(element, grid).Integer("ticklabelstep", &GraphicObjectGridOrient::SetTickLabelStep);
    grid.SetTickSpacing(GetNumber(element, "tickspacing"));
}

// All points, with missing ones at (0, 0) up to the least count.
std::vector<GraphicObjectPoint> ReadPoints(const LayerElement& element, const GraphicObjectBase& object,
                                           std::size_t leastCount = 0) {
    std::vector<GraphicObjectPoint> points;
    for (const LayerElement& point : ChildrenNamed(element, "Point"))
        points.emplace_back(GetNumber(point, "x"), GetNumber(point, "y"), object);
    while (points.size() < leastCount) points.emplace_back(0, 0, object);
    return points;
}

void ReadEnds(const LayerElement& element, auto& object) {
    const auto points = ReadPoints(element, object, 2);
    object.SetStartPoint(points[0]);
    object.SetEndPoint(points[1]);
}

struct WholePoint {
    int x = 0;
    int y = 0;
};

// The first points as integers, missing ones at (0, 0); the very first is the object's position. Nothing when
// one of them lacks a coordinate.
template <std::size_t count = 1>
std::optional<std::array<WholePoint, count>> ReadPosition(const LayerElement& element,
                                                          GraphicObjectBaseRectangle& object) {
    std::array<WholePoint, count> points;
    const std::vector<LayerElement> children = ChildrenNamed(element, "Point");
    for (std::size_t i = 0; i < std::min(count, children.size()); ++i) {
        if (!children[i].GetIntAttribute("x", points[i].x) || !children[i].GetIntAttribute("y", points[i].y))
            return std::nullopt;
    }
    object.SetX(points[0].x);
    object.SetY(points[0].y);
    return points;
}

int Distance(std::int64_t from, std::int64_t to) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<std::int64_t>(to - from, Limits::min(), Limits::max()));
}

// One function for each class, or for the base that several share. False leaves the object out.

bool Read(const LayerElement& element, GraphicObjectPoint& point) {
    ReadPenWidth(element, point);
    Attributes(element, point).Boolean("crossed", &GraphicObjectPoint::SetCrossed);
    const LayerElement position = element.FirstChild("Point");
    point.SetX(GetNumber(position, "x"));
    point.SetY(GetNumber(position, "y"));
    return true;
}

bool Read(const LayerElement& element, GraphicObjectLine& line) {
    ReadPen(element, line);
    ReadEnds(element, line);
    return true;
}

bool Read(const LayerElement& element, GraphicObjectBaseMultiPoint& shape) {
    ReadPen(element, shape);
    shape.SetPoints(ReadPoints(element, shape));
    return true;
}

bool Read(const LayerElement& element, GraphicObjectPolygon& polygon) {
    ReadPenAndBrush(element, polygon);
    Attributes(element, polygon)
        .Keyword("fillingrule", &GraphicObjectPolygon::SetFillingRule, ParseFillingRule,
                 GraphicFillingRule::OddEven);
    polygon.SetPoints(ReadPoints(element, polygon));
    return true;
}

bool Read(const LayerElement& element, GraphicObjectText& text) {
    const Attributes read(element, text);
    read.Colour("backgroundColor", &GraphicObjectText::SetBackgroundColour);
    read.Text("value", &GraphicObjectText::SetText);
    text.SetAngle(GetNumber(element, "angle"));
    read.Keyword("textorigin", &GraphicObjectText::SetTextOrigin, ParseTextOrigin,
                 GraphicTextOrigin::TopLeft);
    ReadFont(element, text);
    read.Keyword("fontstyle", &GraphicObjectText::SetFontStyle, ParseFontStyle, GraphicFontStyle::Normal);
    read.Keyword("fontweight", &GraphicObjectText::SetFontWeight, ParseFontWeight, GraphicFontWeight::Normal);
    return ReadPosition(element, text).has_value();
}

bool Read(const LayerElement& element, GraphicObjectBaseBox& box) {
    ReadPenAndBrush(element, box);
    const auto corners = ReadPosition<2>(element, box);
    if (!corners) return false;
    const auto [first, second] = *corners;
    box.SetWidth(Distance(first.x, second.x));
    box.SetHeight(Distance(first.y, second.y));
    box.SetAngle(GetNumber(element, "angle"));
    return true;
}

bool Read(const LayerElement& element, GraphicObjectArc& arc) {
    ReadPen(element, arc);
    const auto points = ReadPosition<3>(element, arc);
    if (!points) return false;
    arc.SetStartX((*points)[1].x);
    arc.SetStartY((*points)[1].y);
    arc.SetEndX((*points)[2].x);
    arc.SetEndY((*points)[2].y);
    return true;
}

bool Read(const LayerElement& element, GraphicObjectGrid& grid) {
    ReadGridTickAttributes(element, grid);
    grid.SetAngle(GetNumber(element, "angle"));
    Attributes(element, grid).Integer("tickstep", &GraphicObjectGrid::SetTickStep);
    return ReadPosition(element, grid).has_value();
}

bool Read(const LayerElement& element, GraphicObjectGridOrient& grid) {
    ReadGridTickAttributes(element, grid);
    ReadGridOrientation(element, grid);
    return ReadPosition(element, grid).has_value();
}

bool Read(const LayerElement& element, GraphicObjectGridCurved& grid) {
    ReadGridTickAttributes(element, grid);
    ReadGridOrientation(element, grid);
    ReadPen(element, grid);
    grid.SetPoints(ReadPoints(element, grid));
    return true;
}

bool Read(const LayerElement& element, GraphicObjectRuler& ruler) {
    const Attributes read(element, ruler);
    read.Keyword("placement", &GraphicObjectRuler::SetPlacement, ParsePlacement, RulerPlacement::Top);
    read.Boolean("showbaseline", &GraphicObjectRuler::SetShowBaseline);
    read.Boolean("showzero", &GraphicObjectRuler::SetShowZero);
    read.Boolean("showfirstunitonly", &GraphicObjectRuler::SetShowFirstUnitOnly);
    read.Text("units", &GraphicObjectRuler::SetUnits);
    ReadAxisAttributes(element, ruler);
    return ReadPosition(element, ruler).has_value();
}

bool Read(const LayerElement& element, GraphicObjectNote& note) {
    ReadPen(element, note);
    const Attributes read(element, note);
    read.Boolean("showarrow", &GraphicObjectNote::SetShowArrow);
    read.Boolean("showlabel", &GraphicObjectNote::SetShowLabel);
    if (note.GetShowLabel()) read.Text("label", &GraphicObjectNote::SetLabel);
    read.Integer("labelsize", &GraphicObjectNote::SetLabelSize);
    read.Keyword("labeldecoration", &GraphicObjectNote::SetLabelDecoration, ParseLabelDecoration,
                 GraphicLabelDecoration::Rectangle);
    read.Colour("labelcolor", &GraphicObjectNote::SetLabelColour);
    note.SetAnnotation(DecodeLineBreaks(element.FirstChild("Annotation").GetText()));
    ReadEnds(element, note);
    return true;
}

struct ObjectClass {
    std::unique_ptr<GraphicObjectBase> (*create)();
    bool (*read)(const LayerElement& element, GraphicObjectBase& created);
};

template <typename Object>
constexpr ObjectClass kClass = {
    []() -> std::unique_ptr<GraphicObjectBase> { return std::make_unique<Object>(); },
    [](const LayerElement& element, GraphicObjectBase& created) {
        return Read(element, static_cast<Object&>(created));
    },
};

// By type code.
constexpr ObjectClass kClasses[] = {
    kClass<GraphicObjectPoint>,      kClass<GraphicObjectLine>,    kClass<GraphicObjectPolyLine>,
    kClass<GraphicObjectPolygon>,    kClass<GraphicObjectSpline>,  kClass<GraphicObjectText>,
    kClass<GraphicObjectRectangle>,  kClass<GraphicObjectEllipse>, kClass<GraphicObjectArc>,
    kClass<GraphicObjectGrid>,       kClass<GraphicObjectRuler>,   kClass<GraphicObjectGridOrient>,
    kClass<GraphicObjectGridCurved>, kClass<GraphicObjectNote>,    kClass<GraphicObjectNote>,
};
static_assert(std::size(kClasses) == GraphicObjectType::NotePositioner + 1);

}  // namespace

std::vector<LayerElement> ChildrenNamed(const LayerElement& parent, std::string_view name) {
    std::vector<LayerElement> children;
    for (LayerElement child = parent.NextChild(); child; child = parent.NextChild(child)) {
        if (child.GetName() == name) children.push_back(child);
    }
    return children;
}

std::unique_ptr<GraphicObjectBase> CreateObject(int type) {
    return IsValidType(type) ? kClasses[type].create() : nullptr;
}

bool ParseObject(const LayerElement& element, GraphicObjectContainerSorted& layer) {
    std::string typeName, unit, colour;
    if (!element.GetAttribute("type", typeName) || !element.GetAttribute("unit", unit) ||
        !element.GetAttribute("color", colour))
        return false;

    const int type = ParseGraphicObjectType(typeName);
    std::unique_ptr<GraphicObjectBase> object = CreateObject(type);
    if (!object || !object->SetUnit(ParseUnit(unit))) return true;
    object->SetVersion(element.GetDoubleAttribute("version", 1));
    if (int visibility = 0; element.GetIntAttribute("visibility", visibility))
        object->SetVisible(visibility != 0);
    object->SetColour(ParseColour(colour, GraphicObjectColor::White()));
    if (kClasses[type].read(element, *object) && IsWithinLimits(*object)) layer.Add(std::move(object));
    return true;
}
