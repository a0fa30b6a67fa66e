#pragma once

// A zip package: what describes one instance, without its pixels. It holds an XML document for the instance
// and for each of the rows above it. A presentation state also keeps its custom data there, an entry for each
// key.

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/xml/ZipMap.h"

namespace BrelmontDental::DataModule::DataAdapterModule::ZipModule {

class ZipDataAdapter : public DataAdapter {
  public:
    // The path is only for reading.
    explicit ZipDataAdapter(std::string path) : m_path(std::move(path)) {}

    bool Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
              const FillRequest& request) override;

    // Writes the instance with the rows above it as the package at the path; it is no copy of another file,
    // and the other arguments do not matter. Other entries of the package that was read last are written
    // again when it described the same instance.
    bool UpdateFile(InstanceDataRow& row, const std::string& packagePath, int transferSyntax,
                    const std::vector<int>& removedAttributes) override;

  private:
    std::string m_path;
    ZipMap m_entries;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::ZipModule
