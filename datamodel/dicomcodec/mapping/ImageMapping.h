#pragma once

// What MapInstanceRow calls for each kind of instance.

#include "datamodel/dicomcodec/mapping/RowMapping.h"

namespace BrelmontDental::DataModule {
class CrImageDataRow;
class CtImageDataRow;
class DxImageDataRow;
class EncapsulatedDocumentDataRow;
class ImageDataRow;
class ImagePixelDataType;
class PresentationStateDataRow;
class RawDataDataRow;
class ScImageDataRow;
class VlImageDataRow;
class XRay3DCraniofacialImageDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// The general part of images, then that of their class.
void MapImageRow(ElementMapper& map, ImageDataRow& row, const PixelTransfer& pixels);
void MapDxImage(ElementMapper& map, DxImageDataRow& row);
void MapCtImage(ElementMapper& map, CtImageDataRow& row);
void MapCrImage(ElementMapper& map, CrImageDataRow& row);
void MapScImage(ElementMapper& map, ScImageDataRow& row);
void MapVlImage(ElementMapper& map, VlImageDataRow& row);
void MapXRay3DImage(ElementMapper& map, XRay3DCraniofacialImageDataRow& row);

void MapRawDataRow(ElementMapper& map, RawDataDataRow& row);
void MapPresentationStateRow(ElementMapper& map, PresentationStateDataRow& row);
void MapEncapsulatedDocumentRow(ElementMapper& map, EncapsulatedDocumentDataRow& row, int fillOptions);

// The tube current of a file that has it in milliamperes only.
void ReadTubeCurrent(ElementMapper& map, NumberDataType<double>& microamperes);

// The icon, if the options ask for it. One that cannot be read counts as missing. It is always written
// without compression; a row without an icon leaves the one that there is.
void MapIconImage(ElementMapper& map, ImagePixelDataType& icon, int fillOptions);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
