#pragma once

// A slider with two thumbs that choose an interval [low, high] within [min, max]. The user drags a thumb, or
// the band between them; the arrow keys move the band, and with Shift the high value alone.

#include <wx/control.h>
#include <wx/slider.h>
#include <wx/validate.h>

#include <optional>

namespace Controls {

// Carries the slider's identifier, but no event object.
class wxRangeEvent : public wxCommandEvent {
  public:
    wxRangeEvent(wxEventType type, int id, int low, int high)
        : wxCommandEvent(type, id), m_low(low), m_high(high) {}
    wxEvent* Clone() const override { return new wxRangeEvent(*this); }

    int GetLow() const { return m_low; }
    int GetHigh() const { return m_high; }

  private:
    int m_low;
    int m_high;
};

// The first two are also sent when SetRange or SetValues has to pull a value into the range.
wxDECLARE_EVENT(wxEVT_RANGE_LOW_CHANGED, wxRangeEvent);
wxDECLARE_EVENT(wxEVT_RANGE_HIGH_CHANGED, wxRangeEvent);
wxDECLARE_EVENT(wxEVT_RANGE_BAND_CHANGED, wxRangeEvent);
// A drag has ended, or any key was let go.
wxDECLARE_EVENT(wxEVT_RANGE_RELEASED, wxRangeEvent);

class wxRangeSlider : public wxControl {
  public:
    // Vertical without wxSL_HORIZONTAL. The four values are neither ordered nor limited here.
    wxRangeSlider(wxWindow* parent, wxWindowID id, int low, int high, int min, int max,
                  const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                  long style = wxSL_HORIZONTAL, const wxValidator& validator = wxDefaultValidator,
                  const wxString& name = "rangeSlider");
    ~wxRangeSlider() override;

    // Both take their two values in either order.
    void SetRange(int a, int b);
    void SetValues(int a, int b);
    int GetLow() const { return m_low; }
    int GetHigh() const { return m_high; }
    int GetMin() const { return m_min; }
    int GetMax() const { return m_max; }

    // A thumb is as long as the slider is thick, divided by this. Ignored unless above 0.
    void SetThumbRatio(int ratio);
    void SetDrawArrows(bool on);

    bool Enable(bool enable = true) override;

  protected:
    // The track before the low thumb, between the thumbs and after the high one.
    virtual void DrawBefore(wxDC& dc, const wxRect& rect);
    virtual void DrawBand(wxDC& dc, const wxRect& rect);
    virtual void DrawAfter(wxDC& dc, const wxRect& rect);

    bool IsHorizontal() const { return m_horizontal; }
    wxSize DoGetBestSize() const override;

  private:
    enum class Part { LowThumb, HighThumb, Band };
    // In pixels along the slider: the length of a thumb, what is left for positions, and the two positions.
    struct Track {
        int thumb, length, low, high;
    };

    Track MeasureTrack() const;
    wxRect Section(int start, int length) const;
    wxRect RectOf(Part part) const;
    int Along(const wxPoint& point) const { return m_horizontal ? point.x : point.y; }

    void OnInternalIdle() override;
    void OnPaint(wxPaintEvent& event);
    void DrawThumb(wxDC& dc, Part thumb);
    void OnLeftDown(wxMouseEvent& event);
    void OnMotion(wxMouseEvent& event);
    void EndDrag();
    void OnKeyDown(wxKeyEvent& event);
    void Step(int step, bool highOnly);
    void ClampValues();
    void Change(int& value, int newValue, wxEventType type);
    void SendRangeEvent(wxEventType type);

    int m_min, m_max, m_low, m_high;
    int m_thumbRatio = 1;
    bool m_drawArrows = true;
    bool m_horizontal;
    std::optional<Part> m_dragged;
    int m_dragOffset = 0;  // from the middle of the dragged part to the mouse
};

// Shows the interval as grey levels: black before it, white after it, a ramp within.
class wxRangeSliderGradient : public wxRangeSlider {
  public:
    using wxRangeSlider::wxRangeSlider;

  protected:
    void DrawBefore(wxDC& dc, const wxRect& rect) override;
    void DrawBand(wxDC& dc, const wxRect& rect) override;
    void DrawAfter(wxDC& dc, const wxRect& rect) override;
};

}  // namespace Controls
