#include "datamodel/codes/FamilyGroups.h"

#include <span>
#include <string_view>

#include "datamodel/codes/DeviceFamilies.h"

namespace {

using enum DeviceFamily::Enum;

struct ClassNames {
    std::string_view code;
    std::string_view text;
};

// Both in the order of the numbers.
// clang-format off
constexpr ClassNames groups[] = {
    {"INTRAORAL", "Intra-oral family"},
    {"EXTRAORAL", "Extra-oral family"},
    {"OTHER",     "Other family"},
};

constexpr ClassNames subfamilies[] = {
    {"CEPH",   "Cephalometric subfamily"},
    {"PANO",   "Panoramic subfamily"},
    {"QVT",    "QVT subfamily"},
    {"CRCEPH", "Computed radiography for cephalometric subfamily"},
    {"CRPANO", "Computed radiography for panoramic subfamily"},
    {"CRIO",   "Computed radiography for intra-oral subfamily"},
    {"YRM",    "YRM camera subfamily"},
    {"CT_3D",  "Computed tomography for 3D subfamily"},
    {"DX",     "Digital X-ray subfamily"},
    {"IO",     "Intra-oral subfamily"},
    {"VL",     "Visible light subfamily"},
    {"SC",     "Secondary capture subfamily"},
    {"CR",     "Computed radiography subfamily"},
    {"CT",     "Computed tomography subfamily"},
};
// clang-format on

ClassNames GetNames(std::span<const ClassNames> classes, int number) {
    if (number < 0 || number >= std::ssize(classes)) return {"Unknown", "Unknown"};
    return classes[number];
}

bool IsWithin(int deviceFamily, int first, int last) { return deviceFamily >= first && deviceFamily <= last; }

}  // namespace

FamilyGroup::Enum GetFamilyGroup(int deviceFamily) {
    if (IsIntraOralFamily(deviceFamily) || deviceFamily == UNKNOWN_IO || deviceFamily == KNOWN_IO)
        return FamilyGroup::IntraOral;
    if (IsExtraOralFamily(deviceFamily) || deviceFamily == UNKNOWN_DX || deviceFamily == KNOWN_DX)
        return FamilyGroup::ExtraOral;
    if (IsWithin(deviceFamily, UNKNOWN_VL, UNKNOWN_CR) || IsWithin(deviceFamily, KNOWN_CR, CRANIOFACIAL))
        return FamilyGroup::Other;
    return FamilyGroup::Unknown;
}

std::string FamilyGroupToCode(int familyGroup) { return std::string(GetNames(groups, familyGroup).code); }
std::string FamilyGroupToText(int familyGroup) { return std::string(GetNames(groups, familyGroup).text); }

Subfamily::Enum GetSubfamily(int deviceFamily) {
    if (IsCephFamily(deviceFamily)) return Subfamily::Ceph;
    if (IsPanoFamily(deviceFamily)) return Subfamily::Pano;
    if (IsIntraOralSensorFamily(deviceFamily)) return Subfamily::Qvt;
    if (deviceFamily == CRCEPH) return Subfamily::CrCeph;
    if (deviceFamily == CRPANO) return Subfamily::CrPano;
    if (IsCRIntraOralFamily(deviceFamily)) return Subfamily::CrIo;
    if (IsYrmCameraFamily(deviceFamily)) return Subfamily::Yrm;
    if (Is3DUnitFamily(deviceFamily)) return Subfamily::Ct3D;
    // All others by the kind of image.
    if (IsWithin(deviceFamily, UNKNOWN_DX, KNOWN_DX)) return Subfamily::Dx;
    if (IsWithin(deviceFamily, UNKNOWN_IO, KNOWN_IO)) return Subfamily::Io;
    if (IsWithin(deviceFamily, UNKNOWN_VL, KNOWN_VL)) return Subfamily::Vl;
    if (IsWithin(deviceFamily, UNKNOWN_SC, KNOWN_SC)) return Subfamily::Sc;
    if (IsWithin(deviceFamily, UNKNOWN_CR, KNOWN_CR)) return Subfamily::Cr;
    if (IsWithin(deviceFamily, UNKNOWN_CT, KNOWN_CT)) return Subfamily::Ct;
    return Subfamily::Unknown;
}

std::string SubfamilyToCode(int subfamily) { return std::string(GetNames(subfamilies, subfamily).code); }
std::string SubfamilyToText(int subfamily) { return std::string(GetNames(subfamilies, subfamily).text); }

std::string DeviceFamilyDescription(int deviceFamily) {
    const std::string name = DeviceFamilyIdToName(deviceFamily);
    return IsGenericFamily(deviceFamily) ? name : name + " '" + GetTiffEquipmentModelName(deviceFamily) + "'";
}

bool IsCRIntraOralFamily(int deviceFamily) { return deviceFamily == CRIO || deviceFamily == CRIOV2; }
bool IsIntraOralSensorFamily(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) != -1; }
bool IsYrmCameraFamily(int deviceFamily) { return IsWithin(deviceFamily, YRM, YRM_EO); }
bool Is3DUnitFamily(int deviceFamily) { return deviceFamily == CT_3D || deviceFamily == CRANIOFACIAL; }

bool IsIntraOralFamily(int deviceFamily) {
    return IsIntraOralSensorFamily(deviceFamily) || IsCRIntraOralFamily(deviceFamily);
}

bool IsExtraOralFamily(int deviceFamily) {
    return IsPanoFamily(deviceFamily) || deviceFamily == CRPANO || deviceFamily == DX_PANO ||
           IsCephFamily(deviceFamily) || deviceFamily == CRCEPH || deviceFamily == DX_CEPH;
}
