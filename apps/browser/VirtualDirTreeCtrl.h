#pragma once

// A tree of the folders below any root, with those files that a derived class asks for. It reads only one
// level beyond what can be seen, so links that lead in a circle do no harm.

#include <wx/treectrl.h>

namespace Browser {

class wxVirtualDirTreeCtrl : public wxTreeCtrl {
  public:
    wxVirtualDirTreeCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                         long style);

    // Replaces all items. The root is expanded and selected, without a selection event.
    void SetRootPath(const wxString& folder);
    // Empty for an item that is not valid.
    wxString GetFullPath(const wxTreeItemId& item) const;

  protected:
    // Whether a regular file becomes an item.
    virtual bool OnAddFile(const wxString& path) = 0;

  private:
    void ScanFolder(const wxTreeItemId& item);
    void ScanSubfolders(const wxTreeItemId& item);
};

}  // namespace Browser
