#include "datamodel/core/PatientDataSet.h"

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule {

namespace {

template <class Row>
Row* CopyRow(DataTableInterface<Row>* table, const Row& source) {
    if (!table) return nullptr;
    Row* const row = table->NewRow();
    row->CopyFrom(source);
    return row;
}

std::string GetSearchKey(const DataSetComparer* comparer, const DataRow& row) {
    return comparer ? comparer->GetKey(row).value_or("") : "";
}

// The first of the rows that the comparer takes for the same as the model.
template <class Row, class Rows>
Row* FindMatch(const DataSetComparer* comparer, const Rows& rows, const Row& model) {
    if (!comparer || !comparer->GetKey(model)) return nullptr;
    for (DataRow* row : rows) {
        if (comparer->Matches(model, *row)) return static_cast<Row*>(row);
    }
    return nullptr;
}

template <class Row>
Row* FindChild(const DataSetComparer* comparer, const DataRelation* relation, const DataRow* parent,
               const Row& model) {
    return relation ? FindMatch(comparer, relation->Children(parent), model) : nullptr;
}

// The row that a relation of the patient data set has above this one.
template <class Row>
Row* GetParent(const DataRow* row, DataRelation* CorePatientDataSet::Schema::*relation) {
    const CorePatientDataSet* const dataSet = GetPatientDataSet(row);
    return dataSet ? static_cast<Row*>((dataSet->GetSchema().*relation)->GetParent(row)) : nullptr;
}

template <class Row>
bool GetRows(const DataTable* table, DataCollection<Row*>& rows) {
    rows.Clear();
    if (table) table->GetRows(rows);
    return table != nullptr;
}

template <class Row>
bool GetChildren(const DataRelation* relation, const DataRow* parent, DataCollection<Row*>& children) {
    children.Clear();
    return relation && relation->GetChildren(parent, children);
}

bool IsPlainInstance(const InstanceDataRow& instance) {
    return instance.GetRowType() == DataRowType::Instance || instance.GetRowType() == DataRowType::Image;
}

}  // namespace

CorePatientDataSet::CorePatientDataSet(Kind::Enum kind) : DataSet(kind) {
    using Relation = DataRelation::Kind;
    Schema& schema = m_schema;
    schema.patients = AddTable<DataTableInterface<PatientDataRow>>("Patients");
    schema.studies = AddTable<DataTableInterface<StudyDataRow>>("Studies");
    schema.series = AddTable<SeriesDataTable>("Series");
    schema.equipments = AddTable<EquipmentDataTable>("Equipments");
    schema.instances = AddTable<InstanceDataTable>("Instances");
    schema.patientStudies = AddRelation(schema.patients, schema.studies, Relation::OneToMany);
    schema.studySeries = AddRelation(schema.studies, schema.series, Relation::OneToMany);
    schema.seriesEquipment = AddRelation(schema.series, schema.equipments, Relation::OneToOne);
    schema.seriesInstances = AddRelation(schema.series, schema.instances, Relation::OneToMany);
}

void CorePatientDataSet::Clear() {
    m_schema = {};
    DataSet::Clear();
}

PatientDataRow* CorePatientDataSet::NewPatientRow() {
    return m_schema.patients ? m_schema.patients->NewRow() : nullptr;
}

StudyDataRow* CorePatientDataSet::NewStudyRow() {
    return m_schema.studies ? m_schema.studies->NewRow() : nullptr;
}

SeriesDataRow* CorePatientDataSet::NewSeriesRow(const SOPClassValue& sopClass) {
    return m_schema.series ? m_schema.series->NewRow(sopClass) : nullptr;
}

EquipmentDataRow* CorePatientDataSet::NewEquipmentRow(const SOPClassValue& sopClass) {
    return m_schema.equipments ? m_schema.equipments->NewRow(sopClass) : nullptr;
}

InstanceDataRow* CorePatientDataSet::NewInstanceRow(const SOPClassValue& sopClass) {
    return m_schema.instances ? m_schema.instances->NewRow(sopClass) : nullptr;
}

PatientDataRow* CorePatientDataSet::NewPatientRowFrom(const PatientDataRow& source) {
    return CopyRow(m_schema.patients, source);
}

StudyDataRow* CorePatientDataSet::NewStudyRowFrom(const StudyDataRow& source) {
    return CopyRow(m_schema.studies, source);
}

SeriesDataRow* CorePatientDataSet::NewSeriesRowFrom(const SeriesDataRow& source) {
    return m_schema.series ? m_schema.series->NewRowFrom(source) : nullptr;
}

EquipmentDataRow* CorePatientDataSet::NewEquipmentRowFrom(const EquipmentDataRow& source) {
    return m_schema.equipments ? m_schema.equipments->NewRowFrom(source) : nullptr;
}

InstanceDataRow* CorePatientDataSet::NewInstanceRowFrom(const InstanceDataRow& source) {
    return m_schema.instances ? m_schema.instances->NewRowFrom(source) : nullptr;
}

bool CorePatientDataSet::AddPatient(PatientDataRow* patient, bool findExisting) {
    if (!patient || !m_schema.patients) return false;
    if (findExisting && FindPatient(*patient)) return false;
    if (!m_schema.patients->AddRow(patient, IsFilling())) return false;
    if (m_schema.patients->GetRowCount() == 1) m_patientsByKey.clear();
    if (const std::string key = GetSearchKey(GetComparer(), *patient); !key.empty())
        m_patientsByKey.emplace(key, patient->GetNumber());
    PatientAdded.Raise({patient});
    return true;
}

bool CorePatientDataSet::AddStudy(PatientDataRow* patient, StudyDataRow* study, bool findExisting) {
    if (!study || (findExisting && FindStudy(patient, *study))) return false;
    if (!AddChild(m_schema.studies, m_schema.patientStudies, patient, study)) return false;
    StudyAdded.Raise({study});
    return true;
}

bool CorePatientDataSet::AddSeries(StudyDataRow* study, SeriesDataRow* series, bool findExisting) {
    if (!series || (findExisting && FindSeries(study, *series))) return false;
    if (!AddChild(m_schema.series, m_schema.studySeries, study, series)) return false;
    SeriesAdded.Raise({series});
    return true;
}

bool CorePatientDataSet::AddEquipment(SeriesDataRow* series, EquipmentDataRow* equipment) {
    if (!series || !equipment) return false;
    const bool plain =
        series->GetRowType() == DataRowType::Series && equipment->GetRowType() == DataRowType::Equipment;
    if (!plain && !series->SOPClassUID.IsEqual(equipment->SOPClassUID)) return false;
    if (GetEquipmentOfSeries(series)) return false;
    if (!AddChild(m_schema.equipments, m_schema.seriesEquipment, series, equipment)) return false;
    EquipmentAdded.Raise({equipment});
    return true;
}

bool CorePatientDataSet::AddInstance(SeriesDataRow* series, InstanceDataRow* instance, bool findExisting) {
    if (!series || !instance) return false;
    // The series of a directory record does not say what kind of instances it has.
    const bool takesAnything = series->SOPClassUID.HasValue(SOPClass::Unknown) ||
                               (series->GetRowType() == DataRowType::Series && IsPlainInstance(*instance));
    if (!takesAnything && !series->SOPClassUID.IsEqual(instance->SOPClassUID)) return false;
    if (findExisting && FindInstance(series, *instance)) return false;
    if (!AddChild(m_schema.instances, m_schema.seriesInstances, series, instance)) return false;
    InstanceAdded.Raise({instance});
    return true;
}

PatientDataRow* CorePatientDataSet::FindPatient(const PatientDataRow& model) const {
    if (!m_schema.patients) return nullptr;
    const std::string key = GetSearchKey(GetComparer(), model);
    if (key.empty()) return FindMatch(GetComparer(), *m_schema.patients, model);
    DataCollection<DataRow*> candidates;
    for (auto [entry, end] = m_patientsByKey.equal_range(key); entry != end; ++entry)
        candidates.Insert(m_schema.patients->FindRow(entry->second));
    return FindMatch(GetComparer(), candidates, model);
}

StudyDataRow* CorePatientDataSet::FindStudy(const PatientDataRow* patient, const StudyDataRow& model) const {
    return FindChild(GetComparer(), m_schema.patientStudies, patient, model);
}

SeriesDataRow* CorePatientDataSet::FindSeries(const StudyDataRow* study, const SeriesDataRow& model) const {
    return FindChild(GetComparer(), m_schema.studySeries, study, model);
}

InstanceDataRow* CorePatientDataSet::FindInstance(const SeriesDataRow* series,
                                                  const InstanceDataRow& model) const {
    return FindChild(GetComparer(), m_schema.seriesInstances, series, model);
}

EquipmentDataRow* CorePatientDataSet::FindEquipment(const SeriesDataRow* series) const {
    return GetComparer() && GetOwningDataSet(series) == this ? GetEquipmentOfSeries(series) : nullptr;
}

bool CorePatientDataSet::GetStudies(const PatientDataRow* patient,
                                    DataCollection<StudyDataRow*>& studies) const {
    return GetChildren(m_schema.patientStudies, patient, studies);
}

bool CorePatientDataSet::GetSeries(const StudyDataRow* study, DataCollection<SeriesDataRow*>& series) const {
    return GetChildren(m_schema.studySeries, study, series);
}

bool CorePatientDataSet::GetInstances(const SeriesDataRow* series,
                                      DataCollection<InstanceDataRow*>& instances) const {
    return GetChildren(m_schema.seriesInstances, series, instances);
}

bool CorePatientDataSet::GetInstancesOfStudy(const StudyDataRow* study,
                                             DataCollection<InstanceDataRow*>& instances) const {
    instances.Clear();
    DataCollection<SeriesDataRow*> allSeries;
    if (!GetSeries(study, allSeries)) return false;
    for (const SeriesDataRow* series : allSeries) {
        for (DataRow* instance : m_schema.seriesInstances->Children(series))
            instances.Insert(static_cast<InstanceDataRow*>(instance));
    }
    return true;
}

bool CorePatientDataSet::GetInstancesOfPatient(const PatientDataRow* patient,
                                               DataCollection<InstanceDataRow*>& instances) const {
    instances.Clear();
    DataCollection<StudyDataRow*> studies;
    if (!GetStudies(patient, studies)) return false;
    for (const StudyDataRow* study : studies) {
        DataCollection<InstanceDataRow*> ofStudy;
        GetInstancesOfStudy(study, ofStudy);
        for (InstanceDataRow* instance : ofStudy) instances.Insert(instance);
    }
    return true;
}

bool CorePatientDataSet::GetAllPatients(DataCollection<PatientDataRow*>& patients) const {
    return GetRows(m_schema.patients, patients);
}

bool CorePatientDataSet::GetAllInstances(DataCollection<InstanceDataRow*>& instances) const {
    return GetRows(m_schema.instances, instances);
}

CorePatientDataSet* GetPatientDataSet(const DataRow* row) {
    return dynamic_cast<CorePatientDataSet*>(GetOwningDataSet(row));
}

PatientDataRow* GetPatientOfStudy(const StudyDataRow* study) {
    return GetParent<PatientDataRow>(study, &CorePatientDataSet::Schema::patientStudies);
}

StudyDataRow* GetStudyOfSeries(const SeriesDataRow* series) {
    return GetParent<StudyDataRow>(series, &CorePatientDataSet::Schema::studySeries);
}

SeriesDataRow* GetSeriesOfInstance(const InstanceDataRow* instance) {
    return GetParent<SeriesDataRow>(instance, &CorePatientDataSet::Schema::seriesInstances);
}

EquipmentDataRow* GetEquipmentOfSeries(const SeriesDataRow* series) {
    const CorePatientDataSet* const dataSet = GetPatientDataSet(series);
    if (!dataSet) return nullptr;
    for (DataRow* equipment : dataSet->GetSchema().seriesEquipment->Children(series))
        return static_cast<EquipmentDataRow*>(equipment);
    return nullptr;
}

StudyDataRow* GetStudyOfInstance(const InstanceDataRow* instance) {
    return GetStudyOfSeries(GetSeriesOfInstance(instance));
}

PatientDataRow* GetPatientOfInstance(const InstanceDataRow* instance) {
    return GetPatientOfStudy(GetStudyOfInstance(instance));
}

EquipmentDataRow* GetEquipmentOfInstance(const InstanceDataRow* instance) {
    return GetEquipmentOfSeries(GetSeriesOfInstance(instance));
}

}  // namespace BrelmontDental::DataModule
