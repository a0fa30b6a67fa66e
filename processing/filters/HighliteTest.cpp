#include "processing/filters/Highlite.h"

#include <gtest/gtest.h>

#include "processing/algorithms/TestImages.h"

namespace {

// A faint ramp, with darker and brighter corners where no mask reaches.
TestImage MakeWindow(int components, int bits) {
    return TestImage(100, 100, components, bits, [](int x, int y, int plane) {
        if ((x < 10 || x >= 90) && (y < 10 || y >= 90)) return x < 50 ? 50 : 200;
        return 100 + x / 2 + 10 * plane;
    });
}

TEST(Highlite, StretchesWhatOccurs) {
    for (const int components : {1, 3}) {
        const TestImage image(128, 4, components, 8,
                              [&](int x, int, int plane) { return plane == 0 ? 40 + x : 100; });
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        ASSERT_TRUE(Algorithm_Highlite(nullptr).Run(image, output));
        EXPECT_EQ(GetSample(output, 0, 0), 0);
        EXPECT_EQ(GetSample(output, 127, 0), 254);  // 256 * 127 / 128
        EXPECT_EQ(GetSample(output, 5, 0, components - 1), components == 1 ? 10 : 120);
    }
}

TEST(Highlite, ShowsASpotlight) {
    for (const int bits : {8, 12, 16}) {
        for (const int components : {1, 3}) {
            const TestImage image = MakeWindow(components, bits);
            BDImage output;
            ASSERT_TRUE(output.Create(image));
            Algorithm_HighliteMaskedElliptic spotlight(nullptr);
            ASSERT_TRUE(spotlight.Run(image, output));
            // The corners neither change nor count.
            EXPECT_EQ(GetSample(output, 0, 0), 50);
            EXPECT_EQ(GetSample(output, 99, 99), 200);
            const double darkest = GetSample(output, 4, 50) / (image.GetMaxValue() + 1.0);
            const double brightest = GetSample(output, 95, 50, components - 1) / (image.GetMaxValue() + 1.0);
            EXPECT_LT(darkest, 0.1);
            EXPECT_GT(brightest, 0.85);

            BDImage inPlace;
            ASSERT_TRUE(image.CloneTo(inPlace) && spotlight.SetInput(inPlace) && spotlight.Process(inPlace));
            EXPECT_TRUE(inPlace.IsEqual(output));
        }
    }
}

TEST(Highlite, EndsAtTheEdgeOfTheImage) {
    const TestImage image = MakeWindow(1, 8);
    const TestImage overlap(100, 100, 1, 8, [](int x, int, int) { return x < 50 ? 0 : 255; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    Algorithm_HighliteMaskedElliptic spotlight(nullptr);
    EXPECT_FALSE(spotlight.BuildCustomMask(overlap));  // before Init there is no mask
    ASSERT_TRUE(spotlight.Init(image) && spotlight.BuildCustomMask(overlap));
    ASSERT_TRUE(spotlight.SetInput(image) && spotlight.Process(output));
    EXPECT_EQ(GetSample(output, 40, 50), GetSample(image, 40, 50));
    EXPECT_GT(GetSample(output, 90, 50), 200);

    ASSERT_TRUE(spotlight.ResetMask() && spotlight.SetInput(image) && spotlight.Process(output));
    EXPECT_LT(GetSample(output, 10, 50), 50);
}

// Tiny windows, and samples above the declared depth.
TEST(Highlite, TakesAnyWindow) {
    for (const int size : {1, 3, 4, 5}) {
        const TestImage image(size, size, 1, 12, [](int x, int y, int) { return 0xF000 + x + y; });
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        EXPECT_EQ(Algorithm_HighliteMaskedElliptic(nullptr).Run(image, output), size >= 4) << size;
    }
}

}  // namespace
