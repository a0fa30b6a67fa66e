#include "processing/filters/CephCurves.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

// 100 x 100 samples, so many of them brighter.
void CreateTwoTones(BDImageMemory& image, int value, int brighter, int count) {
    ASSERT_TRUE(image.Create(100, 100, 1, 12) && image.Fill(value));
    for (int i = 0; i < count; ++i) {
        image.GetRowAs<std::uint16_t>(0, i / 100)[i % 100] = static_cast<std::uint16_t>(brighter);
    }
}

}  // namespace

TEST(CephCurves, FindTheWindowOfAFinishedPicture) {
    struct Case {
        int value, brighter, count, low, high;
    };
    for (const Case& c :
         {Case{700, 700, 0, 700, 700}, Case{700, 900, 100, 701, 899}, Case{0, 4095, 5000, 1, 4094}}) {
        BDImageMemory image;
        CreateTwoTones(image, c.value, c.brighter, c.count);
        int low = 0;
        int high = 0;
        ASSERT_TRUE(CephFinalWindow(GetBufferTools(), image, low, high));
        EXPECT_EQ(low, c.low);
        EXPECT_EQ(high, c.high);
    }
}

TEST(CephCurves, TellBrightImages) {
    for (const int brightSamples : {0, 2999, 3000, 9000}) {
        BDImageMemory image;
        CreateTwoTones(image, 0, 4000, brightSamples);
        bool bright = true;
        ASSERT_TRUE(CephBrightTest(GetBufferTools(), image, bright));
        EXPECT_EQ(bright, brightSamples >= 3000) << brightSamples;
    }
}

TEST(CephCurves, RiseThroughAPictureWithoutAThirdClass) {
    BDHistogram histogram;
    BDImageMemory image;
    CreateTwoTones(image, 1008, 3006, 5000);
    ASSERT_TRUE(histogram.CreateFor(image) && CephCountInside(GetBufferTools(), image, 0, histogram));
    CephClassSettings settings;
    settings.s200 = -20;
    CephSCurve curve;
    ASSERT_TRUE(CephHistogramClasses(histogram, settings, curve));
    EXPECT_EQ(curve.last, 3006);
    std::vector<int> table(4096);
    curve.Fill(table);
    EXPECT_GT(table[3006] - table[1008], 1000);
}

TEST(CephCurves, FillTablesForEveryWindow) {
    struct Case {
        CephSCurve curve;
        std::vector<int> expected;
    };
    const Case cases[] = {
        {{2, 6, 1, 5, 1, 50}, {0, 0, 1, 2, 3, 4, 5, 5, 7, 9}},
        {{4, 4, 0, 8, 1, 50}, {0, 0, 0, 0, 4, 8, 8, 8, 8, 9}},
        {{6, 2, 6, 8, 1, 50}, {0, 1, 2, 8, 8, 8, 8, 8, 8, 9}},  // a window that ends before it begins
        {{0, 9, 0, 9, 1, 50}, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}},
        {{0, 20, 0, 20, 1, 50}, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}},  // beyond the table
    };
    for (const Case& c : cases) {
        std::vector<int> table(10);
        c.curve.Fill(table);
        EXPECT_EQ(table, c.expected) << c.curve.first << " to " << c.curve.last;
    }
    BDLut lut;
    int value = 0;
    ASSERT_TRUE(lut.CreateSameDepth(12, 1) && CephToneCurveLut(lut, 800, 800, true));
    EXPECT_TRUE(lut.GetValue(800, value, 0) && value == 0);
    EXPECT_TRUE(lut.GetValue(801, value, 0) && value == 4095);
}
