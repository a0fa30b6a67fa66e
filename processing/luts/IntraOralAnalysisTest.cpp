#include "processing/luts/IntraOralAnalysis.h"

#include <gtest/gtest.h>

#include <cmath>
#include <initializer_list>

namespace {

struct Peak {
    int centre = 0;
    double sigma = 1;
    double height = 0;
};

BDHistogram MakeHistogram(std::initializer_list<Peak> peaks) {
    BDHistogram histogram;
    EXPECT_TRUE(histogram.Create(12, 1));
    for (int bin = 0; bin < 4096; ++bin) {
        double count = 0;
        for (const Peak& peak : peaks) {
            const double distance = (bin - peak.centre) / peak.sigma;
            count += peak.height * std::exp(-distance * distance / 2);
        }
        histogram.SetCount(bin, static_cast<std::uint32_t>(count), 0);
    }
    return histogram;
}

TEST(IntraOralAnalysis, FallsBackToTheOccupiedBins) {
    BDHistogram histogram = MakeHistogram({});
    histogram.SetCount(0, 5000, 0);
    histogram.SetCount(300, 7, 0);
    histogram.SetCount(2000, 9, 0);
    int low = 0;
    int high = 0;
    ClearEndBins(histogram);
    FindThresholdWindow(histogram, 40, 40, low, high);
    EXPECT_EQ(low, 300);
    EXPECT_EQ(high, 2000);
    histogram.Fill(0);
    FindThresholdWindow(histogram, 40, 40, low, high);
    EXPECT_EQ(low, 0);
    EXPECT_EQ(high, 4095);
}

TEST(IntraOralAnalysis, EndsTheTissueInItsValley) {
    // Tissue around 1500, and a thin peak of direct exposure at 3900 behind a valley around 3000.
    const BDHistogram histogram = MakeHistogram({{1500, 300, 1000}, {3900, 40, 800}});
    int low = 0;
    int high = 0;
    ASSERT_TRUE(FindTissueWindow(histogram, 40, 40, false, low, high));
    EXPECT_NEAR(low, 1500 - 760, 10);
    EXPECT_GT(high, 2400);
    EXPECT_LT(high, 3800);

    // With most of the samples above the valley it is the picture itself.
    const BDHistogram bright = MakeHistogram({{1500, 300, 100}, {3900, 40, 8000}});
    ASSERT_TRUE(FindTissueWindow(bright, 40, 40, false, low, high));
    EXPECT_GT(high, 3990);

    // The dense part starts further out than single frequent bins.
    ASSERT_TRUE(FindTissueWindow(histogram, 40, 40, true, low, high));
    EXPECT_LT(low, 1500 - 800);
}

TEST(IntraOralAnalysis, FindsTheBone) {
    // Every picture has a little that is dark.
    const struct {
        Peak peaks[3];
        int centre;
    } cases[] = {
        {{{1800, 200, 1000}}, 1800},                                     // one peak
        {{{1400, 100, 300}, {2400, 150, 1000}}, 2400},                   // the heavier of two
        {{{1400, 150, 1000}, {2400, 100, 300}}, 1900},                   // else the middle
        {{{1300, 100, 900}, {2000, 100, 500}, {2700, 100, 900}}, 2000},  // the middle one of three
        {{{500, 60, 900}, {1800, 200, 1000}, {3900, 30, 900}}, 1800},    // without air and exposure
    };
    for (const auto& test : cases) {
        const BDHistogram histogram =
            MakeHistogram({{150, 50, 60}, test.peaks[0], test.peaks[1], test.peaks[2]});
        int low = 0;
        int high = 0;
        IntraOralBins bins;
        ASSERT_TRUE(AnalyseSensorImage(histogram, 100000, 0, low, high, bins));
        EXPECT_TRUE(bins.found);
        EXPECT_NEAR(bins.centre, test.centre, 10);
        EXPECT_LT(low, high);
        EXPECT_LE(bins.low, bins.high);
    }
}

}  // namespace
