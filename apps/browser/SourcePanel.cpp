#include "apps/browser/SourcePanel.h"

#include "datamodel/core/PatientDataSetComparer.h"
#include "gui/controls/WxText.h"
#include "loading/LoadImage.h"

namespace Browser {

SarnixSourcePanel::SarnixSourcePanel(wxWindow* parent, const DataViews& views)
    : wxPanel(parent), m_views(views) {
    m_dataSet.SetComparer(std::make_unique<DataModule::ScanningPatientDataSetComparer>());
}

int SarnixSourcePanel::LoadFiles(const std::vector<wxString>& paths) {
    BeginUpdate();
    int loaded = 0;
    for (const wxString& path : paths) {
        // A DICOMDIR replaces all rows that were read before it, and what it lists is among the other files.
        if (paths.size() == 1 || !IsDicomDirFile(ToPathBytes(path))) loaded += LoadFile(path);
    }
    // The part of a DICOMDIR that was read before a failure would look like all of it.
    if (loaded == 0) m_dataSet.ClearRows();
    EndUpdate();
    return loaded;
}

bool SarnixSourcePanel::LoadFile(const wxString& path) {
    const bool loaded = LoadDataSetFromFile(m_dataSet, ToPathBytes(path), false);
    // The file's own rows for a patient, study or series that was there already.
    m_dataSet.DeletePendingRows();
    return loaded;
}

void SarnixSourcePanel::BeginUpdate() {
    m_views.Clear();
    m_dataSet.ClearRows();
}

void SarnixSourcePanel::EndUpdate() {
    SarnixPatientListCtrl& patients = *m_views.patients;
    // The list selects the first patient that it is given.
    const wxEventBlocker quiet(&patients);
    patients.SetPatientDataSet(m_dataSet);
    patients.SortByColumn(-1, 0);
    if (patients.IsEmpty()) return;
    patients.Select(patients.GetFirstSelected(), false);
    patients.Focus(0);
}

}  // namespace Browser
