#pragma once

// The data set that every DICOM adapter fills and writes:
//
//     patients -> studies -> series -> instances
//                            series -> its one equipment
//
// A reader makes one row for each level (New...), fills it, looks for a row that stands for the same thing
// (Find...) and adds its own (Add...) when there is none. The data set owns all rows. Everything fails, with
// false or null, after Clear.

#include "datamodel/core/DataEvent.h"
#include "datamodel/core/DataSet.h"
#include "datamodel/core/SOPClassDataTable.h"

namespace BrelmontDental::DataModule {

class PatientDataRow;
class StudyDataRow;

// The part that the data set of the transfer queue shares.
class CorePatientDataSet : public DataSet {
  public:
    void Clear() override;

    PatientDataRow* NewPatientRow();
    StudyDataRow* NewStudyRow();
    // A row of the class that goes with the SOP class. Give the value as it was read rather than its number:
    // the UID of a class that the suite does not know is only in its raw text.
    SeriesDataRow* NewSeriesRow(const SOPClassValue& sopClass);
    EquipmentDataRow* NewEquipmentRow(const SOPClassValue& sopClass);
    InstanceDataRow* NewInstanceRow(const SOPClassValue& sopClass);

    // A new row with the same attributes; the row may belong to another data set.
    PatientDataRow* NewPatientRowFrom(const PatientDataRow& source);
    StudyDataRow* NewStudyRowFrom(const StudyDataRow& source);
    SeriesDataRow* NewSeriesRowFrom(const SeriesDataRow& source);
    EquipmentDataRow* NewEquipmentRowFrom(const EquipmentDataRow& source);
    InstanceDataRow* NewInstanceRowFrom(const InstanceDataRow& source);

    // These take a pending row in and link it below its parent. With findExisting they refuse a row that
    // stands for the same thing as one that is there. A row that could not be linked counts as removed.
    bool AddPatient(PatientDataRow* patient, bool findExisting);
    bool AddStudy(PatientDataRow* patient, StudyDataRow* study, bool findExisting);
    bool AddSeries(StudyDataRow* study, SeriesDataRow* series, bool findExisting);
    // The SOP classes of equipment and instance must agree with that of the series.
    bool AddEquipment(SeriesDataRow* series, EquipmentDataRow* equipment);
    bool AddInstance(SeriesDataRow* series, InstanceDataRow* instance, bool findExisting);

    // The first row that the comparer takes for the same as the model; null when there is none, and always
    // without a comparer.
    PatientDataRow* FindPatient(const PatientDataRow& model) const;
    StudyDataRow* FindStudy(const PatientDataRow* patient, const StudyDataRow& model) const;
    SeriesDataRow* FindSeries(const StudyDataRow* study, const SeriesDataRow& model) const;
    InstanceDataRow* FindInstance(const SeriesDataRow* series, const InstanceDataRow& model) const;
    // A series has one equipment: that is the one, whatever it says.
    EquipmentDataRow* FindEquipment(const SeriesDataRow* series) const;

    // These replace what the collection holds, and leave it empty when the parent is not in the data set.
    bool GetStudies(const PatientDataRow* patient, DataCollection<StudyDataRow*>& studies) const;
    bool GetSeries(const StudyDataRow* study, DataCollection<SeriesDataRow*>& series) const;
    bool GetInstances(const SeriesDataRow* series, DataCollection<InstanceDataRow*>& instances) const;
    bool GetInstancesOfStudy(const StudyDataRow* study, DataCollection<InstanceDataRow*>& instances) const;
    bool GetInstancesOfPatient(const PatientDataRow* patient,
                               DataCollection<InstanceDataRow*>& instances) const;
    bool GetAllPatients(DataCollection<PatientDataRow*>& patients) const;
    bool GetAllInstances(DataCollection<InstanceDataRow*>& instances) const;

    DataEvent<DataRowEventArgs<PatientDataRow>> PatientAdded;
    DataEvent<DataRowEventArgs<StudyDataRow>> StudyAdded;
    DataEvent<DataRowEventArgs<SeriesDataRow>> SeriesAdded;
    DataEvent<DataRowEventArgs<EquipmentDataRow>> EquipmentAdded;
    DataEvent<DataRowEventArgs<InstanceDataRow>> InstanceAdded;

    // Tables and relations; all null after Clear.
    struct Schema {
        DataTableInterface<PatientDataRow>* patients = nullptr;
        DataTableInterface<StudyDataRow>* studies = nullptr;
        SeriesDataTable* series = nullptr;
        EquipmentDataTable* equipments = nullptr;
        InstanceDataTable* instances = nullptr;
        DataRelation* patientStudies = nullptr;
        DataRelation* studySeries = nullptr;
        DataRelation* seriesEquipment = nullptr;
        DataRelation* seriesInstances = nullptr;
    };
    const Schema& GetSchema() const { return m_schema; }

  protected:
    explicit CorePatientDataSet(Kind::Enum kind);

  private:
    Schema m_schema;
    // Running numbers by the comparer's key; those of removed rows linger.
    std::multimap<std::string, std::uint64_t> m_patientsByKey;
};

class PatientDataSet : public CorePatientDataSet {
  public:
    PatientDataSet() : CorePatientDataSet(Kind::Patient) {}
};

// The data set that holds the row; null for null, a pending row, and a row of a set without patients.
CorePatientDataSet* GetPatientDataSet(const DataRow* row);

// The way up from a row; null where a link is missing.
PatientDataRow* GetPatientOfStudy(const StudyDataRow* study);
StudyDataRow* GetStudyOfSeries(const SeriesDataRow* series);
EquipmentDataRow* GetEquipmentOfSeries(const SeriesDataRow* series);
SeriesDataRow* GetSeriesOfInstance(const InstanceDataRow* instance);
StudyDataRow* GetStudyOfInstance(const InstanceDataRow* instance);
PatientDataRow* GetPatientOfInstance(const InstanceDataRow* instance);
EquipmentDataRow* GetEquipmentOfInstance(const InstanceDataRow* instance);

}  // namespace BrelmontDental::DataModule
