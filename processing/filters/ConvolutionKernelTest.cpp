#include "processing/filters/ConvolutionKernel.h"

#include <gtest/gtest.h>

TEST(ConvolutionKernel, GaussianReachesHalfAGreyLevel) {
    struct Case {
        unsigned sigma;
        int maxValue, taps;
    };
    for (const Case& c : {Case{100, 255, 7}, Case{10, 255, 1}, Case{0, 255, 1}, Case{200, 65535, 19}}) {
        BDConvolutionKernel kernel;
        ASSERT_TRUE(kernel.CreateGaussian(c.sigma, c.maxValue));
        EXPECT_EQ(kernel.width, c.taps);
        EXPECT_EQ(kernel.height, 1);
        EXPECT_EQ(kernel.IsIdentity(), c.taps == 1);
        EXPECT_NEAR(kernel.divisor, c.taps == 1 ? 1 : 65535, c.taps / 2);
    }
    BDConvolutionKernel kernel;
    EXPECT_FALSE(kernel.CreateGaussian(4294967196u, 255));
    EXPECT_EQ(ComputeGaussianWeights(1.0, 3, 65536), (std::vector<int>{17961, 29613, 17961}));
}

TEST(ConvolutionKernel, KnowsTheIdentity) {
    BDConvolutionKernel kernel;
    EXPECT_FALSE(kernel.IsIdentity());
    EXPECT_TRUE(kernel.GetFloatWeights().empty());
    EXPECT_FALSE(kernel.Create(0, 3));
    EXPECT_FALSE(kernel.Create(65536, 65536));
    ASSERT_TRUE(kernel.Create(3, 3));
    EXPECT_FALSE(kernel.IsIdentity());
    EXPECT_FLOAT_EQ(kernel.GetFloatWeights()[8], 1.0f / 9);
    kernel.weights = {0, 0, 0, 0, 9, 0, 0, 0, 0};
    EXPECT_TRUE(kernel.IsIdentity());
    kernel.anchorX = 0;
    EXPECT_FALSE(kernel.IsIdentity());
}
