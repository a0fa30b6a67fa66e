#include "gui/dicomcontrols/PatientList.h"

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/values/PersonNameText.h"
#include "gui/controls/WxText.h"

namespace DicomControls {
namespace {

using namespace DataModule;
using ItemDataBase = wxPatientDataSetPatientListCtrlItemDataBase;
using ListBase = wxPatientDataSetPatientListCtrlBase;

constexpr ListColumn patientColumns[] = {
    {wxTRANSLATE("Last Name"), 200},    //
    {wxTRANSLATE("First Name"), 200},   //
    {wxTRANSLATE("Middle Name"), 200},  //
    {wxTRANSLATE("Prefix Name"), 200},  //
    {wxTRANSLATE("Suffix Name"), 200},  //
    {wxTRANSLATE("Birth Date"), 150},   //
    {wxTRANSLATE("ID"), 200},           //
    {wxTRANSLATE("Sex"), 100},
};

constexpr int shownColumns[] = {
    ItemDataBase::LastName,   ItemDataBase::FirstName, ItemDataBase::MiddleName, ItemDataBase::PrefixName,
    ItemDataBase::SuffixName, ItemDataBase::Id,        ItemDataBase::BirthDate,  ItemDataBase::Sex,
};

int GetPatientImage(const PatientDataRow& patient) {
    if (patient.PatientsSex.HasValue(Sex::Male)) return ListBase::MaleImage;
    return patient.PatientsSex.HasValue(Sex::Female) ? ListBase::FemaleImage : ListBase::AnyPatientImage;
}

}  // namespace

ItemDataBase::wxPatientDataSetPatientListCtrlItemDataBase(PatientDataRow* row)
    : DataRowItemData(row, patientColumns) {
    if (!row) return;
    for (int part = LastName; part <= SuffixName; ++part) {
        m_texts[part] = ToWxString(
            PersonNameComponentText(row->PatientsName, static_cast<PersonNameComponent::Enum>(part)));
    }
    if (row->PatientsBirthDate.HasDate())
        m_texts[BirthDate] = ToWxString(row->PatientsBirthDate.Format(DateTimeKind::Date));
    m_texts[Id] = ToWxString(row->PatientID.GetText());
    if (!row->PatientsSex.IsEmpty()) m_texts[Sex] = ToWxString(row->PatientsSex.ToDisplayString());
    m_image = GetPatientImage(*row);
}

int wxPatientDataSetPatientListCtrlItemData::GetColumnCount() const { return std::size(shownColumns); }

int wxPatientDataSetPatientListCtrlItemData::MapColumn(int displayColumn) const {
    return displayColumn >= 0 && displayColumn < std::ssize(shownColumns) ? shownColumns[displayColumn] : -1;
}

void ListBase::InitList() {
    AddIconsAndColumns({RowIcons::twoPersons, RowIcons::personInBlue, RowIcons::personInGreen});
}

bool ListBase::AddPatient(PatientDataRow* patient) { return AddRow(patient, true); }

bool ListBase::AddPatients(const DataCollection<PatientDataRow*>& patients) {
    bool all = true;
    for (PatientDataRow* patient : patients) all &= AddPatient(patient);
    return all;
}

bool ListBase::SetPatientDataSet(const CorePatientDataSet& dataSet) {
    DataCollection<PatientDataRow*> patients;
    return dataSet.GetAllPatients(patients) && AddPatients(patients);
}

wxPatientDataSetPatientListCtrl::wxPatientDataSetPatientListCtrl(wxWindow* parent, wxWindowID id,
                                                                 const wxPoint& position, const wxSize& size,
                                                                 long style)
    : ListBase(parent, id, position, size, style) {
    InitList();
}

std::unique_ptr<ItemDataBase> wxPatientDataSetPatientListCtrl::CreateItemData(PatientDataRow* row) const {
    return std::make_unique<wxPatientDataSetPatientListCtrlItemData>(row);
}

}  // namespace DicomControls
