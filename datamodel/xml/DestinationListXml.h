#pragma once

// The lists of transfer destinations, each in one XML file: DICOM servers, and folders to which files are
// copied. FillDataSet replaces what the data set holds, and Update rewrites the whole file, whatever the
// states of the rows: to drop a destination, remove its row.

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/xml/DestinationDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule {

template <class Destinations>
class DestinationListXmlDataAdapter : public DataAdapter {
  public:
    explicit DestinationListXmlDataAdapter(const std::string& path);
    bool Update(DataSet& dataSet) override;
};

extern template class DestinationListXmlDataAdapter<DicomServerDataSet>;
extern template class DestinationListXmlDataAdapter<FileRepositoryDataSet>;

using DicomServerXmlDataAdapter = DestinationListXmlDataAdapter<DicomServerDataSet>;
using FileRepositoryXmlDataAdapter = DestinationListXmlDataAdapter<FileRepositoryDataSet>;

}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule
