#include "apps/viewer/LumivoDicomDirPanel.h"

#include "apps/common/DocumentFrame.h"
#include "apps/common/Panes.h"
#include "apps/viewer/ViewerIds.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/DumpTree.h"
#include "gui/dicomcontrols/InstanceList.h"
#include "gui/dicomcontrols/PatientList.h"
#include "loading/LoadImage.h"

namespace Viewer {

LumivoDicomDirPanel::LumivoDicomDirPanel(wxWindow* notebook) : LumivoDicomPanel(notebook) {
    using namespace DicomControls;
    auto* splitter = new ShareSplitter(this, IdDirSplitter, 128, 0.5);
    m_tree = new wxPatientDataSetDumpTreeListCtrl(splitter, IdDirTree, wxDefaultPosition, wxDefaultSize,
                                                  wxSUNKEN_BORDER);
    auto* lists = new ShareSplitter(splitter, IdListSplitter, 100, 0.5);
    constexpr long listStyle = wxLC_REPORT | wxSUNKEN_BORDER;
    m_patients = new wxPatientDataSetPatientListCtrl(lists, IdPatientList, wxDefaultPosition, wxDefaultSize,
                                                     listStyle);
    m_instances = new wxPatientDataSetInstanceListCtrl(lists, IdInstanceList, wxDefaultPosition,
                                                       wxDefaultSize, listStyle);
    lists->SplitHorizontally(m_patients, m_instances);
    splitter->SplitHorizontally(m_tree, lists);
    FillWith(*this, *splitter);

    m_patients->Bind(wxEVT_LIST_ITEM_SELECTED, &LumivoDicomDirPanel::OnPatientSelected, this);
    m_patients->Bind(wxEVT_LIST_ITEM_DESELECTED, &LumivoDicomDirPanel::OnPatientSelected, this);
    m_instances->Bind(wxEVT_LIST_ITEM_ACTIVATED, &LumivoDicomDirPanel::OnInstanceActivated, this);
}

// The lists point into the data set.
LumivoDicomDirPanel::~LumivoDicomDirPanel() { DestroyChildren(); }

bool LumivoDicomDirPanel::Load(const wxString& path, unsigned int, unsigned int) {
    SetPath(path);
    m_instances->DeleteAllItems();
    m_patients->DeleteAllItems();
    const bool dumped = m_tree->DumpFile(path);
    const bool listed =
        LoadDataSetFromFile(m_dataSet, ToPathBytes(path), true) && m_patients->SetPatientDataSet(m_dataSet);
    return dumped || listed;
}

// Selecting many patients sends an event for each.
void LumivoDicomDirPanel::OnPatientSelected(wxListEvent& event) {
    event.Skip();
    if (!std::exchange(m_instancesOutdated, true)) CallAfter(&LumivoDicomDirPanel::ListInstances);
}

void LumivoDicomDirPanel::ListInstances() {
    m_instancesOutdated = false;
    m_instances->SetPatients(m_patients->GetSelectedRows());
}

void LumivoDicomDirPanel::OnInstanceActivated(wxListEvent&) {
    wxArrayString paths;
    for (const DataModule::InstanceDataRow* row : m_instances->GetSelectedRows()) {
        if (!row->SourceFile.IsEmpty()) paths.Add(FromPathBytes(row->SourceFile.GetValue()));
    }
    if (auto* frame = dynamic_cast<DocumentFrame*>(wxGetTopLevelParent(this))) frame->OpenFiles(paths);
}

}  // namespace Viewer
