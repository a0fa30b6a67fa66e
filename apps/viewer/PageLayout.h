#pragma once

// How the page of a file is divided.

#include <wx/panel.h>
#include <wx/splitter.h>

namespace Viewer {

// Short of room, it cuts its controls off at the edge: GTK cannot draw them smaller than they want to be.
class ControlBar : public wxPanel {
  public:
    using wxPanel::wxPanel;

    bool Layout() override;
};

// The attributes above the image. On a page too low to give both their least height, as on the screen of a
// notebook computer, they stand side by side.
class FilePageSplitter : public wxSplitterWindow {
  public:
    FilePageSplitter(wxWindow* parent, wxWindowID id);

  private:
    int ProposeSashPosition() const;
    void OnSize(wxSizeEvent& event);

    bool m_placedByUser = false;
};

}  // namespace Viewer
