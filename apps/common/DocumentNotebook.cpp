#include "apps/common/DocumentNotebook.h"

#include <wx/frame.h>

#include "apps/common/DocumentStatusBar.h"
#include "apps/common/InputFiles.h"
#include "gui/controls/ImageCanvas.h"

namespace {

constexpr long notebookStyle = wxAUI_NB_TOP | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_FIXED_WIDTH |
                               wxAUI_NB_SCROLL_BUTTONS | wxAUI_NB_WINDOWLIST_BUTTON | wxAUI_NB_CLOSE_BUTTON |
                               wxAUI_NB_CLOSE_ON_ALL_TABS;

}  // namespace

DocumentNotebook::DocumentNotebook(wxWindow* parent, wxWindowID id)
    : wxAuiNotebook(parent, id, wxDefaultPosition, parent->FromDIP(wxSize(200, 160)), notebookStyle) {
    Bind(wxEVT_AUINOTEBOOK_PAGE_CHANGED, &DocumentNotebook::OnPageChanged, this, GetId());
    Bind(wxEVT_AUINOTEBOOK_PAGE_CLOSED, &DocumentNotebook::OnPageClosed, this, GetId());
    Bind(wxEVT_AUINOTEBOOK_DRAG_DONE, &DocumentNotebook::OnDragDone, this, GetId());
    Bind(Controls::wxEVT_IMAGE_CANVAS_ZOOM, &DocumentNotebook::OnZoomChanged, this);
    Bind(EVT_PAGE_IMAGE_CHANGED, &DocumentNotebook::OnImageChanged, this);
    // The pages of the command line come before the row of tabs has its width.
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        CallAfter([this] {
            wxAuiTabCtrl* tabs = nullptr;
            int index = 0;
            if (FindTab(CurrentPage(), &tabs, &index)) tabs->MakeTabVisible(index, tabs);
        });
    });
}

DocumentNotebook::~DocumentNotebook() {
    // The pages go while the handlers above still have an object. Once the notebook is marked as dying, the
    // toolkit no longer shows the next page each time.
    SendDestroyEvent();
    while (GetPageCount() > 0) DeletePage(0);
}

DocumentPage* DocumentNotebook::CurrentPage() const {
    const int index = GetPageIndex(m_current);
    return index == wxNOT_FOUND ? nullptr : GetPanel(index);
}

DocumentPage* DocumentNotebook::GetPanel(size_t index) const {
    return index < GetPageCount() ? dynamic_cast<DocumentPage*>(GetPage(index)) : nullptr;
}

void DocumentNotebook::UpdateStatusBar() {
    DocumentStatusBar* bar = GetFrameStatusBar();
    if (!bar) return;
    const DocumentPage* page = CurrentPage();
    if (!page) return bar->Clear();
    bar->SetFileName(page->GetPath());
    bar->SetImageSize(page->GetImageDescription());
    bar->SetZoom(page->GetZoomPercent());
}

int DocumentNotebook::ChangeSelection(size_t index) {
    const int previous = wxAuiNotebook::ChangeSelection(index);
    m_current = GetCurrentPage();
    UpdateStatusBar();
    return previous;
}

bool DocumentNotebook::AddDocument(DocumentPage* page, const wxString& path) {
    if (AddPage(page, ToShownName(path), true)) return true;
    page->Destroy();
    return false;
}

void DocumentNotebook::DeleteDocument(DocumentPage* page) {
    DeletePage(GetPageIndex(page));
    UpdateStatusBar();
}

DocumentStatusBar* DocumentNotebook::GetFrameStatusBar() {
    const auto* frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(this));
    return frame ? dynamic_cast<DocumentStatusBar*>(frame->GetStatusBar()) : nullptr;
}

// Hidden pages fit their images to every new size, and go on animating.
bool DocumentNotebook::ComesFromCurrentPage(const wxEvent& event) const {
    DocumentPage* page = CurrentPage();
    return page && page->IsDescendant(dynamic_cast<wxWindow*>(event.GetEventObject()));
}

void DocumentNotebook::OnPageChanged(wxAuiNotebookEvent& event) {
    m_current = GetPanel(event.GetSelection());
    UpdateStatusBar();
    event.Skip();
}

void DocumentNotebook::OnPageClosed(wxAuiNotebookEvent& event) {
    UpdateStatusBar();
    event.Skip();
}

// The toolkit has moved the pages and left its selection at the old index.
void DocumentNotebook::OnDragDone(wxAuiNotebookEvent& event) {
    if (CurrentPage()) ChangeSelection(GetPageIndex(m_current));
    event.Skip();
}

void DocumentNotebook::OnZoomChanged(wxCommandEvent& event) {
    DocumentStatusBar* bar = GetFrameStatusBar();
    if (bar && ComesFromCurrentPage(event)) bar->SetZoom(static_cast<int>(event.GetExtraLong()));
}

void DocumentNotebook::OnImageChanged(wxCommandEvent& event) {
    DocumentStatusBar* bar = GetFrameStatusBar();
    if (bar && ComesFromCurrentPage(event)) bar->SetImageSize(CurrentPage()->GetImageDescription());
}
