#include "gui/dicomcontrols/InstanceList.h"

#include <wx/filefn.h>

#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "gui/controls/WxText.h"
#include "loading/DeviceFamily.h"

namespace DicomControls {
namespace {

using namespace DataModule;
using ItemDataBase = wxPatientDataSetInstanceListCtrlItemDataBase;
using ListBase = wxPatientDataSetInstanceListCtrlBase;

constexpr ListColumn instanceColumns[] = {
    {wxTRANSLATE("Study Date"), 100},      {wxTRANSLATE("Study ID"), 100},
    {wxTRANSLATE("Series Number"), 100},   {wxTRANSLATE("Modality"), 200},
    {wxTRANSLATE("Instance Number"), 150}, {wxTRANSLATE("Transfer Syntax"), 200},
    {wxTRANSLATE("Source Filename"), 350}, {wxTRANSLATE("Referenced File ID"), 150},
    {wxTRANSLATE("Image Type"), 150},      {wxTRANSLATE("Teeth"), 150},
    {wxTRANSLATE("Comments"), 300},        {wxTRANSLATE("Acquisition Date"), 100},
};

template <class Value>
wxString DisplayIfSet(const Value& value) {
    return value.IsEmpty() ? wxString() : ToWxString(value.ToDisplayString());
}

}  // namespace

ItemDataBase::wxPatientDataSetInstanceListCtrlItemDataBase(InstanceDataRow* row)
    : DataRowItemData(row, instanceColumns) {
    if (!row) return;
    if (const StudyDataRow* study = GetStudyOfInstance(row)) {
        if (study->StudyDate.HasDate())
            m_texts[StudyDate] = ToWxString(study->StudyDate.Format(DateTimeKind::Date));
        m_texts[StudyId] = DisplayIfSet(study->StudyID);
    }
    if (const SeriesDataRow* series = GetSeriesOfInstance(row)) {
        m_texts[SeriesNumber] = DisplayIfSet(series->SeriesNumber);
        m_texts[Modality] = DisplayIfSet(series->Modality);
    }
    m_instanceNumber = row->InstanceNumber.GetValue();
    m_texts[InstanceNumber] = DisplayIfSet(row->InstanceNumber);
    m_texts[TransferSyntax] = DisplayIfSet(row->FileMetaInformation.TransferSyntaxUID);
    m_texts[SourceFilename] = ToWxString(row->SourceFile.GetValue());
    m_texts[ReferencedFileId] = ToWxString(row->ReferencedFileID.GetValue());
    const bool fileExists = wxFileExists(FromPathBytes(row->SourceFile.GetValue()));
    m_image = fileExists ? ListBase::FileExistsImage : ListBase::FileMissingImage;

    const TeethValue teeth = GetImageTeeth(row);
    m_firstTooth = ToothNumber::ToIsoNumber(teeth.GetCount() > 0 ? teeth.begin()->second.GetValue()
                                                                 : ToothNumber::Unknown);
    if (const auto* image = dynamic_cast<const ImageDataRow*>(row)) {
        m_texts[ImageType] = ToWxString(GetTiffEquipmentModelName(GetProcessingFamily(image)));
        m_texts[Teeth] = ToWxString(teeth.ToDisplayString(" \\ "));
        m_texts[Comments] = DisplayIfSet(image->ImageComments);
        if (image->AcquisitionDateAndTime.HasDate())
            m_texts[AcquisitionDate] = DisplayIfSet(image->AcquisitionDateAndTime);
    }
}

int ItemDataBase::Compare(const wxSortableListCtrlItemData& other, int dataColumn) const {
    const auto* const instance = dynamic_cast<const ItemDataBase*>(&other);
    const auto compare = [](int a, int b) { return (a > b) - (a < b); };
    if (instance && dataColumn == InstanceNumber)
        return compare(m_instanceNumber, instance->m_instanceNumber);
    if (instance && dataColumn == Teeth) return compare(m_firstTooth, instance->m_firstTooth);
    return wxSortableListCtrlItemData::Compare(other, dataColumn);
}

int wxPatientDataSetInstanceListCtrlItemData::GetColumnCount() const { return ImageType + 1; }

int wxPatientDataSetInstanceListCtrlItemData::MapColumn(int displayColumn) const {
    return displayColumn >= 0 && displayColumn <= ImageType ? displayColumn : -1;
}

void ListBase::InitList() {
    AddIconsAndColumns({RowIcons::redRing, RowIcons::greenArrow});
    // Space acts as Enter. The toolkit would take the row out of the selection.
    GetTargetWindow()->Bind(wxEVT_CHAR, [](wxKeyEvent& event) {
        if (event.GetKeyCode() == WXK_SPACE && !event.HasAnyModifiers()) event.m_keyCode = WXK_RETURN;
        event.Skip();
    });
}

bool ListBase::AddInstance(InstanceDataRow* instance, bool selectFirst) {
    return AddRow(instance, selectFirst);
}

bool ListBase::AddInstances(const DataCollection<InstanceDataRow*>& instances, bool selectFirst) {
    bool all = true;
    for (InstanceDataRow* instance : instances) all &= AddInstance(instance, selectFirst);
    return all;
}

bool ListBase::AddPatientInstances(const PatientDataRow* patient, bool selectFirst) {
    const CorePatientDataSet* const dataSet = GetPatientDataSet(patient);
    DataCollection<InstanceDataRow*> instances;
    return dataSet && dataSet->GetInstancesOfPatient(patient, instances) &&
           AddInstances(instances, selectFirst);
}

void ListBase::SetPatients(const std::vector<const PatientDataRow*>& patients) {
    DeleteAllItems();
    for (const PatientDataRow* patient : patients) AddPatientInstances(patient, true);
    SortByColumn(-1, 0);
}

wxPatientDataSetInstanceListCtrl::wxPatientDataSetInstanceListCtrl(wxWindow* parent, wxWindowID id,
                                                                   const wxPoint& position,
                                                                   const wxSize& size, long style)
    : ListBase(parent, id, position, size, style) {
    InitList();
}

std::unique_ptr<ItemDataBase> wxPatientDataSetInstanceListCtrl::CreateItemData(InstanceDataRow* row) const {
    return std::make_unique<wxPatientDataSetInstanceListCtrlItemData>(row);
}

}  // namespace DicomControls
