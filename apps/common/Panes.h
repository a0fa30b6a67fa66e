#pragma once

// How frames and pages are divided.

#include <wx/splitter.h>

// Makes the child fill its parent, but for a border in pixels.
void FillWith(wxWindow& parent, wxWindow& child, int border = 0);

// A splitter whose panes keep their shares when it changes size. Where there is no room for the least size of
// both, as in half the screen of a notebook computer, both do with less and neither vanishes.
class ShareSplitter : public wxSplitterWindow {
  public:
    // The first pane has the given share until the user moves the sash.
    ShareSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share);

  private:
    void OnSize(wxSizeEvent& event);

    int m_leastSize;
    double m_share;
};
