#pragma once

// One DICOM file, by way of the outside DICOM toolkit: everything that DicomFileDataAdapter does, with
// elements that the toolkit reads and writes.

#include "datamodel/dicomcodec/DicomFileDataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class EtiamFileDataAdapter : public DicomFileDataAdapter {
  public:
    using DicomFileDataAdapter::DicomFileDataAdapter;

    bool IsInitialized() const override;

  protected:
    DicomReadResult Load(const std::string& path, DicomDataSet& dataSet) const override;
    bool Save(const DicomDataSet& dataSet, DicomEncoding encoding) const override;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
