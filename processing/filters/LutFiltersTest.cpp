#include "processing/filters/LutFilters.h"

#include <gtest/gtest.h>

#include "processing/algorithms/TestImages.h"

namespace {

TEST(LutFilters, NegativeKeepsItsWindowInEveryChannel) {
    const TestImage image(64, 64, 4, 12, [](int x, int y, int) { return 64 * y + x; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    Algorithm_LutFilter filter(nullptr, AlgorithmId::NEGATIVE);
    ASSERT_TRUE(filter.Run(image, output));
    EXPECT_EQ(GetSample(output, 1, 0, 1), 4094);
    EXPECT_EQ(GetSample(output, 1, 0, 3), 1);  // alpha

    for (unsigned channel = 0; channel < 3; ++channel) ASSERT_TRUE(filter.SetParameter(1000, 3000, channel));
    ASSERT_TRUE(filter.SetInput(image) && filter.Process(output));
    for (int plane = 0; plane < 3; ++plane) {
        const auto negative = [&](int sample) { return GetSample(output, sample % 64, sample / 64, plane); };
        EXPECT_EQ(negative(999), 0);
        EXPECT_EQ(negative(1000), 4095);
        EXPECT_NEAR(negative(2000), 2048, 2);
        EXPECT_EQ(negative(3000), 0);
        EXPECT_EQ(negative(3001), 4095);
    }
}

TEST(LutFilters, FalseColoursMakeColourOfGrey) {
    const TestImage image(16, 16, 1, 8, [](int x, int y, int) { return 16 * y + x; });
    Algorithm_LutFilter filter(nullptr, AlgorithmId::BLUE1);
    EXPECT_TRUE(filter.ProducesColor());
    BDImage output;
    ASSERT_TRUE(output.Create(image) && filter.Run(image, output));
    ASSERT_EQ(output.components, 3);
    EXPECT_NEAR(GetSample(output, 0, 8, 0), 112, 1);
    EXPECT_NEAR(GetSample(output, 0, 8, 2), 128, 1);

    // The window holds for all colours.
    ASSERT_TRUE(filter.SetParameter(100, 200, 0) && filter.SetInput(image) && filter.Process(output));
    for (int plane = 0; plane < 3; ++plane) {
        EXPECT_EQ(GetSample(output, 3, 6, plane), 0);
        EXPECT_EQ(GetSample(output, 9, 12, plane), 255);
    }
    EXPECT_FALSE(Algorithm_LutFilter(nullptr, AlgorithmId::GAMMA).Run(image, output));
}

}  // namespace
