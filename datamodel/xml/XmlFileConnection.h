#pragma once

// The connection of the stores that keep everything in one XML file; its connection string is the path.

#include <string>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

class XmlFileConnection : public DataConnection {
  public:
    // The error codes of a store
    struct Errors {
        int noPath;
        int noFile;
        int noFolder;
        int folderNotWritable;
    };

    XmlFileConnection(int adapterType, const Errors& errors, std::string path)
        : DataConnection(adapterType), m_errors(errors) {
        SetConnectionString(std::move(path));
    }

    bool IsInitialized() const override { return !GetConnectionString().empty(); }
    // For writing the file need not exist, but its folder must.
    bool Open(bool forReading) override;
    bool Close() override { return true; }

  private:
    const Errors m_errors;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule
