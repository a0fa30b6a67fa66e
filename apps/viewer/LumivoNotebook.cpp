#include "apps/viewer/LumivoNotebook.h"

#include <wx/intl.h>
#include <wx/msgdlg.h>

#include "apps/viewer/LumivoDicomDirPanel.h"
#include "apps/viewer/LumivoDicomFilePanel.h"
#include "apps/viewer/LumivoPrintout.h"
#include "apps/viewer/ViewerIds.h"
#include "gui/controls/WxText.h"
#include "loading/LoadImage.h"

namespace Viewer {

namespace {

// Null for a kind of file that the suite does not know.
LumivoDicomPanel* CreateViewerPage(wxWindow* notebook, const std::string& path) {
    if (!IsSupportedImageFile(path)) return nullptr;
    if (IsDicomDirFile(path)) return new LumivoDicomDirPanel(notebook);
    return new LumivoDicomFilePanel(notebook);
}

}  // namespace

LumivoNotebook::LumivoNotebook(wxWindow* parent) : DocumentNotebook(parent, IdNotebook) {}

bool LumivoNotebook::OpenFile(const wxString& path) {
    LumivoDicomPanel* page = CreateViewerPage(this, ToPathBytes(path));
    if (!page) return false;
    if (page->Load(path, 0, 0)) return AddDocument(page, path);
    page->Destroy();
    return false;
}

bool LumivoNotebook::HasImage() const { return CurrentPanel() && CurrentPanel()->HasImage(); }

bool LumivoNotebook::SaveCurrentImage(const wxString& path) const {
    return HasImage() && CurrentPanel()->SaveImage(path);
}

void LumivoNotebook::Print() {
    if (!HasImage()) return;
    LumivoPrintout printout(*CurrentPanel(), m_printSettings.GetPageSetupData());
    const PrintSettings::Outcome outcome = m_printSettings.Print(this, printout);
    if (outcome == PrintSettings::Outcome::Printed) return;
    const bool failed = outcome == PrintSettings::Outcome::Failed;
    wxMessageBox(failed ? wxGetTranslation(printingProblemText) : _("You canceled printing"),
                 _("Lumivo Printing"), wxOK, this);
}

void LumivoNotebook::PageSetup() {
    if (HasImage()) m_printSettings.PageSetup(this);
}

void LumivoNotebook::PrintPreview() {
    if (!HasImage()) return;
    const wxString title = _("Lumivo Print Preview");
    const auto printout = [this] {
        return std::make_unique<LumivoPrintout>(*CurrentPanel(), m_printSettings.GetPageSetupData());
    };
    if (!m_printSettings.Preview(this, title, printout(), printout())) {
        wxMessageBox(wxGetTranslation(previewingProblemText), title, wxOK, this);
    }
}

bool LumivoNotebook::CanSearch() const { return CurrentPanel() && CurrentPanel()->CanSearch(); }

void LumivoNotebook::FindNext() {
    if (CanSearch()) CurrentPanel()->FindNext();
}

void LumivoNotebook::FindPrevious() {
    if (CanSearch()) CurrentPanel()->FindPrevious();
}

}  // namespace Viewer
