#pragma once

// The source page for folders: a tree of those below a root, with the DICOMDIRs in them. Selecting an item
// reads all that lies below it; the window waits meanwhile.

#include "apps/browser/SourcePanel.h"

class wxTreeItemId;

namespace Browser {

class wxVirtualDirTreeCtrl;

class SarnixSourceDirPanel : public SarnixSourcePanel {
  public:
    SarnixSourceDirPanel(wxWindow* parent, const DataViews& views);

    bool SetRootDirectory(const wxString& folder) override;

  private:
    void BuildSourceDirPanel();
    void OnSelectRootDirectory(wxCommandEvent& event);
    void OnRefresh(wxCommandEvent& event);
    void ScanTreeItem(const wxTreeItemId& item);

    wxString m_root;
    wxVirtualDirTreeCtrl* m_tree;
};

}  // namespace Browser
