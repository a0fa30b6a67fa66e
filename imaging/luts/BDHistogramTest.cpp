#include "imaging/luts/BDHistogram.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <map>

#include "imaging/luts/HistogramDrawing.h"
#include "imaging/luts/MedianFilter.h"

namespace {

const BufferTools* const kTools = GetBufferTools();
using Counts = std::map<int, std::uint32_t>;

BDHistogram Make(const Counts& counts, int bits = 8) {
    BDHistogram histogram;
    histogram.Create(bits, 1);
    for (const auto& [bin, count] : counts) histogram.SetCount(bin, count, 0);
    return histogram;
}

// The bins that are not empty.
Counts Filled(const BDHistogram& histogram, int channel = 0) {
    Counts counts;
    const auto bins = histogram.GetBins(channel);
    for (std::size_t i = 0; i < bins.size(); ++i) {
        if (bins[i] != 0) counts[static_cast<int>(i)] = bins[i];
    }
    return counts;
}

TEST(BDHistogram, CountsAtItsOwnDepth) {
    BDImageMemory image;
    ASSERT_TRUE(image.Create(5, 1, 1, 12));
    const std::uint16_t samples[] = {0, 16, 17, 4095, 4096};
    std::memcpy(image.plane[0], samples, sizeof samples);

    BDHistogram same, coarse;
    ASSERT_TRUE(same.Create(12, 3) && coarse.Create(8, 1));
    EXPECT_TRUE(ComputeHistogram(kTools, image, same));
    EXPECT_EQ(Filled(same, 2), (Counts{{0, 1}, {16, 1}, {17, 1}, {4095, 1}}));
    EXPECT_FALSE(ComputeHistogram(kTools, image, coarse)) << "one sample is above the image's depth";
    image.width = 4;
    EXPECT_TRUE(ComputeHistogram(kTools, image, coarse));
    EXPECT_EQ(Filled(coarse), (Counts{{0, 1}, {1, 2}, {255, 1}}));
}

TEST(BDHistogram, FindsTheBinsThatCutAShare) {
    struct Case {
        Counts counts;
        float low, high;
        int lowBin, highBin;
    };
    const Case cases[] = {
        {{{10, 1}, {20, 98}, {30, 1}}, 0.01f, 0.01f, 20, 20},
        {{{10, 1}, {20, 98}, {30, 1}}, 0, -1, 10, 30},
        {{{10, 50}, {200, 50}}, 0.2f, 0.6f, 10, 10},
        {{{7, 5}}, 0.01f, 0.01f, 7, 7},
        {{}, 0.01f, 0.01f, 0, 0},
    };
    for (const Case& c : cases) {
        int low = -1, high = -1;
        EXPECT_TRUE(HistogramPercentileRange(Make(c.counts), c.low, c.high, low, high, 0));
        EXPECT_THAT((std::pair{low, high}), testing::Pair(c.lowBin, c.highBin)) << c.low << ' ' << c.high;
    }
}

TEST(BDHistogram, FindsRangesByCounts) {
    const BDHistogram histogram = Make({{3, 1}, {5, 10}, {9, 4}, {12, 2}});
    int low = -1, high = -1;
    EXPECT_TRUE(HistogramCountThresholdRange(histogram, 1, 2, low, high, 0));
    EXPECT_THAT((std::pair{low, high}), testing::Pair(5, 9));
    EXPECT_TRUE(HistogramCumulativeCountRange(histogram, 10, 100, low, high, 0));
    EXPECT_THAT((std::pair{low, high}), testing::Pair(5, 9)) << "never more than 100: the old value stays";
    EXPECT_TRUE(BDHistogram(Make({})).GetRange(low, high, 0));
    EXPECT_THAT((std::pair{low, high}), testing::Pair(255, 0));

    int bin = 0;
    EXPECT_TRUE(HistogramFirstWindowAbove(histogram, 4, 11, 77, bin, 0));
    EXPECT_EQ(bin, 3);
    EXPECT_TRUE(HistogramFirstWindowAbove(histogram, 4, 99, 77, bin, 0));
    EXPECT_EQ(bin, 77);
    EXPECT_TRUE(HistogramFirstWindowAbove(histogram, 255, 1, 78, bin, 0));
    EXPECT_EQ(bin, 78);
}

TEST(BDHistogram, Smooths) {
    const BDHistogram source = Make({{2, 6}, {4, 9}, {255, 100}});
    BDHistogram result = Make({});
    EXPECT_TRUE(HistogramMovingAverage(source, 1, result, 0));
    EXPECT_EQ(Filled(result), (Counts{{1, 2}, {2, 2}, {3, 5}, {4, 3}, {5, 3}, {254, 33}}));
    EXPECT_TRUE(HistogramConvolve(source, result, std::array{0.0, 1.0, 0.5}, 1, 0));
    EXPECT_EQ(Filled(result), (Counts{{1, 3}, {2, 6}, {3, 5}, {4, 9}, {254, 50}, {255, 100}}));
    EXPECT_FALSE(HistogramConvolve(source, result, std::array{0.5, 0.5}, 1, 0));
    EXPECT_TRUE(HistogramNormalizedCumulative(source, result, 1000, 0));
    EXPECT_THAT((std::array{result.GetBins(0)[3], result.GetBins(0)[254], result.GetBins(0)[255]}),
                testing::ElementsAre(52, 130, 1000));
    int filled = 0;
    result = source;
    EXPECT_TRUE(HistogramFillGaps(result, filled, 0));
    EXPECT_EQ(result.GetBins(0)[3], 7u);
    EXPECT_TRUE(HistogramRebin8(Make({{0, 1}, {2047, 5}, {2048, 3}, {4095, 2}}, 12), result, 0));
    EXPECT_EQ(Filled(result), (Counts{{0, 1}, {127, 5}, {128, 3}, {255, 2}}));
}

TEST(BDHistogram, MeasuresHowFarPeaksStandOut) {
    BDHistogram result;
    EXPECT_TRUE(HistogramPeakProminence(
        Make({{0, 5}, {1, 3}, {2, 4}, {3, 4}, {4, 1}, {5, 20}, {6, 2}, {7, 9}, {8, 8}, {9, 10}}), result, 0));
    EXPECT_EQ(Filled(result), (Counts{{0, 4}, {2, 1}, {5, 20}, {7, 1}, {9, 8}}));
}

TEST(BDHistogram, FitsABellCurveAwayFromTheEnds) {
    const auto bell = [](double centre) {
        BDHistogram histogram = Make({}, 12);
        for (int i = 0; i < 4096; ++i) {
            histogram.SetCount(
                i, static_cast<std::uint32_t>(50000 * std::exp(-(i - centre) * (i - centre) / 20000)), 0);
        }
        return histogram;
    };
    int centre = 0, sigma = 0;
    std::uint32_t amplitude = 0;
    ASSERT_TRUE(HistogramFitMainPeak(bell(2000), 1900, centre, sigma, amplitude, 0));
    EXPECT_NEAR(centre, 2000, 2);
    EXPECT_NEAR(sigma, 95, 5);
    EXPECT_NEAR(amplitude, 50000, 2000);
    for (const double end : {-50.0, 0.0, 3.0, 4090.0, 4200.0}) {
        EXPECT_FALSE(HistogramFitMainPeak(bell(end), 2000, centre, sigma, amplitude, 0)) << end;
    }
    EXPECT_FALSE(HistogramFitMainPeak(Make({{9, 4}}), 256, centre, sigma, amplitude, 0));
}

TEST(MedianFilter, RemovesSpikesAndKeepsTheEnds) {
    std::vector<std::uint32_t> values{5, 0, 5, 9, 5};
    EXPECT_TRUE(MedianFilterBuffer1D(std::span(values), 3));
    EXPECT_EQ(values, (std::vector<std::uint32_t>{5, 5, 5, 5, 5}));
    values = {1, 0xF0000000, 3, 0x80000000, 0xFFFFFFFF, 2, 0, 7};
    EXPECT_TRUE(MedianFilterBuffer1D(std::span(values), 7));
    EXPECT_EQ(values, (std::vector<std::uint32_t>{1, 0xF0000000, 3, 3, 7, 2, 0, 7}));
    EXPECT_TRUE(MedianFilterBuffer1D(std::span(values), 99));
    EXPECT_EQ(values[1], 0xF0000000);
    EXPECT_FALSE(MedianFilterBuffer1D(std::span(values), 4));
}

TEST(HistogramDrawing, DrawsBarsOfAllChannels) {
    BDImageMemory image;
    BDHistogram histogram;
    ASSERT_TRUE(image.Create(256, 4, 2, 8) && histogram.Create(8, 2));
    histogram.SetCount(10, 100, 0);
    histogram.SetCount(10, 50, 1);
    histogram.SetCount(200, 25, 1);
    ASSERT_TRUE(DrawHistogramLayers(kTools, image, kHistogramBackground | kHistogramGrid | kHistogramGreyRamp,
                                    histogram, 77, 88));
    const auto column = [&](int plane, int x) {
        std::array<int, 4> samples;
        for (int y = 0; y < 4; ++y) samples[y] = image.GetRow(plane, y)[x];
        return samples;
    };
    EXPECT_EQ(column(0, 10), (std::array{10, 10, 10, 10}));
    EXPECT_EQ(column(1, 10), (std::array{0, 0, 10, 10}));
    EXPECT_EQ(column(0, 200), (std::array{77, 77, 77, 0}));
    EXPECT_EQ(column(1, 51), (std::array{88, 88, 88, 88}));
    // An image with fewer samples than bins, with the scale limited.
    EXPECT_TRUE(DrawHistogramBars(kTools, image, 0x08, Make({{3, 1}, {4, 1}}, 12)));
}

TEST(HistogramDrawing, DrawsTheCurveOfADeepTableOverALightGround) {
    BDImageMemory image;
    BDLut inverse;
    ASSERT_TRUE(image.Create(101, 101, 3, 8) && inverse.CreateSameDepth(16, 1) && inverse.FillInverse());
    ASSERT_TRUE(DrawHistogramImage(kTools, Make({}), image, 0x7F));
    ASSERT_TRUE(DrawLutCurve(kTools, inverse, image));
    for (int plane = 0; plane < 3; ++plane) {
        for (const int i : {0, 37, 100}) EXPECT_EQ(image.GetRow(plane, i)[i], 255) << plane << " " << i;
        EXPECT_EQ(image.GetRow(plane, 90)[10], 191);
        EXPECT_EQ(image.GetRow(plane, 90)[20], 127);
    }
    EXPECT_FALSE(DrawLutCurve(kTools, BDLut(), image));
    ASSERT_TRUE(image.Create(101, 101, 1, 12));
    EXPECT_FALSE(DrawLutCurve(kTools, inverse, image));
}

}  // namespace
