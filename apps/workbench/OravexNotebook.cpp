#include "apps/workbench/OravexNotebook.h"

#include <wx/filefn.h>
#include <wx/msgdlg.h>

#include "apps/workbench/OravexDicomFilePanel.h"
#include "apps/workbench/ProcessingMode.h"
#include "apps/workbench/free/OravexDicomFilePanelFree.h"
#include "gui/controls/WxText.h"
#include "loading/LoadImage.h"

namespace {
constexpr wxWindowID kNotebookId = 10001;
}

OravexNotebook::OravexNotebook(wxWindow* parent) : DocumentNotebook(parent, kNotebookId) {}

bool OravexNotebook::OpenFile(const wxString& path) {
    OravexDicomPanel* const page = CreateFilePage(path);
    if (!page || !AddDocument(page, path)) return false;
    if (page->Load(path)) {
        UpdateStatusBar();
        return true;
    }
    wxMessageBox("Failed to initialize data! The current page is being removed...", "Error",
                 wxOK | wxICON_ERROR, this);
    DeleteDocument(page);
    return false;
}

OravexDicomPanel* OravexNotebook::GetCurrentDicomPanel() const {
    return static_cast<OravexDicomPanel*>(CurrentPage());
}

OravexDicomPanel* OravexNotebook::CreateFilePage(const wxString& path) {
    const std::string file = ToPathBytes(path);
    if (!wxFileExists(path) || !IsSupportedImageFile(file) || IsDicomDirFile(file)) return nullptr;
    if (IsFreeMode()) return new OravexDicomFilePanelFree(this);
    return new OravexDicomFilePanel(this);
}
