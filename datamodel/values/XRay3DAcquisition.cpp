#include "datamodel/values/XRay3DAcquisition.h"

#include <tuple>

namespace BrelmontDental::DataModule {

namespace {

// References to the values that are stored as private attributes.
template <typename Item>
auto GetPrivateValues(Item& item) {
    return std::tie(item.AcquisitionProgramNumber, item.AcquisitionProgramUniqueIdentifier,
                    item.DentalArchType, item.DentalArchShape, item.ImageLayerPosition,
                    item.TrajectoryVersion);
}

template <typename Item>
auto GetStandardValues(Item& item) {
    return std::tie(item.KVP, item.ExposureTimeInMs, item.XRayTubeCurrentInMA, item.ImageAreaDoseProduct,
                    item.StartAcquisitionDateTime, item.AcquisitionNumber, item.DetectorType, item.DetectorID,
                    item.DetectorManufacturerName, item.DetectorManufacturersModelName,
                    item.DateOfLastDetectorCalibration, item.DetectorBinning, item.DistanceSourceToDetector,
                    item.DistanceSourceToPatient, item.PositionerType, item.CollimatorShape,
                    item.CollimatorLeftVerticalEdge, item.CollimatorRightVerticalEdge,
                    item.CollimatorUpperHorizontalEdge, item.CollimatorLowerHorizontalEdge,
                    item.ImagerPixelSpacing);
}

constexpr auto clearAll = [](auto&... values) { ClearValues(values...); };
constexpr auto areAllEmpty = [](const auto&... values) { return AreEmpty(values...); };

}  // namespace

void XRay3DCraniofacialAcquisitionDataType::Clear() {
    std::apply(clearAll, GetStandardValues(*this));
    std::apply(clearAll, GetPrivateValues(*this));
    SetModified(false);
}

bool XRay3DCraniofacialAcquisitionDataType::IsEmpty() const {
    return std::apply(areAllEmpty, GetStandardValues(*this)) && IsPrivateEmpty();
}

bool XRay3DCraniofacialAcquisitionDataType::IsPrivateEmpty() const {
    return std::apply(areAllEmpty, GetPrivateValues(*this));
}

template class CoreMultiDataType<CodedStringDataType<CollimatorShape::Enum>, unsigned int>;
template class MultiCodedStringDataType<CodedStringDataType<CollimatorShape::Enum>, unsigned int>;
template class CoreMultiDataType<XRay3DCraniofacialAcquisitionDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
