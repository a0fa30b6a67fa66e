#pragma once

// How a 3D image of the jaws was acquired: one item of its X-Ray 3D Acquisition Sequence.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/DentalTerms.h"
#include "datamodel/values/DateTime.h"
#include "datamodel/values/SequenceItem.h"
#include "datamodel/values/Uid.h"
#include "datamodel/values/ValuePositions.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

class XRay3DCraniofacialAcquisitionDataType : public SequenceItemDataType {
  public:
    NumberDataType<double> KVP;
    NumberDataType<double> ExposureTimeInMs;
    NumberDataType<double> XRayTubeCurrentInMA;
    NumberDataType<double> ImageAreaDoseProduct;
    DateTimeDataType StartAcquisitionDateTime;
    NumberDataType<int> AcquisitionNumber;
    NumberDataType<int> AcquisitionProgramNumber;
    UIDDataType AcquisitionProgramUniqueIdentifier;
    CodedStringDataType<DataModule::DetectorType::Enum> DetectorType;
    WStringDataType DetectorID;
    WStringDataType DetectorManufacturerName;
    WStringDataType DetectorManufacturersModelName;
    DateTimeDataType DateOfLastDetectorCalibration;
    MultiCodedStringDataType<NumberDataType<double>, unsigned int> DetectorBinning;
    CodedStringDataType<DataModule::DentalArchType::Enum> DentalArchType;
    CodedStringDataType<DataModule::DentalArchShape::Enum> DentalArchShape;
    CodedStringDataType<DataModule::ImageLayerPosition::Enum> ImageLayerPosition;
    WStringDataType TrajectoryVersion;
    NumberDataType<double> DistanceSourceToDetector;
    NumberDataType<double> DistanceSourceToPatient;
    CodedStringDataType<DataModule::PositionerType::Enum> PositionerType;
    MultiCodedStringDataType<CodedStringDataType<DataModule::CollimatorShape::Enum>, unsigned int>
        CollimatorShape;
    NumberDataType<int> CollimatorLeftVerticalEdge;
    NumberDataType<int> CollimatorRightVerticalEdge;
    NumberDataType<int> CollimatorUpperHorizontalEdge;
    NumberDataType<int> CollimatorLowerHorizontalEdge;
    MultiCodedStringDataType<NumberDataType<double>, PixelAxes::Enum> ImagerPixelSpacing;

    void Clear();
    bool IsEmpty() const;
    // Nothing is set that needs the private creator in the file.
    bool IsPrivateEmpty() const;
};

extern template class CoreMultiDataType<CodedStringDataType<CollimatorShape::Enum>, unsigned int>;
extern template class MultiCodedStringDataType<CodedStringDataType<CollimatorShape::Enum>, unsigned int>;
extern template class CoreMultiDataType<XRay3DCraniofacialAcquisitionDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
