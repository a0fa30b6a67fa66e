#include "datamodel/adapters/sqlite/SQLiteDataAdapter.h"

#include <algorithm>

#include "datamodel/adapters/sqlite/CatalogueRows.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/InstanceDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {
namespace {

bool OpenCatalogue(SQLite::Database& database, const std::string& path) {
    constexpr int busyMilliseconds = 100000;
    return database.Open(path) && database.SetBusyTimeout(busyMilliseconds);
}

}  // namespace

bool SQLiteDataAdapter::Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                             const FillRequest& request) {
    instances.Clear();
    return Guard([&] {
        SQLite::Database database;
        std::vector<std::int64_t> patientKeys;
        if (!OpenCatalogue(database, m_path) || !FindPatients(database, GetFilter(), patientKeys))
            return false;
        return std::all_of(patientKeys.begin(), patientKeys.end(), [&](std::int64_t key) {
            const auto rows = NewInstanceWithParents(dataSet, ReadSOPClass(database, key));
            return rows && ReadRows(database, key, *rows) &&
                   AddRowsToPatientDataSet(dataSet, *rows, request.options, instances);
        });
    });
}

bool SQLiteDataAdapter::UpdateFile(InstanceDataRow& row, const std::string& databasePath, int,
                                   const std::vector<int>&) {
    SeriesDataRow* const series = GetSeriesOfInstance(&row);
    StudyDataRow* const study = GetStudyOfSeries(series);
    const InstanceWithParents rows{GetPatientOfStudy(study), study, series, GetEquipmentOfSeries(series),
                                   &row};
    if (!rows.patient || !rows.equipment) return false;
    return Guard([&] {
        SQLite::Database database;
        if (!OpenCatalogue(database, databasePath)) return false;
        SQLite::Transaction transaction(database);
        std::int64_t instanceKey = 0;
        return transaction.IsOpen() && InsertRows(database, rows, instanceKey) &&
               InsertDetails(database, instanceKey, row) && transaction.Commit() && HasDetails(row);
    });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
