#pragma once

// The last step of every fill of a patient data set: the rows of one instance go in, below the rows that
// stand for the same patient, study and series when the data set has them already.

#include <optional>

#include "datamodel/core/DataCollection.h"
#include "datamodel/core/SOPClassValue.h"

namespace BrelmontDental::DataModule {
class CorePatientDataSet;
class PatientDataRow;
class StudyDataRow;
class SeriesDataRow;
class EquipmentDataRow;
class InstanceDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataAdapterModule {

// New rows of one data set, still pending. None may be null.
struct InstanceWithParents {
    PatientDataRow* patient;
    StudyDataRow* study;
    SeriesDataRow* series;
    EquipmentDataRow* equipment;
    InstanceDataRow* instance;
};

// Rows of the classes that go with the SOP class. Nothing when the data set was cleared for good.
std::optional<InstanceWithParents> NewInstanceWithParents(CorePatientDataSet& dataSet,
                                                          const SOPClassValue& sopClass);

// New rows that are in the data set, linked, and say nothing: what is set in them afterwards is what
// DataAdapter::UpdateFile changes in a file. Nothing when the data set was cleared for good.
std::optional<InstanceWithParents> AddRowsForChanges(CorePatientDataSet& dataSet,
                                                     const SOPClassValue& sopClass);

// The series that holds instances of these rows: one that the data set has, or the row itself, which is in
// then with the rows above it and its equipment. Null when they do not fit together.
SeriesDataRow* FindOrAddSeries(CorePatientDataSet& dataSet, PatientDataRow* patient, StudyDataRow* study,
                               SeriesDataRow* series, EquipmentDataRow* equipment);

// Puts the instance into the collection. New rows count as loaded. An image that the data set has already
// only takes over pixels or icon when it still lacks them and the options (FillOption) asked for them;
// everything else that is there twice is refused, and so is what does not fit together.
bool AddRowsToPatientDataSet(CorePatientDataSet& dataSet, const InstanceWithParents& rows, int fillOptions,
                             DataCollection<InstanceDataRow*>& instances);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
