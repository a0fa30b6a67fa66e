#pragma once

// The implant library: one XML file, with the models of each brand of each manufacturer. The suite comes with
// a system library, which is only read. What users add is kept in a library of their own.

#include <string>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule {

class ImplantXmlDataAdapter : public DataAdapter {
  public:
    // For reading the text of a library will do, too.
    explicit ImplantXmlDataAdapter(std::string path) : m_path(std::move(path)) {}

    // Adds the models of the file to an ImplantLibraryDataSet. On failure, also when a model is there
    // already, the data set is empty afterwards.
    bool FillDataSet(DataSet& dataSet) override;

    // Replaces the file by the users' models of the data set. False when it is a system library.
    bool Update(DataSet& dataSet) override;

    // Writes one model of a library into the file, where the others stay. False for a system's model.
    bool UpdateRow(DataRow& row) override;

  private:
    std::string m_path;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule
