#pragma once

// The head of a DICOM file: what it holds, how it is encoded, and who wrote it.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/SopClass.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/Uid.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

class DicomFileMetaInformationDataType {
  public:
    using ByteList = CoreMultiDataType<NumberDataType<unsigned char>, unsigned int>;

    ByteList FileMetaInformationVersion;
    CodedStringDataType<SOPClass::Enum> MediaStorageSOPClassUID;
    UIDDataType MediaStorageSOPInstanceUID;
    CodedStringDataType<TransferSyntax::Enum> TransferSyntaxUID;
    UIDDataType ImplementationClassUID;
    WStringDataType ImplementationVersionName;
    StringDataType SourceApplicationEntityTitle;
    UIDDataType PrivateInformationCreatorUID;
    ByteList PrivateInformation;

    DicomFileMetaInformationDataType() = default;
    // For a file that this system writes.
    DicomFileMetaInformationDataType(const CodedStringDataType<SOPClass::Enum>& sopClass,
                                     const UIDDataType& sopInstance, TransferSyntax::Enum transferSyntax);
    // UIDs that the other one lacks keep the new UID that this one has as default, so that no two files
    // adopt the same.
    DicomFileMetaInformationDataType(const DicomFileMetaInformationDataType& other) { *this = other; }
    DicomFileMetaInformationDataType& operator=(const DicomFileMetaInformationDataType& other);

    void Clear();
    // Without SOP class, SOP instance or transfer syntax.
    bool IsIncomplete() const;
};

}  // namespace BrelmontDental::DataModule
