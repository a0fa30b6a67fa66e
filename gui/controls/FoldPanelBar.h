#pragma once

// A column of pages that scrolls vertically. A click on the caption of a page folds it away or opens it.
//
//     wxFoldPanel* page = bar->AddFoldPanel("Histogram", false);
//     bar->AddFoldPanelWindow(page, new HistogramView(page), 8, 5, 10);

#include <wx/panel.h>
#include <wx/scrolwin.h>
#include <wx/weakref.h>

#include <utility>
#include <vector>

namespace Controls {

class wxFoldPanelBar;

class wxFoldPanel : public wxPanel {
  public:
    // GetLabel gives the caption.
    wxFoldPanel(wxFoldPanelBar* bar, const wxString& caption, bool collapsed);

    bool IsExpanded() const { return m_expanded; }
    void Expand(bool expand = true);

  private:
    friend class wxFoldPanelBar;
    class Caption;

    wxFoldPanelBar& m_bar;
    bool m_expanded;
    Caption* m_caption;
    wxSizer* m_content;
};

// Its best width is that of its widest window, folded away or not.
class wxFoldPanelBar : public wxScrolledWindow {
  public:
    explicit wxFoldPanelBar(wxWindow* parent, wxWindowID id = wxID_ANY,
                            const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                            long style = wxTAB_TRAVERSAL | wxBORDER_NONE);

    // A new page below the last one.
    wxFoldPanel* AddFoldPanel(const wxString& caption, bool collapsed = false);
    // Puts a child of the page below its other windows, after a gap, as wide as the page less the two
    // spacings.
    void AddFoldPanelWindow(wxFoldPanel* page, wxWindow* window, int spacing, int leftSpacing,
                            int rightSpacing);

    // Lays the pages out again, keeping the scroll position. Call it when a window on a page changed its
    // size.
    void Relayout();

  protected:
    wxSize DoGetBestSize() const override;

  private:
    // Each with the sum of its spacings. The sizers know no width of what is folded away.
    std::vector<std::pair<wxWeakRef<wxWindow>, int>> m_windows;
};

}  // namespace Controls
