#include "loading/DeviceFamily.h"

#include <gtest/gtest.h>

#include <set>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"
#include "loading/DeviceModels.h"

namespace {

using namespace BrelmontDental::DataModule;
using Family = DeviceFamily;

TEST(DeviceFamily, OfDigitalXRays) {
    constexpr auto presentation = SOPClass::DigitalXRayImageStorage_ForPresentation;
    constexpr auto processing = SOPClass::DigitalXRayImageStorage_ForProcessing;
    const struct {
        SOPClass::Enum sopClass;
        Modality::Enum modality;
        std::string model;
        std::string detector;
        std::string code;
        AnatomicRegion::Enum region;
        bool isOurs;
        Family::Enum family;
    } cases[] = {
        {presentation, Modality::PX, "OP100", "", "", {}, false, Family::DX_PANO},
        {presentation, Modality::DX, "OP100", "", "", AnatomicRegion::Skull, false, Family::DX_CEPH},
        {presentation, Modality::DX, "OP100", "", "", {}, false, Family::KNOWN_DX},
        {processing, Modality::PX, "", "", "", {}, true, Family::PANO},
        {processing, Modality::DX, "", "", "", {}, true, Family::CEPHV1},
        {processing, Modality::DX, "", "", "", AnatomicRegion::Mandible, false, Family::DX_PANO},
        {processing, Modality::DX, "no such unit", "", "", {}, false, Family::UNKNOWN_DX},
        {processing, Modality::PX, "Planmeca 2002", "", "", {}, false, Family::PANO},
        {processing, Modality::DX, "Planmeca 2002", "", "", {}, false, Family::PANO},
        {processing, Modality::PX, "Pano V3", "PANO_V4", "", {}, false, Family::PANOV4},
        {processing, Modality::PX, "Pano V7", "PANO_V4", "", {}, false, Family::PANOV7},
        {processing, Modality::DX, "Pano V7", "CEPH_V4", "", {}, false, Family::CEPHV4},
        {processing, Modality::DX, "OC200D", "", "", {}, false, Family::CEPHV1},
        {processing, Modality::DX, "OC200D", "", " 3x", {}, false, Family::CEPHV2},
        {processing, Modality::DX, "OC200D", "Zeiss-Kowa lens", "3", {}, false, Family::CEPHV1},
        {processing, Modality::DX, "Ceph V2", "", "", {}, false, Family::CEPHV2},
    };
    for (const auto& test : cases) {
        NewInstance<DxImageDataRow, DxSeriesDataRow, DxEquipmentDataRow> rows(test.sopClass);
        rows.series.Modality.SetValue(test.modality);
        rows.equipment.ManufacturersModelName.SetText(test.model);
        rows.equipment.DetectorManufacturersModelName.SetText(test.detector);
        if (!test.code.empty()) rows.instance.AcquisitionDeviceProcessingCode.SetText(test.code);
        if (test.region) rows.instance.AnatomicRegionSequence.SetValue(test.region);
        if (test.isOurs) rows.instance.Vornex_PrivateCreatorID.SetText("VORNEX");
        EXPECT_EQ(GetDeviceFamily(&rows.instance), test.family) << test.model << test.detector;
    }

    NewInstance<DxImageDataRow, DxSeriesDataRow, DxEquipmentDataRow> slices(processing);
    slices.equipment.ManufacturersModelName.SetText("Pano V5");
    slices.instance.PositionerType.SetValue(PositionerType::Panoramic);
    EXPECT_EQ(GetDeviceFamily(&slices.instance), Family::PANOV5);
    slices.instance.Vornex_ProgramNumber.SetValue(150);
    EXPECT_EQ(GetDeviceFamily(&slices.instance), Family::PANOV6);
}

TEST(DeviceFamily, OfIntraOralSensors) {
    constexpr struct {
        const char* model;
        const char* code;
        Family::Enum family;
        Family::Enum processed;
    } cases[] = {
        {"QVT Model A", "", Family::QVT_3, Family::QVT_3},
        {"QVT 6 Access", "", Family::QVT_6A, Family::QVT_6A},
        {"QVT 6 Access", "2", Family::QVT_6A_FLASH, Family::QVT_6A_FLASH},
        {"QVT 6 Access", "9", Family::QVT_6A, Family::QVT_6A},
        {"QVT 7", "11", Family::QVT_7_FLASH, Family::QVT_7_FLASH},
        {"QVT 8", "15", Family::QVT_8_V2, Family::QVT_8_V2},
        {"another sensor", "15", Family::UNKNOWN_IO, Family::KNOWN_IO},
    };
    for (const auto& [model, code, family, processed] : cases) {
        NewInstance<IoImageDataRow, IoSeriesDataRow, DxEquipmentDataRow> rows(
            SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing);
        rows.equipment.ManufacturersModelName.SetText(model);
        rows.instance.AcquisitionDeviceProcessingCode.SetText(code);
        EXPECT_EQ(GetDeviceFamily(&rows.instance), family) << model;
        EXPECT_EQ(GetProcessingFamily(&rows.instance), processed) << model;
    }
}

TEST(DeviceFamily, OfPhotographsAndCaptures) {
    NewInstance<VlImageDataRow> photo(SOPClass::VLPhotographicImageStorage);
    const auto family = [&photo] { return GetDeviceFamily(&photo.instance); };
    EXPECT_EQ(family(), Family::UNKNOWN_VL);
    photo.equipment.ManufacturersModelName.SetText("YRM");
    EXPECT_EQ(family(), Family::YRM);
    photo.series.Modality.SetValue(Modality::XC);
    EXPECT_EQ(family(), Family::YRM_EO);
    photo.instance.Vornex_PrivateCreatorID.SetText("VORNEX");
    EXPECT_EQ(family(), Family::YRM);
    photo.instance.Vornex_ImageClassification.SetValue(VornexImageClassification::IntraOral);
    EXPECT_EQ(family(), Family::YRM_IO);
    photo.equipment.ManufacturersModelName.SetText("another camera");
    EXPECT_EQ(family(), Family::VL_IO);

    NewInstance<ScImageDataRow, SeriesDataRow, ScEquipmentDataRow> capture(
        SOPClass::SecondaryCaptureImageStorage);
    EXPECT_EQ(GetDeviceFamily(&capture.instance), Family::KNOWN_SC);
    capture.instance.PrimaryAnatomicStructureSequence.Item(0).SetValue(ToothNumber::T_11);
    EXPECT_EQ(GetDeviceFamily(&capture.instance), Family::SC_IO);
}

TEST(DeviceFamily, OfPlatesAndVolumes) {
    NewInstance<CrImageDataRow, CrSeriesDataRow> plate(SOPClass::ComputedRadiographyImageStorage);
    plate.series.PlateType.SetText("no such plate");
    EXPECT_EQ(GetDeviceFamily(&plate.instance), Family::KNOWN_CR);
    plate.series.PlateType.SetText("CRPANO");
    EXPECT_EQ(GetDeviceFamily(&plate.instance), Family::CRPANO);
    plate.equipment.ManufacturersModelName.SetText("CRIO V2");
    EXPECT_EQ(GetDeviceFamily(&plate.instance), Family::CRIOV2);

    for (const auto& [sopClass, family] :
         {std::pair(SOPClass::CTImageStorage, Family::CT_3D),
          std::pair(SOPClass::XRay3DCraniofacialImageStorage, Family::CRANIOFACIAL)}) {
        NewInstance volume(sopClass);
        EXPECT_EQ(GetDeviceFamily(&volume.instance), Family::UNKNOWN_CT);
        EXPECT_EQ(GetProcessingFamily(&volume.instance), Family::KNOWN_CT);
        volume.equipment.ManufacturersModelName.SetText("CT 3D");
        EXPECT_EQ(GetDeviceFamily(&volume.instance), family);
        volume.equipment.ManufacturersModelName.SetText("Pano V6");
        EXPECT_EQ(GetDeviceFamily(&volume.instance), Family::PANOV6);
    }
    EXPECT_EQ(GetDeviceFamily(nullptr), Family::UNKNOWN);
}

// Settings name units and sensors as people do. Files that bear such a name must get its family.
TEST(DeviceFamily, KnowsTheNamesOfSettings) {
    std::set<int> named;
    for (const DeviceModel& model : deviceModels)
        if (EquipmentNameToDeviceFamily(model.name) == model.family) named.insert(model.family);
    for (int family = 0; family < 58; ++family) {
        const std::string name = GetTiffEquipmentModelName(family);
        EXPECT_EQ(EquipmentNameToDeviceFamily(name), family);
        EXPECT_EQ(DeviceFamilyNameToId(DeviceFamilyIdToName(family)), family);
        const bool isOurUnit = IsCephFamily(family) || IsPanoFamily(family) || name.starts_with("QVT");
        EXPECT_TRUE(!isOurUnit || named.contains(family)) << name;
    }
    EXPECT_EQ(DeviceFamilyIdToName(58), "UNKNOWN");
    EXPECT_EQ(EquipmentNameToDeviceFamily("QVT 6 access"), Family::UNKNOWN);
    EXPECT_TRUE(IsGenericFamily(58) && IsGenericFamily(47) && !IsGenericFamily(48));
}

}  // namespace
