#pragma once

// The toolkit's colours, pens, brushes and fonts for annotations, and a few drawing calls that all of them
// use. Texts are always smoothed as the desktop says: the toolkit has no switch for it, so the text flag of
// the settings has no effect.

#include <wx/brush.h>
#include <wx/dc.h>
#include <wx/font.h>
#include <wx/pen.h>

#include <vector>

#include "gui/controls/annotations/GridTicks.h"

namespace Controls {

wxColour ToWxColour(const GraphicObjectColor& colour);
std::vector<wxPoint> ToWxPoints(const std::vector<DevicePoint>& points);

// That of the settings when they have one, else the object's.
wxColour DrawingColour(const GraphicObjectBase& object, const DrawingInfos& infos);

// As it is on a device of the reference resolution; on any other, half of what the two resolutions make of
// it.
int ScaledPenWidth(int width, const DrawingInfos& infos);

// With the object's width and style, for an outline of about this length that is drawn in so many steps to
// the pixel. It is solid where there would be more dashes than any picture has room for: the graphics library
// counts them off one by one, also outside the window.
wxPen MakePen(const GraphicObjectBasePoint& object, const DrawingInfos& infos, double length,
              int precision = 1);
wxBrush MakeBrush(const GraphicObjectBasePoint& object, const DrawingInfos& infos);

// A size in points, times the ratio of the settings; and times device / reference resolution, cut.
int ScaledFontSize(int size, const DrawingInfos& infos);
int DeviceFontSize(int size, const DrawingInfos& infos);
// With everything that the object says but its size; and with nothing but a family.
wxFont MakeFont(double size, const GraphicObjectBaseText& object);
wxFont MakeFont(double size, int family, wxFontWeight weight = wxFONTWEIGHT_NORMAL);

// Where a number in the selected font may stand and still show: the clipping box, and as far around it as the
// longest label reaches.
DeviceArea AreaOfVisibleLabels(wxDC& dc);

// With the context's font, text colours and background mode; turned about its top left corner.
void PaintText(wxDC& dc, const wxString& text, wxPoint corner, double degrees = 0);

// Nothing for a single point, which the toolkit refuses.
void DrawLines(wxDC& dc, const std::vector<DevicePoint>& points);

// While it lives, the context counts in so many steps to the pixel.
class SubPixelScale {
  public:
    SubPixelScale(wxDC& dc, int precision);
    ~SubPixelScale() { m_dc.SetUserScale(m_x, m_y); }
    SubPixelScale(const SubPixelScale&) = delete;
    SubPixelScale& operator=(const SubPixelScale&) = delete;

  private:
    wxDC& m_dc;
    double m_x = 1;
    double m_y = 1;
};

}  // namespace Controls
