#pragma once

// A DICOMDIR, read and written by the suite's own parser. WriteRows replaces the file by a new one that lists
// the given instances; their ReferencedFileID tells where each one lies. To list the files of a folder, use
// EtiamDirDataAdapter.

#include "datamodel/dicomcodec/dicomdir/DicomDirDataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class VornexDirDataAdapter : public DicomDirDataAdapter {
  public:
    using DicomDirDataAdapter::DicomDirDataAdapter;

    // False, and the old file stays, without any instance.
    bool WriteRows(const DataCollection<InstanceDataRow*>& instances) override;

  protected:
    bool ReadRecords(PatientDataSet& dataSet) override;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
