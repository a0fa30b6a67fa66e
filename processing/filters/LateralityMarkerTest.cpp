#include "processing/filters/LateralityMarker.h"

#include <gtest/gtest.h>

#include "processing/algorithms/AlgorithmIds.h"
#include "processing/algorithms/TestImages.h"

namespace {

TEST(LateralityMarker, WritesTheSidesAndTakesThemOutAgain) {
    const struct {
        int job;
        int top;
    } cases[] = {{AlgorithmId::PANOLINEAR, 774}, {AlgorithmId::PANOV2LINEAR, 951}};
    for (const auto& c : cases) {
        TestImage image = MakeRadiograph(2000, 1000, 1, 12, 1);
        const TestImage before = MakeRadiograph(2000, 1000, 1, 12, 1);
        TestImage expected = MakeRadiograph(2000, 1000, 1, 12, 1);
        for (const auto& [letter, left] : {std::pair(StampId::LetterR, 150), {StampId::LetterL, 1850}}) {
            const BDBuffer2D stamp = GetStamp(letter);
            for (int y = 0; y < 47; ++y) {
                for (int x = 0; x < 37; ++x) {
                    if (GetSample(stamp, x, y)) SetSample(expected, left + x, c.top + y, 0, 4095);
                }
            }
        }
        LateralityMarkerProcessor marker(nullptr, c.job, image);
        ASSERT_TRUE(marker.Process());
        EXPECT_TRUE(image.IsEqual(expected));
        ASSERT_TRUE(marker.Restore());
        EXPECT_TRUE(image.IsEqual(before));
    }
}

TEST(LateralityMarker, LeavesOtherImagesAlone) {
    const struct {
        int job;
        int width;
        int height;
    } cases[] = {
        {AlgorithmId::QVT6ENDO, 2000, 1000},
        {AlgorithmId::CRPANOLINEAR, 2000, 1000},
        {AlgorithmId::GAUSSIAN_100, 2000, 1000},
        {AlgorithmId::PANOV2LINEAR, 400, 90},  // room for the letters, but they would cover half the height
        {AlgorithmId::PANOV2LINEAR, 186, 200},
        {AlgorithmId::PANOLINEAR, 400, 225},
        {AlgorithmId::PANOV2LINEAR, 1, 1},
    };
    for (const auto& c : cases) {
        const TestImage image(c.width, c.height, 1, 8, [](int, int, int) { return 9; });
        const TestImage before(c.width, c.height, 1, 8, [](int, int, int) { return 9; });
        LateralityMarkerProcessor marker(nullptr, c.job, image);
        EXPECT_FALSE(marker.Process()) << c.job << ", " << c.width << " x " << c.height;
        EXPECT_TRUE(marker.Restore());
        EXPECT_TRUE(image.IsEqual(before));
    }
}

TEST(LateralityMarker, ServesThePanoramicJobs) {
    PanoLutParameters parameters;
    EXPECT_TRUE(ShouldInsertLateralityMarkers(AlgorithmId::PANOV8BEST, &parameters));
    ASSERT_TRUE(SetPanoLutDefaults(AlgorithmId::PANOV8BEST, parameters));
    parameters.insertMarkersLR = false;
    EXPECT_FALSE(ShouldInsertLateralityMarkers(AlgorithmId::PANOV8BEST, &parameters));
    EXPECT_TRUE(ShouldInsertLateralityMarkers(AlgorithmId::PANOV8BEST));
    EXPECT_FALSE(ShouldInsertLateralityMarkers(AlgorithmId::PANOV6BEST));
    EXPECT_FALSE(ShouldInsertLateralityMarkers(AlgorithmId::CRPANOBEST));
}

}  // namespace
