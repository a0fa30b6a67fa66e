#include "processing/algorithms/AlgorithmIds.h"

#include <gtest/gtest.h>

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/codes/PanoPrograms.h"

namespace {

TEST(AlgorithmIds, TranslatesNamesAndIndices) {
    int count = 0;
    for (int id = AlgorithmId::FirstFilter; IsValidAlgorithmId(id); id = NextAlgorithmId(id), ++count) {
        EXPECT_EQ(AlgorithmId::FromCode(AlgorithmIdToString(id, "")), id);
        const int index = LutJobIdToIndex(id);
        if (index != LutJobIndex::None) {
            EXPECT_EQ(LutJobIndexToId(index), id);
        }
    }
    EXPECT_EQ(count, 110);
    for (const int id : {10000, 10024, 20000, 20088}) EXPECT_FALSE(IsValidAlgorithmId(id));

    EXPECT_EQ(AlgorithmId::FromCode("20044"), AlgorithmId::DXFILTER);
    EXPECT_EQ(AlgorithmId::ToDisplayString(AlgorithmId::CRPANOBEST), "'CRPANOBEST' (CR Panoramic best )");
    EXPECT_EQ(ProcessingStepId::FromCode("COLORS"), 3);
    EXPECT_EQ(ProcessingStepIdToLabel(8), "Invalid ProcessingStepId");
    EXPECT_EQ(FilterNameToId("GAUSSIAN100"), 0);
    EXPECT_EQ(AlgorithmFilterIdToName(AlgorithmId::GAUSSIAN_100), "GAUSSIAN100");

    EXPECT_EQ(LutJobNameToIndex("CEPHV4LINEAR"), 65);
    EXPECT_EQ(LutJobNameToIndex("BRIGHTNESS"), LutJobIndex::None);
    EXPECT_EQ(LutJobNameToIndex("ENHANCEFILTER"), LutJobIndex::None);
    EXPECT_EQ(LutJobIndexToString(LutJobIndex::CRPANOBEST_ENHANCED), "???");
    EXPECT_EQ(LutJobIndexToString(LutJobIndex::RADIOLOGIST), "???");
    EXPECT_EQ(ParameterNameToId("powerx100"), ParameterId::POWERx100);
    EXPECT_EQ(ParameterIdToName(1037, ""), "POWERx100");
    EXPECT_EQ(ParameterIdToName(1053, "none"), "none");
}

TEST(AlgorithmIds, KnowsItsClasses) {
    EXPECT_TRUE(IsRadiologistLutJob(AlgorithmId::CRIOV2PERIO));
    EXPECT_TRUE(IsRadiologistLutJob(AlgorithmId::CEPHV4LINEAR));
    EXPECT_FALSE(IsRadiologistLutJob(AlgorithmId::DXFILTER));
    EXPECT_FALSE(IsRadiologistLutJob(AlgorithmId::PANOV4ZEPHANE));
    EXPECT_FALSE(IsPanoLutJob(AlgorithmId::CRPANOBEST));
    EXPECT_FALSE(IsPanoLutJob(AlgorithmId::QVT9DEJ));  // lies between PANOV7 and PANOV8

    std::pair<int, int> left;
    std::pair<int, int> right;
    EXPECT_TRUE(GetPanoMarkerParameters(AlgorithmId::PANOBEST, left, right));
    EXPECT_EQ(left, std::pair(113, 179));
    EXPECT_EQ(right, std::pair(150, 179));
    EXPECT_FALSE(GetPanoMarkerParameters(AlgorithmId::CRPANOLINEAR, left, right));

    EXPECT_EQ(DeviceFamilyToSensorClass(24), -1);
    EXPECT_EQ(DeviceFamilyToSensorClass(56), 9);
    EXPECT_EQ(PanoProgramIdToName(309, ""), "LA/PA/Oblique/Carpus");
    EXPECT_EQ(PanoProgramIdToName(11, "(n/a)"), "(n/a)");
}

}  // namespace
