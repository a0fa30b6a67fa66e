#include "processing/luts/BDZone.h"

#include <gmock/gmock.h>

#include <numeric>

#include "processing/algorithms/TestImages.h"
#include "processing/luts/BDCustomLut.h"
#include "processing/luts/HistogramWindows.h"

namespace {

using testing::ElementsAre;

std::int64_t Total(const BDHistogram& histogram) {
    const auto bins = histogram.GetBins(0);
    return std::accumulate(bins.begin(), bins.end(), std::int64_t{0});
}

const TestImage& GetImage() {
    static const TestImage image(100, 80, 1, 12, [](int x, int y, int) { return x + 100 * (y % 40); });
    return image;
}

TEST(BDZone, CutsCornersOff) {
    const CornerCuts all{{10, 10}, {10, 10}, {10, 10}, {10, 10}};
    const struct {
        CornerCuts cuts;
        BDRect rect;
        std::int64_t left;
    } cases[] = {
        {{}, {}, 8000},
        {{}, {10, 10, 20, 30}, 600},
        {{}, {90, 70, 50, 50}, 100},         // clipped to the image
        {{{10, 10}, {}, {}, {}}, {}, 7945},  // rows of 10, 9 ... 1 samples
        {{{10, 0}, {}, {}, {}}, {}, 8000},
        {{{10, 10}, {}, {}, {}}, {5, 0, 95, 80}, 7600 - 15},  // half of the triangle lies outside
        {{{10, 10}, {}, {}, {}}, {20, 20, 10, 10}, 100},
        {{{300, 300}, {}, {}, {}}, {}, 0},
        {{{INT32_MAX, INT32_MAX}, {}, {}, {INT32_MAX, INT32_MAX}}, {}, 0},
    };
    for (const auto& test : cases) {
        BDHistogram histogram;
        ASSERT_TRUE(histogram.CreateFor(GetImage()));
        EXPECT_TRUE(ComputeZoneHistogram(GetBufferTools(), GetImage(), test.cuts, test.rect, histogram));
        EXPECT_EQ(Total(histogram), test.left);
    }
    BDHistogram histogram;
    ASSERT_TRUE(histogram.CreateFor(GetImage()));
    EXPECT_FALSE(ComputeZoneHistogram(GetBufferTools(), GetImage(), {}, {100, 0, 5, 5}, histogram));

    // Without its last row and column, and with larger triangles.
    EXPECT_TRUE(ComputeCornerCutHistogram(GetImage(), {}, {0, 0, 100, 80}, histogram, 0));
    EXPECT_EQ(Total(histogram), 99 * 79);
    EXPECT_TRUE(ComputeCornerCutHistogram(GetImage(), all, {-5, -5, 300, 300}, histogram, 0));
    EXPECT_NEAR(static_cast<double>(Total(histogram)), 99 * 79 - 4 * 72, 40);
    EXPECT_FALSE(ComputeCornerCutHistogram(GetImage(), all, {}, histogram, 0));
}

TEST(BDZone, IgnoresSamplesAboveTheDeclaredDepth) {
    const TestImage image(40, 40, 1, 12, [](int x, int, int) { return x < 20 ? 0xF7FF : 5; });
    BDHistogram histogram;
    ASSERT_TRUE(histogram.CreateFor(image));
    EXPECT_TRUE(ComputeZoneHistogram(GetBufferTools(), image, {{9, 9}, {9, 9}, {}, {}}, {}, histogram));
    EXPECT_EQ(Total(histogram), 800 - 45);
    EXPECT_TRUE(ComputeCornerCutHistogram(image, {{9, 9}, {}, {}, {}}, {0, 0, 40, 40}, histogram, 0));
    EXPECT_EQ(Total(histogram), 19 * 39);
}

TEST(HistogramWindows, SmoothsByTheMedian) {
    BDHistogram source;
    BDHistogram smooth;
    ASSERT_TRUE(source.Create(8, 1) && smooth.Create(8, 1));
    const std::uint32_t counts[] = {9, 8, 0, 0, 900, 0, 0, 5, 6, 7};
    std::copy(std::begin(counts), std::end(counts), source.GetBins(0).begin());
    EXPECT_FALSE(HistogramMedianSmooth(source, smooth, 4, 0));
    ASSERT_TRUE(HistogramMedianSmooth(source, smooth, 5, 0));
    const auto bins = smooth.GetBins(0).first(10);
    EXPECT_THAT(std::vector<std::uint32_t>(bins.begin(), bins.end()),
                ElementsAre(0, 0, 8, 0, 0, 0, 5, 5, 5, 5));
}

TEST(HistogramWindows, StretchesBetweenFractions) {
    BDLut table;
    int value = 0;
    ASSERT_TRUE(table.Create(8, 8, 1));
    EXPECT_FALSE(FillClippedRamp(table, 20, 20, 256, 255, 0));
    EXPECT_FALSE(FillClippedRamp(table, 10, 20, 257, 255, 0));
    ASSERT_TRUE(FillClippedRamp(table, 10, 20, 256, 255, 0));
    for (const auto& [bin, expected] :
         std::initializer_list<std::pair<int, int>>{{9, 0}, {15, 127}, {20, 255}}) {
        EXPECT_TRUE(table.GetValue(bin, value, 0));
        EXPECT_EQ(value, expected);
    }

    // One sample in a hundred is 0 or 4000, all others lie from 1000 to 1990.
    const TestImage image(100, 100, 1, 12,
                          [](int x, int y, int) { return x == 50 ? (y % 2) * 4000 : 1000 + 10 * x; });
    int low = -1;
    int high = -1;
    EXPECT_FALSE(FindAutoWindowBins(GetBufferTools(), image, {}, 0.5f, 0.5f, low, high, 0));
    ASSERT_TRUE(FindAutoWindowBins(GetBufferTools(), image, {}, 0.01f, 0.99f, low, high, 0));
    EXPECT_EQ(low, 1000);
    EXPECT_EQ(high, 1990);
    ASSERT_TRUE(ApplyAutoWindow(GetBufferTools(), image, image, {0, 10, 0, 9}, 0.01f, 0.99f, 0));
    EXPECT_EQ(GetSample(image, 5, 0), 0);
    EXPECT_EQ(GetSample(image, 95, 0), 4095);
    EXPECT_NEAR(GetSample(image, 51, 0), 4095 / 2, 60);
}

TEST(BDPredefinedLut, StretchesItsPalettes) {
    const BDBuffer2DInfo image(10, 10, 1, 16);
    BDLut table;
    ASSERT_TRUE(table.CreateFor(image));
    ASSERT_TRUE(BDPredefinedLut(BDPredefinedLut::Color1).Compute(table, image));
    EXPECT_EQ(table.GetChannelCount(), 3);
    const struct {
        int channel, entry, value;
    } cases[] = {{0, 0, 0},   {0, 32 * 257, 32768}, {0, 65535, 65531},
                 {2, 0, 257}, {2, 1100, 0},         {2, 30000, 0}};
    for (const auto& test : cases) {
        int value = -1;
        EXPECT_TRUE(table.GetValue(test.entry, value, test.channel));
        EXPECT_NEAR(value, test.value, 3) << test.channel << " " << test.entry;
    }
    ASSERT_TRUE(BDPredefinedLut(BDPredefinedLut::Negative).Compute(table, image));
    int value = -1;
    EXPECT_EQ(table.GetChannelCount(), 1);
    EXPECT_TRUE(table.GetValue(1000, value, 0));
    EXPECT_EQ(value, 64535);
}

}  // namespace
