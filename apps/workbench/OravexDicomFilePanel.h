#pragma once

// The page of the standard mode: the image as the steps of its family make it, beside their controls.

#include "apps/workbench/OravexDicomPanel.h"

class OravexControlPanel;

class OravexDicomFilePanel : public OravexDicomPanel {
  public:
    explicit OravexDicomFilePanel(wxWindow* notebook);

    OravexControlPanel& GetControlPanel() const { return *m_pane; }
    int GetZoomPercent() const override;

  private:
    bool ShowLoadedImage(const BrelmontDental::DataModule::PatientDataSet& dataSet, bool configured) override;

    OravexControlPanel* m_pane;
};
