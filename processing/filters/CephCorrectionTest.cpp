#include "processing/filters/CephCorrection.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "processing/filters/Distortion.h"

namespace {

using Sample = std::uint16_t;

void CreateNoise(BDImageMemory& image, int width, int height, int bits) {
    ASSERT_TRUE(image.Create(width, height, 1, bits));
    std::mt19937 random(5);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            image.GetRowAs<Sample>(0, y)[x] = static_cast<Sample>(random() % (image.GetMaxValue() + 1));
        }
    }
}

// Square after square, sample after sample.
void LimitPlainly(const BDBuffer2D& source, const BDBuffer2D& result, int radius) {
    ASSERT_TRUE(source.CopyTo(result));
    for (int y = radius; y < source.height - radius; ++y) {
        for (int x = radius; x < source.width - radius; ++x) {
            std::vector<Sample> border;
            for (int i = -radius; i <= radius; ++i) {
                for (int j = -radius; j <= radius; ++j) {
                    if (std::max(std::abs(i), std::abs(j)) == radius) {
                        border.push_back(source.GetRowAs<Sample>(0, y + i)[x + j]);
                    }
                }
            }
            const auto [low, high] = std::minmax_element(border.begin(), border.end());
            for (int i = 1 - radius; i < radius; ++i) {
                for (int j = 1 - radius; j < radius; ++j) {
                    Sample& sample = result.GetRowAs<Sample>(0, y + i)[x + j];
                    sample = std::clamp(sample, *low, *high);
                }
            }
        }
    }
}

}  // namespace

TEST(CephCorrection, LimitsSpecksToTheirSurroundings) {
    for (const int radius : {1, 2, 3}) {
        BDImageMemory image;
        BDImageMemory result;
        BDImageMemory expected;
        CreateNoise(image, 45, 130, 16);
        ASSERT_TRUE(result.Create(image) && expected.Create(image));
        ASSERT_TRUE(LocalMinMaxRange(image, result, radius));
        LimitPlainly(image, expected, radius);
        EXPECT_TRUE(result.IsEqual(expected)) << radius;
        EXPECT_FALSE(LocalMinMaxRange(image, result, 22));
    }
}

TEST(CephCorrection, StretchesTheImageAndKeepsBlack) {
    for (const bool hasBlack : {false, true}) {
        BDImageMemory image;
        BDImageMemory result;
        ASSERT_TRUE(image.Create(300, 200, 1, 12) && result.Create(image));
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 300; ++x) {
                image.GetRowAs<Sample>(0, y)[x] = static_cast<Sample>(hasBlack && x < 50 ? 0 : 1000 + 5 * x);
            }
        }
        ASSERT_TRUE(CephV1Correction(nullptr, image, result));
        int low = 65535;
        int high = 0;
        for (int y = 0; y < 200; ++y) {
            const auto [rowLow, rowHigh] =
                std::minmax_element(result.GetRowAs<Sample>(0, y), result.GetRowAs<Sample>(0, y) + 300);
            low = std::min<int>(low, *rowLow);
            high = std::max<int>(high, *rowHigh);
        }
        EXPECT_EQ(low, hasBlack ? 0 : 1);
        EXPECT_EQ(high, 4095);
    }
    BDImageMemory narrow;
    BDImageMemory result;
    CreateNoise(narrow, 5, 50, 12);
    ASSERT_TRUE(result.Create(narrow));
    EXPECT_FALSE(CephV1Correction(nullptr, narrow, result));
}

TEST(Distortion, ReadsAlongTheRadius) {
    BDImageMemory image;
    BDImageMemory result;
    ASSERT_TRUE(image.Create(200, 150, 1, 16) && result.Create(image));
    for (int y = 0; y < 150; ++y) {
        for (int x = 0; x < 200; ++x) image.GetRowAs<Sample>(0, y)[x] = static_cast<Sample>(200 * x + y);
    }
    const auto run = [&](std::vector<double> coefficients) {
        return Algorithm_Distortion(nullptr, std::move(coefficients), 100, 75).Run(image, result);
    };
    for (const auto& identity : std::vector<std::vector<double>>{{0}, {0, 0}, {0, 1}, {0, 1, 0}}) {
        ASSERT_TRUE(run(identity));
        EXPECT_TRUE(result.IsEqual(image));
    }
    ASSERT_TRUE(run({0, 2}));
    EXPECT_EQ(result.GetRowAs<Sample>(0, 80)[90], 200 * 80 + 85);
    EXPECT_EQ(result.GetRowAs<Sample>(0, 75)[100], 200 * 100 + 75);
    EXPECT_EQ(result.GetRowAs<Sample>(0, 5)[7], 200 * 7 + 5);  // beyond the image
    EXPECT_FALSE(run({}));

    // Even areas stay even at any fraction of a pixel.
    ASSERT_TRUE(image.Fill(1001) && run({3.2879e-03, 0.99253, 1.27847e-03, -9.58284e-05}));
    EXPECT_TRUE(result.IsEqual(image));
}

TEST(Distortion, CorrectsTheCornerOfALargeImage) {
    BDImageMemory image;
    BDImageMemory result;
    ASSERT_TRUE(image.Create(2000, 1500, 1, 16) && result.Create(image));
    for (int y = 0; y < 1500; ++y) {
        for (int x = 0; x < 2000; ++x) image.GetRowAs<Sample>(0, y)[x] = static_cast<Sample>(20 * x + 10 * y);
    }
    Algorithm_Distortion distortion(nullptr, {3.2879e-03, 0.99253, 1.27847e-03, -9.58284e-05}, 1000, 750);
    ASSERT_TRUE(distortion.Run(image, result));
    EXPECT_NEAR(result.GetRowAs<Sample>(0, 0)[0], 20 * 33.108 + 10 * 24.831, 3);
}
