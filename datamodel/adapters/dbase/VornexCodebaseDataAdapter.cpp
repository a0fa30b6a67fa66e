#include "datamodel/adapters/dbase/VornexCodebaseDataAdapter.h"

#include "datamodel/adapters/dbase/PatientTable.h"
#include "datamodel/adapters/dbase/VornexCodebaseDataCommand.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/PatientDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

using Column = PatientColumn;
constexpr const char* group = VornexCodebaseDataConnection::tableName;

struct TextColumn {
    const char* column;
    WStringDataType& (*getValue)(PatientDataRow&);
};

// clang-format off
constexpr TextColumn textColumns[] = {
    {Column::LastName,             [](PatientDataRow& row) -> WStringDataType& { return row.PatientsName.GetComponent(PersonNameComponent::FamilyName); }},
    {Column::FirstName,            [](PatientDataRow& row) -> WStringDataType& { return row.PatientsName.GetComponent(PersonNameComponent::GivenName); }},
    {Column::SocialSecurityNumber, [](PatientDataRow& row) -> WStringDataType& { return row.OtherPatientIDs.Item(1); }},
    {Column::Street,               [](PatientDataRow& row) -> WStringDataType& { return row.PatientsAddress.Item(0); }},
    {Column::PostalCode,           [](PatientDataRow& row) -> WStringDataType& { return row.PatientsAddress.Item(1); }},
    {Column::City,                 [](PatientDataRow& row) -> WStringDataType& { return row.PatientsAddress.Item(2); }},
    {Column::Phone1,               [](PatientDataRow& row) -> WStringDataType& { return row.PatientsTelephoneNumbers.Item(0); }},
    {Column::Phone2,               [](PatientDataRow& row) -> WStringDataType& { return row.PatientsTelephoneNumbers.Item(1); }},
    {Column::Information,          [](PatientDataRow& row) -> WStringDataType& { return row.PatientComments; }},
    {Column::ExternalNumber,       [](PatientDataRow& row) -> WStringDataType& { return row.OtherPatientIDs.Item(0); }},
};
// clang-format on

constexpr const char* photoMark = "B";

void AddSelectedColumns(DataCommand& command) {
    for (const TextColumn& text : textColumns) command.AddParameter(group, text.column);
    for (const char* column : {Column::Number, Column::BirthDate, Column::Photo})
        command.AddParameter(group, column);
}

void ReadPatient(const DataCommand::Values& record, PatientDataRow& patient) {
    patient.PatientID.SetText(record.at(Column::Number));
    for (const TextColumn& text : textColumns) text.getValue(patient).SetText(record.at(text.column));
    patient.PatientsBirthDate.SetDateTimeText(record.at(Column::BirthDate));
    patient.HasPhoto.SetValue(!record.at(Column::Photo).empty());
}

void AddValues(PatientDataRow& patient, DataCommand& command) {
    for (const TextColumn& text : textColumns)
        command.AddParameter(group, text.column, text.getValue(patient).GetText());
    const DateTimeDataType& birthDate = patient.PatientsBirthDate;
    command.AddParameter(group, Column::BirthDate,
                         birthDate.HasDate() ? birthDate.Format(DateTimeKind::Date) : std::string());
    command.AddParameter(group, Column::Photo, patient.HasPhoto.HasValue(true) ? photoMark : "");
}

}  // namespace

bool VornexCodebaseDataAdapter::Run(DataCommand& command) {
    const bool isDone = command.Execute(m_patientTable);
    m_error = command.GetError();
    return isDone;
}

bool VornexCodebaseDataAdapter::FillDataSet(DataSet& dataSet) {
    m_error.Reset();
    dataSet.ClearRows();
    auto* const patients = dynamic_cast<PatientDataSet*>(&dataSet);
    if (!patients) return false;
    const FillingScope filling(dataSet);
    VornexCodebaseDataCommand select(DataCommand::Select);
    AddSelectedColumns(select);
    select.SetRecordHandler([patients](const DataCommand::Values& record) {
        PatientDataRow* const patient = patients->NewPatientRow();
        if (!patient) return false;
        ReadPatient(record, *patient);
        return patients->AddPatient(patient, true);
    });
    return Guard([&] { return Run(select); });
}

bool VornexCodebaseDataAdapter::Update(DataSet& dataSet) {
    const auto* const set = dynamic_cast<const PatientDataSet*>(&dataSet);
    DataCollection<PatientDataRow*> patients;
    return set && set->GetAllPatients(patients) &&
           patients.ForEach([this](PatientDataRow* patient) { return UpdateRow(*patient); });
}

bool VornexCodebaseDataAdapter::UpdateRow(DataRow& row) {
    auto* const patient = dynamic_cast<PatientDataRow*>(&row);
    if (!patient) return false;
    m_error.Reset();
    return Guard([&] {
        switch (patient->GetState()) {
            case DataRowState::Added:
                return Insert(*patient);
            case DataRowState::Modified:
                return Change(*patient);
            case DataRowState::Deleted:
                return Delete(*patient);
            default:
                return true;
        }
    });
}

bool VornexCodebaseDataAdapter::Insert(PatientDataRow& patient) {
    VornexCodebaseDataCommand insert(DataCommand::Insert);
    AddValues(patient, insert);
    if (!Run(insert)) return false;
    // The numbers that the table gave.
    patient.OtherPatientIDs.Item(0).SetText(*insert.GetParameter(group, Column::ExternalNumber));
    patient.PatientID.SetText(*insert.GetParameter(group, Column::Number));
    return patient.AcceptChanges();
}

bool VornexCodebaseDataAdapter::Change(PatientDataRow& patient) {
    if (patient.PatientID.IsEmpty()) return false;
    VornexCodebaseDataCommand update(DataCommand::Update);
    AddValues(patient, update);
    update.AddCondition(group, Column::Number, patient.PatientID.GetText());
    return Run(update) && patient.AcceptChanges();
}

bool VornexCodebaseDataAdapter::Delete(PatientDataRow& patient) {
    if (patient.PatientID.IsEmpty()) return false;
    VornexCodebaseDataCommand remove(DataCommand::Delete);
    remove.AddCondition(group, Column::Number, patient.PatientID.GetText());
    return Run(remove) && patient.AcceptChanges();
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
