#pragma once

// One opened file: the panels and the button that saves on the left, all elements of the file on the right.
// The page goes on showing the file as it was loaded, whatever is saved from it.

#include "apps/common/DocumentPage.h"

class wxSplitterWindow;

namespace DicomControls {
class wxPatientDataSetDumpTreeListCtrl;
}

namespace Editor {

class MordalTabCtrl;

using MordalTreeCtrl = DicomControls::wxPatientDataSetDumpTreeListCtrl;

class MordalPage : public DocumentPage {
  public:
    explicit MordalPage(wxWindow* notebook);

    // False for all but a whole DICOM file with one instance.
    bool Load(const wxString& path);
    bool Save(const wxString& newPath);
    // Asks for the new name, saves, and tells the user when that fails.
    void OnSaveAs();

    // The width at which the tree shows the names of the elements and their values beside the panels.
    int GetWantedWidth() const;

  private:
    wxWindow* BuildEditPane(wxWindow* parent);

    wxSplitterWindow* m_splitter = nullptr;
    MordalTabCtrl* m_tabs = nullptr;
    MordalTreeCtrl* m_tree = nullptr;
};

}  // namespace Editor
