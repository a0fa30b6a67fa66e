#include "apps/common/DocumentPage.h"

wxDEFINE_EVENT(EVT_PAGE_IMAGE_CHANGED, wxCommandEvent);

DocumentPage::DocumentPage(wxWindow* notebook) {
    Hide();
    Create(notebook, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxNO_BORDER);
}

void DocumentPage::NotifyImageChanged() {
    wxCommandEvent event(EVT_PAGE_IMAGE_CHANGED, GetId());
    event.SetEventObject(this);
    ProcessWindowEvent(event);
}
