#pragma once

// The device that made a series.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/ConversionType.h"
#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/PixelTerms.h"
#include "datamodel/core/SOPClassValue.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class EquipmentDataRow : public RowLevel<EquipmentDataRow, DataRow, DataRowType::Equipment> {
  public:
    EquipmentDataRow();
    ~EquipmentDataRow() override;

    WStringDataType Manufacturer;
    WStringDataType InstitutionName;
    WStringDataType InstitutionAddress;
    WStringDataType StationName;
    WStringDataType InstitutionalDepartmentName;
    WStringDataType ManufacturersModelName;
    WStringDataType DeviceSerialNumber;
    TextList SoftwareVersions;
    NumberDataType<int> PixelPaddingValue;
    // That of the series; it stays when the row is cleared.
    SOPClassValue SOPClassUID;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&EquipmentDataRow::Manufacturer, Id::Manufacturer);
        visit(&EquipmentDataRow::InstitutionName, Id::InstitutionName);
        visit(&EquipmentDataRow::InstitutionAddress, Id::InstitutionAddress);
        visit(&EquipmentDataRow::StationName, Id::StationName);
        visit(&EquipmentDataRow::InstitutionalDepartmentName, Id::InstitutionalDepartmentName);
        visit(&EquipmentDataRow::ManufacturersModelName, Id::ManufacturersModelName);
        visit(&EquipmentDataRow::DeviceSerialNumber, Id::DeviceSerialNumber);
        visit(&EquipmentDataRow::SoftwareVersions, Id::SoftwareVersions);
        visit(&EquipmentDataRow::PixelPaddingValue, Id::PixelPaddingValue);
        visit(&EquipmentDataRow::SOPClassUID, Fixed(0));
    }
};

class DxEquipmentDataRow : public RowLevel<DxEquipmentDataRow, EquipmentDataRow, DataRowType::DxEquipment> {
  public:
    DxEquipmentDataRow();
    ~DxEquipmentDataRow() override;

    PixelSpacingValue ImagerPixelSpacing;
    DoubleList FieldOfViewOrigin;
    NumberDataType<double> FieldOfViewRotation;
    BooleanDataType FieldOfViewHorizontalFlip{BooleanDataType::YesNo};
    CodedStringDataType<DataModule::DetectorType::Enum> DetectorType;
    WStringDataType DetectorID;
    WStringDataType DetectorManufacturerName;
    WStringDataType DetectorManufacturersModelName;
    DateTimeDataType DateOfLastDetectorCalibration;
    DoubleList DetectorBinning;
    CodedStringDataType<DataModule::DetectorActiveShape::Enum> DetectorActiveShape;
    DoubleList DetectorActiveDimensions;
    WStringDataType DetectorMode;
    NumberDataType<double> DetectorTemperature;
    DoubleList Vornex_DetectorTemperatures;
    DoubleList Vornex_DetectorVoltages;
    PixelSpacingValue PixelSpacing;
    CodedStringDataType<DataModule::PixelSpacingCalibrationType::Enum> PixelSpacingCalibrationType;
    WStringDataType PixelSpacingCalibrationDescription;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&DxEquipmentDataRow::ImagerPixelSpacing, Id::ImagerPixelSpacing);
        visit(&DxEquipmentDataRow::FieldOfViewOrigin, Id::FieldOfViewOrigin);
        visit(&DxEquipmentDataRow::FieldOfViewRotation, Id::FieldOfViewRotation);
        visit(&DxEquipmentDataRow::FieldOfViewHorizontalFlip, Id::FieldOfViewHorizontalFlip);
        visit(&DxEquipmentDataRow::DetectorType, Id::DetectorType);
        visit(&DxEquipmentDataRow::DetectorID, Id::DetectorID);
        visit(&DxEquipmentDataRow::DetectorManufacturerName, Id::DetectorManufacturerName);
        visit(&DxEquipmentDataRow::DetectorManufacturersModelName, Id::DetectorManufacturersModelName);
        visit(&DxEquipmentDataRow::DateOfLastDetectorCalibration,
              {Id::DateOfLastDetectorCalibration, Id::TimeOfLastDetectorCalibration});
        visit(&DxEquipmentDataRow::DetectorBinning, Id::DetectorBinning);
        visit(&DxEquipmentDataRow::DetectorActiveShape, Id::DetectorActiveShape);
        visit(&DxEquipmentDataRow::DetectorActiveDimensions, Id::DetectorActiveDimensions);
        visit(&DxEquipmentDataRow::DetectorMode, Id::DetectorMode);
        visit(&DxEquipmentDataRow::DetectorTemperature, Id::DetectorTemperature);
        visit(&DxEquipmentDataRow::Vornex_DetectorTemperatures, Id::Vornex_DetectorTemperatures);
        visit(&DxEquipmentDataRow::Vornex_DetectorVoltages, Id::Vornex_DetectorVoltages);
        visit(&DxEquipmentDataRow::PixelSpacing, Id::PixelSpacing);
        visit(&DxEquipmentDataRow::PixelSpacingCalibrationType, Id::PixelSpacingCalibrationType);
        visit(&DxEquipmentDataRow::PixelSpacingCalibrationDescription,
              Id::PixelSpacingCalibrationDescription);
    }
};

class ScEquipmentDataRow : public RowLevel<ScEquipmentDataRow, EquipmentDataRow, DataRowType::ScEquipment> {
  public:
    ScEquipmentDataRow();
    ~ScEquipmentDataRow() override;

    CodedStringDataType<DataModule::ConversionType::Enum> ConversionType;
    WStringDataType SecondaryCaptureDeviceID;
    WStringDataType SecondaryCaptureDeviceManufacturer;
    WStringDataType SecondaryCaptureDeviceManufacturersModelName;
    TextList SecondaryCaptureDeviceSoftwareVersions;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ScEquipmentDataRow::ConversionType, Id::ConversionType);
        visit(&ScEquipmentDataRow::SecondaryCaptureDeviceID, Id::SecondaryCaptureDeviceID);
        visit(&ScEquipmentDataRow::SecondaryCaptureDeviceManufacturer,
              Id::SecondaryCaptureDeviceManufacturer);
        visit(&ScEquipmentDataRow::SecondaryCaptureDeviceManufacturersModelName,
              Id::SecondaryCaptureDeviceManufacturersModelName);
        visit(&ScEquipmentDataRow::SecondaryCaptureDeviceSoftwareVersions,
              Id::SecondaryCaptureDeviceSoftwareVersions);
    }
};

class EncapsulatedPDFEquipmentDataRow : public RowLevel<EncapsulatedPDFEquipmentDataRow, ScEquipmentDataRow,
                                                        DataRowType::EncapsulatedPDFEquipment> {
  public:
    EncapsulatedPDFEquipmentDataRow();
    ~EncapsulatedPDFEquipmentDataRow() override;
};

extern template class RowLevel<EquipmentDataRow, DataRow, DataRowType::Equipment>;
extern template class RowLevel<DxEquipmentDataRow, EquipmentDataRow, DataRowType::DxEquipment>;
extern template class RowLevel<ScEquipmentDataRow, EquipmentDataRow, DataRowType::ScEquipment>;
extern template class RowLevel<EncapsulatedPDFEquipmentDataRow, ScEquipmentDataRow,
                               DataRowType::EncapsulatedPDFEquipment>;

}  // namespace BrelmontDental::DataModule
