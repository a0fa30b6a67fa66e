#pragma once

// How an adapter hands the rows of one instance over to a data set that may have some of them already.

#include "datamodel/core/DataCollection.h"

namespace BrelmontDental::DataModule {
class EquipmentDataRow;
class InstanceDataRow;
class PatientDataRow;
class PatientDataSet;
class SeriesDataRow;
class StudyDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataAdapterModule {

// One row of each level.
struct RowChain {
    PatientDataRow* patient = nullptr;
    StudyDataRow* study = nullptr;
    SeriesDataRow* series = nullptr;
    EquipmentDataRow* equipment = nullptr;
    InstanceDataRow* instance = nullptr;

    bool IsComplete() const { return patient && study && series && equipment && instance; }
};

// The instance with the rows above it; incomplete when a link is missing.
RowChain GetRowChain(InstanceDataRow& instance);
// Copies of all rows in another data set, linked to each other; incomplete when one could not be made.
RowChain CopyRowChain(const RowChain& source, PatientDataSet& target);

// Adds pending rows of the data set that were read from a store. A row that stands for the same thing as one
// that is there gives way to it. The collection gets the instance that the data set has in the end. An
// instance that was there already only takes over the pixels that the options asked for and it lacks; without
// any the result is false.
bool AddRowsToPatientDataSet(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                             const RowChain& rows, int fillOptions);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
