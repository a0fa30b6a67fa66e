#include "apps/editor/MordalFrame.h"

#include <wx/icon.h>
#include <wx/intl.h>
#include <wx/menu.h>

#include "apps/common/FileDialogs.h"
#include "apps/editor/MordalPage.h"
#include "apps/editor/Pictures.h"

namespace Editor {
namespace {

constexpr wxWindowID notebookId = 10023;
constexpr wxWindowID openId = 10071;
constexpr wxWindowID saveAsId = 10072;
constexpr wxWindowID exitId = 10073;

wxMenuBar* BuildMenuBar() {
    auto* const file = new wxMenu;
    file->Append(openId, _("Open\tCtrl-O"));
    file->Append(saveAsId, _("Save As...\tCtrl-S"));
    file->Append(exitId, _("Exit\tCtrl-X"));
    auto* const bar = new wxMenuBar;
    bar->Append(file, _("File"));
    return bar;
}

}  // namespace

MordalNotebook::MordalNotebook(wxWindow* parent) : DocumentNotebook(parent, notebookId) {}

bool MordalNotebook::OpenFile(const wxString& path) {
    auto* const page = new MordalPage(this);
    if (page->Load(path)) return AddDocument(page, path);
    page->Destroy();
    return false;
}

MordalPage* MordalNotebook::GetSelectedPage() const { return static_cast<MordalPage*>(CurrentPage()); }

MordalFrame::MordalFrame(const wxString& title, const wxSize& size)
    : DocumentFrame(title, size, false, StatusFields::Path), m_notebook(CreateNotebook<MordalNotebook>()) {
    SetMenuBar(BuildMenuBar());
    BindCommand(openId, [this] { OpenChosenFiles("Open a DICOM file...", BuildDicomWildcard()); });
    BindCommand(
        saveAsId, [this] { m_notebook->GetSelectedPage()->OnSaveAs(); },
        [this] { return m_notebook->GetSelectedPage() != nullptr; });
    BindCommand(exitId, [this] { Close(); });

    wxIcon icon;
    icon.CopyFromBitmap(GetPicture(Picture::ProgramIcon));
    SetIcon(icon);
}

}  // namespace Editor
