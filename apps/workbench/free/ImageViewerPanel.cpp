#include "apps/workbench/free/ImageViewerPanel.h"

#include <wx/settings.h>
#include <wx/textctrl.h>
#include <wx/tglbtn.h>

ImageViewerPanelBaseEx::ImageViewerPanelBaseEx(wxWindow* parent) : wxPanel(parent) {
    SetOwnBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_MENU));

    for (const auto& type : {wxEVT_SCROLL_TOP, wxEVT_SCROLL_BOTTOM, wxEVT_SCROLL_LINEUP,
                             wxEVT_SCROLL_LINEDOWN, wxEVT_SCROLL_PAGEUP, wxEVT_SCROLL_PAGEDOWN,
                             wxEVT_SCROLL_THUMBTRACK, wxEVT_SCROLL_THUMBRELEASE, wxEVT_SCROLL_CHANGED}) {
        Bind(type, [this](wxScrollEvent& event) {
            if (event.GetEventType() == wxEVT_SCROLL_THUMBTRACK) m_thumbReleased = false;
            if (event.GetEventType() == wxEVT_SCROLL_THUMBRELEASE) m_thumbReleased = true;
            OnScroll(event);
            event.Skip();
        });
    }

    using Self = ImageViewerPanelBaseEx;
    const auto forward = [this](const wxEventTypeTag<wxCommandEvent>& type,
                                bool (Self::*handler)(wxCommandEvent&)) {
        Bind(type, [this, handler](wxCommandEvent& event) {
            (this->*handler)(event);
            event.Skip();
        });
    };
    forward(wxEVT_BUTTON, &Self::OnButton);
    forward(wxEVT_TOGGLEBUTTON, &Self::OnToggleButton);
    forward(wxEVT_CHECKBOX, &Self::OnCheckBox);
    forward(wxEVT_CHOICE, &Self::OnChoice);
    forward(wxEVT_RADIOBUTTON, &Self::OnRadioButton);
    forward(wxEVT_LISTBOX, &Self::OnListBoxSelect);
    forward(wxEVT_LISTBOX_DCLICK, &Self::OnListBoxDoubleClick);
    forward(wxEVT_TEXT, &Self::OnText);
}
