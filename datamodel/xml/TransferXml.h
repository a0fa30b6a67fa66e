#pragma once

// The transfer queue on disk: a folder with an XML file for each request. FillDataSet adds the request of one
// file to a TransferDataSet. Update writes the changed transfers, each to the file that its row names
// (FileName): who makes a transfer chooses the name. A request that is deleted loses its file.

#include <string>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlServicesModule {

class TransferSimpleXmlDataAdapter : public DataAdapter {
  public:
    // The path is only for reading.
    explicit TransferSimpleXmlDataAdapter(const std::string& path);

    bool Update(DataSet& dataSet) override;
    bool GetChanges(DataSet& dataSet, DataCollection<DataRow*>& rows) override;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlServicesModule
