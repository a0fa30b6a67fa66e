// What all instances have.

#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PresentationStateDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapInstanceRow(ElementMapper& map, InstanceDataRow& row, const PixelTransfer& pixels) {
    const int options = pixels.request.options;
    map.Value(AttributeId::SOPInstanceUID, row.SOPInstanceUID);
    map.DateAndTime(AttributeId::InstanceCreationDate, AttributeId::InstanceCreationTime,
                    row.InstanceCreationDateAndTime);
    map.Value(AttributeId::InstanceNumber, row.InstanceNumber);
    if (map.IsReading()) {
        map.Value(AttributeId::SpecificCharacterSet, row.SpecificCharacterSet);
        MapFileMetaInformation(map, row.FileMetaInformation);
    }
    MapCustomData(map, row.CustomData, (options & FillOption::CustomDataValues) != 0);

    if (auto* const image = dynamic_cast<ImageDataRow*>(&row)) MapImageRow(map, *image, pixels);
    if (auto* const rawData = dynamic_cast<RawDataDataRow*>(&row)) MapRawDataRow(map, *rawData);
    if (auto* const document = dynamic_cast<EncapsulatedDocumentDataRow*>(&row))
        MapEncapsulatedDocumentRow(map, *document, options);
    if (auto* const state = dynamic_cast<PresentationStateDataRow*>(&row))
        MapPresentationStateRow(map, *state);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
