#pragma once

// One opened file: the panels and the button that saves on the left, all elements of the file on the right.
// The page goes on showing the file as it was loaded, whatever is saved from it.

#include "apps/common/DocumentPage.h"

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

  private:
    wxWindow* BuildEditPane(wxWindow* parent);

    MordalTabCtrl* m_tabs = nullptr;
    MordalTreeCtrl* m_tree = nullptr;
};

}  // namespace Editor
