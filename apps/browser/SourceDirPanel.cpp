#include "apps/browser/SourceDirPanel.h"

#include <wx/bmpbuttn.h>
#include <wx/dirdlg.h>
#include <wx/sizer.h>
#include <wx/utils.h>

#include <filesystem>

#include "apps/browser/BrowserIds.h"
#include "apps/browser/FolderListing.h"
#include "apps/browser/Pictures.h"
#include "apps/browser/VirtualDirTreeCtrl.h"
#include "gui/controls/WxText.h"
#include "loading/LoadImage.h"

namespace Browser {
namespace {

class SarnixSourceDirTreeCtrl : public wxVirtualDirTreeCtrl {
  public:
    explicit SarnixSourceDirTreeCtrl(wxWindow* parent)
        : wxVirtualDirTreeCtrl(parent, IdDirTree, wxDefaultPosition, parent->FromDIP(wxSize(120, 160)),
                               wxTR_HAS_BUTTONS | wxTR_LINES_AT_ROOT | wxSUNKEN_BORDER) {}

  protected:
    bool OnAddFile(const wxString& path) override { return IsDicomDirFile(ToPathBytes(path)); }
};

}  // namespace

SarnixSourceDirPanel::SarnixSourceDirPanel(wxWindow* parent, const DataViews& views)
    : SarnixSourcePanel(parent, views) {
    SetLabel(_("Directory Explorer"));
    BuildSourceDirPanel();
}

void SarnixSourceDirPanel::BuildSourceDirPanel() {
    const int border = FromDIP(5);
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    const auto addButton = [&](int id, Picture picture, const wxString& tip, auto handler) {
        auto* button = new wxBitmapButton(this, id, GetPicture(picture));
        button->SetLayoutDirection(wxLayout_LeftToRight);  // the picture is never mirrored
        button->SetToolTip(tip);
        button->Bind(wxEVT_BUTTON, handler, this);
        buttons->Add(button, 0, wxALL, border);
    };
    addButton(IdSelectRoot, Picture::SelectRoot, _("Select root directory"),
              &SarnixSourceDirPanel::OnSelectRootDirectory);
    addButton(IdRefresh, Picture::Refresh, _("Refresh"), &SarnixSourceDirPanel::OnRefresh);

    m_tree = new SarnixSourceDirTreeCtrl(this);
    m_tree->Bind(wxEVT_TREE_SEL_CHANGED, [this](wxTreeEvent& event) { ScanTreeItem(event.GetItem()); });

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(buttons);
    sizer->Add(m_tree, 1, wxEXPAND | wxALL, border);
    SetSizer(sizer);
}

bool SarnixSourceDirPanel::SetRootDirectory(const wxString& folder) {
    // Absolute, so that the viewer never takes the name of a file for an option.
    std::error_code error;
    const std::filesystem::path root = std::filesystem::canonical(ToPathBytes(folder), error);
    if (error || !std::filesystem::is_directory(root, error)) return false;
    const wxBusyCursor busy;
    m_root = FromPathBytes(root);
    m_tree->SetRootPath(m_root);
    ScanTreeItem(m_tree->GetRootItem());
    return true;
}

void SarnixSourceDirPanel::OnSelectRootDirectory(wxCommandEvent&) {
    wxDirDialog dialog(this, _("Choose your root directory"), m_root);
    if (dialog.ShowModal() == wxID_OK) SetRootDirectory(dialog.GetPath());
}

void SarnixSourceDirPanel::OnRefresh(wxCommandEvent&) { SetRootDirectory(m_root); }

void SarnixSourceDirPanel::ScanTreeItem(const wxTreeItemId& item) {
    const wxBusyCursor busy;
    if (item.IsOk()) m_tree->Expand(item);
    LoadFiles(ListFilesAt(m_tree->GetFullPath(item)));
}

}  // namespace Browser
