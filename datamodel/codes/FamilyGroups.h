#pragma once

// The families of devices sorted into the few classes that people tell apart: where the detector is, and what
// sort of image it takes. A code is for labels and documents ("EXTRAORAL"), a text for reading ("Extra-oral
// family"); both are "Unknown" for a number that is no class.

#include <string>

struct FamilyGroup {
    enum Enum : int { Unknown = -1, IntraOral, ExtraOral, Other };
};

struct Subfamily {
    // clang-format off
    enum Enum : int {
        Unknown = -1, Ceph, Pano, Qvt, CrCeph, CrPano, CrIo, Yrm, Ct3D, Dx, Io, Vl, Sc, Cr, Ct
    };
    // clang-format on
};

FamilyGroup::Enum GetFamilyGroup(int deviceFamily);
std::string FamilyGroupToCode(int familyGroup);
std::string FamilyGroupToText(int familyGroup);

Subfamily::Enum GetSubfamily(int deviceFamily);
std::string SubfamilyToCode(int subfamily);
std::string SubfamilyToText(int subfamily);

// Both names of a family, as in CEPHV1 'Ceph V1'; of a generic family only the first.
std::string DeviceFamilyDescription(int deviceFamily);

// Intra-oral phosphor plates.
bool IsCRIntraOralFamily(int deviceFamily);
bool IsIntraOralSensorFamily(int deviceFamily);
bool IsYrmCameraFamily(int deviceFamily);
bool Is3DUnitFamily(int deviceFamily);
// Narrower than their groups, which also hold the families that only tell the kind of image.
bool IsIntraOralFamily(int deviceFamily);
bool IsExtraOralFamily(int deviceFamily);
