#include "processing/filters/PanoFilters.h"

#include <gtest/gtest.h>

#include "processing/algorithms/InfosCeph.h"
#include "processing/algorithms/TestImages.h"
#include "processing/filters/LateralityMarker.h"

namespace {

// Whether the output of a job has an L where the markers of PANOV2 and later put it.
bool HasLetter(const BDBuffer2D& output) {
    const BDBuffer2D letter = GetStamp(StampId::LetterL);
    for (int y = 0; y < letter.height; ++y) {
        for (int x = 0; x < letter.width; ++x) {
            const int sample = GetSample(output, output.width - 150 + x, output.height - 49 + y);
            if (GetSample(letter, x, y) && sample != output.GetMaxValue()) return false;
        }
    }
    return true;
}

TEST(PanoFilter, MarksTheSides) {
    const TestImage image = MakeRadiograph(400, 120, 1, 12, 1);
    const struct {
        int job;
        bool marks;
    } cases[] = {{LutJobIndex::PANOV2LINEAR, true},
                 {LutJobIndex::PANOV6LINEAR, false},
                 {LutJobIndex::CRPANOLINEAR, false},
                 {LutJobIndex::CRPANOLINEAR_ENHANCED, false}};
    for (const auto& c : cases) {
        BDImage before;
        BDImage output;
        ASSERT_TRUE(image.CloneTo(before) && output.Create(image));
        ASSERT_TRUE(Algorithm_PANOFilter(nullptr, c.job).Run(image, output)) << c.job;
        EXPECT_EQ(HasLetter(output), c.marks) << c.job;
        EXPECT_TRUE(image.IsEqual(before));
    }
    // Too low for the letters.
    const TestImage low = MakeRadiograph(400, 90, 1, 12, 1);
    BDImage output;
    ASSERT_TRUE(output.Create(low));
    EXPECT_FALSE(Algorithm_PANOFilter(nullptr, LutJobIndex::PANOV2LINEAR).Run(low, output));
}

TEST(PanoFilter, SharpensPlatesOfOddDepths) {
    for (const int bits : {13, 15}) {
        const TestImage image = MakeRadiograph(400, 300, 1, bits, 1);
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        EXPECT_TRUE(Algorithm_PANOFilter(nullptr, LutJobIndex::CRPANOBEST).Run(image, output)) << bits;
    }
}

TEST(PanoFilter, KeepsTheCurveOfEachImage) {
    const TestImage image = MakeRadiograph(400, 120, 1, 12, 1);
    const TestImage flat(400, 120, 1, 12, [](int, int, int) { return 1000; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    Algorithm_PANOFilter filter(nullptr, LutJobIndex::PANOV6LINEAR);
    ASSERT_TRUE(filter.Run(image, output) && filter.Run(flat, output));
    EXPECT_TRUE(output.IsEqual(flat));  // neither the picture nor the curve of the first one
}

TEST(PanoFilter, TakesSetsOfAnyPanoramicGeneration) {
    Algorithm_PANOFilter filter(nullptr, LutJobIndex::PANOV2BEST);
    InfosPANOV2 infos(LutJobIndex::PANOV8HIGH);
    ASSERT_TRUE(infos.Validate());
    ASSERT_TRUE(filter.SetInfos(infos));
    EXPECT_TRUE(*filter.GetInfos() == infos);
    EXPECT_FALSE(filter.SetInfos(InfosCEPHV2(LutJobIndex::CEPHV2BONE, 1001, 3)));
    EXPECT_EQ(Algorithm_PANOFilter(nullptr, LutJobIndex::PANOBEST).GetInfos(), nullptr);

    // A list without the other one is no tuning.
    const TestImage image = MakeRadiograph(400, 120, 1, 12, 1);
    PanoTuning tuning = infos.GetTuning();
    tuning.k100Coeffs.clear();
    infos.SetTuning(tuning);
    ASSERT_TRUE(filter.SetInfos(infos));
    EXPECT_FALSE(filter.Init(image));
}

}  // namespace
