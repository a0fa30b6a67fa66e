#pragma once

// A scrolled grid of pictures with labels, selected with the mouse. Only the cells that come into view ask
// the thumbnail service for their pictures.

#include <wx/scrolwin.h>

#include "apps/browser/ThumbnailItems.h"
#include "apps/browser/ThumbnailLayout.h"

namespace Browser {

class ThumbnailReadyEvent;

// None of them names an item: ask the grid.
wxDECLARE_EVENT(wxEVT_COMMAND_THUMBNAILS_SELECTION_CHANGED, wxCommandEvent);
wxDECLARE_EVENT(wxEVT_COMMAND_THUMBNAILS_HOVER_CHANGED, wxCommandEvent);
wxDECLARE_EVENT(wxEVT_COMMAND_THUMBNAILS_ITEM_ACTIVATED, wxCommandEvent);

class wxThumbnailsBase : public wxScrolledWindow, public wxThumbnailsItems {
  public:
    enum class BorderMode { None, Cell, Box, Picture };

    explicit wxThumbnailsBase(wxWindow* parent, wxWindowID id = wxID_ANY,
                              const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                              long style = wxHSCROLL | wxVSCROLL);
    ~wxThumbnailsBase() override;

    // Before there are items: they keep their scaled pictures and wrapped labels.
    void SetThumbnailSize(const wxSize& box, const wxSize& spacing);
    // What is framed of a selected item; with always, of the others too.
    void SetBorder(BorderMode mode, bool always = false);

    // Any number of insertions in a row cost one layout.
    void Insert(std::unique_ptr<wxThumbnailItem> item) override;
    void Clear() override;
    void SortByOrder() override;

    const ThumbnailLayout& GetLayout();
    void Update() override;

  private:
    void InvalidateLayout();
    void RecalcLayout(bool repeat);
    void EnsureVisible();
    int GetItemAt(const wxMouseEvent& event);
    void Notify(wxEventType type);
    void ShowSelection();
    void SetHovered(int index);

    wxBitmap GetItemBitmap(int index);
    void RenderItem(wxDC& dc, int index, const wxRect& cell);
    void RenderLabel(wxDC& dc, int index, const wxPoint& corner) const;

    void OnPaint(wxPaintEvent& event);
    void OnSize(wxSizeEvent& event);
    void OnMouseDown(wxMouseEvent& event);
    void OnMouseUp(wxMouseEvent& event);
    void OnThumbnailReady(ThumbnailReadyEvent& event);

    ThumbnailMetrics m_metrics;
    BorderMode m_borderMode = BorderMode::None;
    bool m_alwaysBorder = false;
    wxFont m_labelFont;
    ThumbnailLayout m_layout;
    bool m_layoutOutdated = false;
};

}  // namespace Browser
