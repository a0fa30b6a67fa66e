#include "gui/controls/annotations/drawing/ObjectDrawing.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "gui/controls/WxText.h"
#include "gui/controls/annotations/drawing/DrawingStyle.h"
#include "gui/controls/annotations/drawing/GridDrawing.h"
#include "gui/controls/annotations/drawing/RulerDrawing.h"

namespace Controls {
namespace {

void SelectPenAndBrush(wxDC& dc, const GraphicObjectBasePoint& object, const DrawingInfos& infos,
                       double outline) {
    dc.SetPen(MakePen(object, infos, outline));
    dc.SetBrush(MakeBrush(object, infos));
}

void DrawSegment(wxDC& dc, DevicePoint from, DevicePoint to) { dc.DrawLine(from.x, from.y, to.x, to.y); }

void DrawCurve(wxDC& dc, const std::vector<DevicePoint>& points) {
    if (points.size() > 1) dc.DrawSpline(static_cast<int>(points.size()), ToWxPoints(points).data());
}

void DrawPoint(wxDC& dc, const GraphicObjectPoint& point, const DrawingInfos& infos) {
    dc.SetPen(wxPen(DrawingColour(point, infos), std::max(point.GetPenWidth(), 1)));
    const auto [x, y] = ToDisplayPoint(point, infos);
    if (!point.IsCrossed()) return dc.DrawPoint(x, y);
    constexpr int arm = 5;
    dc.DrawLine(x, y - arm, x, y + arm);
    dc.DrawLine(x - arm, y, x + arm, y);
}

void DrawLine(wxDC& dc, const GraphicObjectLine& line, const DrawingInfos& infos) {
    const DevicePoint start = ToDisplayPoint(line.GetStartPoint(), infos);
    const DevicePoint end = ToDisplayPoint(line.GetEndPoint(), infos);
    dc.SetPen(MakePen(line, infos, PathLength({start, end})));
    DrawSegment(dc, start, end);
}

std::vector<DevicePoint> ChainPoints(const GraphicObjectBaseChain& chain, const DrawingInfos& infos,
                                     int precision) {
    return ToDisplayPoints(chain, infos, precision, {chain.GetOffsetX(), chain.GetOffsetY()});
}

void DrawPolyLine(wxDC& dc, const GraphicObjectPolyLine& polyLine, const DrawingInfos& infos) {
    const int precision = FinestPrecision(polyLine, infos);
    const std::vector<DevicePoint> points = ChainPoints(polyLine, infos, precision);
    const SubPixelScale scale(dc, precision);
    dc.SetPen(MakePen(polyLine, infos, PathLength(points), precision));
    DrawLines(dc, points);
}

void DrawPolygon(wxDC& dc, const GraphicObjectPolygon& polygon, const DrawingInfos& infos) {
    if (polygon.GetPoints().size() < 2) return;
    const bool winding = polygon.GetFillingRule() == GraphicFillingRule::Winding;
    const auto draw = [&](int precision, bool outlined, const wxBrush& brush) {
        const std::vector<DevicePoint> corners = ChainPoints(polygon, infos, precision);
        const std::vector<wxPoint> points = ToWxPoints(corners);
        const SubPixelScale scale(dc, precision);
        dc.SetPen(outlined ? MakePen(polygon, infos, PathLength(corners), precision) : *wxTRANSPARENT_PEN);
        dc.SetBrush(brush);
        dc.DrawPolygon(static_cast<int>(points.size()), points.data(), 0, 0,
                       winding ? wxWINDING_RULE : wxODDEVEN_RULE);
    };

    // Hatching shrinks with the scale, so it is laid down in whole pixels.
    const wxBrush brush = MakeBrush(polygon, infos);
    if (brush.IsHatch()) draw(1, false, brush);
    draw(FinestPrecision(polygon, infos), true, brush.IsHatch() ? *wxTRANSPARENT_BRUSH : brush);
}

void DrawSpline(wxDC& dc, const GraphicObjectSpline& spline, const DrawingInfos& infos) {
    const std::vector<DevicePoint> points = ToDisplayPoints(spline, infos);
    dc.SetPen(MakePen(spline, infos, PathLength(points)));
    DrawCurve(dc, points);
}

// The box of a rectangle or ellipse. Along a mirrored axis it reaches the other way from its corner.
struct DeviceBox {
    DeviceBox(const GraphicObjectBaseBox& box, const DrawingInfos& infos)
        : corner(ToDisplayPoint(box, infos)),
          size(ToDisplayWidth(box, infos), ToDisplayHeight(box, infos)),
          sense(IsMirroredX(infos) ? -1 : 1, IsMirroredY(infos) ? -1 : 1),
          angle(box.GetAngle()) {}

    wxRect Upright() const {
        return {corner.x + std::min(sense.x * size.x, 0), corner.y + std::min(sense.y * size.y, 0),
                std::abs(size.x), std::abs(size.y)};
    }
    double Perimeter() const { return 2.0 * (std::abs(size.x) + std::abs(size.y)); }
    // At so much of the width and the height.
    DevicePoint Turned(double across, double down) const {
        const DevicePoint offset = TurnAbout({}, across * size.x, down * size.y, angle);
        return {corner.x + sense.x * offset.x, corner.y + sense.y * offset.y};
    }

    DevicePoint corner;
    wxSize size;
    wxSize sense;
    float angle;
};

// After an ellipse the toolkit's printer context has lost the colour that it believes to be set, and whatever
// follows in that colour would be missing from the paper. Another brush makes it set the next one anew.
void DrawEllipseIn(wxDC& dc, const wxRect& rect) {
    dc.DrawEllipse(rect);
    const wxDCBrushChanger other(dc, *wxTRANSPARENT_BRUSH);
}

void DrawRectangle(wxDC& dc, const GraphicObjectRectangle& rectangle, const DrawingInfos& infos) {
    const DeviceBox box(rectangle, infos);
    SelectPenAndBrush(dc, rectangle, infos, box.Perimeter());
    if (box.angle == 0) return dc.DrawRoundedRectangle(box.Upright(), rectangle.GetCornerRadius());
    DrawLines(dc, {box.corner, box.Turned(1, 0), box.Turned(1, 1), box.Turned(0, 1), box.corner});
}

void DrawEllipse(wxDC& dc, const GraphicObjectEllipse& ellipse, const DrawingInfos& infos) {
    const DeviceBox box(ellipse, infos);
    SelectPenAndBrush(dc, ellipse, infos, box.Perimeter());
    if (box.angle == 0) return DrawEllipseIn(dc, box.Upright());
    std::vector<DevicePoint> points;
    for (int degrees = 0; degrees <= 360; degrees += 10)
        points.push_back(
            box.Turned((1 + std::cos(ToRadians(degrees))) / 2, (1 + std::sin(ToRadians(degrees))) / 2));
    DrawCurve(dc, points);
}

void DrawArc(wxDC& dc, const GraphicObjectArc& arc, const DrawingInfos& infos) {
    const auto onDevice = [&](int x, int y) {
        return ToDisplayPoint(GraphicObjectPoint(static_cast<float>(x), static_cast<float>(y), arc), infos);
    };
    DevicePoint start = onDevice(arc.GetStartX(), arc.GetStartY());
    DevicePoint end = onDevice(arc.GetEndX(), arc.GetEndY());
    const DevicePoint centre = ToDisplayPoint(arc, infos);
    const double radius = PathLength({centre, start});
    // One mirror turns counter-clockwise into clockwise; two turn it back.
    if (IsMirroredX(infos) != IsMirroredY(infos) && end != centre) {
        // The start gives the radius and the end only a direction, so the end has to come onto the circle.
        const double share = radius / PathLength({centre, end});
        const DevicePoint onCircle{LimitToDevice(std::round(std::lerp(centre.x, end.x, share))),
                                   LimitToDevice(std::round(std::lerp(centre.y, end.y, share)))};
        // Equal points would make a whole circle of an empty arc.
        if (onCircle != start) end = std::exchange(start, onCircle);
    }
    SelectPenAndBrush(dc, arc, infos, 2 * std::numbers::pi * radius);
    dc.DrawArc(start.x, start.y, end.x, end.y, centre.x, centre.y);
}

wxSize OriginInText(int origin, wxSize size) {
    switch (origin) {
        case GraphicTextOrigin::TopRight:
            return {size.x, 0};
        case GraphicTextOrigin::BottomLeft:
            return {0, size.y};
        case GraphicTextOrigin::BottomRight:
            return size;
        case GraphicTextOrigin::Centre:
            return size / 2;
        default:
            return {0, 0};
    }
}

void DrawText(wxDC& dc, const GraphicObjectText& text, const DrawingInfos& infos) {
    dc.SetFont(MakeFont(ScaledFontSize(text.GetFontSize(), infos), text));
    dc.SetTextForeground(DrawingColour(text, infos));
    if (text.HasBackgroundColour()) {
        dc.SetBackgroundMode(wxBRUSHSTYLE_SOLID);
        dc.SetTextBackground(ToWxColour(text.GetBackgroundColour()));
    }
    const wxString value = ToWxString(text.GetText());
    const wxSize origin = OriginInText(text.GetTextOrigin(), dc.GetTextExtent(value));
    const DevicePoint anchor = ToDisplayPoint(text, infos);
    PaintText(dc, value, wxPoint(anchor.x, anchor.y) - origin, text.GetAngle());
}

void DrawArrowHead(wxDC& dc, DevicePoint tip, DevicePoint tail) {
    const double dx = tail.x - tip.x;
    const double dy = tail.y - tip.y;
    const double distance = std::hypot(dx, dy);
    const double share = distance > 0 ? dc.GetTextExtent(" ").y / distance : 0;
    for (const double degrees : {21, -21})
        DrawSegment(dc, tip, TurnAbout(tip, dx * share, dy * share, degrees));
}

// The label and its frame lie beyond the end of the line, away from its start.
void DrawNoteLabel(wxDC& dc, const GraphicObjectNote& note, DevicePoint start, DevicePoint end) {
    const int decoration = note.GetLabelDecoration();
    const bool ellipse = decoration == GraphicLabelDecoration::Ellipse;
    const bool rectangle = decoration == GraphicLabelDecoration::Rectangle;
    const wxString text = ToWxString(note.GetLabel());
    const wxSize size = dc.GetTextExtent(text);
    const wxSize framed = size + (rectangle ? wxSize(12, 12) : wxSize(0, ellipse ? 6 : 0));

    const double centreX = end.x + (end.x > start.x ? 0.5 : -0.5) * framed.x;
    const double centreY = end.y + (end.y >= start.y ? 0.5 : -0.5) * framed.y;
    const auto aboutCentre = [&](double width, double height) {
        return wxRect(ToDevice(centreX - width / 2), ToDevice(centreY - height / 2), ToDevice(width),
                      ToDevice(height));
    };
    if (rectangle) dc.DrawRectangle(aboutCentre(framed.x, framed.y));
    if (ellipse)
        DrawEllipseIn(dc, aboutCentre(framed.x * std::numbers::sqrt2, framed.y * std::numbers::sqrt2));

    const wxDCTextColourChanger colour(dc, ToWxColour(note.GetLabelColour()));
    PaintText(dc, text, aboutCentre(size.x, size.y).GetPosition());
}

void DrawNote(wxDC& dc, const GraphicObjectNote& note, const DrawingInfos& infos) {
    dc.SetTextForeground(DrawingColour(note, infos));
    dc.SetFont(MakeFont(DeviceFontSize(note.GetLabelSize(), infos), note.GetLabelFont()));
    const DevicePoint start = ToDisplayPoint(note.GetStartPoint(), infos);
    const DevicePoint end = ToDisplayPoint(note.GetEndPoint(), infos);
    SelectPenAndBrush(dc, note, infos, PathLength({start, end}));
    DrawSegment(dc, start, end);
    if (note.GetShowArrow()) DrawArrowHead(dc, start, end);
    if (note.HasLabel()) DrawNoteLabel(dc, note, start, end);
}

}  // namespace

template <typename Object>
bool wxGraphicProcessor::Visit(const Object& object, void (*draw)(wxDC&, const Object&, const DrawingInfos&),
                               const GraphicObjectBaseMultiPoint* points) {
    if (object.IsVisible()) {
        if (points && points->GetPoints().empty()) return false;
        draw(m_dc, object, m_infos);
        m_dc.SetPen(wxNullPen);
        m_dc.SetBrush(wxNullBrush);
    }
    if (const GraphicObjectBase* attached = object.GetAttachedObject()) attached->Accept(*this);
    return true;
}

bool wxGraphicProcessor::VisitNote(const GraphicObjectNote& note) { return Visit(note, DrawNote); }
bool wxGraphicProcessor::VisitArc(const GraphicObjectArc& arc) { return Visit(arc, DrawArc); }
bool wxGraphicProcessor::VisitEllipse(const GraphicObjectEllipse& ellipse) {
    return Visit(ellipse, DrawEllipse);
}
bool wxGraphicProcessor::VisitRectangle(const GraphicObjectRectangle& rectangle) {
    return Visit(rectangle, DrawRectangle);
}
bool wxGraphicProcessor::VisitText(const GraphicObjectText& text) { return Visit(text, DrawText); }
bool wxGraphicProcessor::VisitGridCurved(const GraphicObjectGridCurved& grid) {
    return Visit(grid, DrawGrid, &grid.GetCurve());
}
bool wxGraphicProcessor::VisitGridOrient(const GraphicObjectGridOrient& grid) {
    return Visit(grid, DrawGrid);
}
bool wxGraphicProcessor::VisitGrid(const GraphicObjectGrid& grid) { return Visit(grid, DrawGrid); }
bool wxGraphicProcessor::VisitRuler(const GraphicObjectRuler& ruler) { return Visit(ruler, DrawRuler); }
bool wxGraphicProcessor::VisitSpline(const GraphicObjectSpline& spline) {
    return Visit(spline, DrawSpline, &spline);
}
bool wxGraphicProcessor::VisitPolygon(const GraphicObjectPolygon& polygon) {
    return Visit(polygon, DrawPolygon, &polygon);
}
bool wxGraphicProcessor::VisitPolyLine(const GraphicObjectPolyLine& polyLine) {
    return Visit(polyLine, DrawPolyLine, &polyLine);
}
bool wxGraphicProcessor::VisitLine(const GraphicObjectLine& line) { return Visit(line, DrawLine); }
bool wxGraphicProcessor::VisitPoint(const GraphicObjectPoint& point) { return Visit(point, DrawPoint); }

}  // namespace Controls
