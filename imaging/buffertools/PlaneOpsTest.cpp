#include "imaging/buffertools/PlaneOps.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>

namespace {

const BufferTools* const kTools = GetBufferTools();

// One row of samples for each plane, of 16 bits.
class Picture : public BDImageMemory {
  public:
    explicit Picture(const std::vector<std::vector<int>>& planes, int bits = 16) {
        Create(static_cast<int>(planes[0].size()), 1, static_cast<int>(planes.size()), bits);
        for (int i = 0; i < components; ++i) {
            for (int x = 0; x < width; ++x) {
                if (GetBytesPerSample() == 1) {
                    GetRow(i, 0)[x] = static_cast<std::uint8_t>(planes[i][x]);
                } else {
                    GetRowAs<std::uint16_t>(i, 0)[x] = static_cast<std::uint16_t>(planes[i][x]);
                }
            }
        }
    }
    std::vector<int> Samples(int plane) const {
        const std::uint16_t* row = GetRowAs<std::uint16_t>(plane, 0);
        return {row, row + width};
    }
};

TEST(PlaneOps, ResamplesOrCopies) {
    constexpr int nearest = 2;
    const Picture source({{1, 900, 30, 40}});
    const Picture half({{0, 0}, {7, 7}});
    EXPECT_TRUE(ConvertBuffer2D(kTools, source, half, nearest));
    EXPECT_THAT(half.Samples(0), testing::ElementsAre(testing::AnyOf(1, 900), testing::AnyOf(30, 40)));
    EXPECT_EQ(half.Samples(1), (std::vector{7, 7}));

    const Picture same({{0, 0, 0, 0}});
    EXPECT_TRUE(ConvertBuffer2D(kTools, source, same, 99));
    EXPECT_EQ(same.Samples(0), source.Samples(0));
    EXPECT_TRUE(ConvertBuffer2D(kTools, source, source, nearest));
    EXPECT_FALSE(ConvertBuffer2D(kTools, half, source, nearest)) << "a plane would be lost";
    EXPECT_FALSE(ConvertBuffer2D(kTools, source, Picture({{0, 0}}, 8), nearest));
    EXPECT_FALSE(ConvertBuffer2D(nullptr, source, half, nearest));
}

TEST(PlaneOps, ReducesAndCombinesPlanes) {
    const Picture rgb({{1, 900, 30}, {100, 2, 30}, {50, 3, 31}});
    Picture result({{0, 0, 0}, {0, 0, 0}});
    EXPECT_TRUE(ReduceChannelsMax(kTools, rgb, result));
    EXPECT_EQ(result.Samples(0), (std::vector{100, 900, 31}));
    EXPECT_EQ(result.Samples(1), result.Samples(0));
    EXPECT_TRUE(ReduceChannelsMin(kTools, rgb, result));
    EXPECT_EQ(result.Samples(1), (std::vector{1, 2, 30}));
    EXPECT_TRUE(CombinePlanes(kTools, rgb, rgb, rgb, true));
    EXPECT_EQ(rgb.Samples(0), (std::vector{1, 900, 30}));

    const Picture grey({{0, 0, 0}});
    EXPECT_TRUE(CopyFirstChannel(kTools, rgb, grey));
    EXPECT_EQ(grey.Samples(0), rgb.Samples(0));
    EXPECT_FALSE(CopyFirstChannel(kTools, rgb, Picture({{0, 0, 0}}, 8)));
}

TEST(PlaneOps, MeasuresOnePlane) {
    const Picture picture({{5, 6, 7}, {60000, 1, 2}});
    int low = 0, high = 0;
    float mean = 0;
    EXPECT_TRUE(GetChannelMinMax8(kTools, picture, low, high, 1));
    EXPECT_TRUE(GetChannelMean(kTools, picture, mean, 0));
    EXPECT_THAT(std::tuple(low, high, mean), testing::FieldsAre(1, 60000, 6));
    EXPECT_FALSE(GetChannelMin(kTools, picture, low, 2));
}

TEST(PlaneOps, MasksChooseBetweenPictures) {
    const Picture first({{1000, 1000, 1000}, {7, 7, 7}}), second({{3000, 3000, 3000}, {9, 9, 9}});
    const Picture mask({{0, 128, 255}}, 8);
    Picture result({{0, 0, 0}, {0, 0, 0}});
    EXPECT_TRUE(BlendThroughMask(kTools, first, second, &mask, result));
    EXPECT_EQ(result.Samples(0), (std::vector{3000, 2000, 1008}));
    EXPECT_TRUE(BlendThroughMask(kTools, first, second, nullptr, result));
    EXPECT_EQ(result.Samples(1), second.Samples(1));
    EXPECT_TRUE(FillOutsideMask(kTools, Picture({{0, 10, 21}}), result, &mask));
    EXPECT_EQ(result.Samples(0), (std::vector{10, 10, 21}));
    EXPECT_TRUE(BlendWithColorThroughMask(kTools, first, 50, 0, nullptr, result));
    EXPECT_EQ(result.Samples(1), (std::vector{50, 50, 50}));
    EXPECT_FALSE(BlendThroughMask(kTools, first, second, &first, result)) << "a mask has 8 bits";
}

TEST(PlaneOps, ValuesAreShiftedAndTakenInTurn) {
    Picture picture({{0}, {0}, {0}}, 12);
    EXPECT_TRUE(SetBufferValues(kTools, picture, std::array{100, 4000}, -1));
    EXPECT_EQ(picture.Samples(0), std::vector{200});
    EXPECT_EQ(picture.Samples(1), std::vector{4095});
    EXPECT_EQ(picture.Samples(2), std::vector{200});
    EXPECT_FALSE(SetBufferValue(nullptr, picture, 1));
}

}  // namespace
