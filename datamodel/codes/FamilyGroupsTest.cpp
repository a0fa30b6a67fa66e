#include "datamodel/codes/FamilyGroups.h"

#include <gtest/gtest.h>

#include <map>

namespace {

using Members = std::map<std::string, std::string>;

template <typename CodeOf>
Members SortFamilies(CodeOf codeOf) {
    Members members;
    for (int family = -1; family <= 58; ++family) members[codeOf(family)] += std::to_string(family) + " ";
    return members;
}

TEST(FamilyGroups, EveryFamilyIsInItsGroup) {
    const Members expected = {
        {"INTRAORAL", "11 12 13 14 15 16 17 18 19 20 21 22 23 25 26 27 40 50 54 56 "},
        {"EXTRAORAL", "1 2 3 4 5 6 7 8 9 10 41 42 49 51 52 53 55 57 "},
        {"OTHER", "28 29 30 31 32 33 34 35 36 37 38 39 43 44 45 46 47 48 "},
        {"Unknown", "-1 0 24 58 "},
    };
    EXPECT_EQ(SortFamilies([](int family) { return FamilyGroupToCode(GetFamilyGroup(family)); }), expected);
}

TEST(FamilyGroups, EveryFamilyIsInItsSubfamily) {
    const Members expected = {
        {"CEPH", "2 3 4 57 "},
        {"PANO", "5 6 7 49 51 52 53 55 "},
        {"QVT", "12 13 14 15 16 17 18 19 20 21 22 23 25 26 54 56 "},
        {"CRCEPH", "42 "},
        {"CRPANO", "41 "},
        {"CRIO", "40 50 "},
        {"YRM", "31 32 33 "},
        {"CT_3D", "45 48 "},
        {"DX", "1 8 9 10 "},
        {"IO", "11 24 27 "},
        {"VL", "28 29 30 34 "},
        {"SC", "35 36 37 38 "},
        {"CR", "39 43 "},
        {"CT", "44 46 "},
        {"Unknown", "-1 0 47 58 "},
    };
    EXPECT_EQ(SortFamilies([](int family) { return SubfamilyToCode(GetSubfamily(family)); }), expected);
}

TEST(FamilyGroups, Texts) {
    EXPECT_EQ(FamilyGroupToText(FamilyGroup::ExtraOral), "Extra-oral family");
    EXPECT_EQ(FamilyGroupToText(3), "Unknown");
    EXPECT_EQ(SubfamilyToText(Subfamily::Ct), "Computed tomography subfamily");
    EXPECT_EQ(SubfamilyToText(14), "Unknown");
    EXPECT_EQ(DeviceFamilyDescription(2), "CEPHV1 'Ceph V1'");
    EXPECT_EQ(DeviceFamilyDescription(47), "UNKNOWN_CRANIO");
}

}  // namespace
