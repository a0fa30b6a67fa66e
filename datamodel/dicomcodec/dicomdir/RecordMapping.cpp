#include "datamodel/dicomcodec/dicomdir/RecordMapping.h"

#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecordAttributes.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Type = DirectoryRecordType;

template <typename Row>
void MapRecordMembers(ElementMapper& map, Row& row, Type::Enum type) {
    MapMembersIf(map, row, [type](int id) { return IsRecordAttribute(type, GetAttributeTag(id)); });
}

void MapReference(ElementMapper& map, InstanceDataRow& row) {
    DicomFileMetaInformationDataType& meta = row.FileMetaInformation;
    map.Value(AttributeId::ReferencedFileID, row.ReferencedFileID);
    map.Value(AttributeId::ReferencedSOPClassUIDInFile, meta.MediaStorageSOPClassUID);
    map.Value(AttributeId::ReferencedSOPInstanceUIDInFile, meta.MediaStorageSOPInstanceUID);
    map.Value(AttributeId::ReferencedTransferSyntaxUIDInFile, meta.TransferSyntaxUID);
    if (!map.IsReading()) return;
    // Most records have these only as references.
    if (!map.HasElement(AttributeId::SOPInstanceUID))
        row.SOPInstanceUID.AssignIfSet(meta.MediaStorageSOPInstanceUID);
    else
        map.Value(AttributeId::SOPInstanceUID, row.SOPInstanceUID);
    if (map.HasElement(AttributeId::SOPClassUID)) map.Value(AttributeId::SOPClassUID, row.SOPClassUID);
}

void MapImageRecord(ElementMapper& map, ImageDataRow& row) {
    MapRecordMembers(map, row, Type::Image);
    map.Value(AttributeId::AcquisitionDateTime, row.AcquisitionDateAndTime);
    ImagePixelDataType& pixel = row.ImagePixel;
    map.Value(AttributeId::Rows, pixel.Rows);
    map.Value(AttributeId::Columns, pixel.Columns);
    map.Value(AttributeId::BitsAllocated, pixel.BitsAllocated);
    map.Value(AttributeId::BitsStored, pixel.BitsStored);
    map.Value(AttributeId::PhotometricInterpretation, pixel.PhotometricInterpretation);
    if (map.IsReading() && row.NumberOfFrames.IsEmpty()) {
        row.NumberOfFrames.SetValue(1);
        row.NumberOfFrames.SetModified(true);
    }
}

}  // namespace

void MapPatientRecord(ElementMapper& map, PatientDataRow& row) { MapRecordMembers(map, row, Type::Patient); }

void MapStudyRecord(ElementMapper& map, StudyDataRow& row) { MapRecordMembers(map, row, Type::Study); }

void MapSeriesRecord(ElementMapper& map, SeriesDataRow& row, EquipmentDataRow& equipment) {
    MapRecordMembers(map, row, Type::Series);
    MapRecordMembers(map, equipment, Type::Series);
}

DirectoryRecordType::Enum GetRecordType(const InstanceDataRow& row) {
    switch (row.GetKind()) {
        case DataRowKind::Image:
            return Type::Image;
        case DataRowKind::RawData:
            return Type::RawData;
        case DataRowKind::EncapsulatedDocument:
            return Type::EncapsulatedDocument;
        default:
            return Type::Private;
    }
}

void MapInstanceRecord(ElementMapper& map, InstanceDataRow& row) {
    MapRecordMembers(map, row, Type::Private);
    MapReference(map, row);
    if (auto* const image = dynamic_cast<ImageDataRow*>(&row)) MapImageRecord(map, *image);
    if (auto* const rawData = dynamic_cast<RawDataDataRow*>(&row))
        MapRecordMembers(map, *rawData, Type::RawData);
    if (auto* const document = dynamic_cast<EncapsulatedDocumentDataRow*>(&row))
        MapRecordMembers(map, *document, Type::EncapsulatedDocument);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
