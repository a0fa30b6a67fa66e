#pragma once

// The browser's window: the source pages at the left; at the right the patients that were found, the images
// of the selected ones, and their thumbnails. Activating images starts the viewer on their files.

#include <wx/frame.h>

#include <string>
#include <vector>

#include "apps/browser/DataViews.h"

namespace Browser {

class SarnixNotebook;

class SarnixFrame : public wxFrame {
  public:
    // The viewer is the path of a program that takes one argument for each file.
    SarnixFrame(const wxString& title, const wxSize& size, bool rightToLeft, std::string viewer);
    ~SarnixFrame() override;

    // Scans the folder or, when it is none, the working folder.
    void OpenRootFromArguments(const wxString& folder);

  private:
    void BuildFramePanel();
    wxWindow* BuildDataSplitter(wxWindow* parent);
    wxWindow* BuildImageSplitter(wxWindow* parent);

    void OnPatientSelection(wxListEvent& event);
    void ShowImagesOfPatients();
    void ShowImagesAsThumbnails();
    void SyncThumbnailOrder(wxListEvent& event);

    void OnImageActivated(wxListEvent& event);
    void OnThumbnailActivated(wxCommandEvent& event);
    void OpenInViewer(const std::vector<const DataModule::InstanceDataRow*>& rows) const;

    const std::string m_viewer;
    DataViews m_views;
    SarnixNotebook* m_notebook = nullptr;
    bool m_imagesOutdated = false;
};

}  // namespace Browser
