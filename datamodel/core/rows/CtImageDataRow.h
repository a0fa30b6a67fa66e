#pragma once

// Slices of a volume.

#include "datamodel/codes/DentalTerms.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class CtImageDataRow : public RowLevel<CtImageDataRow, ImageDataRow, DataRowType::CtImage> {
  public:
    CtImageDataRow();
    ~CtImageDataRow() override;

    PixelSpacingValue PixelSpacing;
    OrientationValue ImageOrientationPatient;
    PositionValue ImagePositionPatient;
    NumberDataType<double> SliceThickness;
    NumberDataType<double> SliceLocation;
    NumberDataType<double> KVP;
    NumberDataType<int> ExposureTime;
    NumberDataType<double> ImageAreaDoseProduct;
    NumberDataType<double> XRayTubeCurrentInuA;
    AnatomicRegionValue AnatomicRegionSequence;
    TeethValue PrimaryAnatomicStructureSequence;
    MatrixDataType<NumberDataType<double>, 4, 4> ImageToEquipmentMappingMatrix;
    NumberDataType<int> Vornex_ProgramNumber;
    UIDDataType Vornex_ProgramUID;
    CodedStringDataType<DataModule::DetectorType::Enum> DetectorType;
    WStringDataType DetectorID;
    WStringDataType DetectorManufacturerName;
    WStringDataType DetectorManufacturersModelName;
    DateTimeDataType DateOfLastDetectorCalibration;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&CtImageDataRow::PixelSpacing, Id::PixelSpacing);
        visit(&CtImageDataRow::ImageOrientationPatient, Id::ImageOrientationPatient);
        visit(&CtImageDataRow::ImagePositionPatient, Id::ImagePositionPatient);
        visit(&CtImageDataRow::SliceThickness, Id::SliceThickness);
        visit(&CtImageDataRow::SliceLocation, Id::SliceLocation);
        visit(&CtImageDataRow::KVP, Id::KVP);
        visit(&CtImageDataRow::ExposureTime, Id::ExposureTime);
        visit(&CtImageDataRow::ImageAreaDoseProduct, Id::ImageAreaDoseProduct);
        visit(&CtImageDataRow::XRayTubeCurrentInuA, Id::XRayTubeCurrentInuA);
        visit(&CtImageDataRow::AnatomicRegionSequence, Id::AnatomicRegionSequence);
        visit(&CtImageDataRow::PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
        visit(&CtImageDataRow::ImageToEquipmentMappingMatrix, Id::ImageToEquipmentMappingMatrix);
        visit(&CtImageDataRow::Vornex_ProgramNumber, Id::Vornex_ProgramNumber);
        visit(&CtImageDataRow::Vornex_ProgramUID, Id::Vornex_ProgramUID);
        visit(&CtImageDataRow::DetectorType, Id::DetectorType);
        visit(&CtImageDataRow::DetectorID, Id::DetectorID);
        visit(&CtImageDataRow::DetectorManufacturerName, Id::DetectorManufacturerName);
        visit(&CtImageDataRow::DetectorManufacturersModelName, Id::DetectorManufacturersModelName);
        visit(&CtImageDataRow::DateOfLastDetectorCalibration,
              {Id::DateOfLastDetectorCalibration, Id::TimeOfLastDetectorCalibration});
    }
};

extern template class RowLevel<CtImageDataRow, ImageDataRow, DataRowType::CtImage>;

}  // namespace BrelmontDental::DataModule
