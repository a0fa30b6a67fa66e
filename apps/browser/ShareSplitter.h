#pragma once

// A splitter whose panes keep their shares when it changes size. Where there is no room for the least size of
// both, as in half the screen of a notebook computer, both do with less and neither vanishes.

#include <wx/splitter.h>

namespace Browser {

class ShareSplitter : public wxSplitterWindow {
  public:
    // The first pane has the given share until the user moves the sash.
    ShareSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share);

  private:
    void OnSize(wxSizeEvent& event);

    int m_leastSize;
    double m_share;
};

}  // namespace Browser
