#include "imaging/luts/BufferHistogram.h"

#include <gtest/gtest.h>

namespace {

BDImage FlatImage(int components, int bits, int value, int width = 8, int height = 4) {
    BDImage image;
    EXPECT_TRUE(image.Create(width, height, components, bits) && image.Fill(value));
    return image;
}

TEST(BufferHistogram, CountsTheChosenChannelsByTheirTopBits) {
    BDHistogram histogram;
    ASSERT_TRUE(ComputeChannelHistograms(GetBufferTools(), FlatImage(1, 12, 0x7FF), 0x5, 8, 3, histogram));
    EXPECT_EQ(histogram.GetBins(0)[0x7F], 32u);
    EXPECT_EQ(histogram.GetBins(1)[0x7F], 0u);
    EXPECT_EQ(histogram.GetBins(2)[0x7F], 32u);

    const BDImage colours = FlatImage(3, 8, 10);
    colours.GetRow(2, 0)[0] = 200;
    ASSERT_TRUE(ComputeChannelHistograms(GetBufferTools(), colours, 0x7F, 8, 3, histogram));
    EXPECT_EQ(histogram.GetBins(1)[200], 0u);
    EXPECT_EQ(histogram.GetBins(2)[200], 1u);
}

TEST(BufferHistogram, DrawsBarsOverBackgroundAndGrid) {
    const BDImage target = FlatImage(3, 8, 1, 256, 128);
    ASSERT_TRUE(DrawBufferHistogramImage(GetBufferTools(), FlatImage(1, 4, 2), target, 0x7F));
    EXPECT_EQ(target.GetRow(1, 127)[32], 32);
    EXPECT_EQ(target.GetRow(1, 127)[33], 127);
    EXPECT_EQ(target.GetRow(1, 127)[51], 191);

    ASSERT_TRUE(DrawBufferHistogramImage(GetBufferTools(), FlatImage(1, 4, 2), target, 0x78));
    EXPECT_EQ(target.GetRow(1, 127)[32], 127) << "no channel, no bars";
}

TEST(BufferHistogram, LeavesTheTargetAloneWhenItRefuses) {
    for (const auto& [sourceComponents, targetComponents] : {std::pair{2, 3}, {4, 3}, {1, 1}}) {
        const BDImage target = FlatImage(targetComponents, 8, 1);
        EXPECT_FALSE(
            DrawBufferHistogramImage(GetBufferTools(), FlatImage(sourceComponents, 8, 0), target, 0x7F));
        EXPECT_TRUE(target.IsEqual(FlatImage(targetComponents, 8, 1)));
    }
}

}  // namespace
