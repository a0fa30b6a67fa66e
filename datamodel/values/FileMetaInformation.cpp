#include "datamodel/values/FileMetaInformation.h"

#include "datamodel/values/SequenceItem.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr int implementationKind = 50;
constexpr const char* implementationVersion = "7.0.0.0";
constexpr const char* implementationName = "QUELM";

}  // namespace

DicomFileMetaInformationDataType::DicomFileMetaInformationDataType(
    const CodedStringDataType<SOPClass::Enum>& sopClass, const UIDDataType& sopInstance,
    TransferSyntax::Enum transferSyntax) {
    FileMetaInformationVersion.Item(0).SetValue(0);
    FileMetaInformationVersion.Item(1).SetValue(1);
    MediaStorageSOPClassUID = sopClass;
    MediaStorageSOPInstanceUID.AssignIfSet(sopInstance);
    TransferSyntaxUID.SetValue(transferSyntax);
    ImplementationClassUID.SetValue(GenerateUID(implementationKind, implementationVersion));
    ImplementationVersionName.SetText(implementationName);
    PrivateInformationCreatorUID.SetValue(ImplementationClassUID.GetValue());
}

DicomFileMetaInformationDataType& DicomFileMetaInformationDataType::operator=(
    const DicomFileMetaInformationDataType& other) {
    if (this == &other) return *this;
    Clear();
    FileMetaInformationVersion = other.FileMetaInformationVersion;
    MediaStorageSOPClassUID = other.MediaStorageSOPClassUID;
    MediaStorageSOPInstanceUID.AssignIfSet(other.MediaStorageSOPInstanceUID);
    TransferSyntaxUID = other.TransferSyntaxUID;
    ImplementationClassUID.AssignIfSet(other.ImplementationClassUID);
    ImplementationVersionName = other.ImplementationVersionName;
    SourceApplicationEntityTitle = other.SourceApplicationEntityTitle;
    PrivateInformationCreatorUID.AssignIfSet(other.PrivateInformationCreatorUID);
    PrivateInformation = other.PrivateInformation;
    return *this;
}

void DicomFileMetaInformationDataType::Clear() {
    ClearValues(FileMetaInformationVersion, MediaStorageSOPClassUID, MediaStorageSOPInstanceUID,
                TransferSyntaxUID, ImplementationClassUID, ImplementationVersionName,
                SourceApplicationEntityTitle, PrivateInformationCreatorUID, PrivateInformation);
}

bool DicomFileMetaInformationDataType::IsIncomplete() const {
    return MediaStorageSOPClassUID.IsEmpty() || MediaStorageSOPInstanceUID.IsEmpty() ||
           TransferSyntaxUID.IsEmpty();
}

}  // namespace BrelmontDental::DataModule
