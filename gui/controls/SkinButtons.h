#pragma once

// Buttons that are drawn from pictures, with an optional label: a push button, a toggle button, and a radio
// button of which one in a group is on. A click that toggles sends wxEVT_TOGGLEBUTTON with the new state in
// GetInt; any other, and every click of a radio button, sends wxEVT_BUTTON. GetExtraLong is the type of the
// mouse event that decided.

#include <wx/bitmap.h>
#include <wx/control.h>
#include <wx/tglbtn.h>
#include <wx/timer.h>
#include <wx/validate.h>

#include <vector>

namespace Controls {

class wxSkinButtonBase : public wxControl {
  public:
    // A style has exactly one layout and one behaviour.
    static constexpr long LabelLeft = 0x0001;
    static constexpr long LabelRight = 0x0002;
    static constexpr long LabelAbove = 0x0004;
    static constexpr long LabelBelow = 0x0008;

    static constexpr long Inactive = 0x0100;  // ignores the mouse and SetState
    static constexpr long Push = 0x0200;
    static constexpr long Toggle = 0x0400;
    static constexpr long ToggleOnDoubleClick = 0x0800;  // a single click is a plain click
    static constexpr long ToggleOnSingleClick = 0x1000;  // a double click is a plain click

    static constexpr long FlatUntilHover = 0x2000;  // while off, the frame shows only under the mouse
    static constexpr long Framed = 0x4000;
    static constexpr long IgnoreRightButton = 0x8000;

    wxSkinButtonBase() = default;
    ~wxSkinButtonBase() override;
    // False for a style that SetButtonStyle refuses.
    bool Create(wxWindow* parent, wxWindowID id, const wxString& label, const wxBitmap& normal,
                const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                long style = Toggle | LabelBelow, const wxValidator& validator = wxDefaultValidator,
                const wxString& name = "skinButton");
    bool SetButtonStyle(long style);

    // The normal picture stands in for a missing one; chequered when the button is disabled.
    void SetBitmapPressed(const wxBitmap& bitmap) { SetSkin(m_pressed, bitmap); }
    void SetBitmapHover(const wxBitmap& bitmap) { SetSkin(m_hovered, bitmap); }
    void SetBitmapDisabled(const wxBitmap& bitmap) { SetSkin(m_disabled, bitmap); }

    // Sends no event.
    void SetState(bool on);
    // On, or held down.
    bool IsPressed() const { return m_state % 2 != 0; }
    // Paints at once.
    void Redraw();

    void SetLabel(const wxString& label) override;
    bool Enable(bool enable = true) override;

  protected:
    virtual void DrawButton(wxDC& dc);
    virtual void SendClickEvent();
    virtual void OnMouse(wxMouseEvent& event);
    virtual void OnMouseEnter();
    virtual void OnMouseLeave();
    virtual void LayoutParts(bool refresh);
    virtual bool IsInside(const wxPoint& point) const;
    wxSize DoGetBestSize() const override;

    // Follows an enter or leave event.
    void TrackHover(const wxMouseEvent& event);

    wxSize m_bitmapMargin{2, 2};

  private:
    bool Has(long bits) const { return (m_buttonStyle & bits) != 0; }
    void BindEvents();
    void TakeParentLook();
    void SetSkin(wxBitmap& skin, const wxBitmap& bitmap);
    const wxBitmap& ChooseBitmap();
    wxBitmap MakeDisabledBitmap(const wxBitmap& bitmap) const;
    void DrawFrame(wxDC& dc) const;
    wxSize GetLabelSize() const;
    void CountPress(bool counted);
    void GiveUpPress();
    void OnInternalIdle() override;
    void OnRelease(bool left, bool inside);
    bool LastClickToggles() const;
    void ApplyClick(int count);

    long m_buttonStyle = Toggle | LabelBelow;
    int m_state = 0;              // counts presses; odd is on
    bool m_pressCounted = false;  // m_state includes a press that is still held
    bool m_hover = false;
    wxBitmap m_normal, m_pressed, m_hovered, m_disabled;
    wxSize m_labelMargin{4, 4};
    wxPoint m_bitmapPosition, m_labelPosition;
    wxTimer m_clickTimer{this};  // runs while a second click may follow
    int m_pendingCount = 0;      // for ApplyClick when it has run out
    wxEventType m_lastClick = 0;

    wxDECLARE_DYNAMIC_CLASS(wxSkinButtonBase);
};

// The style of the three classes below takes FlatUntilHover and Framed; they bring layout and behaviour.
class wxSkinButtonBitmap : public wxSkinButtonBase {
  public:
    wxSkinButtonBitmap(wxWindow* parent, wxWindowID id, const wxBitmap& normal,
                       const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                       long style = 0, const wxValidator& validator = wxDefaultValidator,
                       const wxString& name = "skinButton");
};

class wxSkinButtonToggle : public wxSkinButtonBase {
  public:
    wxSkinButtonToggle(wxWindow* parent, wxWindowID id, const wxBitmap& normal,
                       const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                       long style = 0, const wxValidator& validator = wxDefaultValidator,
                       const wxString& name = "skinButton");

    // Sends no event, and leaves the other buttons of a group as they are.
    void SetValue(bool on);
    bool GetValue() const { return IsPressed(); }
};

class wxSkinButtonRadioGroup;

class wxSkinButtonRadio : public wxSkinButtonToggle {
  public:
    wxSkinButtonRadio(wxWindow* parent, wxWindowID id, const wxBitmap& normal, wxSkinButtonRadioGroup* group,
                      const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                      long style = 0, const wxValidator& validator = wxDefaultValidator,
                      const wxString& name = "skinButton");
    ~wxSkinButtonRadio() override;

    // The group may be null. Its first member is switched on.
    void SetGroup(wxSkinButtonRadioGroup* group);

  protected:
    void OnMouse(wxMouseEvent& event) override;

  private:
    friend class wxSkinButtonRadioGroup;
    wxSkinButtonRadioGroup* m_group = nullptr;
};

// Owns no button; either side may go first.
class wxSkinButtonRadioGroup {
  public:
    wxSkinButtonRadioGroup() = default;
    ~wxSkinButtonRadioGroup();
    wxSkinButtonRadioGroup(const wxSkinButtonRadioGroup&) = delete;
    wxSkinButtonRadioGroup& operator=(const wxSkinButtonRadioGroup&) = delete;

    // Switches the button on and every other member off, without events. Gives whether it was on already.
    bool Select(wxSkinButtonRadio* button);

  private:
    friend class wxSkinButtonRadio;
    std::vector<wxSkinButtonRadio*> m_buttons;
};

}  // namespace Controls
