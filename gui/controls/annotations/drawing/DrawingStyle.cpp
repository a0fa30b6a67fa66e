#include "gui/controls/annotations/drawing/DrawingStyle.h"

#include <algorithm>
#include <span>

#include "gui/controls/WxText.h"

namespace Controls {
namespace {

// Larger than any paper; the font library fails at sizes that are not much larger.
constexpr double kMaxFontSize = 10000;
constexpr double kMaxDashedLength = 200000;  // pixels

// By the codes of the objects.
constexpr wxBrushStyle kBrushStyles[] = {
    wxBRUSHSTYLE_TRANSPARENT,      wxBRUSHSTYLE_SOLID,           wxBRUSHSTYLE_BDIAGONAL_HATCH,
    wxBRUSHSTYLE_CROSSDIAG_HATCH,  wxBRUSHSTYLE_FDIAGONAL_HATCH, wxBRUSHSTYLE_CROSS_HATCH,
    wxBRUSHSTYLE_HORIZONTAL_HATCH, wxBRUSHSTYLE_VERTICAL_HATCH,
};
constexpr wxFontFamily kFontFamilies[] = {
    wxFONTFAMILY_DEFAULT, wxFONTFAMILY_DECORATIVE, wxFONTFAMILY_ROMAN,
    wxFONTFAMILY_SCRIPT,  wxFONTFAMILY_SWISS,      wxFONTFAMILY_MODERN,
};
constexpr wxFontWeight kFontWeights[] = {wxFONTWEIGHT_NORMAL, wxFONTWEIGHT_LIGHT, wxFONTWEIGHT_BOLD};

template <typename T, std::size_t count>
T ByCode(const T (&table)[count], int code, T fallback) {
    return static_cast<std::size_t>(code) < count ? table[code] : fallback;
}

// The toolkit's own patterns, but in pen widths. It counts those in logical units, so that they would melt
// into a solid line under a wide pen, and in hundredths of a pixel.
std::span<const wxDash> Dashes(int style) {
    static constexpr wxDash dot[] = {1, 3};
    static constexpr wxDash longDash[] = {19, 9};
    static constexpr wxDash shortDash[] = {9, 6};
    static constexpr wxDash dotDash[] = {9, 6, 3, 3};
    switch (style) {
        case GraphicPenStyle::Dot:
            return dot;
        case GraphicPenStyle::LongDash:
            return longDash;
        case GraphicPenStyle::ShortDash:
            return shortDash;
        case GraphicPenStyle::DotDash:
            return dotDash;
        default:
            return {};
    }
}

double TimesResolutions(int size, const DrawingInfos& infos) {
    return static_cast<double>(size) * infos.GetDeviceResolution() / infos.GetReferenceResolution();
}

wxFontInfo FontInfo(double size, int family, wxFontWeight weight) {
    return wxFontInfo(std::clamp(size, 1.0, kMaxFontSize))
        .Family(ByCode(kFontFamilies, family, wxFONTFAMILY_DEFAULT))
        .Weight(weight);
}

}  // namespace

wxColour ToWxColour(const GraphicObjectColor& colour) {
    return {colour.Red(), colour.Green(), colour.Blue(), colour.Alpha()};
}

std::vector<wxPoint> ToWxPoints(const std::vector<DevicePoint>& points) {
    std::vector<wxPoint> converted;
    converted.reserve(points.size());
    for (const DevicePoint& point : points) converted.emplace_back(point.x, point.y);
    return converted;
}

wxColour DrawingColour(const GraphicObjectBase& object, const DrawingInfos& infos) {
    GraphicObjectColor colour;
    return ToWxColour(infos.GetColour(&colour) ? colour : object.GetColour());
}

int ScaledPenWidth(int width, const DrawingInfos& infos) {
    if (infos.GetDeviceResolution() == infos.GetReferenceResolution()) return width;
    return ToDevice(TimesResolutions(width, infos)) >> 1;
}

wxPen MakePen(const GraphicObjectBasePoint& object, const DrawingInfos& infos, double length, int precision) {
    if (object.GetPenStyle() == GraphicPenStyle::Transparent) return *wxTRANSPARENT_PEN;
    // A width of 0 means the thinnest line, and that is one pixel.
    wxPen pen(DrawingColour(object, infos),
              std::max(ScaledPenWidth(object.GetPenWidth(), infos), 1) * precision);
    if (const auto dashes = Dashes(object.GetPenStyle());
        !dashes.empty() && length / precision <= kMaxDashedLength) {
        pen.SetStyle(wxPENSTYLE_USER_DASH);
        pen.SetDashes(static_cast<int>(dashes.size()), dashes.data());
    }
    return pen;
}

wxBrush MakeBrush(const GraphicObjectBasePoint& object, const DrawingInfos& infos) {
    return {DrawingColour(object, infos), ByCode(kBrushStyles, object.GetBrushStyle(), wxBRUSHSTYLE_SOLID)};
}

int ScaledFontSize(int size, const DrawingInfos& infos) {
    return ToDevice(static_cast<float>(size) * infos.GetResolutionRatio());
}

int DeviceFontSize(int size, const DrawingInfos& infos) {
    return LimitToDevice(TimesResolutions(size, infos));
}

wxFont MakeFont(double size, const GraphicObjectBaseText& object) {
    const wxFontWeight weight = ByCode(kFontWeights, object.GetFontWeight(), wxFONTWEIGHT_NORMAL);
    const bool system = object.GetEncoding() == GraphicFontEncoding::System;
    return FontInfo(size, object.GetFontFamily(), weight)
        .Italic(object.GetFontStyle() == GraphicFontStyle::Italic)
        .Underlined(object.IsUnderlined())
        .FaceName(ToWxString(object.GetFaceName()))
        .Encoding(system ? wxFONTENCODING_SYSTEM : wxFONTENCODING_DEFAULT);
}

wxFont MakeFont(double size, int family, wxFontWeight weight) { return FontInfo(size, family, weight); }

DeviceArea AreaOfVisibleLabels(wxDC& dc) {
    wxRect box;
    dc.GetClippingBox(box);
    const wxSize digit = dc.GetTextExtent("0");
    const double across = 12.0 * digit.x + digit.y;
    const double down = 2.0 * digit.y;
    return {box.x - across, box.y - down, box.x + across + box.width, box.y + down + box.height};
}

void PaintText(wxDC& dc, const wxString& text, wxPoint corner, double degrees) {
    // A printer's context puts a text into the corner of the sheet when it has to fill the background itself.
    const int mode = dc.GetBackgroundMode();
    if (mode == wxBRUSHSTYLE_SOLID) {
        const wxSize size = dc.GetTextExtent(text);
        const auto turned = [&](int dx, int dy) { return TurnAbout({corner.x, corner.y}, dx, dy, degrees); };
        const auto box =
            ToWxPoints({turned(0, 0), turned(size.x, 0), turned(size.x, size.y), turned(0, size.y)});
        const wxDCPenChanger pen(dc, *wxTRANSPARENT_PEN);
        const wxDCBrushChanger brush(dc, wxBrush(dc.GetTextBackground()));
        dc.DrawPolygon(static_cast<int>(box.size()), box.data());
    }
    dc.SetBackgroundMode(wxBRUSHSTYLE_TRANSPARENT);
    dc.DrawRotatedText(text, corner, ToDeviceAngle(degrees));
    dc.SetBackgroundMode(mode);
}

void DrawLines(wxDC& dc, const std::vector<DevicePoint>& points) {
    if (points.size() > 1) dc.DrawLines(static_cast<int>(points.size()), ToWxPoints(points).data());
}

SubPixelScale::SubPixelScale(wxDC& dc, int precision) : m_dc(dc) {
    dc.GetUserScale(&m_x, &m_y);
    dc.SetUserScale(m_x / precision, m_y / precision);
}

}  // namespace Controls
