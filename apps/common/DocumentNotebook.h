#pragma once

// The notebook with one page for each opened file. It keeps the status bar of its frame in step with the
// current page: with its path, with its image, and with the zoom events of the canvases that lie in it. A
// canvas whose zoom is not meant for the bar keeps its events to itself.

#include <wx/aui/auibook.h>

#include "apps/common/DocumentPage.h"

class DocumentStatusBar;

class DocumentNotebook : public wxAuiNotebook {
  public:
    ~DocumentNotebook() override;

    // Makes the page of a file and loads it; false when there is no new page.
    virtual bool OpenFile(const wxString& path) = 0;

    // The page that the user sees; null without pages. Every command goes through this, never through the
    // toolkit's selection, which names another patient's page while a tab is being dragged.
    DocumentPage* CurrentPage() const;
    // Null when the index is not below the page count.
    DocumentPage* GetPanel(size_t index) const;

    // Shows the current page in the status bar, or empties the bar without one.
    void UpdateStatusBar();

    int ChangeSelection(size_t index) override;

  protected:
    DocumentNotebook(wxWindow* parent, wxWindowID id);

    // Appends a page whose parent is this notebook, with the path's file name as its caption, and selects it.
    // A page that is refused is destroyed.
    bool AddDocument(DocumentPage* page, const wxString& path);
    // Closes and destroys the page.
    void DeleteDocument(DocumentPage* page);

  private:
    DocumentStatusBar* GetFrameStatusBar();
    bool ComesFromCurrentPage(const wxEvent& event) const;

    void OnPageChanged(wxAuiNotebookEvent& event);
    void OnPageClosed(wxAuiNotebookEvent& event);
    void OnDragDone(wxAuiNotebookEvent& event);
    void OnZoomChanged(wxCommandEvent& event);
    void OnImageChanged(wxCommandEvent& event);

    wxWindow* m_current = nullptr;  // counts only while it is one of the pages
};
