#include "apps/workbench/OravexFrame.h"

#include <wx/icon.h>
#include <wx/menu.h>
#include <wx/translation.h>

#include "apps/common/FileDialogs.h"
#include "apps/workbench/OravexNotebook.h"
#include "apps/workbench/ProcessingMode.h"
#include "apps/workbench/QuickActionBitmaps.h"

namespace {

#include "apps/workbench/pictures/FramePictures.inc"

void AppendWithPicture(wxMenu& menu, int id, const wxString& label, const char* const* picture) {
    auto* item = new wxMenuItem(&menu, id, label);
    item->SetBitmap(wxBitmap(picture));
    menu.Append(item);
}

}  // namespace

OravexFrame::OravexFrame(const wxString& title, const wxSize& size, bool rightToLeft)
    : DocumentFrame(title, size, rightToLeft, StatusFields::PathSizeZoom) {
    SetIcon(wxIcon(kProgramIcon));
    BuildMenuBar();
    LoadQuickActionBitmaps();
    m_notebook = CreateNotebook<OravexNotebook>();
}

int OravexFrame::OpenImageFiles() {
    return OpenChosenFiles(_("Choose image files to load ..."), BuildDicomWildcard());
}

void OravexFrame::BuildMenuBar() {
    auto* file = new wxMenu;
    AppendWithPicture(*file, OpenId, _("Open image file(s)...\tCtrl-O"), kOpenPicture);
    file->AppendSeparator();
    AppendWithPicture(*file, ExitId, _("Exit\tCtrl-X"), kExitPicture);

    auto* modes = new wxMenu;
    modes->AppendRadioItem(StandardModeId, _("Standard"));
    modes->AppendRadioItem(FreeModeId, _("\"Free\""));
    modes->Check(IsFreeMode() ? FreeModeId : StandardModeId, true);
    auto* options = new wxMenu;
    options->Append(ModeId, _("Processor mode"), modes);

    auto* bar = new wxMenuBar;
    bar->Append(file, _("File"));
    bar->Append(options, _("Options"));
    SetMenuBar(bar);

    BindCommand(OpenId, [this] { OpenImageFiles(); });
    BindCommand(ExitId, [this] { Close(true); });
    BindCommand(StandardModeId, [] { SetFreeMode(0); });
    BindCommand(FreeModeId, [] { SetFreeMode(1); });
}
