#include "apps/browser/VirtualDirTreeCtrl.h"

#include <utility>

#include "apps/browser/FolderListing.h"
#include "apps/browser/Pictures.h"
#include "apps/common/InputFiles.h"

namespace Browser {
namespace {

// Also the number of the item's picture.
enum Kind : int { Folder, File };

struct PathData : wxTreeItemData {
    PathData(const wxString& path, Kind kind) : path(path), needsScan(kind == Folder) {}

    wxString path;
    bool needsScan;
};

}  // namespace

wxVirtualDirTreeCtrl::wxVirtualDirTreeCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position,
                                           const wxSize& size, long style)
    : wxTreeCtrl(parent, id, position, size, style, wxDefaultValidator, "wxVirtualDirTreeCtrl") {
    wxVector<wxBitmapBundle> pictures;
    for (const Picture picture : {Picture::Folder, Picture::DirectoryFile})
        pictures.push_back(GetPicture(picture));
    SetImages(pictures);
    Bind(wxEVT_TREE_ITEM_EXPANDING, [this](wxTreeEvent& event) {
        ScanSubfolders(event.GetItem());
        event.Skip();
    });
}

void wxVirtualDirTreeCtrl::SetRootPath(const wxString& folder) {
    const wxEventBlocker quiet(this, wxEVT_TREE_SEL_CHANGED);
    DeleteAllItems();
    const wxTreeItemId root = AddRoot(ToShownName(folder), Folder, -1, new PathData(folder, Folder));
    ScanFolder(root);
    Expand(root);
    // Otherwise the toolkit would, later and with an event.
    SelectItem(root);
}

wxString wxVirtualDirTreeCtrl::GetFullPath(const wxTreeItemId& item) const {
    return item.IsOk() ? static_cast<const PathData*>(GetItemData(item))->path : wxString();
}

void wxVirtualDirTreeCtrl::ScanFolder(const wxTreeItemId& item) {
    auto& data = *static_cast<PathData*>(GetItemData(item));
    if (!std::exchange(data.needsScan, false)) return;

    for (const FolderEntry& entry : ListFolderEntries(data.path)) {
        const Kind kind = entry.isFolder ? Folder : File;
        if (entry.isFolder || OnAddFile(entry.path))
            AppendItem(item, ToShownName(entry.path), kind, -1, new PathData(entry.path, kind));
    }
}

// So that each shows whether it can be expanded.
void wxVirtualDirTreeCtrl::ScanSubfolders(const wxTreeItemId& item) {
    wxTreeItemIdValue place;
    for (auto child = GetFirstChild(item, place); child.IsOk(); child = GetNextChild(item, place))
        ScanFolder(child);
}

}  // namespace Browser
