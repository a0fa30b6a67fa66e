#include "processing/luts/PanoGamma.h"

#include <gtest/gtest.h>

#include <cmath>

#include "processing/algorithms/AlgorithmIds.h"
#include "processing/filters/FilterTesting.h"
#include "processing/luts/PanoEnhance.h"
#include "testing/TestSupport.h"

namespace {

// Rows of bell-shaped noise around a few grey values, each with its share of the rows.
struct Hill {
    int centre;
    int width;
    int rows;
};

TestImage MakeHills(std::initializer_list<Hill> hills, int bits = 12) {
    int height = 0;
    for (const Hill& hill : hills) height += hill.rows;
    return TestImage(400, height, 1, bits, [&](int x, int y, int) {
        const Hill* hill = hills.begin();
        for (; y >= hill->rows; ++hill) y -= hill->rows;
        // The inverse of a triangular distribution, the same on every run.
        const double place = (x + 0.5) / 400;
        const double offset = place < 0.5 ? std::sqrt(2 * place) - 1 : 1 - std::sqrt(2 - 2 * place);
        return hill->centre + static_cast<int>(hill->width * offset);
    });
}

double Evaluate(const PanoCurve& curve, double x) {
    return curve.weight * std::pow(x, curve.power) + (1 - curve.weight) * std::pow(x, curve.gamma);
}

bool FindCurve(const BDBuffer2D& image, PanoCurve& curve, const PanoLutParameters* parameters = nullptr) {
    BDImage prepared;
    return prepared.Create(image) &&
           GetGammaLutParameters(GetBufferTools(), image, prepared, {}, 0, 1, parameters, curve);
}

TEST(PanoGamma, BringsTheMainPeakToItsTarget) {
    // Air at 400, soft tissue at 2600 with most of the picture, teeth at 3600.
    const TestImage image = MakeHills({{400, 300, 60}, {2600, 500, 200}, {3600, 300, 60}});
    PanoCurve curve;
    ASSERT_TRUE(FindCurve(image, curve));
    // The first hill starts at the dark end.
    EXPECT_EQ(curve.weight, 0.2f);
    EXPECT_EQ(curve.power, 0.95f);
    // 28 of 100 samples are darker than the weighted mean of the peaks, which should come out 0.9 as dark.
    const double peak = (400 * 60 + 2600 * 200 + 3600 * 60) / 320.0;
    EXPECT_NEAR(Evaluate(curve, (peak - 100) / 3800), 0.9 * 0.28, 0.02);
}

TEST(PanoGamma, EqualsTheModel) {
    const TestImage images[] = {MakeHills({{400, 300, 60}, {2600, 500, 200}, {3600, 300, 60}}),
                                MakeHills({{60, 20, 20}, {110, 25, 30}, {190, 40, 90}, {235, 15, 30}}, 8),
                                MakeHills({{9000, 1000, 4}, {38000, 6000, 150}, {56000, 5000, 60}}, 16),
                                MakeRadiograph(400, 200, 1, 12, 3)};
    PanoLutParameters parameters;
    ASSERT_TRUE(SetPanoLutDefaults(AlgorithmId::PANOV4BEST, parameters));
    for (const TestImage& image : images) {
        const Testing::TempFolder folder;
        Testing::WriteBytes(folder.File("image"), ToPgm(image));
        for (const bool findsBlack : {false, true}) {
            SCOPED_TRACE(std::to_string(&image - images) + (findsBlack ? " with black found anew" : ""));
            std::istringstream model(
                Testing::RunPython(Testing::ReadBytes("processing/luts/CurveModel.py"),
                                   {"pano", folder.File("image"), findsBlack ? "1" : "0"}));
            PanoCurve expected;
            ASSERT_TRUE(model >> expected.power >> expected.gamma >> expected.weight);
            PanoCurve curve{5, 5, 5};
            BDImage prepared;
            ASSERT_TRUE(prepared.Create(image));
            ASSERT_TRUE(GetGammaLutParameters(GetBufferTools(), image, prepared, {}, 0, findsBlack ? 0.99 : 1,
                                              findsBlack ? &parameters : nullptr, curve));
            EXPECT_NEAR(curve.power, expected.power, 1e-4);
            EXPECT_NEAR(curve.gamma, expected.gamma, 1e-4);
            EXPECT_NEAR(curve.weight, expected.weight, 1e-4);
        }
    }
}

TEST(PanoGamma, LeavesDarkPicturesAlone) {
    // Most of the picture is dark already.
    const TestImage image = MakeHills({{500, 400, 300}, {3500, 400, 40}});
    PanoCurve curve{5, 5, 5};
    ASSERT_TRUE(FindCurve(image, curve));
    EXPECT_EQ(curve.power, 1);
    EXPECT_EQ(curve.gamma, 1);
    EXPECT_EQ(curve.weight, 1);
}

TEST(PanoGamma, RefusesPicturesWithoutAShape) {
    PanoCurve curve{5, 5, 5};
    EXPECT_FALSE(FindCurve(TestImage(1, 1, 1, 12, [](int, int, int) { return 7; }), curve));
    EXPECT_EQ(curve.gamma, 5);
}

TEST(PanoGamma, FindsTheBlackAnew) {
    // Without the search for black the darkest hill keeps its tones.
    const TestImage image = MakeHills({{600, 300, 100}, {2600, 500, 200}, {3600, 300, 60}});
    PanoLutParameters parameters;
    ASSERT_TRUE(SetPanoLutDefaults(AlgorithmId::PANOV4BEST, parameters));
    BDImage plain;
    BDImage clipped;
    ASSERT_TRUE(plain.Create(image) && clipped.Create(image));
    PanoCurve curve;
    ASSERT_TRUE(GetGammaLutParameters(GetBufferTools(), image, plain, {}, 0, 0.99, nullptr, curve));
    ASSERT_TRUE(GetGammaLutParameters(GetBufferTools(), image, clipped, {}, 0, 0.99, &parameters, curve));
    const auto countBlack = [](const BDBuffer2D& result) {
        int count = 0;
        for (int y = 0; y < result.height; ++y) {
            for (int x = 0; x < result.width; ++x) count += GetSample(result, x, y) == 0;
        }
        return count;
    };
    EXPECT_GT(countBlack(clipped), countBlack(plain));
    EXPECT_LT(countBlack(clipped), image.width * image.height / 25);
}

TEST(PanoEnhance, BringsDetailOut) {
    for (const int bits : {8, 12, 16}) {
        // Two halves, and a line as thin as the edge of a tooth.
        const int step = 1 << (bits - 4);
        const TestImage image(400, 240, 1, bits, [&](int x, int, int) {
            return (x < 200 ? 4 : 12) * step + (x / 6 == 20 ? step : 0);
        });
        BDImage enhanced;
        ASSERT_TRUE(enhanced.Create(image));
        ASSERT_TRUE(EnhancePanoImage(GetBufferTools(), image, enhanced, {}));
        const auto contrast = [](const BDBuffer2D& picture) {
            const auto at = [&](int x) { return static_cast<double>(GetSample(picture, x, 120)); };
            return (at(123) - (at(115) + at(131)) / 2) / (at(300) - at(100));
        };
        EXPECT_GT(contrast(enhanced), 1.2 * contrast(image)) << bits;
    }
    BDImage tiny;
    ASSERT_TRUE(tiny.Create(3, 2, 1, 8));
    const TestImage three(3, 2, 1, 8, [](int x, int, int) { return 100 * x; });
    EXPECT_TRUE(EnhancePanoImage(GetBufferTools(), three, tiny, {}));
}

}  // namespace
