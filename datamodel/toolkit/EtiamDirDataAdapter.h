#pragma once

// A DICOMDIR, by way of the outside DICOM toolkit. To read one, give the path of the DICOMDIR; to make one,
// give the folder whose files it is to list:
//
//     EtiamDirDataAdapter(folder).Execute(DicomDirProfile::AnyNames);

#include "datamodel/dicomcodec/dicomdir/DicomDirDataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// What a new DICOMDIR has to comply with. The named media take only files with short names of capitals and
// digits. Any other request makes a DICOMDIR without a profile, too.
struct DicomDirProfile {
    enum Enum : int {
        GeneralCd = 1,
        GeneralDvdRam = 2,
        DentalCd = 3,
        AnyNames = 4,
    };
};

class EtiamDirDataAdapter : public DicomDirDataAdapter {
  public:
    using DicomDirDataAdapter::DicomDirDataAdapter;

    bool IsInitialized() const override;
    // Makes the DICOMDIR of the folder; the request is a DicomDirProfile::Enum. On failure an old DICOMDIR
    // stays as it was.
    bool Execute(int request) override;

  protected:
    bool ReadRecords(PatientDataSet& dataSet) override;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
