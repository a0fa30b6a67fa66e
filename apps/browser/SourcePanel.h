#pragma once

// A page on which the user says where the images are. It reads their rows, never their pixels, into one data
// set, in which the files of one patient come together, and lists the patients.

#include <wx/panel.h>

#include <vector>

#include "apps/browser/DataViews.h"
#include "datamodel/core/PatientDataSet.h"

namespace Browser {

class SarnixSourcePanel : public wxPanel {
  public:
    // Shows what is below the folder. False, and nothing changes, when it is none.
    virtual bool SetRootDirectory(const wxString& folder) = 0;

  protected:
    // The owner of the views clears them before the page dies.
    SarnixSourcePanel(wxWindow* parent, const DataViews& views);

    // Replaces what is shown; no patient is selected afterwards. Gives the number of files that could be
    // read. A DICOMDIR is read only when it comes alone.
    int LoadFiles(const std::vector<wxString>& paths);

  private:
    bool LoadFile(const wxString& path);
    void BeginUpdate();
    void EndUpdate();

    DataViews m_views;
    DataModule::PatientDataSet m_dataSet;
};

}  // namespace Browser
