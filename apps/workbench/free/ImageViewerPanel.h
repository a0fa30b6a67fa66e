#pragma once

// A panel that hears of its controls through virtual functions. Every event goes on to the parent windows
// afterwards, whatever the function gives.

#include <wx/panel.h>

class ImageViewerPanelBaseEx : public wxPanel {
  public:
    // False until the thumb of a slider has been let go, and again while one is dragged.
    bool IsThumbReleased() const { return m_thumbReleased; }

  protected:
    explicit ImageViewerPanelBaseEx(wxWindow* parent);

    // Every move of a slider, also during a drag.
    virtual bool OnScroll(wxScrollEvent&) { return true; }
    virtual bool OnButton(wxCommandEvent&) { return true; }
    virtual bool OnToggleButton(wxCommandEvent&) { return true; }
    virtual bool OnCheckBox(wxCommandEvent&) { return true; }
    virtual bool OnChoice(wxCommandEvent&) { return true; }
    virtual bool OnRadioButton(wxCommandEvent&) { return true; }
    virtual bool OnListBoxSelect(wxCommandEvent&) { return true; }
    virtual bool OnListBoxDoubleClick(wxCommandEvent&) { return true; }
    virtual bool OnText(wxCommandEvent&) { return true; }

  private:
    bool m_thumbReleased = false;
};
