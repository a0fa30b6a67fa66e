#include "loading/DeviceFamily.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "loading/DeviceModels.h"

namespace {

using namespace BrelmontDental::DataModule;
using Family = DeviceFamily;

// UNKNOWN for a name that no device has.
Family::Enum FindModel(DeviceName kind, std::string_view name) {
    const auto found =
        std::find_if(std::begin(deviceModels), std::end(deviceModels),
                     [=](const DeviceModel& model) { return model.kind == kind && model.name == name; });
    return found == std::end(deviceModels) ? Family::UNKNOWN : found->family;
}

// What an image tells of the device that made it.
struct Source {
    const ImageDataRow& image;
    const DxImageDataRow* dxImage;
    const SeriesDataRow* series;
    std::string model;
    std::string detector;
    Modality::Enum modality = Modality::Unknown;

    explicit Source(const ImageDataRow& row)
        : image(row), dxImage(dynamic_cast<const DxImageDataRow*>(&row)), series(GetSeriesOfInstance(&row)) {
        const EquipmentDataRow* const equipment = GetEquipmentOfInstance(&row);
        if (equipment) model = equipment->ManufacturersModelName.GetText();
        if (const auto* const dxEquipment = dynamic_cast<const DxEquipmentDataRow*>(equipment))
            detector = dxEquipment->DetectorManufacturersModelName.GetText();
        if (series) modality = series->Modality.GetValue();
    }

    bool HasTeeth() const { return !GetImageTeeth(&image).IsEmpty(); }
    // One of our programs wrote the file.
    bool IsOurs() const { return image.Vornex_PrivateCreatorID.GetText() == "VORNEX"; }
    bool HasPositioner(PositionerType::Enum type) const {
        return dxImage && dxImage->PositionerType.HasValue(type);
    }
    std::string GetProcessingCode() const {
        return dxImage ? dxImage->AcquisitionDeviceProcessingCode.GetText() : std::string();
    }
};

Family::Enum FamilyByRegion(const Source& source, Family::Enum fallback) {
    if (source.modality == Modality::PX) return Family::DX_PANO;
    switch (GetImageRegion(&source.image).GetValue()) {
        case AnatomicRegion::Hand:
        case AnatomicRegion::Head:
        case AnatomicRegion::Skull:
            return Family::DX_CEPH;
        case AnatomicRegion::JawRegion:
        case AnatomicRegion::Mandible:
        case AnatomicRegion::Maxilla:
        case AnatomicRegion::MaxillaAndMandible:
            return Family::DX_PANO;
        default:
            return fallback;
    }
}

Family::Enum GetPanoramicUnit(const Source& source) {
    constexpr int thinSlicesProgram = 150;
    const Family::Enum unit = FindModel(DeviceName::PanoramicUnit, source.model);
    if (unit == Family::PANOV5 && GetProgramNumber(&source.image).HasValue(thinSlicesProgram))
        return Family::PANOV6;
    // Old units may have a newer detector. Newer families have higher numbers.
    return std::max(unit, FindModel(DeviceName::PanoramicDetector, source.detector));
}

// The lens decides. Files without it may have a number for it.
Family::Enum GetCephUnitWithLens(const Source& source) {
    const Family::Enum unit = FindModel(DeviceName::CephUnitWithLens, source.model);
    const Family::Enum lens = FindModel(DeviceName::Lens, source.detector);
    const std::string code = source.GetProcessingCode();
    if (unit == Family::UNKNOWN) return unit;
    if (lens != Family::UNKNOWN) return lens;
    if (code.empty()) return unit;
    int number = 0;
    StringToInt(code, number);
    return number == 3 ? Family::CEPHV2 : Family::CEPHV1;
}

Family::Enum GetCephUnit(const Source& source) {
    if (source.detector == "CEPH_V4" && FindModel(DeviceName::UnitWithCephArm, source.model))
        return Family::CEPHV4;
    if (const auto unit = FindModel(DeviceName::CephUnit, source.model)) return unit;
    if (source.HasPositioner(PositionerType::Cephalostat) && FindModel(DeviceName::VolumeUnit, source.model))
        return Family::CEPHV3;
    if (const auto unit = GetCephUnitWithLens(source)) return unit;
    const Family::Enum panoramic = FindModel(DeviceName::PanoramicUnit, source.model);
    return panoramic <= Family::PANOV2 ? panoramic : Family::UNKNOWN;
}

Family::Enum GetDxUnit(const Source& source) {
    if (source.model.empty()) return Family::UNKNOWN;
    const bool isPanoramic =
        source.modality == Modality::PX || source.HasPositioner(PositionerType::Panoramic);
    return isPanoramic ? GetPanoramicUnit(source) : GetCephUnit(source);
}

Family::Enum GetDxFamily(const Source& source) {
    if (source.image.SOPClassUID.HasValue(SOPClass::DigitalXRayImageStorage_ForPresentation))
        return FamilyByRegion(source, Family::KNOWN_DX);
    if (const Family::Enum unit = GetDxUnit(source)) return unit;
    if (!source.IsOurs()) return FamilyByRegion(source, Family::UNKNOWN_DX);
    return source.modality == Modality::PX ? Family::PANO : Family::CEPHV1;
}

// Sensors that were read by a flash memory have a family of their own.
Family::Enum GetIntraOralFamily(const Source& source) {
    constexpr struct {
        Family::Enum sensor;
        std::string_view code;
        Family::Enum family;
    } flashSensors[] = {
        {Family::QVT_6, "9", Family::QVT_6_FLASH},
        {Family::QVT_6A, "10", Family::QVT_6A_FLASH},
        {Family::QVT_7, "11", Family::QVT_7_FLASH},
        {Family::QVT_7A, "12", Family::QVT_7A_FLASH},
    };
    if (source.image.SOPClassUID.HasValue(SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation))
        return Family::KNOWN_IO;
    const Family::Enum sensor = FindModel(DeviceName::IntraOralSensor, source.model);
    if (sensor == Family::UNKNOWN) return Family::UNKNOWN_IO;
    const std::string code = source.GetProcessingCode();
    if (code == "15") return Family::QVT_8_V2;
    for (const auto& flash : flashSensors)
        if (flash.sensor == sensor && (code == "2" || code == flash.code)) return flash.family;
    return sensor;
}

// Pictures taken inside and outside the mouth, and those of which nobody knows.
struct CameraFamilies {
    Family::Enum inside;
    Family::Enum outside;
    Family::Enum unknown;

    template <typename Image>
    Family::Enum ByClassification(const Source& source) const {
        const auto* const image = dynamic_cast<const Image*>(&source.image);
        if (!image || !source.IsOurs()) return unknown;
        if (image->Vornex_ImageClassification.HasValue(VornexImageClassification::IntraOral)) return inside;
        if (image->Vornex_ImageClassification.HasValue(VornexImageClassification::ExtraOral)) return outside;
        return unknown;
    }
};

Family::Enum GetCameraFamily(const Source& source) {
    if (source.model.empty()) return Family::UNKNOWN_VL;
    const bool isOurCamera = FindModel(DeviceName::IntraOralCamera, source.model) != Family::UNKNOWN;
    const CameraFamilies families = isOurCamera
                                        ? CameraFamilies{Family::YRM_IO, Family::YRM_EO, Family::YRM}
                                        : CameraFamilies{Family::VL_IO, Family::VL_EO, Family::KNOWN_VL};
    if (source.HasTeeth()) return families.inside;
    if (!source.IsOurs() && FindModel(DeviceName::CameraForBoth, source.model)) {
        if (source.modality == Modality::ES) return families.inside;
        if (source.modality == Modality::XC) return families.outside;
    }
    return families.ByClassification<VlImageDataRow>(source);
}

Family::Enum GetCaptureFamily(const Source& source) {
    constexpr CameraFamilies families{Family::SC_IO, Family::SC_EO, Family::KNOWN_SC};
    return source.HasTeeth() ? families.inside : families.ByClassification<ScImageDataRow>(source);
}

Family::Enum GetPlateFamily(const Source& source) {
    const auto* const series = dynamic_cast<const CrSeriesDataRow*>(source.series);
    if (!series) return Family::KNOWN_CR;
    if (const auto reader = FindModel(DeviceName::PlateReader, source.model)) return reader;
    const Family::Enum plate = FindModel(DeviceName::Plate, series->PlateType.GetText());
    return plate == Family::UNKNOWN ? Family::KNOWN_CR : plate;
}

Family::Enum GetVolumeFamily(const Source& source, Family::Enum family) {
    const Family::Enum unit = FindModel(DeviceName::VolumeUnit, source.model);
    if (unit == Family::UNKNOWN) return Family::UNKNOWN_CT;
    return unit == Family::CT_3D ? family : unit;
}

}  // namespace

DeviceFamily::Enum GetDeviceFamily(const InstanceDataRow* row) {
    const auto* const image = dynamic_cast<const ImageDataRow*>(row);
    if (!image || image->SOPClassUID.IsEmpty()) return Family::UNKNOWN;
    const Source source(*image);
    switch (image->SOPClassUID.GetValue()) {
        case SOPClass::DigitalXRayImageStorage_ForPresentation:
        case SOPClass::DigitalXRayImageStorage_ForProcessing:
            return GetDxFamily(source);
        case SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation:
        case SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing:
            return GetIntraOralFamily(source);
        case SOPClass::VLEndoscopicImageStorage:
        case SOPClass::VLPhotographicImageStorage:
            return GetCameraFamily(source);
        case SOPClass::SecondaryCaptureImageStorage:
            return GetCaptureFamily(source);
        case SOPClass::ComputedRadiographyImageStorage:
            return GetPlateFamily(source);
        case SOPClass::CTImageStorage:
        case SOPClass::EnhancedCTImageStorage:
            return GetVolumeFamily(source, Family::CT_3D);
        case SOPClass::XRay3DCraniofacialImageStorage:
            return GetVolumeFamily(source, Family::CRANIOFACIAL);
        default:
            return Family::UNKNOWN;
    }
}

DeviceFamily::Enum GetProcessingFamily(const InstanceDataRow* row) {
    const Family::Enum family = GetDeviceFamily(row);
    switch (family) {
        case Family::UNKNOWN_DX:
            return Family::KNOWN_DX;
        case Family::UNKNOWN_IO:
            return Family::KNOWN_IO;
        case Family::UNKNOWN_VL:
            return Family::KNOWN_VL;
        case Family::UNKNOWN_SC:
            return Family::KNOWN_SC;
        case Family::UNKNOWN_CR:
            return Family::KNOWN_CR;
        case Family::UNKNOWN_CT:
            return Family::KNOWN_CT;
        default:
            return family;
    }
}
