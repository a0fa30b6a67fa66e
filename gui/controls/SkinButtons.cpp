#include "gui/controls/SkinButtons.h"

#include <wx/dcclient.h>
#include <wx/settings.h>
#include <wx/utils.h>

#include <algorithm>
#include <bit>

#include "gui/controls/BitmapFunctions.h"

namespace Controls {
namespace {

constexpr unsigned long layoutBits = 0x000F;
constexpr unsigned long behaviourBits = 0x1F00;
// How long a second click may take, in milliseconds.
constexpr int leftClickTime = 200;
constexpr int rightClickTime = 250;

wxSize SizeOf(const wxBitmap& bitmap) { return bitmap.IsOk() ? bitmap.GetSize() : wxSize(0, 0); }

wxColour Brightened(const wxColour& colour) {
    const auto up = [](int channel) { return static_cast<unsigned char>(std::min(channel + 20, 255)); };
    return {up(colour.Red()), up(colour.Green()), up(colour.Blue())};
}

}  // namespace

wxIMPLEMENT_DYNAMIC_CLASS(wxSkinButtonBase, wxControl);

wxSkinButtonBase::~wxSkinButtonBase() {
    if (HasCapture()) ReleaseMouse();
}

bool wxSkinButtonBase::Create(wxWindow* parent, wxWindowID id, const wxString& label, const wxBitmap& normal,
                              const wxPoint& position, const wxSize& size, long style,
                              const wxValidator& validator, const wxString& name) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    if (!wxControl::Create(parent, id, position, size, wxBORDER_NONE | wxCLIP_CHILDREN, validator, name))
        return false;
    BindEvents();
    wxControl::SetLabel(label);
    TakeParentLook();
    m_normal = normal;
    if (!SetButtonStyle(style)) return false;
    SetInitialSize(size);
    LayoutParts(true);
    return true;
}

void wxSkinButtonBase::BindEvents() {
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP, wxEVT_LEFT_DCLICK, wxEVT_MIDDLE_DOWN,
                             wxEVT_MIDDLE_UP, wxEVT_MIDDLE_DCLICK, wxEVT_RIGHT_DOWN, wxEVT_RIGHT_UP,
                             wxEVT_RIGHT_DCLICK, wxEVT_MOTION, wxEVT_ENTER_WINDOW, wxEVT_LEAVE_WINDOW}) {
        Bind(type, &wxSkinButtonBase::OnMouse, this);
    }
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { GiveUpPress(); });
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) {
        wxPaintDC dc(this);
        DrawButton(dc);
    });
    Bind(wxEVT_SYS_COLOUR_CHANGED, [this](wxSysColourChangedEvent&) {
        TakeParentLook();
        Refresh(false);
    });
    Bind(wxEVT_TIMER, [this](wxTimerEvent&) { ApplyClick(m_pendingCount); });
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        LayoutParts(true);
        event.Skip();
    });
}

void wxSkinButtonBase::TakeParentLook() {
    SetBackgroundColour(GetParent()->GetBackgroundColour());
    SetForegroundColour(GetParent()->GetForegroundColour());
    SetFont(GetParent()->GetFont());
}

bool wxSkinButtonBase::SetButtonStyle(long style) {
    if (!std::has_single_bit(style & layoutBits) || !std::has_single_bit(style & behaviourBits)) return false;
    m_buttonStyle = style;
    if (Has(Push)) m_state = 0;
    InvalidateBestSize();
    LayoutParts(true);
    return true;
}

void wxSkinButtonBase::SetSkin(wxBitmap& skin, const wxBitmap& bitmap) {
    skin = bitmap;
    LayoutParts(true);
}

void wxSkinButtonBase::SetState(bool on) {
    if (Has(Inactive)) return;
    m_state = on ? 1 : 0;
    m_pressCounted = false;
    Refresh(false);
}

void wxSkinButtonBase::Redraw() {
    Refresh(false);
    Update();
}

void wxSkinButtonBase::SetLabel(const wxString& label) {
    wxControl::SetLabel(label);
    InvalidateBestSize();
    SetSize(GetBestSize());
    LayoutParts(true);
}

bool wxSkinButtonBase::Enable(bool enable) {
    const bool changed = wxControl::Enable(enable);
    Refresh();
    return changed;
}

bool wxSkinButtonBase::IsInside(const wxPoint& point) const { return wxRect(GetSize()).Contains(point); }

void wxSkinButtonBase::OnMouseEnter() { SetCursor(wxCursor(wxCURSOR_HAND)); }
void wxSkinButtonBase::OnMouseLeave() { SetCursor(wxNullCursor); }

void wxSkinButtonBase::TrackHover(const wxMouseEvent& event) {
    m_hover = event.Entering();
    Refresh(false);
    if (!IsInside(event.GetPosition())) return;
    m_hover ? OnMouseEnter() : OnMouseLeave();
}

// The toolkit may report one crossing of the border twice while the mouse is captured.
void wxSkinButtonBase::CountPress(bool counted) {
    if (counted != m_pressCounted) m_state += counted ? 1 : -1;
    m_pressCounted = counted;
}

void wxSkinButtonBase::GiveUpPress() {
    if (HasCapture()) ReleaseMouse();
    CountPress(false);
    Refresh(false);
}

// While it is disabled or a dialog is open, a window hears neither a release nor that the mouse has left.
void wxSkinButtonBase::OnInternalIdle() {
    wxControl::OnInternalIdle();
    if (HasCapture() && !IsEnabled()) GiveUpPress();
    if (m_hover && !(IsEnabled() && IsInside(ScreenToClient(wxGetMousePosition())))) {
        m_hover = false;
        Refresh(false);
    }
}

void wxSkinButtonBase::OnMouse(wxMouseEvent& event) {
    if (Has(Inactive)) return;
    if (event.Entering() || event.Leaving()) {
        if (HasCapture()) CountPress(event.Entering());
        return TrackHover(event);
    }
    const bool left = event.GetButton() == wxMOUSE_BTN_LEFT;
    const bool right = event.GetButton() == wxMOUSE_BTN_RIGHT && !Has(IgnoreRightButton);
    if (!left && !right) return;
    if (event.ButtonUp()) return OnRelease(left, IsInside(event.GetPosition()));
    if (!HasCapture()) CaptureMouse();
    CountPress(true);
    Redraw();
}

void wxSkinButtonBase::OnRelease(bool left, bool inside) {
    // The press began elsewhere, or has been given up.
    if (!HasCapture()) return;
    ReleaseMouse();
    m_lastClick = left ? wxEVT_LEFT_UP : wxEVT_RIGHT_UP;
    CountPress(inside);
    m_pressCounted = false;
    if (!inside) return Redraw();

    if (Has(Push)) {
        m_state = 0;
        Redraw();
        return SendClickEvent();
    }
    if (Has(Toggle)) return ApplyClick(left ? m_state + 1 : m_state);

    if (!left) ++m_state;
    if (m_clickTimer.IsRunning()) {
        m_lastClick = left ? wxEVT_LEFT_DCLICK : wxEVT_RIGHT_DCLICK;
    } else {
        m_pendingCount = left ? m_state + 1 : m_state;
        m_clickTimer.StartOnce(left ? leftClickTime : rightClickTime);
    }
    Redraw();
}

bool wxSkinButtonBase::LastClickToggles() const {
    return (Has(Toggle | ToggleOnSingleClick) && m_lastClick == wxEVT_LEFT_UP) ||
           (Has(ToggleOnDoubleClick) && m_lastClick == wxEVT_LEFT_DCLICK);
}

void wxSkinButtonBase::ApplyClick(int count) {
    const bool even = count % 2 == 0;
    SetState(!Has(Push) && even == LastClickToggles());
    if (!Has(Push)) SendClickEvent();
}

// The last thing that any handler does here: whoever hears the event may delete the button.
void wxSkinButtonBase::SendClickEvent() {
    const bool toggled = LastClickToggles();
    wxCommandEvent event(toggled ? wxEVT_TOGGLEBUTTON : wxEVT_BUTTON, GetId());
    event.SetEventObject(this);
    event.SetInt(toggled && IsPressed());
    event.SetExtraLong(m_lastClick);
    ProcessWindowEvent(event);
}

wxSize wxSkinButtonBase::GetLabelSize() const {
    return GetLabel().empty() ? wxSize(0, 0) : GetTextExtent(GetLabel());
}

void wxSkinButtonBase::LayoutParts(bool refresh) {
    const wxSize size = GetSize();
    const wxSize label = GetLabelSize();
    const wxSize bitmap = SizeOf(m_normal);
    m_labelPosition = wxPoint(0, 0) + (size - label) / 2;
    m_bitmapPosition = wxPoint(0, 0) + (size - bitmap) / 2;

    if (m_normal.IsOk() && !GetLabel().empty()) {
        const bool sideBySide = Has(LabelLeft | LabelRight);
        const auto along = [&](const wxSize& value) { return sideBySide ? value.x : value.y; };
        int& labelStart = sideBySide ? m_labelPosition.x : m_labelPosition.y;
        int& bitmapStart = sideBySide ? m_bitmapPosition.x : m_bitmapPosition.y;
        const int gap = std::max(along(m_labelMargin), along(m_bitmapMargin));
        const int spare = (along(size - m_labelMargin - m_bitmapMargin - label - bitmap) - gap) / 2;
        if (Has(LabelLeft | LabelAbove)) {
            labelStart = along(m_labelMargin) + spare;
            bitmapStart = labelStart + along(label) + gap;
        } else {
            bitmapStart = along(m_bitmapMargin) + spare;
            labelStart = bitmapStart + along(bitmap) + gap;
        }
    }
    if (refresh) Refresh(false);
}

wxSize wxSkinButtonBase::DoGetBestSize() const {
    const wxSize label = GetLabelSize() + 2 * m_labelMargin;
    const wxSize bitmap = SizeOf(m_normal) + 2 * m_bitmapMargin;
    if (GetLabel().empty()) return m_normal.IsOk() ? bitmap : wxSize(0, 0);
    if (!m_normal.IsOk()) return label;
    // The two share the margin between them.
    if (Has(LabelLeft | LabelRight))
        return {label.x + bitmap.x - std::min(m_labelMargin.x, m_bitmapMargin.x),
                std::max(label.y, bitmap.y)};
    return {std::max(label.x, bitmap.x), label.y + bitmap.y - std::min(m_labelMargin.y, m_bitmapMargin.y)};
}

const wxBitmap& wxSkinButtonBase::ChooseBitmap() {
    if (!IsEnabled()) {
        if (!m_disabled.IsOk()) m_disabled = MakeDisabledBitmap(m_normal);
        return m_disabled;
    }
    if (IsPressed() && m_pressed.IsOk()) return m_pressed;
    return m_hover && m_hovered.IsOk() ? m_hovered : m_normal;
}

wxBitmap wxSkinButtonBase::MakeDisabledBitmap(const wxBitmap& bitmap) const {
    if (!bitmap.IsOk()) return wxNullBitmap;
    wxImage image = bitmap.ConvertToImage();
    const wxColour background = GetBackgroundColour();
    for (int y = 0; y < image.GetHeight(); ++y)
        for (int x = y % 2; x < image.GetWidth(); x += 2)
            image.SetRGB(x, y, background.Red(), background.Green(), background.Blue());
    return wxBitmap(image);
}

void wxSkinButtonBase::DrawButton(wxDC& dc) {
    const wxColour background = GetBackgroundColour();
    DrawRectangleFilledNoBorder(dc, GetSize(), Has(Framed) && m_hover ? Brightened(background) : background);
    if (const wxBitmap& bitmap = ChooseBitmap(); bitmap.IsOk()) dc.DrawBitmap(bitmap, m_bitmapPosition, true);
    if (!GetLabel().empty()) {
        dc.SetFont(GetFont());
        dc.SetTextForeground(IsEnabled() ? GetForegroundColour()
                                         : wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
        dc.DrawText(GetLabel(), m_labelPosition);
    }
    if (Has(Framed)) DrawFrame(dc);
}

void wxSkinButtonBase::DrawFrame(wxDC& dc) const {
    const wxRect outer(GetSize());
    const wxRect inner = outer.Deflate(1, 1);
    const wxColour grey = wxGREY_PEN->GetColour();
    if (IsPressed()) {
        DrawBevel(dc, outer, grey, *wxWHITE);
        DrawBevel(dc, inner, *wxBLACK, wxNullColour);
    } else if (m_hover || !Has(FlatUntilHover)) {
        DrawBevel(dc, outer, *wxWHITE, *wxBLACK);
        DrawBevel(dc, inner, wxNullColour, grey);
    }
}

wxSkinButtonBitmap::wxSkinButtonBitmap(wxWindow* parent, wxWindowID id, const wxBitmap& normal,
                                       const wxPoint& position, const wxSize& size, long style,
                                       const wxValidator& validator, const wxString& name) {
    m_bitmapMargin = {0, 0};
    Create(parent, id, {}, normal, position, size, style | Push | LabelBelow | IgnoreRightButton, validator,
           name);
}

wxSkinButtonToggle::wxSkinButtonToggle(wxWindow* parent, wxWindowID id, const wxBitmap& normal,
                                       const wxPoint& position, const wxSize& size, long style,
                                       const wxValidator& validator, const wxString& name) {
    m_bitmapMargin = {0, 0};
    Create(parent, id, {}, normal, position, size, style | Toggle | LabelBelow | IgnoreRightButton, validator,
           name);
}

void wxSkinButtonToggle::SetValue(bool on) {
    if (on != IsPressed()) SetState(on);
}

wxSkinButtonRadio::wxSkinButtonRadio(wxWindow* parent, wxWindowID id, const wxBitmap& normal,
                                     wxSkinButtonRadioGroup* group, const wxPoint& position,
                                     const wxSize& size, long style, const wxValidator& validator,
                                     const wxString& name)
    : wxSkinButtonToggle(parent, id, normal, position, size, style, validator, name) {
    SetGroup(group);
}

wxSkinButtonRadio::~wxSkinButtonRadio() { SetGroup(nullptr); }

void wxSkinButtonRadio::SetGroup(wxSkinButtonRadioGroup* group) {
    if (m_group) std::erase(m_group->m_buttons, this);
    m_group = group;
    if (!group) return;
    group->m_buttons.push_back(this);
    if (group->m_buttons.size() == 1) group->Select(this);
}

void wxSkinButtonRadio::OnMouse(wxMouseEvent& event) {
    if (event.Entering() || event.Leaving()) return TrackHover(event);
    if (!event.LeftDown() || !IsInside(event.GetPosition()) || IsPressed()) return;
    if (m_group) m_group->Select(this);
    SendClickEvent();
}

wxSkinButtonRadioGroup::~wxSkinButtonRadioGroup() {
    for (wxSkinButtonRadio* button : m_buttons) button->m_group = nullptr;
}

bool wxSkinButtonRadioGroup::Select(wxSkinButtonRadio* button) {
    for (wxSkinButtonRadio* member : m_buttons)
        if (member != button) member->SetValue(false);
    if (!button) return false;
    const bool wasOn = button->GetValue();
    button->SetValue(true);
    return wasOn;
}

}  // namespace Controls
