#pragma once

// What an acquisition recorded before an image was made of it, with an icon to show.

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/ImagePixel.h"

namespace BrelmontDental::DataModule {

class RawDataDataRow : public RowLevel<RawDataDataRow, InstanceDataRow, DataRowType::RawData> {
  public:
    RawDataDataRow();
    ~RawDataDataRow() override;

    DateTimeDataType ContentDateAndTime;
    DateTimeDataType AcquisitionDateTime;
    UIDDataType CreatorVersionUID{UidKind::Creator, {}};
    NumberDataType<double> KVP;
    NumberDataType<double> ExposureTimeInMs;
    NumberDataType<double> XRayTubeCurrentInuA;
    MatrixDataType<NumberDataType<double>, 4, 4> ImageToEquipmentMappingMatrix;
    PositionValue ImagePositionPatient;
    OrientationValue ImageOrientationPatient;
    PixelSpacingValue PixelSpacing;
    NumberDataType<double> SliceThickness;
    AnatomicRegionValue AnatomicRegionSequence;
    TeethValue PrimaryAnatomicStructureSequence;
    ImagePixelDataType IconImage;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&RawDataDataRow::ContentDateAndTime, {Id::ContentDate, Id::ContentTime});
        visit(&RawDataDataRow::AcquisitionDateTime, Id::AcquisitionDateTime);
        visit(&RawDataDataRow::CreatorVersionUID, Id::CreatorVersionUID);
        visit(&RawDataDataRow::KVP, Id::KVP);
        visit(&RawDataDataRow::ExposureTimeInMs, Id::ExposureTimeInMs);
        visit(&RawDataDataRow::XRayTubeCurrentInuA, Id::XRayTubeCurrentInuA);
        visit(&RawDataDataRow::ImageToEquipmentMappingMatrix, Id::ImageToEquipmentMappingMatrix);
        visit(&RawDataDataRow::ImagePositionPatient, Id::ImagePositionPatient);
        visit(&RawDataDataRow::ImageOrientationPatient, Id::ImageOrientationPatient);
        visit(&RawDataDataRow::PixelSpacing, Id::PixelSpacing);
        visit(&RawDataDataRow::SliceThickness, Id::SliceThickness);
        visit(&RawDataDataRow::AnatomicRegionSequence, Id::AnatomicRegionSequence);
        visit(&RawDataDataRow::PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
        visit(&RawDataDataRow::IconImage, Id::IconImageSequence);
    }
};

extern template class RowLevel<RawDataDataRow, InstanceDataRow, DataRowType::RawData>;

}  // namespace BrelmontDental::DataModule
