#pragma once

// How stored pixel values become grey levels or colours: modality LUT and rescale, VOI LUTs and windows,
// palettes. A LUT whose descriptor makes no sense or whose data is too short is read as if it were not there.

#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/values/ImagePixel.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Attributes of the pixel module must be read before; LUTs depend on them.
void MapModalityLut(ElementMapper& map, ImagePixelDataType& pixel);
void MapVoiLut(ElementMapper& map, ImagePixelDataType& pixel);
void MapPalettes(ElementMapper& map, ImagePixelDataType& pixel);

void MapRescale(ElementMapper& map, RescaleDataType& rescale);
// The explanations of windows are read and not written.
void MapWindows(ElementMapper& map, CoreMultiDataType<WindowDataType, unsigned int>& windows);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
