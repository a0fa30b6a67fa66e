// The general part of images.

#include "datamodel/dicomcodec/mapping/ImageMapping.h"

#include <algorithm>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

void MapDisFilterItem(ElementMapper& map, DISFilterDataType& filter) {
    map.Value(AttributeId::Vornex_DISFilterClass, filter.FilterClass);
    map.Value(AttributeId::Vornex_DISFilterType, filter.FilterType);
    map.Value(AttributeId::Vornex_DISFilterStrength, filter.FilterStrength);
}

// The length may promise more than there is.
void ReadDrawData(ElementMapper& map, ImageDataRow& row) {
    PointerDataType& buffer = row.Vornex_YELM6DrawDataBuffer;
    NumberDataType<int>& length = row.Vornex_YELM6DataBufferLength;
    ResetValue(buffer);
    map.Value(AttributeId::Vornex_YELM6DataBufferLength, length);
    if (length.GetValue() > 0) map.Value(AttributeId::Vornex_YELM6DrawDataBuffer, buffer);
    if (buffer.IsNull()) return ResetValue(length);
    buffer = buffer.GetPart(0, std::min(buffer.GetSize(), static_cast<std::size_t>(length.GetValue())));
    buffer.SetModified(true);
    length.SetValue(static_cast<int>(buffer.GetSize()));
}

void MapModalityImage(ElementMapper& map, ImageDataRow& row) {
    if (auto* const dx = dynamic_cast<DxImageDataRow*>(&row)) return MapDxImage(map, *dx);
    if (auto* const ct = dynamic_cast<CtImageDataRow*>(&row)) return MapCtImage(map, *ct);
    if (auto* const cr = dynamic_cast<CrImageDataRow*>(&row)) return MapCrImage(map, *cr);
    if (auto* const sc = dynamic_cast<ScImageDataRow*>(&row)) return MapScImage(map, *sc);
    if (auto* const vl = dynamic_cast<VlImageDataRow*>(&row)) return MapVlImage(map, *vl);
    if (auto* const volume = dynamic_cast<XRay3DCraniofacialImageDataRow*>(&row))
        return MapXRay3DImage(map, *volume);
}

}  // namespace

void MapImageRow(ElementMapper& map, ImageDataRow& row, const PixelTransfer& pixels) {
    MapStandardMembers(map, row,
                       {AttributeId::NumberOfFrames, AttributeId::Vornex_YELM6DataBufferLength,
                        AttributeId::Vornex_YELM6DrawDataBuffer});
    map.Items(AttributeId::SourceImageSequence, row.SourceImageSequence, MapInstanceReferenceItem);
    map.Items(AttributeId::ReferencedImageSequence, row.ReferencedImageSequence, MapImageReferenceItem);
    // What the acquisition software left in the file: images are shown by it, but it is never written.
    if (map.IsReading()) {
        ReadDrawData(map, row);
        map.Items(AttributeId::Vornex_DISFiltersSequence, row.Vornex_DISFiltersSequence, MapDisFilterItem);
        map.Value(AttributeId::NumberOfFrames, row.NumberOfFrames);
        if (row.NumberOfFrames.GetValue() < 1) row.NumberOfFrames.SetValue(1);
    }
    MapIconImage(map, row.IconImage, pixels.request.options);
    MapImagePixel(map, row.ImagePixel, pixels, row.NumberOfFrames.GetValue());
    MapModalityImage(map, row);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
