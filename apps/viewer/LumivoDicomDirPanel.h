#pragma once

// The page of a DICOMDIR: its attributes, its patients, and the instances of those who are selected.
// Activating instances opens their files as new pages.

#include "apps/viewer/LumivoDicomPanel.h"
#include "datamodel/core/PatientDataSet.h"

class wxListEvent;

namespace DicomControls {
class wxPatientDataSetDumpTreeListCtrl;
class wxPatientDataSetInstanceListCtrl;
class wxPatientDataSetPatientListCtrl;
}  // namespace DicomControls

namespace Viewer {

class LumivoDicomDirPanel : public LumivoDicomPanel {
  public:
    explicit LumivoDicomDirPanel(wxWindow* notebook);
    ~LumivoDicomDirPanel() override;

    bool Load(const wxString& path, unsigned int frame, unsigned int preset) override;

  private:
    void OnPatientSelected(wxListEvent& event);
    void OnInstanceActivated(wxListEvent& event);
    void ListInstances();

    BrelmontDental::DataModule::PatientDataSet m_dataSet;
    bool m_instancesOutdated = false;

    DicomControls::wxPatientDataSetDumpTreeListCtrl* m_tree;
    DicomControls::wxPatientDataSetPatientListCtrl* m_patients;
    DicomControls::wxPatientDataSetInstanceListCtrl* m_instances;
};

}  // namespace Viewer
