#include "apps/viewer/LumivoFrame.h"

#include <wx/icon.h>
#include <wx/intl.h>
#include <wx/menu.h>

#include "apps/common/FileDialogs.h"
#include "apps/viewer/LumivoNotebook.h"
#include "apps/viewer/ViewerIds.h"
#include "apps/viewer/ViewerPictures.h"
#include "imaging/bdcodec/BDImageCodec.h"

namespace Viewer {

LumivoFrame::LumivoFrame(const wxString& title, const wxSize& size, bool rightToLeft)
    : DocumentFrame(title, size, rightToLeft, StatusFields::PathSizeZoom),
      m_notebook(CreateNotebook<LumivoNotebook>()) {
    SetIcon(wxIcon(frameIconXpm));
    BuildMenus();
}

wxString LumivoFrame::BuildOpenFileWildcard() {
    return BuildCodecWildcard(_("All image files"),
                              {{_("Dicom files"), BDImageCodec::Dicom},
                               {_("JPEG files"), BDImageCodec::Jpeg},
                               {_("TIF files"), BDImageCodec::Tiff}},
                              BDImageCodec::CapabilityLoad);
}

wxString LumivoFrame::BuildSaveFileWildcard() {
    return BuildCodecWildcard({},
                              {{_("JPEG files"), BDImageCodec::Jpeg}, {_("TIF files"), BDImageCodec::Tiff}},
                              BDImageCodec::CapabilitySave);
}

void LumivoFrame::BuildMenus() {
    const auto hasImage = [this] { return m_notebook->HasImage(); };
    const auto canSearch = [this] { return m_notebook->CanSearch(); };
    auto* file = new wxMenu;
    auto* edit = new wxMenu;
    const struct {
        wxMenu* menu;
        int id;
        wxString label{};
        std::function<void()> action{};
        std::function<bool()> condition{};
        wxString help{};
    } items[] = {
        {file, IdOpen, _("Open\tCtrl-O"), [this] { OnOpen(); }},
        {file, IdSave, _("Save\tCtrl-S"), [this] { OnSave(); }, hasImage},
        {file, wxID_SEPARATOR},
        {file, IdPrint, _("Print...\tCtrl-P"), [this] { m_notebook->Print(); }, hasImage},
        {file, IdPageSetup, _("Page Setup..."), [this] { m_notebook->PageSetup(); }, hasImage},
        {file, IdPrintPreview, _("Print Preview"), [this] { m_notebook->PrintPreview(); }, hasImage},
        {file, wxID_SEPARATOR},
        {file, IdExit, _("Exit\tCtrl-X"), [this] { Close(true); }},
        {edit, IdFindNext, _("Find next\tF3"), [this] { m_notebook->FindNext(); }, canSearch,
         _("Search the next occurrence of a specific text forward in the DICOM tree")},
        {edit, IdFindPrevious, _("Find previous\tShift-F3"), [this] { m_notebook->FindPrevious(); },
         canSearch, _("Search the previous occurrence of a specific text backward in the DICOM tree")},
    };
    for (const auto& item : items) {
        item.menu->Append(item.id, item.label, item.help);
        if (item.action) BindCommand(item.id, item.action, item.condition);
    }

    auto* bar = new wxMenuBar;
    bar->Append(file, _("File"));
    bar->Append(edit, _("Edit"));
    SetMenuBar(bar);
}

void LumivoFrame::OnOpen() { OpenChosenFiles(_("Choose image files to load ..."), BuildOpenFileWildcard()); }

void LumivoFrame::OnSave() {
    const wxString path = AskFileToSave(this, _("Save as 8 bits JPEG or TIFF..."), BuildSaveFileWildcard());
    if (!path.empty() && !m_notebook->SaveCurrentImage(path)) ReportSaveFailure(this, "Lumivo", path);
}

}  // namespace Viewer
