#include "apps/viewer/WindowLevel.h"

#include <gtest/gtest.h>

namespace Viewer {
namespace {

TEST(WindowLevel, RangesFollowTheDepthAndBearAnyDepth) {
    const struct {
        int bits, offset;
        WindowLevel lowest, highest;
    } cases[] = {
        {12, 0, {0, 1}, {4096, 8192}},
        {15, 0, {0, 1}, {32768, 65536}},
        {16, 32768, {-32768, 1}, {32768, 65536}},
        {31, 0, {0, 1}, {65536, 65536}},
        {32, 0, {0, 1}, {65536, 65536}},
        {0, 0, {0, 1}, {2, 4}},
    };
    for (const auto& [bits, offset, lowest, highest] : cases) {
        const WindowRanges ranges = ComputeWindowRanges(bits, {1, 0, {}, offset});
        EXPECT_EQ(ranges.Clamp({-100000, 0}), lowest) << bits;
        EXPECT_EQ(ranges.Clamp({100000, 100000}), highest) << bits;
    }
}

TEST(WindowLevel, BrightnessAndContrast) {
    const struct {
        WindowLevel window;
        int largest, brightness, contrast;
    } cases[] = {
        {{2048, 4096}, 4095, 0, 0},     {{1024, 1024}, 4095, 64, 96}, {{0, 31}, 4095, 127, 127},
        {{3072, 8190}, 4095, -63, -63}, {{9000, 1}, 0, -128, -127},
    };
    for (const auto& [window, largest, brightness, contrast] : cases) {
        EXPECT_EQ(ComputeBrightnessContrast(window, largest).brightness, brightness) << window.center;
        EXPECT_EQ(ComputeBrightnessContrast(window, largest).contrast, contrast) << window.center;
    }
}

TEST(WindowLevel, AutoSpansTheRescaledValuesOfAllChannels) {
    BDImage image;
    EXPECT_FALSE(ComputeAutoWindow(image, {}));
    ASSERT_TRUE(image.Create(4, 4, 3, 12) && image.Fill(500));
    image.GetRowAs<std::uint16_t>(1, 2)[1] = 100;
    image.GetRowAs<std::uint16_t>(2, 3)[3] = 901;
    const auto windowFor = [&image](double slope, double intercept, int offset) {
        return ComputeAutoWindow(image, {slope, intercept, {}, offset}).value();
    };
    EXPECT_EQ(windowFor(1, 0, 0), (WindowLevel{500, 801}));
    EXPECT_EQ(windowFor(1, 10, 2048), (WindowLevel{-1538, 801}));
    EXPECT_EQ(windowFor(-2, 4000, 0), (WindowLevel{2999, 1602}));
    EXPECT_GT(windowFor(1e300, 0, 500).width, 65536);
}

}  // namespace
}  // namespace Viewer
