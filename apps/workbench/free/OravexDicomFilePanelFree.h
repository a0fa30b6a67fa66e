#pragma once

// The page of the free mode: the image as it was loaded, until the user runs a chain of algorithms on it.

#include "apps/workbench/ImageOrientation.h"
#include "apps/workbench/OravexDicomPanel.h"

class OravexControlPanelFree;

class OravexDicomFilePanelFree : public OravexDicomPanel {
  public:
    explicit OravexDicomFilePanelFree(wxWindow* notebook);

    OravexControlPanelFree& GetControlPanel() const { return *m_pane; }

    // The canvas takes a copy. The orientation says how the picture lies against the loaded one.
    bool ShowProcessedImage(const BDBuffer2D& image, const ImageOrientation& orientation);
    bool RestoreUnprocessedImage() { return ShowProcessedImage(GetImage(), {}); }

  private:
    bool ShowLoadedImage(const BrelmontDental::DataModule::PatientDataSet& dataSet, bool configured) override;

    OravexControlPanelFree* m_pane;
};
