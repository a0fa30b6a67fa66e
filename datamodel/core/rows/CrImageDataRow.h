#pragma once

// Images read from phosphor plates.

#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class CrImageDataRow : public RowLevel<CrImageDataRow, ImageDataRow, DataRowType::CrImage> {
  public:
    CrImageDataRow();
    ~CrImageDataRow() override;

    PixelSpacingValue ImagerPixelSpacing;
    NumberDataType<double> KVP;
    NumberDataType<int> ExposureTime;
    NumberDataType<double> XRayTubeCurrentInuA;
    AnatomicRegionValue AnatomicRegionSequence;
    TeethValue PrimaryAnatomicStructureSequence;
    PixelSpacingValue PixelSpacing;
    CodedStringDataType<DataModule::PixelSpacingCalibrationType::Enum> PixelSpacingCalibrationType;
    WStringDataType PixelSpacingCalibrationDescription;
    WStringDataType Vask_HolderType;
    NumberDataType<int> Vask_HolderPosition;
    NumberDataType<int> Vornex_YELM6EnhancedLUT;
    NumberDataType<int> Vornex_YELM6PanoContrastMode;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&CrImageDataRow::ImagerPixelSpacing, Id::ImagerPixelSpacing);
        visit(&CrImageDataRow::KVP, Id::KVP);
        visit(&CrImageDataRow::ExposureTime, Id::ExposureTime);
        visit(&CrImageDataRow::XRayTubeCurrentInuA, Id::XRayTubeCurrentInuA);
        visit(&CrImageDataRow::AnatomicRegionSequence, Id::AnatomicRegionSequence);
        visit(&CrImageDataRow::PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
        visit(&CrImageDataRow::PixelSpacing, Id::PixelSpacing);
        visit(&CrImageDataRow::PixelSpacingCalibrationType, Id::PixelSpacingCalibrationType);
        visit(&CrImageDataRow::PixelSpacingCalibrationDescription, Id::PixelSpacingCalibrationDescription);
        visit(&CrImageDataRow::Vask_HolderType, Id::Vask_HolderType);
        visit(&CrImageDataRow::Vask_HolderPosition, Id::Vask_HolderPosition);
        visit(&CrImageDataRow::Vornex_YELM6EnhancedLUT, Id::Vornex_YELM6EnhancedLUT);
        visit(&CrImageDataRow::Vornex_YELM6PanoContrastMode, Id::Vornex_YELM6PanoContrastMode);
    }
};

extern template class RowLevel<CrImageDataRow, ImageDataRow, DataRowType::CrImage>;

}  // namespace BrelmontDental::DataModule
