#pragma once

// The families of devices that make dental images. How an image is processed, shown and measured depends on
// its family. Files do not name it: loading/DeviceFamily.h works it out.

#include <string>
#include <string_view>

struct DeviceFamily {
    // clang-format off
    enum Enum : int {
        UNKNOWN = 0,
        UNKNOWN_DX = 1,
        CEPHV1 = 2,
        CEPHV2 = 3,
        CEPHV3 = 4,
        PANO = 5,
        PANOV2 = 6,
        PANOV3 = 7,
        DX_CEPH = 8,
        DX_PANO = 9,
        KNOWN_DX = 10,
        UNKNOWN_IO = 11,
        QVT_3 = 12,
        QVT_4 = 13,
        QVT_5HS = 14,
        QVT_5HR = 15,
        QVT_6 = 16,
        QVT_6A = 17,
        QVT_7 = 18,
        QVT_7A = 19,
        QVT_6_FLASH = 20,
        QVT_6A_FLASH = 21,
        QVT_7_FLASH = 22,
        QVT_7A_FLASH = 23,
        QVT_7_OEM1 = 24,
        QVT_8 = 25,
        QVT_8_V2 = 26,
        KNOWN_IO = 27,
        UNKNOWN_VL = 28,
        VL_IO = 29,
        VL_EO = 30,
        YRM = 31,
        YRM_IO = 32,
        YRM_EO = 33,
        KNOWN_VL = 34,
        UNKNOWN_SC = 35,
        SC_IO = 36,
        SC_EO = 37,
        KNOWN_SC = 38,
        UNKNOWN_CR = 39,
        CRIO = 40,
        CRPANO = 41,
        CRCEPH = 42,
        KNOWN_CR = 43,
        UNKNOWN_CT = 44,
        CT_3D = 45,
        KNOWN_CT = 46,
        UNKNOWN_CRANIO = 47,
        CRANIOFACIAL = 48,
        PANOV4 = 49,
        CRIOV2 = 50,
        PANOV5 = 51,
        PANOV6 = 52,
        PANOV7 = 53,
        QVT_9 = 54,
        PANOV8 = 55,
        QVT_9A = 56,
        CEPHV4 = 57,
    };
    // clang-format on
};

// The name that settings and folders of the processing engines use, such as QVT_6A; that of UNKNOWN for a
// number that is no family.
std::string DeviceFamilyIdToName(int deviceFamily);
// In the same letter case; UNKNOWN for any other text.
DeviceFamily::Enum DeviceFamilyNameToId(std::string_view name);

// The name for people, which settings documents use too, such as "QVT 6 Access".
std::string GetTiffEquipmentModelName(int deviceFamily);
DeviceFamily::Enum EquipmentNameToDeviceFamily(std::string_view name);

// The device itself is not known, only the sort of image; true for numbers that are no family, too.
bool IsGenericFamily(int deviceFamily);
// Units of the maker; not the families for devices of others.
bool IsCephFamily(int deviceFamily);
bool IsPanoFamily(int deviceFamily);

// Generations of intra-oral sensors.
bool IsQvt5Family(int deviceFamily);
bool IsQvt6Family(int deviceFamily);
bool IsQvt7Family(int deviceFamily);
bool IsQvt8Family(int deviceFamily);
bool IsQvt9Family(int deviceFamily);

// 3 to 9; -1 for a family that is no intra-oral sensor.
int DeviceFamilyToSensorClass(int deviceFamily);
