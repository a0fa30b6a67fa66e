#pragma once

// How the pages are divided.

#include <wx/splitter.h>

namespace Viewer {

// Its first pane gets the given share of the room that is added.
wxSplitterWindow* NewSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share);

// Makes the child fill its parent.
void FillWith(wxWindow& parent, wxWindow& child, int border = 0);

// The attributes above the image. On a page too low to give both their least height, as on the screen of a
// notebook computer, they stand side by side.
class FilePageSplitter : public wxSplitterWindow {
  public:
    FilePageSplitter(wxWindow* parent, wxWindowID id);

  private:
    void OnSize(wxSizeEvent& event);

    bool m_placedByUser = false;
};

}  // namespace Viewer
