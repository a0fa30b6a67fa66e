#pragma once

// Names by which devices call themselves in files, and the family that each of them means. A new device needs
// a line here and nothing else. Letter case counts.

#include <string_view>

#include "datamodel/codes/DeviceFamilies.h"

// What the name is the name of.
enum class DeviceName {
    PanoramicUnit,
    CephUnit,
    CephUnitWithLens,  // made with two lenses; the family is that of units that do not tell theirs
    UnitWithCephArm,   // takes cephalometric images with the detector CEPH_V4
    VolumeUnit,        // the SOP class tells whether the family is this or that of whole volumes
    IntraOralSensor,
    IntraOralCamera,
    CameraForBoth,  // takes pictures inside and outside the mouth, and says which with the modality
    PlateReader,
    Plate,
    PanoramicDetector,
    Lens,
};

struct DeviceModel {
    DeviceName kind;
    std::string_view name;
    DeviceFamily::Enum family;
};

// clang-format off
inline constexpr DeviceModel deviceModels[] = {
    {DeviceName::PanoramicUnit,     "Pano V8",                     DeviceFamily::PANOV8},
    {DeviceName::PanoramicUnit,     "Pano V7",                     DeviceFamily::PANOV7},
    {DeviceName::PanoramicUnit,     "Pano V6",                     DeviceFamily::PANOV6},
    {DeviceName::PanoramicUnit,     "Pano V5",                     DeviceFamily::PANOV5},
    {DeviceName::PanoramicUnit,     "Pano V4",                     DeviceFamily::PANOV4},
    {DeviceName::PanoramicUnit,     "Pano V3",                     DeviceFamily::PANOV3},
    {DeviceName::PanoramicUnit,     "Pano V2",                     DeviceFamily::PANOV2},
    {DeviceName::PanoramicUnit,     "Pano V1",                     DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Generic panoramic",           DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Yoshida Panoura FW",          DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "OP100 with specific cassette", DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "OP200D",                      DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "OP100D Pano",                 DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Planmeca 2002",               DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "GendexSD",                    DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "GendexSD ou OEM",             DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "GendexSD or OEM",             DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Panoura 15-16-18",            DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Panoura15",                   DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Orthophos3",                  DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Rotograph3",                  DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Rotograph 230",               DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "OP100",                       DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "OP10",                        DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Panoura12-PanouraSW",         DeviceFamily::PANO},
    {DeviceName::PanoramicUnit,     "Panoura12-PanouraFW",         DeviceFamily::PANO},

    {DeviceName::CephUnit,          "CEPH_V3",                     DeviceFamily::CEPHV3},
    {DeviceName::CephUnit,          "Ceph V3",                     DeviceFamily::CEPHV3},
    {DeviceName::CephUnit,          "Ceph V4",                     DeviceFamily::CEPHV4},
    {DeviceName::CephUnitWithLens,  "OC200D",                      DeviceFamily::CEPHV1},
    {DeviceName::CephUnitWithLens,  "OP100D Ceph",                 DeviceFamily::CEPHV1},
    {DeviceName::CephUnitWithLens,  "Ceph V1",                     DeviceFamily::CEPHV1},
    {DeviceName::CephUnitWithLens,  "Ceph V2",                     DeviceFamily::CEPHV2},
    {DeviceName::UnitWithCephArm,   "Pano V7",                     DeviceFamily::CEPHV4},
    {DeviceName::UnitWithCephArm,   "Pano V8",                     DeviceFamily::CEPHV4},

    {DeviceName::VolumeUnit,        "CT 3D",                       DeviceFamily::CT_3D},
    {DeviceName::VolumeUnit,        "CRANIOFACIAL",                DeviceFamily::CT_3D},
    {DeviceName::VolumeUnit,        "Pano V6",                     DeviceFamily::PANOV6},

    {DeviceName::IntraOralSensor,   "QVT Model A",                 DeviceFamily::QVT_3},
    {DeviceName::IntraOralSensor,   "QVT Model B",                 DeviceFamily::QVT_4},
    {DeviceName::IntraOralSensor,   "QVT Model C",                 DeviceFamily::QVT_5HS},
    {DeviceName::IntraOralSensor,   "QVT Model D",                 DeviceFamily::QVT_5HR},
    {DeviceName::IntraOralSensor,   "QVT 3",                       DeviceFamily::QVT_3},
    {DeviceName::IntraOralSensor,   "QVT 4",                       DeviceFamily::QVT_4},
    {DeviceName::IntraOralSensor,   "QVT 5 HS",                    DeviceFamily::QVT_5HS},
    {DeviceName::IntraOralSensor,   "QVT 5 HR",                    DeviceFamily::QVT_5HR},
    {DeviceName::IntraOralSensor,   "QVT 6",                       DeviceFamily::QVT_6},
    {DeviceName::IntraOralSensor,   "QVT 6 Access",                DeviceFamily::QVT_6A},
    {DeviceName::IntraOralSensor,   "QVT 6 Flash",                 DeviceFamily::QVT_6_FLASH},
    {DeviceName::IntraOralSensor,   "QVT 6 Access Flash",          DeviceFamily::QVT_6A_FLASH},
    {DeviceName::IntraOralSensor,   "QVT 7",                       DeviceFamily::QVT_7},
    {DeviceName::IntraOralSensor,   "QVT 7 Access",                DeviceFamily::QVT_7A},
    {DeviceName::IntraOralSensor,   "QVT 7 Flash",                 DeviceFamily::QVT_7_FLASH},
    {DeviceName::IntraOralSensor,   "QVT 7 Access Flash",          DeviceFamily::QVT_7A_FLASH},
    {DeviceName::IntraOralSensor,   "QVT 7 OEM1",                  DeviceFamily::QVT_7_OEM1},
    {DeviceName::IntraOralSensor,   "QVT 8",                       DeviceFamily::QVT_8},
    {DeviceName::IntraOralSensor,   "QVT 8 V2",                    DeviceFamily::QVT_8_V2},
    {DeviceName::IntraOralSensor,   "QVT 9",                       DeviceFamily::QVT_9},
    {DeviceName::IntraOralSensor,   "QVT 9 Access",                DeviceFamily::QVT_9A},

    {DeviceName::IntraOralCamera,   "YRM",                         DeviceFamily::YRM},
    {DeviceName::IntraOralCamera,   "YRM_IO",                      DeviceFamily::YRM},
    {DeviceName::IntraOralCamera,   "YRM_EO",                      DeviceFamily::YRM},
    {DeviceName::CameraForBoth,     "YRM",                         DeviceFamily::YRM},

    {DeviceName::PlateReader,       "CRIO V2",                     DeviceFamily::CRIOV2},
    {DeviceName::Plate,             "CRIO",                        DeviceFamily::CRIO},
    {DeviceName::Plate,             "CRPANO",                      DeviceFamily::CRPANO},
    {DeviceName::Plate,             "CRPano",                      DeviceFamily::CRPANO},
    {DeviceName::Plate,             "CRCEPH",                      DeviceFamily::CRCEPH},
    {DeviceName::Plate,             "CRCeph",                      DeviceFamily::CRCEPH},

    {DeviceName::PanoramicDetector, "PANO_V4",                     DeviceFamily::PANOV4},
    {DeviceName::PanoramicDetector, "Pano V4",                     DeviceFamily::PANOV4},
    {DeviceName::Lens,              "Zeiss-Kowa lens",             DeviceFamily::CEPHV1},
    {DeviceName::Lens,              "Vornex lens",                 DeviceFamily::CEPHV2},
};
// clang-format on

// The distance of the pixels, in millimetres, of detectors that do not write it into their files.
struct DetectorSpacing {
    std::string_view detector;
    double spacing;
};

inline constexpr DetectorSpacing panoV2Detectors[] = {
    {"PANO_V2", 0.096},
    {"Pano V2", 0.096},
    {"PANO_V2S", 0.104},
    {"Pano V2 S", 0.104},
};

// Among the units that write it, the one that means the distance at the detector, not in the patient.
inline constexpr std::string_view unitWithMagnifiedSpacing = "Pano V3";
