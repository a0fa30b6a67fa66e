#include "datamodel/codes/ToothNumber.h"

#include <gtest/gtest.h>

#include <set>

namespace BrelmontDental::DataModule {
namespace {

TEST(ToothNumber, EveryToothReadsBackFromCodeAndBothNotations) {
    std::set<int> isoNumbers;
    for (int tooth = 1; tooth <= 52; ++tooth) {
        EXPECT_EQ(ToothNumber::FromCode(ToothNumber::ToCode(tooth)), tooth);
        EXPECT_EQ(ToothNumber::FromIsoNumber(ToothNumber::ToIsoNumber(tooth)), tooth);
        EXPECT_EQ(ToothNumber::FromIsoText(ToothNumber::ToIsoText(tooth)), tooth);
        EXPECT_EQ(ToothNumber::FromText(ToothNumber::ToUniversalText(tooth)), tooth);
        isoNumbers.insert(ToothNumber::ToIsoNumber(tooth));

        // The meaning says the side, the number implies it.
        const bool right = ToothNumber::ToMeaning(tooth).find(" right ") != std::string::npos;
        EXPECT_EQ(ToothNumber::GetQuadrant(tooth), right ? 2 : 1) << tooth;
    }
    EXPECT_EQ(isoNumbers.size(), 52u);
    EXPECT_FALSE(ToothNumber::IsKnown(53));
}

TEST(ToothNumber, Texts) {
    EXPECT_EQ(ToothNumber::ToDisplayString(ToothNumber::T_18),
              "'T-54210' (Maxillary right third molar tooth [SRT])");
    EXPECT_EQ(ToothNumber::ToUniversalText(ToothNumber::T_55), "A");
    EXPECT_EQ(ToothNumber::ToUniversalText(ToothNumber::T_85), "T");
}

TEST(ToothNumber, WhatIsNoTooth) {
    for (const int value : {-1, 0, 53}) {
        EXPECT_EQ(ToothNumber::ToDisplayString(value, "raw"), "'raw' ()");
        EXPECT_EQ(ToothNumber::ToMeaning(value), "Unknown");
        EXPECT_EQ(ToothNumber::ToCodingScheme(value) + ToothNumber::ToIsoText(value), "");
        EXPECT_EQ(ToothNumber::GetQuadrant(value), 0);
    }
    for (const char* text : {"", "??", "t-54210"}) EXPECT_EQ(ToothNumber::FromCode(text), 0) << text;
    for (const char* text : {"", "0", "33", "u", "01", "1A"})
        EXPECT_EQ(ToothNumber::FromText(text), 0) << text;
    for (const char* text : {"", "A", "19", "99999999999"})
        EXPECT_EQ(ToothNumber::FromIsoText(text), 0) << text;
    EXPECT_EQ(ToothNumber::FromText(" a\r\n"), ToothNumber::T_55);
}

}  // namespace
}  // namespace BrelmontDental::DataModule
