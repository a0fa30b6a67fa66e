// The meta group of a file.

#include "datamodel/dicomcodec/mapping/RowMapping.h"
#include "datamodel/values/FileMetaInformation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapFileMetaInformation(ElementMapper& map, DicomFileMetaInformationDataType& meta) {
    map.Value(AttributeId::FileMetaInformationVersion, meta.FileMetaInformationVersion);
    map.Value(AttributeId::MediaStorageSOPClassUID, meta.MediaStorageSOPClassUID);
    map.Value(AttributeId::MediaStorageSOPInstanceUID, meta.MediaStorageSOPInstanceUID);
    map.Value(AttributeId::TransferSyntaxUID, meta.TransferSyntaxUID);
    map.Value(AttributeId::ImplementationClassUID, meta.ImplementationClassUID);
    map.Value(AttributeId::ImplementationVersionName, meta.ImplementationVersionName);
    map.Value(AttributeId::SourceApplicationEntityTitle, meta.SourceApplicationEntityTitle);
    const bool complete = !meta.PrivateInformationCreatorUID.IsEmpty() && !meta.PrivateInformation.IsEmpty();
    if (map.IsWriting() && !complete) return;
    map.Value(AttributeId::PrivateInformationCreatorUID, meta.PrivateInformationCreatorUID);
    map.Value(AttributeId::PrivateInformation, meta.PrivateInformation);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
