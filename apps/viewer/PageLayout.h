#pragma once

// How the pages are divided.

#include <wx/panel.h>
#include <wx/splitter.h>

namespace Viewer {

// Makes the child fill its parent.
void FillWith(wxWindow& parent, wxWindow& child, int border = 0);

// Short of room, it cuts its controls off at the edge: GTK cannot draw them smaller than they want to be.
class ControlBar : public wxPanel {
  public:
    using wxPanel::wxPanel;

    bool Layout() override;
};

// Gives the first pane a share of its room, whatever that is, until the user moves the sash.
class ShareSplitter : public wxSplitterWindow {
  public:
    ShareSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share);

  protected:
    // May choose the split mode too.
    virtual int ProposeSashPosition();

  private:
    void OnSize(wxSizeEvent& event);

    double m_share;
    bool m_placedByUser = false;
};

// The attributes above the image. On a page too low to give both their least height, as on the screen of a
// notebook computer, they stand side by side.
class FilePageSplitter : public ShareSplitter {
  public:
    FilePageSplitter(wxWindow* parent, wxWindowID id);

  private:
    int ProposeSashPosition() override;
};

}  // namespace Viewer
