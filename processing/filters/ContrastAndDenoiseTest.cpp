#include "processing/filters/ContrastAndDenoise.h"

#include <gtest/gtest.h>

#include <cmath>

#include "processing/algorithms/InfosEnhance.h"
#include "processing/algorithms/TestImages.h"
#include "processing/filters/ConvolutionKernel.h"
#include "processing/filters/Denoise.h"

namespace {

// Grey with specks of black, white and samples above the depth.
TestImage MakeSpeckled(int width, int height, int components, int bits) {
    const int white = (1 << bits) - 1;
    std::uint32_t noise = 1;
    return TestImage(width, height, components, bits, [&, white](int x, int, int) {
        noise = noise * 1664525u + 1013904223u;
        const int dice = static_cast<int>(noise >> 24);
        // More specks to the right, up to nothing else.
        if (dice * width < 256 * x) return dice % 3 == 0 ? 0 : dice % 3 == 1 || bits == 8 ? white : white + 7;
        return static_cast<int>((noise >> 8) & static_cast<unsigned>(white));
    });
}

// Black and white rank lowest in the sorted square.
int RankPlainly(const BDBuffer2D& image, int x, int y, int radius) {
    const int white = image.GetMaxValue();
    const auto isSpeck = [white](int sample) { return sample == 0 || sample >= white; };
    if (isSpeck(GetSample(image, x, y))) return GetSample(image, x, y);
    std::vector<int> counted;
    for (int row = y - radius; row <= y + radius; ++row) {
        for (int column = x - radius; column <= x + radius; ++column) {
            const int sample = GetSample(image, column, row);
            if (!isSpeck(sample)) counted.push_back(sample);
        }
    }
    std::sort(counted.begin(), counted.end());
    const int area = (2 * radius + 1) * (2 * radius + 1);
    const int rank = static_cast<int>(counted.size()) - (area - 1) / 2;
    return counted[std::max(rank, 1) - 1];
}

TEST(Denoise, TakesTheMiddleOfTheSortedSquare) {
    struct {
        int width, height, bits, side;
    } const cases[] = {{40, 100, 8, 3}, {60, 90, 12, 7}, {70, 50, 16, 9}, {64, 64, 12, 20}, {50, 40, 12, 4},
                       {5, 30, 8, 5},   {30, 5, 16, 7},  {9, 9, 8, 1},    {20, 20, 8, 1000}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.width << " x " << c.height << ", side " << c.side);
        const TestImage image = MakeSpeckled(c.width, c.height, 1, c.bits);
        BDImage output;
        ASSERT_TRUE(output.Create(image) && DenoiseImage(GetBufferTools(), image, output, c.side));
        const int used = std::min({c.side, 15, c.width});
        const int radius = used / 2;
        const int frame = c.width <= 2 * radius + 1 ? c.width : c.side / 2;
        for (int y = 0; y < c.height; ++y) {
            for (int x = 0; x < c.width; ++x) {
                const bool kept = std::min({x, y, c.width - 1 - x, c.height - 1 - y}) < frame;
                ASSERT_EQ(GetSample(output, x, y),
                          kept ? GetSample(image, x, y) : RankPlainly(image, x, y, radius))
                    << x << ' ' << y;
            }
        }
    }
}

TEST(Denoise, KeepsColourAndAlpha) {
    // A grey image as colours: only luminance changes, and alpha not at all.
    const TestImage image(20, 20, 4, 8, [](int x, int y, int plane) {
        return plane == 3 ? x * y % 256 : x == 9 && y == 9 ? 200 : 10;
    });
    BDImage output;
    ASSERT_TRUE(output.Create(image) && DenoiseImage(GetBufferTools(), image, output, 3));
    for (int plane = 0; plane < 3; ++plane) EXPECT_NEAR(GetSample(output, 9, 9, plane), 10, 4);
    EXPECT_EQ(GetSample(output, 9, 9, 3), 81);

    const TestImage deep = MakeSpeckled(20, 20, 3, 12);
    ASSERT_TRUE(output.Create(deep) && DenoiseImage(GetBufferTools(), deep, output, 3));
    EXPECT_TRUE(output.IsEqual(deep));
    EXPECT_FALSE(DenoiseImage(GetBufferTools(), deep, deep, 3));
}

TEST(Denoise, StrengthChoosesTheSide) {
    const TestImage image = MakeSpeckled(40, 40, 1, 12);
    BDImage output;
    BDImage expected;
    ASSERT_TRUE(output.Create(image) && expected.Create(image));
    Algorithm_DenoisingFilter filter(nullptr, 2);
    ASSERT_TRUE(filter.Run(image, output) && DenoiseImage(GetBufferTools(), image, expected, 7));
    EXPECT_TRUE(output.IsEqual(expected));
    ASSERT_TRUE(filter.SetInfos(InfosDenoisingFilter(0)));
    ASSERT_TRUE(filter.Run(image, output) && DenoiseImage(GetBufferTools(), image, expected, 3));
    EXPECT_TRUE(output.IsEqual(expected));
    EXPECT_FALSE(filter.SetInfos(InfosEnhanceFilter(1)));
    ASSERT_TRUE(filter.SetInfos(InfosDenoisingFilter(4)));
    EXPECT_FALSE(filter.Run(image, output));
}

double BlurPlainly(const BDBuffer2D& image, int x, int y, double sigma, int radius) {
    double sum = 0;
    double weights = 0;
    for (int j = -radius; j <= radius; ++j) {
        for (int i = -radius; i <= radius; ++i) {
            const double weight = std::exp(-(i * i + j * j) / (2 * sigma * sigma));
            sum += weight * GetSample(image, x + i, y + j);
            weights += weight;
        }
    }
    return sum / weights;
}

TEST(ContrastEnhancement, AddsTheDifferenceOfTwoBlurs) {
    const TestImage image(45, 70, 1, 12, [](int x, int y, int) {
        return x == 0 ? 5000
                      : 2000 + static_cast<int>(1500 * std::sin(x * 0.7) * std::cos(y * 0.4)) + x * y % 300;
    });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    ASSERT_TRUE(Algorithm_ContrastEnhancementFilterEx(nullptr, 144, 200, 3.0f).Run(image, output));
    constexpr int kNarrow = 6;
    constexpr int kWide = 8;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            double expected = GetSample(image, x, y);
            if (std::min({x, y, image.width - 1 - x, image.height - 1 - y}) >= kWide) {
                expected +=
                    3 * (BlurPlainly(image, x, y, 1.44, kNarrow) - BlurPlainly(image, x, y, 2, kWide));
            }
            ASSERT_NEAR(GetSample(output, x, y), std::clamp(expected, 0.0, 4095.0), 1) << x << ' ' << y;
        }
    }
}

}  // namespace
