#include "processing/filters/ImageDrivenLut.h"

#include <gtest/gtest.h>

#include "processing/algorithms/TestImages.h"

namespace {

TEST(DxFilter, SpreadsTheSamplesThatOccur) {
    const TestImage image(2501, 2, 1, 12, [](int x, int, int) { return 300 + x; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    Algorithm_DXFilter filter(nullptr, LutJobIndex::DXFILTER);
    EXPECT_FALSE(filter.SetParameter(1000, 2000, 0));
    ASSERT_TRUE(filter.Run(image, output));
    EXPECT_EQ(filter.GetDefaultValue(0), 300);
    EXPECT_EQ(filter.GetDefaultValue2(0), 2800);
    EXPECT_EQ(GetSample(output, 0, 0), 0);
    EXPECT_NEAR(GetSample(output, 1250, 0), 2048, 2);
    EXPECT_GE(GetSample(output, 2500, 0), 4094);

    // The table follows at once.
    ASSERT_TRUE(filter.SetParameter(1000, 2000, 0));
    int value = 0;
    ASSERT_TRUE(filter.GetLut()->GetValue(1000, value, 0));
    EXPECT_EQ(value, 0);
    ASSERT_TRUE(filter.GetLut()->GetValue(2001, value, 0));
    EXPECT_EQ(value, 4095);

    const TestImage flat(5, 5, 1, 12, [](int, int, int) { return 77; });
    ASSERT_TRUE(filter.Init(flat));
    EXPECT_EQ(filter.GetDefaultValue(0), 0);
    EXPECT_EQ(filter.GetDefaultValue2(0), 4095);
}

}  // namespace
