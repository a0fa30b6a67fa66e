#include "gui/controls/RangeSlider.h"

#include <wx/dcclient.h>
#include <wx/renderer.h>
#include <wx/settings.h>

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "gui/controls/BitmapFunctions.h"

namespace Controls {

wxDEFINE_EVENT(wxEVT_RANGE_LOW_CHANGED, wxRangeEvent);
wxDEFINE_EVENT(wxEVT_RANGE_HIGH_CHANGED, wxRangeEvent);
wxDEFINE_EVENT(wxEVT_RANGE_BAND_CHANGED, wxRangeEvent);
wxDEFINE_EVENT(wxEVT_RANGE_RELEASED, wxRangeEvent);

namespace {

constexpr int shortestThumb = 5;

// Differences of two values need more than an int.
double Span(int low, int high) { return static_cast<double>(high) - low; }

// Where the limits cross, the lower holds.
int RoundWithin(double value, double lowest, double highest) {
    return static_cast<int>(std::max(lowest, std::min(std::floor(value + 0.5), highest)));
}

wxPoint Middle(const wxRect& rect) {
    return {(2 * rect.x + rect.width - 1) / 2, (2 * rect.y + rect.height - 1) / 2};
}

void Fill(wxDC& dc, const wxRect& rect, wxSystemColour colour) {
    DrawRectangleFilledNoBorder(dc, rect, wxSystemSettings::GetColour(colour));
}

void DrawFlatBox(wxDC& dc, const wxRect& rect) {
    DrawRectangleFilled(dc, rect, wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE),
                        wxSystemSettings::GetColour(wxSYS_COLOUR_BTNSHADOW), 1);
}

void Draw3DBox(wxDC& dc, const wxRect& rect) {
    const auto colour = wxSystemSettings::GetColour;
    DrawFlatBox(dc, rect);
    DrawBevel(dc, rect, colour(wxSYS_COLOUR_3DLIGHT), colour(wxSYS_COLOUR_3DDKSHADOW));
    DrawBevel(dc, rect.Deflate(1, 1), colour(wxSYS_COLOUR_BTNHIGHLIGHT), colour(wxSYS_COLOUR_BTNSHADOW));
}

void DrawThumbArrow(wxDC& dc, const wxRect& rect, bool horizontal, bool forward, int shift,
                    wxSystemColour colour) {
    const int length = horizontal ? rect.width : rect.height;
    const int thickness = horizontal ? rect.height : rect.width;
    const int base = length / 3 * (forward ? 1 : 2);
    const int tip = length / 3 * (forward ? 2 : 1);
    wxPoint corners[] = {{base, thickness / 3}, {base, thickness / 3 * 2}, {tip, thickness / 2}};
    if (!horizontal)
        for (wxPoint& corner : corners) std::swap(corner.x, corner.y);
    dc.SetPen(wxSystemSettings::GetColour(colour));
    dc.SetBrush(wxSystemSettings::GetColour(colour));
    dc.DrawPolygon(3, corners, rect.x + shift, rect.y + shift);
}

}  // namespace

wxRangeSlider::wxRangeSlider(wxWindow* parent, wxWindowID id, int low, int high, int min, int max,
                             const wxPoint& position, const wxSize& size, long style,
                             const wxValidator& validator, const wxString& name)
    : m_min(min), m_max(max), m_low(low), m_high(high), m_horizontal(style & wxSL_HORIZONTAL) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, id, position, size, style | wxWANTS_CHARS | wxFULL_REPAINT_ON_RESIZE, validator, name);
    SetInitialSize(size);

    Bind(wxEVT_PAINT, &wxRangeSlider::OnPaint, this);
    Bind(wxEVT_LEFT_DOWN, &wxRangeSlider::OnLeftDown, this);
    // A press that follows another quickly arrives as this.
    Bind(wxEVT_LEFT_DCLICK, &wxRangeSlider::OnLeftDown, this);
    Bind(wxEVT_MOTION, &wxRangeSlider::OnMotion, this);
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) {
        event.Skip();
        EndDrag();
    });
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { EndDrag(); });
    Bind(wxEVT_KEY_DOWN, &wxRangeSlider::OnKeyDown, this);
    Bind(wxEVT_KEY_UP, [this](wxKeyEvent&) { SendRangeEvent(wxEVT_RANGE_RELEASED); });
    for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS}) {
        Bind(type, [this](wxFocusEvent& event) {
            Refresh();
            event.Skip();
        });
    }
}

wxRangeSlider::~wxRangeSlider() {
    if (HasCapture()) ReleaseMouse();
}

void wxRangeSlider::SetRange(int a, int b) {
    m_min = std::min(a, b);
    m_max = std::max(a, b);
    ClampValues();
    Refresh();
}

void wxRangeSlider::SetValues(int a, int b) {
    m_low = std::min(a, b);
    m_high = std::max(a, b);
    ClampValues();
    Refresh();
}

void wxRangeSlider::SetThumbRatio(int ratio) {
    if (ratio <= 0) return;
    m_thumbRatio = ratio;
    Refresh();
}

void wxRangeSlider::SetDrawArrows(bool on) {
    m_drawArrows = on;
    Refresh();
}

bool wxRangeSlider::Enable(bool enable) {
    const bool changed = wxControl::Enable(enable);
    Refresh();
    return changed;
}

// A disabled window hears no release of the button, and would keep the mouse from all others.
void wxRangeSlider::OnInternalIdle() {
    wxControl::OnInternalIdle();
    if (m_dragged && !IsEnabled()) EndDrag();
}

wxSize wxRangeSlider::DoGetBestSize() const {
    return FromDIP(m_horizontal ? wxSize(100, 24) : wxSize(24, 100));
}

void wxRangeSlider::ClampValues() {
    if (m_low < m_min) {
        Change(m_low, m_min, wxEVT_RANGE_LOW_CHANGED);
        Change(m_high, std::max(m_low, m_high), wxEVT_RANGE_HIGH_CHANGED);
    }
    if (m_high > m_max) {
        Change(m_high, m_max, wxEVT_RANGE_HIGH_CHANGED);
        Change(m_low, std::min(m_low, m_high), wxEVT_RANGE_LOW_CHANGED);
    }
}

void wxRangeSlider::Change(int& value, int newValue, wxEventType type) {
    if (value == newValue) return;
    value = newValue;
    SendRangeEvent(type);
}

void wxRangeSlider::SendRangeEvent(wxEventType type) {
    wxRangeEvent event(type, GetId(), m_low, m_high);
    ProcessWindowEvent(event);
}

wxRangeSlider::Track wxRangeSlider::MeasureTrack() const {
    const wxSize size = GetClientSize();
    const int whole = m_horizontal ? size.x : size.y;
    const double thickness = m_horizontal ? size.y : size.x;
    int thumb = std::max(shortestThumb, static_cast<int>(thickness / m_thumbRatio + 0.5));
    if (2 * thumb >= whole) thumb = whole / 3;
    const int length = std::max(1, whole - 2 * thumb);
    const auto position = [&](int value) {
        return RoundWithin(length * Span(m_min, value) / std::max(1.0, Span(m_min, m_max)), 0, length);
    };
    return {thumb, length, position(m_low), position(m_high)};
}

wxRect wxRangeSlider::Section(int start, int length) const {
    const wxSize size = GetClientSize();
    return m_horizontal ? wxRect(start, 0, length, size.y) : wxRect(0, start, size.x, length);
}

// The low thumb lies before its position and the high one after its own, so they never overlap.
wxRect wxRangeSlider::RectOf(Part part) const {
    const Track track = MeasureTrack();
    if (part == Part::LowThumb) return Section(track.low, track.thumb);
    if (part == Part::HighThumb) return Section(track.high + track.thumb, track.thumb);
    return Section(track.low + track.thumb, track.high - track.low);
}

void wxRangeSlider::OnPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    const Track track = MeasureTrack();
    if (track.low > 0) DrawBefore(dc, Section(0, track.low));
    if (track.high < track.length)
        DrawAfter(dc, Section(track.high + 2 * track.thumb, track.length - track.high));
    if (track.high > track.low) {
        const wxRect band = RectOf(Part::Band);
        DrawBand(dc, band);
        if (HasFocus()) wxRendererNative::Get().DrawFocusRect(this, dc, band.Deflate(3, 3));
    }
    DrawThumb(dc, Part::LowThumb);
    DrawThumb(dc, Part::HighThumb);
}

void wxRangeSlider::DrawThumb(wxDC& dc, Part thumb) {
    const wxRect rect = RectOf(thumb);
    const bool held = m_dragged == thumb;
    (held ? DrawFlatBox : Draw3DBox)(dc, rect);
    if (!m_drawArrows) return;
    DrawThumbArrow(dc, rect, m_horizontal, thumb == Part::LowThumb, held ? 1 : 0,
                   IsEnabled() ? wxSYS_COLOUR_BTNTEXT : wxSYS_COLOUR_GRAYTEXT);
}

void wxRangeSlider::DrawBefore(wxDC& dc, const wxRect& rect) { Fill(dc, rect, wxSYS_COLOUR_BTNSHADOW); }
void wxRangeSlider::DrawBand(wxDC& dc, const wxRect& rect) { Fill(dc, rect, wxSYS_COLOUR_3DLIGHT); }
void wxRangeSlider::DrawAfter(wxDC& dc, const wxRect& rect) { Fill(dc, rect, wxSYS_COLOUR_BTNSHADOW); }

void wxRangeSlider::OnLeftDown(wxMouseEvent& event) {
    event.Skip();
    SetFocus();
    Refresh();
    if (m_dragged) return;
    for (const Part part : {Part::LowThumb, Part::HighThumb, Part::Band}) {
        const wxRect rect = RectOf(part);
        if (!rect.Contains(event.GetPosition())) continue;
        m_dragged = part;
        m_dragOffset = Along(event.GetPosition() - Middle(rect));
        CaptureMouse();
        return;
    }
}

void wxRangeSlider::OnMotion(wxMouseEvent& event) {
    event.Skip();
    if (!m_dragged) return;
    const Track track = MeasureTrack();
    const auto valueAt = [&](int lead) {
        const int position = Along(event.GetPosition()) - m_dragOffset - lead;
        return m_min + Span(m_min, m_max) / track.length * position;
    };
    if (m_dragged == Part::LowThumb) {
        Change(m_low, RoundWithin(valueAt(track.thumb / 2), m_min, m_high), wxEVT_RANGE_LOW_CHANGED);
    } else if (m_dragged == Part::HighThumb) {
        Change(m_high, RoundWithin(valueAt(3 * (track.thumb / 2)), m_low, m_max), wxEVT_RANGE_HIGH_CHANGED);
    } else {
        const double width = Span(m_low, m_high);
        m_low = RoundWithin(valueAt(track.thumb) - std::trunc(width / 2), m_min, m_max - width);
        m_high = RoundWithin(m_low + width, m_low, m_max);
        SendRangeEvent(wxEVT_RANGE_BAND_CHANGED);
    }
    Refresh(false);
}

void wxRangeSlider::EndDrag() {
    if (!m_dragged) return;
    m_dragged.reset();
    if (HasCapture()) ReleaseMouse();
    Refresh();
    SendRangeEvent(wxEVT_RANGE_RELEASED);
}

void wxRangeSlider::OnKeyDown(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    if (key == WXK_TAB) {
        Navigate((event.ShiftDown() ? wxNavigationKeyEvent::IsBackward : wxNavigationKeyEvent::IsForward) |
                 wxNavigationKeyEvent::FromTab);
    } else if (key != WXK_LEFT && key != WXK_RIGHT && key != WXK_UP && key != WXK_DOWN) {
        // The menus get their keys after the window that has the focus.
        event.Skip();
    } else if (!event.ControlDown()) {
        if (key == (m_horizontal ? WXK_RIGHT : WXK_DOWN)) Step(1, event.ShiftDown());
        if (key == (m_horizontal ? WXK_LEFT : WXK_UP)) Step(-1, event.ShiftDown());
    }
}

void wxRangeSlider::Step(int step, bool highOnly) {
    const std::int64_t low = std::int64_t{m_low} + (highOnly ? 0 : step);
    const std::int64_t high = std::int64_t{m_high} + step;
    if (low < m_min || high > m_max || low > high) return;
    m_low = static_cast<int>(low);
    m_high = static_cast<int>(high);
    Refresh();
    SendRangeEvent(highOnly ? wxEVT_RANGE_HIGH_CHANGED : wxEVT_RANGE_BAND_CHANGED);
}

void wxRangeSliderGradient::DrawBefore(wxDC& dc, const wxRect& rect) {
    DrawRectangleFilledNoBorder(dc, rect, *wxBLACK);
}

void wxRangeSliderGradient::DrawBand(wxDC& dc, const wxRect& rect) {
    dc.GradientFillLinear(rect, *wxBLACK, *wxWHITE, IsHorizontal() ? wxRIGHT : wxDOWN);
}

void wxRangeSliderGradient::DrawAfter(wxDC& dc, const wxRect& rect) {
    DrawRectangleFilledNoBorder(dc, rect, *wxWHITE);
}

}  // namespace Controls
