#include "datamodel/codes/DeviceFamilies.h"

#include <algorithm>
#include <iterator>

namespace {

struct FamilyNames {
    std::string_view code;
    std::string_view equipment;
};

// In the order of the numbers.
// clang-format off
constexpr FamilyNames families[] = {
    {"UNKNOWN",        "Unknown"},
    {"UNKNOWN_DX",     "Unknown DX"},
    {"CEPHV1",         "Ceph V1"},
    {"CEPHV2",         "Ceph V2"},
    {"CEPHV3",         "Ceph V3"},
    {"PANO",           "Pano V1"},
    {"PANOV2",         "Pano V2"},
    {"PANOV3",         "Pano V3"},
    {"DX_CEPH",        "DX_CEPH"},
    {"DX_PANO",        "DX_PANO"},
    {"KNOWN_DX",       "DX"},
    {"UNKNOWN_IO",     "Unknown IO"},
    {"QVT_3",          "QVT 3"},
    {"QVT_4",          "QVT 4"},
    {"QVT_5HS",        "QVT 5 HS"},
    {"QVT_5HR",        "QVT 5 HR"},
    {"QVT_6",          "QVT 6"},
    {"QVT_6A",         "QVT 6 Access"},
    {"QVT_7",          "QVT 7"},
    {"QVT_7A",         "QVT 7 Access"},
    {"QVT_6_FLASH",    "QVT 6 Flash"},
    {"QVT_6A_FLASH",   "QVT 6 Access Flash"},
    {"QVT_7_FLASH",    "QVT 7 Flash"},
    {"QVT_7A_FLASH",   "QVT 7 Access Flash"},
    {"QVT_7_OEM1",     "QVT 7 OEM1"},
    {"QVT_8",          "QVT 8"},
    {"QVT_8_V2",       "QVT 8 V2"},
    {"KNOWN_IO",       "IO"},
    {"UNKNOWN_VL",     "Unknown VL"},
    {"VL_IO",          "VL_IO"},
    {"VL_EO",          "VL_EO"},
    {"YRM",            "YRM"},
    {"YRM_IO",         "YRM_IO"},
    {"YRM_EO",         "YRM_EO"},
    {"KNOWN_VL",       "VL"},
    {"UNKNOWN_SC",     "Unknown SC"},
    {"SC_IO",          "SC_IO"},
    {"SC_EO",          "SC_EO"},
    {"KNOWN_SC",       "SC"},
    {"UNKNOWN_CR",     "Unknown CR"},
    {"CRIO",           "CRIO"},
    {"CRPANO",         "CRPano"},
    {"CRCEPH",         "CRCeph"},
    {"KNOWN_CR",       "CR"},
    {"UNKNOWN_CT",     "Unknown CT"},
    {"CT_3D",          "CT 3D"},
    {"KNOWN_CT",       "CT"},
    {"UNKNOWN_CRANIO", "Unknown Craniofacial"},
    {"CRANIOFACIAL",   "CRANIOFACIAL"},
    {"PANOV4",         "Pano V4"},
    {"CRIOV2",         "CRIO V2"},
    {"PANOV5",         "Pano V5"},
    {"PANOV6",         "Pano V6"},
    {"PANOV7",         "Pano V7"},
    {"QVT_9",          "QVT 9"},
    {"PANOV8",         "Pano V8"},
    {"QVT_9A",         "QVT 9 Access"},
    {"CEPHV4",         "Ceph V4"},
};
// clang-format on

const FamilyNames& GetNames(int deviceFamily) {
    const bool isFamily = deviceFamily >= 0 && deviceFamily < static_cast<int>(std::size(families));
    return families[isFamily ? deviceFamily : DeviceFamily::UNKNOWN];
}

DeviceFamily::Enum Find(std::string_view FamilyNames::*kind, std::string_view name) {
    const auto found = std::find_if(std::begin(families), std::end(families),
                                    [=](const FamilyNames& names) { return names.*kind == name; });
    return found == std::end(families) ? DeviceFamily::UNKNOWN
                                       : static_cast<DeviceFamily::Enum>(found - std::begin(families));
}

}  // namespace

std::string DeviceFamilyIdToName(int deviceFamily) { return std::string(GetNames(deviceFamily).code); }

DeviceFamily::Enum DeviceFamilyNameToId(std::string_view name) { return Find(&FamilyNames::code, name); }

std::string GetTiffEquipmentModelName(int deviceFamily) {
    return std::string(GetNames(deviceFamily).equipment);
}

DeviceFamily::Enum EquipmentNameToDeviceFamily(std::string_view name) {
    return Find(&FamilyNames::equipment, name);
}

bool IsGenericFamily(int deviceFamily) { return GetNames(deviceFamily).code.starts_with("UNKNOWN"); }

bool IsCephFamily(int deviceFamily) {
    switch (deviceFamily) {
        case DeviceFamily::CEPHV1:
        case DeviceFamily::CEPHV2:
        case DeviceFamily::CEPHV3:
        case DeviceFamily::CEPHV4:
            return true;
        default:
            return false;
    }
}

bool IsPanoFamily(int deviceFamily) {
    switch (deviceFamily) {
        case DeviceFamily::PANO:
        case DeviceFamily::PANOV2:
        case DeviceFamily::PANOV3:
        case DeviceFamily::PANOV4:
        case DeviceFamily::PANOV5:
        case DeviceFamily::PANOV6:
        case DeviceFamily::PANOV7:
        case DeviceFamily::PANOV8:
            return true;
        default:
            return false;
    }
}

int DeviceFamilyToSensorClass(int deviceFamily) {
    switch (deviceFamily) {
        case DeviceFamily::QVT_3:
            return 3;
        case DeviceFamily::QVT_4:
            return 4;
        case DeviceFamily::QVT_5HS:
        case DeviceFamily::QVT_5HR:
            return 5;
        case DeviceFamily::QVT_6:
        case DeviceFamily::QVT_6A:
        case DeviceFamily::QVT_6_FLASH:
        case DeviceFamily::QVT_6A_FLASH:
            return 6;
        case DeviceFamily::QVT_7:
        case DeviceFamily::QVT_7A:
        case DeviceFamily::QVT_7_FLASH:
        case DeviceFamily::QVT_7A_FLASH:
            return 7;
        case DeviceFamily::QVT_8:
        case DeviceFamily::QVT_8_V2:
            return 8;
        case DeviceFamily::QVT_9:
        case DeviceFamily::QVT_9A:
            return 9;
        default:
            return -1;
    }
}

bool IsQvt5Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 5; }
bool IsQvt6Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 6; }
bool IsQvt7Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 7; }
bool IsQvt8Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 8; }
bool IsQvt9Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 9; }
