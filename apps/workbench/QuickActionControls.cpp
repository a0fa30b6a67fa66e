#include "apps/workbench/QuickActionControls.h"

#include <wx/dcclient.h>
#include <wx/scrolwin.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>

#include <algorithm>

#include "apps/workbench/QuickActionBitmaps.h"
#include "apps/workbench/QuickActions.h"

using namespace Controls;

namespace {

template <class Button, class... Group>
Button* CreateSkinButton(wxWindow* parent, int action, wxWindowID id, Group... group) {
    if (!IsValidQuickAction(action)) return nullptr;
    auto* button = new Button(parent, id, GetQuickActionBitmap(action, PictureState::Normal), group...);
    button->SetBitmapPressed(GetQuickActionBitmap(action, PictureState::Pressed));
    button->SetBitmapHover(GetQuickActionBitmap(action, PictureState::MouseOver));
    button->SetBitmapDisabled(GetQuickActionBitmap(action, PictureState::Disabled));
    button->SetToolTip(QuickActionName(action));
    button->SetCursor(wxCursor(wxCURSOR_HAND));
    return button;
}

}  // namespace

wxFont GetPaneFont(int points) {
    const double desktop = wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT).GetFractionalPointSize();
    return wxFontInfo(points * std::max(1.0, desktop / 8)).Family(wxFONTFAMILY_SWISS);
}

wxStaticBoxSizer* CreatePaneGroup(wxWindow* parent, const wxString& title) {
    auto* group = new wxStaticBoxSizer(wxVERTICAL, parent, title);
    group->GetStaticBox()->SetFont(GetPaneFont());
    return group;
}

wxSkinButtonBitmap* CreateQuickActionButton(wxWindow* parent, int action, wxWindowID id) {
    return CreateSkinButton<wxSkinButtonBitmap>(parent, action, id);
}

wxSkinButtonToggle* CreateQuickActionToggle(wxWindow* parent, int action, wxWindowID id) {
    return CreateSkinButton<wxSkinButtonToggle>(parent, action, id);
}

wxSkinButtonRadio* CreateQuickActionRadio(wxWindow* parent, int action, wxWindowID id,
                                          wxSkinButtonRadioGroup* group) {
    return CreateSkinButton<wxSkinButtonRadio>(parent, action, id, group);
}

wxWindow* CreateQuickActionPicto(wxWindow* parent, int action) {
    if (!IsValidQuickAction(action)) return nullptr;
    const wxBitmap picture = GetQuickActionBitmap(action, PictureState::Normal);
    auto* picto = new wxSkinButtonBitmap(parent, wxID_ANY, picture);
    picto->SetBitmapDisabled(picture);
    picto->Disable();
    return picto;
}

wxSlider* CreateQuickActionSlider(wxWindow* parent, int action, int value, int minimum, int maximum) {
    if (!IsValidQuickAction(action)) return nullptr;
    auto* slider = new wxSlider(parent, wxID_ANY, value, minimum, maximum, wxDefaultPosition,
                                parent->FromDIP(wxSize(75, wxDefaultCoord)));
    slider->SetToolTip(QuickActionName(action));
    LeaveWheelToPane(*slider);
    return slider;
}

void LeaveWheelToPane(wxWindow& control) {
    control.Bind(wxEVT_MOUSEWHEEL, [&control](wxMouseEvent& event) {
        if (control.HasFocus()) return event.Skip();
        wxWindow* pane = control.GetParent();
        while (pane && !dynamic_cast<wxScrolledWindow*>(pane)) pane = pane->GetParent();
        if (!pane || event.GetWheelAxis() != wxMOUSE_WHEEL_VERTICAL) return;
        pane->ScrollLines(-event.GetWheelRotation() * event.GetLinesPerAction() / event.GetWheelDelta());
    });
}

wxStaticText* CreateQuickActionText(wxWindow* parent, const wxString& largest, const wxFont& font,
                                    wxWindowID id, long alignment) {
    auto* text = new wxStaticText(parent, id, wxEmptyString, wxDefaultPosition, wxDefaultSize,
                                  wxST_NO_AUTORESIZE | alignment);
    text->SetFont(font);
    // The toolkit's best size is that of the theme's font until the text is on the screen.
    wxClientDC dc(text);
    dc.SetFont(font);
    text->SetMinSize(dc.GetMultiLineTextExtent(largest) + wxSize(1, 0));
    return text;
}
