#pragma once

// The image catalogue: patients, studies, series, devices and instances in an SQLite database that exists
// already. UpdateFile registers an instance, Fill reads patients back; the kinds of selection are those of
// CatalogueSelection.

#include <string>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {

class SQLiteDataAdapter : public DataAdapter {
  public:
    // The path is only for reading.
    explicit SQLiteDataAdapter(std::string path) : m_path(std::move(path)) {}

    // False when no patient fits.
    bool Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
              const FillRequest& request) override;

    // Registers the instance with the rows above it, as new rows even if the catalogue has them; the other
    // arguments do not matter. An instance that is neither an image nor a presentation state is registered
    // too, but the result is false.
    bool UpdateFile(InstanceDataRow& row, const std::string& databasePath, int transferSyntax,
                    const std::vector<int>& removedAttributes) override;

  private:
    const std::string m_path;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
