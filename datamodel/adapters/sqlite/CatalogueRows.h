#pragma once

// The rows of the data model in the tables of the image catalogue. Every registration of an instance has a
// patient, a study, a series and an equipment of its own there, so the key of a patient leads to one of each.

#include <cstdint>
#include <vector>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/adapters/sqlite/Database.h"

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {

// What DataFilter::kind selects. The texts of the filter are the beginnings of what is looked for.
struct CatalogueSelection {
    enum Enum : int { All = 0, LastName = 2, Name = 3, BirthDate = 4, StudyID = 5 };
};

// Keys of all patients, or of the first one that fits. False when there is none, and for other selections.
bool FindPatients(SQLite::Database& database, const DataFilter& filter, std::vector<std::int64_t>& keys);

// The SOP class of the patient's instance; Unknown when there is none.
SOPClassValue ReadSOPClass(SQLite::Database& database, std::int64_t patientKey);
// What the catalogue lacks stays empty.
bool ReadRows(SQLite::Database& database, std::int64_t patientKey, const InstanceWithParents& rows);

// Always makes new rows in the catalogue.
bool InsertRows(SQLite::Database& database, const InstanceWithParents& rows, std::int64_t& instanceKey);
// Images and presentation states have more than the rows above; the catalogue is not made for others.
bool HasDetails(const InstanceDataRow& instance);
bool InsertDetails(SQLite::Database& database, std::int64_t instanceKey, const InstanceDataRow& instance);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
