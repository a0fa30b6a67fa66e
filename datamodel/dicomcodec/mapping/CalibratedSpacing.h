#pragma once

#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Reads the pixel spacing, and how it was found, from where some files have them instead.
template <typename Row>
void ReadCalibratedSpacing(ElementMapper& map, Row& row) {
    map.Substitute(AttributeId::Vornex_PixelSpacing, row.PixelSpacing);
    map.Substitute(AttributeId::WrongPixelSpacingCalibrationType2007, row.PixelSpacingCalibrationType);
    map.Substitute(AttributeId::WrongPixelSpacingCalibrationDescription2007,
                   row.PixelSpacingCalibrationDescription);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
