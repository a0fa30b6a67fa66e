#include "processing/filters/IntraOralFilters.h"

#include <gtest/gtest.h>

#include "processing/algorithms/InfosPano.h"
#include "processing/algorithms/TestImages.h"

namespace {

TEST(IntraOralFilter, KnowsTheLimitsOfItsSensor) {
    const struct {
        int dark, saturation;
        int expectedDark, expectedSaturation;
    } cases[] = {{-1, -1, 0, 4095},   {0, 0, 0, 4095},     {100, 3000, 100, 3000}, {1000, 900, 0, 4095},
                 {900, 900, 0, 4095}, {-1, 3000, 0, 4095}, {100, 4096, 0, 4095},   {0, 4095, 0, 4095}};
    const TestImage image = MakeRadiograph(150, 120, 1, 12, 1);
    for (const auto& c : cases) {
        Algorithm_IOFilter filter(nullptr, LutJobIndex::QVT6ENDO, c.dark, c.saturation, -1);
        ASSERT_TRUE(filter.Init(image));
        EXPECT_EQ(filter.GetDarkValue(), c.expectedDark);
        EXPECT_EQ(filter.GetSaturationValue(), c.expectedSaturation);
    }
}

TEST(IntraOralFilter, TakesTheCornersOfItsSensor) {
    CornerCuts cuts;
    ASSERT_TRUE(GetCornerCuts({1, 2, 3, 4, -5, 6, 7, 8}, cuts));
    EXPECT_EQ(cuts.topRight.height, 4);
    EXPECT_EQ(cuts.bottomLeft.width, 0);
    EXPECT_EQ(cuts.bottomRight.height, 8);
    EXPECT_FALSE(GetCornerCuts({1, 2, 3, 4}, cuts));

    const TestImage image = MakeRadiograph(150, 120, 1, 12, 1);
    Algorithm_IOFilter filter(nullptr, LutJobIndex::QVT7PERIO, -1, -1, -1);
    InfosQVT infos(10, 4000, 5);
    infos.SetByName("CORNER_SIZE_ITEM", "10");
    ASSERT_EQ(infos.GetValues().size(), 1u);
    ASSERT_TRUE(filter.SetInfos(infos));
    EXPECT_EQ(filter.GetDarkValue(), 10);
    EXPECT_EQ(filter.GetPixelPaddingValue(), 5);
    EXPECT_FALSE(filter.Init(image));
    EXPECT_FALSE(filter.SetInfos(InfosCRIO(LutJobIndex::CRIOENDO, 70)));
}

TEST(CrIntraOralFilter, UsesTheWindowThatItIsTold) {
    const TestImage image = MakeRadiograph(600, 500, 1, 12, 1);
    Algorithm_CRIOFilter filter(nullptr, LutJobIndex::CRIOENDO);
    ASSERT_TRUE(filter.Init(image));
    const int low = filter.GetDefaultValue(0);
    const int high = filter.GetDefaultValue2(0);
    const auto& values = dynamic_cast<const InfosCRIO&>(*filter.GetInfos()).GetCrioValues();
    EXPECT_EQ(values.lutComputedMin, low);
    EXPECT_EQ(values.lutComputedMax, high);

    InfosCRIO infos(LutJobIndex::CRIOENDO, 70);
    ASSERT_TRUE(infos.Validate());
    infos.EditCrioValues().lutComputedMin = low + 50;
    infos.EditCrioValues().keepLutComputedMin = true;
    ASSERT_TRUE(filter.SetInfos(infos) && filter.Init(image));
    EXPECT_EQ(filter.GetDefaultValue(0), low + 50);
    EXPECT_EQ(filter.GetDefaultValue2(0), high);
    EXPECT_EQ(values.lutComputedMax, high);
    EXPECT_FALSE(filter.SetInfos(InfosPANOV2(LutJobIndex::PANOV2BEST)));
}

}  // namespace
