#pragma once

// Images of digital X-ray sensors: panoramic and cephalometric (DX) and intra-oral (IO).

#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/PanoramicTerms.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/PageBoxes.h"

namespace BrelmontDental::DataModule {

class DxImageDataRow : public RowLevel<DxImageDataRow, ImageDataRow, DataRowType::DxImage> {
  public:
    DxImageDataRow();
    ~DxImageDataRow() override;

    CodedStringDataType<Laterality::Enum> ImageLaterality;
    AnatomicRegionValue AnatomicRegionSequence;
    TeethValue PrimaryAnatomicStructureSequence;
    CodedStringDataType<DataModule::PixelIntensityRelationship::Enum> PixelIntensityRelationship;
    CodedNumberDataType<DataModule::PixelIntensityRelationshipSign::Enum> PixelIntensityRelationshipSign;
    BooleanDataType CalibrationImage{BooleanDataType::YesNo};
    WStringDataType AcquisitionDeviceProcessingCode;
    CodedStringDataType<DataModule::PositionerType::Enum> PositionerType;
    NumberDataType<double> PositionerPrimaryAngle;
    NumberDataType<double> PositionerSecondaryAngle;
    NumberDataType<double> KVP;
    NumberDataType<double> ExposureTimeInMs;
    NumberDataType<double> ImageAreaDoseProduct;
    NumberDataType<double> XRayTubeCurrentInuA;
    NumberDataType<int> RelativeXRayExposure;
    NumberDataType<double> Vornex_DoseWidthProduct;
    MultiCodedStringDataType<CodedStringDataType<DataModule::CollimatorShape::Enum>, unsigned int>
        CollimatorShape;
    NumberDataType<int> CollimatorLeftVerticalEdge;
    NumberDataType<int> CollimatorRightVerticalEdge;
    NumberDataType<int> CollimatorUpperHorizontalEdge;
    NumberDataType<int> CollimatorLowerHorizontalEdge;
    IntList CenterOfCircularCollimator;
    NumberDataType<int> RadiusOfCircularCollimator;
    IntList VerticesOfThePolygonalCollimator;
    NumberDataType<int> Vornex_ProgramNumber;
    UIDDataType Vornex_ProgramUID{UidKind::Program, {}};
    CoreMultiDataType<ImageZoneDataType, unsigned int> Vornex_ImageZones;
    CodedStringDataType<DataModule::PanoramicImageType::Enum> Vornex_PanoramicImageType;
    CodedStringDataType<DataModule::PanoramicAcquisitionMode::Enum> Vornex_PanoramicAcquisitionMode;
    CodedStringDataType<DataModule::DentalArchType::Enum> Vornex_DentalArchType;
    IntList Vornex_DentalArchSize;
    CodedStringDataType<DataModule::DentalArchShape::Enum> Vornex_DentalArchShape;
    CodedStringDataType<DataModule::ImageLayerPosition::Enum> Vornex_ImageLayerPosition;
    WStringDataType Vornex_TrajectoryVersion;
    NumberDataType<int> Vornex_DarkValue;
    NumberDataType<int> Vornex_SaturationValue;
    DoubleList Vornex_PositionOfSourceProjection;
    MatrixDataType<NumberDataType<double>, 3, 3> Vornex_SourceDetectorTiltMatrix;
    NumberDataType<double> DistanceSourceToIsocenter;
    NumberDataType<double> DistanceSourceToDetector;
    NumberDataType<double> DistanceSourceToPatient;
    IntList Vornex_HeadClampRingPosition;
    MatrixDataType<NumberDataType<double>, 4, 4> ImageToEquipmentMappingMatrix;
    DoubleList Vornex_PositionOfIsocenterProjection;
    NumberDataType<double> PositionerIsocenterDetectorRotationAngle;
    NumberDataType<int> Vornex_YELM6PanoContrastMode;
    PositionValue ImagePositionPatient;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&DxImageDataRow::ImageLaterality, Id::ImageLaterality);
        visit(&DxImageDataRow::AnatomicRegionSequence, Id::AnatomicRegionSequence);
        visit(&DxImageDataRow::PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
        visit(&DxImageDataRow::PixelIntensityRelationship, Id::PixelIntensityRelationship);
        visit(&DxImageDataRow::PixelIntensityRelationshipSign, Id::PixelIntensityRelationshipSign);
        visit(&DxImageDataRow::CalibrationImage, Id::CalibrationImage);
        visit(&DxImageDataRow::AcquisitionDeviceProcessingCode, Id::AcquisitionDeviceProcessingCode);
        visit(&DxImageDataRow::PositionerType, Id::PositionerType);
        visit(&DxImageDataRow::PositionerPrimaryAngle, Id::PositionerPrimaryAngle);
        visit(&DxImageDataRow::PositionerSecondaryAngle, Id::PositionerSecondaryAngle);
        visit(&DxImageDataRow::KVP, Id::KVP);
        visit(&DxImageDataRow::ExposureTimeInMs, Id::ExposureTimeInMs);
        visit(&DxImageDataRow::ImageAreaDoseProduct, Id::ImageAreaDoseProduct);
        visit(&DxImageDataRow::XRayTubeCurrentInuA, Id::XRayTubeCurrentInuA);
        visit(&DxImageDataRow::RelativeXRayExposure, Id::RelativeXRayExposure);
        visit(&DxImageDataRow::Vornex_DoseWidthProduct, Id::Vornex_DoseWidthProduct);
        visit(&DxImageDataRow::CollimatorShape, Id::CollimatorShape);
        visit(&DxImageDataRow::CollimatorLeftVerticalEdge, Id::CollimatorLeftVerticalEdge);
        visit(&DxImageDataRow::CollimatorRightVerticalEdge, Id::CollimatorRightVerticalEdge);
        visit(&DxImageDataRow::CollimatorUpperHorizontalEdge, Id::CollimatorUpperHorizontalEdge);
        visit(&DxImageDataRow::CollimatorLowerHorizontalEdge, Id::CollimatorLowerHorizontalEdge);
        visit(&DxImageDataRow::CenterOfCircularCollimator, Id::CenterOfCircularCollimator);
        visit(&DxImageDataRow::RadiusOfCircularCollimator, Id::RadiusOfCircularCollimator);
        visit(&DxImageDataRow::VerticesOfThePolygonalCollimator, Id::VerticesOfThePolygonalCollimator);
        visit(&DxImageDataRow::Vornex_ProgramNumber, Id::Vornex_ProgramNumber);
        visit(&DxImageDataRow::Vornex_ProgramUID, Id::Vornex_ProgramUID);
        visit(&DxImageDataRow::Vornex_ImageZones, Id::Vornex_ImageZones);
        visit(&DxImageDataRow::Vornex_PanoramicImageType, Id::Vornex_PanoramicImageType);
        visit(&DxImageDataRow::Vornex_PanoramicAcquisitionMode, Id::Vornex_PanoramicAcquisitionMode);
        visit(&DxImageDataRow::Vornex_DentalArchType, Id::Vornex_DentalArchType);
        visit(&DxImageDataRow::Vornex_DentalArchSize, Id::Vornex_DentalArchSize);
        visit(&DxImageDataRow::Vornex_DentalArchShape, Id::Vornex_DentalArchShape);
        visit(&DxImageDataRow::Vornex_ImageLayerPosition, Id::Vornex_ImageLayerPosition);
        visit(&DxImageDataRow::Vornex_TrajectoryVersion, Id::Vornex_TrajectoryVersion);
        visit(&DxImageDataRow::Vornex_DarkValue, Id::Vornex_DarkValue);
        visit(&DxImageDataRow::Vornex_SaturationValue, Id::Vornex_SaturationValue);
        visit(&DxImageDataRow::Vornex_PositionOfSourceProjection, Id::Vornex_PositionOfSourceProjection);
        visit(&DxImageDataRow::Vornex_SourceDetectorTiltMatrix, Id::Vornex_SourceDetectorTiltMatrix);
        visit(&DxImageDataRow::DistanceSourceToIsocenter, Id::DistanceSourceToIsocenter);
        visit(&DxImageDataRow::DistanceSourceToDetector, Id::DistanceSourceToDetector);
        visit(&DxImageDataRow::DistanceSourceToPatient, Id::DistanceSourceToPatient);
        visit(&DxImageDataRow::Vornex_HeadClampRingPosition, Id::Vornex_HeadClampRingPosition);
        visit(&DxImageDataRow::ImageToEquipmentMappingMatrix, Id::ImageToEquipmentMappingMatrix);
        visit(&DxImageDataRow::Vornex_PositionOfIsocenterProjection,
              Id::Vornex_PositionOfIsocenterProjection);
        visit(&DxImageDataRow::PositionerIsocenterDetectorRotationAngle,
              Id::PositionerIsocenterDetectorRotationAngle);
        visit(&DxImageDataRow::Vornex_YELM6PanoContrastMode, Id::Vornex_YELM6PanoContrastMode);
        visit(&DxImageDataRow::ImagePositionPatient, Id::ImagePositionPatient);
    }
};

class IoImageDataRow : public RowLevel<IoImageDataRow, DxImageDataRow, DataRowType::IoImage> {
  public:
    IoImageDataRow();
    ~IoImageDataRow() override;

    MultiCodedStringDataType<NumberDataType<double>, QvtTrevokInformation::Enum> Vornex_QvtTrevokInformation;
    NumberDataType<int> Vornex_YELM6EnhancedLUT;
    IntList Vornex_YELM6CornerSize;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&IoImageDataRow::Vornex_QvtTrevokInformation, Id::Vornex_QvtTrevokInformation);
        visit(&IoImageDataRow::Vornex_YELM6EnhancedLUT, Id::Vornex_YELM6EnhancedLUT);
        visit(&IoImageDataRow::Vornex_YELM6CornerSize, Id::Vornex_YELM6CornerSize);
    }
};

extern template class RowLevel<DxImageDataRow, ImageDataRow, DataRowType::DxImage>;
extern template class RowLevel<IoImageDataRow, DxImageDataRow, DataRowType::IoImage>;

}  // namespace BrelmontDental::DataModule
