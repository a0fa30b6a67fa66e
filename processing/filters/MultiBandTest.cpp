#include "processing/filters/MultiBand.h"

#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "processing/filters/CephTesting.h"

using namespace CephTesting;

namespace {

MultiBandSettings GetSettings() {
    static const std::vector<int> clip = {384, 384, 384};
    static const std::vector<int> gain = {140, 93, 46};
    MultiBandSettings settings;
    settings.levels = 3;
    settings.reduction = 2;
    settings.narrowTaps = 7;
    settings.wideTaps = 25;
    settings.narrowSigma = 100;
    settings.wideSigma = 400;
    settings.clip128 = clip;
    settings.k100 = gain;
    return settings;
}

}  // namespace

TEST(MultiBand, EqualsTheModel) {
    for (const int bits : {8, 12, 16}) {
        BDImageMemory image;
        BDImageMemory result;
        BDHistogram histogram;
        ASSERT_TRUE(image.Create(149, 98, 1, bits) && result.Create(image) && histogram.CreateFor(image));
        DrawHead(image);
        ASSERT_TRUE(CephMultiBand(image, result, GetSettings(), &histogram));
        const ModelAnswer answer = AskModel("BANDS", 0, image, result);
        EXPECT_GE(answer.largestDifference, 0) << bits;
        EXPECT_LE(answer.largestDifference, 1) << bits;
        std::uint64_t counted = 0;
        EXPECT_TRUE(histogram.SumCounts(counted, 0, histogram.GetBinCount(), 0));
        EXPECT_EQ(counted, 149u * 98u);
    }
}

TEST(MultiBand, RefusesSettingsThatDoNotFit) {
    const auto process = [](int width, int height, auto change) {
        BDImageMemory image;
        EXPECT_TRUE(image.Create(width, height, 1, 12));
        DrawHead(image);
        MultiBandSettings settings = GetSettings();
        change(settings);
        return CephMultiBand(image, image, settings);
    };
    EXPECT_TRUE(process(8, 8, [](MultiBandSettings&) {}));
    EXPECT_FALSE(process(7, 20, [](MultiBandSettings&) {}));
    EXPECT_FALSE(process(20, 7, [](MultiBandSettings&) {}));
    const std::function<void(MultiBandSettings&)> changes[] = {
        [](MultiBandSettings& s) { s.levels = 0; },
        [](MultiBandSettings& s) { s.levels = 4; },  // more than the lists have
        [](MultiBandSettings& s) { s.reduction = 1; },
        [](MultiBandSettings& s) { s.reduction = 65535; },
        [](MultiBandSettings& s) { s.histogramBorder = 40; },
        [](MultiBandSettings& s) { s.narrowTaps = 0; },
        [](MultiBandSettings& s) { s.wideTaps = 65535; },
        [](MultiBandSettings& s) { s.wideSigma = 0; },
    };
    for (const auto& change : changes) EXPECT_FALSE(process(40, 60, change));
}

TEST(MultiBand, TakesFlatPicturesAndSamplesAboveTheDepth) {
    BDImageMemory image;
    ASSERT_TRUE(image.Create(30, 20, 1, 12) && image.Fill(700));
    ASSERT_TRUE(CephMultiBand(image, image, GetSettings()));
    EXPECT_EQ(GetSample(image, 3, 3), 0);
    SetSample(image, 3, 3, 65535);
    ASSERT_TRUE(CephMultiBand(image, image, GetSettings()));
    EXPECT_LE(GetSample(image, 3, 3), 4095);
}
