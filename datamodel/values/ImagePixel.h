#pragma once

// Everything that an image says about its pixels, and the pixels: in one piece (PixelData) or by frames
// (Frames). An image has one for itself and one for its icon. Copies share pixels and LUT data.

#include <cstdint>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/PixelTerms.h"
#include "datamodel/values/CoreDataType.h"
#include "datamodel/values/LutValues.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/PixelFrames.h"
#include "datamodel/values/PointerData.h"
#include "datamodel/values/ValuePositions.h"

namespace BrelmontDental::DataModule {

class ImagePixelDataType {
  public:
    // Set once by the row that the value describes the icon of. Clear leaves it, or the icon would be written
    // as the image from then on.
    bool IsIconImage = false;

    NumberDataType<int> SamplesPerPixel;
    CodedStringDataType<DataModule::PhotometricInterpretation::Enum> PhotometricInterpretation;
    NumberDataType<int> Rows;
    NumberDataType<int> Columns;
    NumberDataType<int> BitsAllocated;
    NumberDataType<int> BitsStored;
    NumberDataType<int> HighBit;
    CodedNumberDataType<DataModule::PixelRepresentation::Enum> PixelRepresentation;
    PointerDataType PixelData;
    FrameContainerDataType Frames;
    CodedNumberDataType<DataModule::PlanarConfiguration::Enum> PlanarConfiguration;
    MultiCodedStringDataType<NumberDataType<int>, PixelAxes::Enum> PixelAspectRatio;
    NumberDataType<int> SmallestPixelValue;
    NumberDataType<int> LargestPixelValue;
    ModalityLUTDataType ModalityLUT;
    VOILUTDataType VOILUT;
    CoreMultiDataType<LUTDataType, PaletteColor::Enum> PaletteLUTs;

    void Clear();

    // There are neither complete frames nor pixels in one piece.
    bool IsPixelDataMissing() const { return Frames.IsIncomplete() && PixelData.IsNull(); }

    // Bits below those of a sample that do not belong to it. Old files have some; elsewhere samples fill the
    // lowest bits.
    int GetSampleShift() const;
    // Bytes of an uncompressed frame with this many samples for each pixel.
    std::uint64_t GetNativeSize(unsigned int samplesPerPixel) const;
    // Describes the frames by the attributes above; a missing SamplesPerPixel becomes 1. False when the
    // attributes do not tell how the pixels lie.
    bool DescribeFrames();
};

}  // namespace BrelmontDental::DataModule
