#include "processing/luts/PanoCurves.h"

#include <gtest/gtest.h>

#include "processing/algorithms/TestImages.h"

namespace {

// What a job makes of an image.
struct Result {
    Result(int job, const BDBuffer2D& image, const PanoLutParameters* parameters = nullptr) {
        InfosPANOV2 infos(job);
        infos.Validate();
        EXPECT_TRUE(image.CloneTo(temp) && table.CreateFor(image));
        done = ComputePanoWindow(GetBufferTools(), job, image, temp, 0, infos.GetTuning(), parameters, low,
                                 high, curve, processed) &&
               ComputePanoLut(job, low, high, curve, parameters, table, 0);
    }

    bool done = false;
    int low = 0;
    int high = 0;
    PanoCurve curve;
    bool processed = false;
    BDImage temp;
    BDLut table;
};

int GetEntry(const BDLut& table, int entry) {
    int value = -1;
    EXPECT_TRUE(table.GetValue(entry, value, 0));
    return value;
}

TEST(PanoLut, GivesEveryJobARisingCurve) {
    for (const int bits : {8, 12, 16}) {
        const TestImage image = MakeRadiograph(400, 240, 1, bits, 1);
        for (int job = LutJobIndex::PANOLINEAR; job <= LutJobIndex::CRPANOHIGH_ENHANCED; ++job) {
            SCOPED_TRACE(std::to_string(bits) + " bits, job " + std::to_string(job));
            const Result result(job, image);
            ASSERT_TRUE(result.done);
            EXPECT_EQ(result.processed, job != LutJobIndex::PANOLINEAR);
            const int last = result.table.GetSize() - 1;
            EXPECT_EQ(GetEntry(result.table, 0), 0);
            EXPECT_GE(GetEntry(result.table, last), last * 99 / 100);
            for (int i = 1; i <= 16; ++i) {
                EXPECT_GE(GetEntry(result.table, last * i / 16), GetEntry(result.table, last * (i - 1) / 16));
            }
        }
        EXPECT_FALSE(Result(LutJobIndex::DXFILTER, image).done);
    }
}

TEST(PanoLut, ClipsTheLinearWindow) {
    // 1000 samples at each end.
    const TestImage image(1000, 1000, 1, 12, [](int x, int y, int) {
        return y == 0 ? 10 : y == 1 ? 4000 : 1000 + x;
    });
    const Result result(LutJobIndex::PANOLINEAR, image);
    EXPECT_EQ(result.low, 1000);
    EXPECT_EQ(result.high, 1999);
    // Zones of a few samples never reach the count: the window is the whole range.
    const TestImage small(102, 102, 1, 12, [](int x, int y, int) { return x * y / 3; });
    const Result whole(LutJobIndex::CRPANOLINEAR, small);
    EXPECT_TRUE(whole.done);
    EXPECT_EQ(whole.low, 0);
    EXPECT_EQ(whole.high, 4095);
}

TEST(PanoLut, FollowsItsParameters) {
    const TestImage image = MakeRadiograph(400, 240, 1, 12, 1);
    PanoLutParameters parameters;
    ASSERT_TRUE(ApplyPanoVersionDefaults(AlgorithmId::PANOV8BEST, parameters));
    const Result plain(LutJobIndex::PANOV8BEST, image);
    const Result resolved(LutJobIndex::PANOV8BEST, image, &parameters);
    parameters.oldSharpenization = true;
    const Result inBands(LutJobIndex::PANOV8BEST, image, &parameters);
    ASSERT_TRUE(plain.done && resolved.done && inBands.done);
    EXPECT_FALSE(plain.temp.IsEqual(resolved.temp));
    EXPECT_FALSE(inBands.temp.IsEqual(resolved.temp));

    parameters.lutModeUsed = PanoLutParameters::Linear;
    const Result linear(LutJobIndex::PANOV8BEST, image, &parameters);
    EXPECT_NEAR(GetEntry(linear.table, 2048), 2048, 2);
    // Other generations do not look at them.
    EXPECT_TRUE(Result(LutJobIndex::PANOV5BEST, image, &parameters)
                    .temp.IsEqual(Result(LutJobIndex::PANOV5BEST, image).temp));

    // Lists that are too short for the level.
    InfosPANOV2 infos(LutJobIndex::PANOV2BEST);
    infos.Validate();
    PanoTuning tuning = infos.GetTuning();
    tuning.k100Coeffs.resize(2);
    Result result(LutJobIndex::PANOV2BEST, image);
    EXPECT_FALSE(ComputePanoWindow(GetBufferTools(), LutJobIndex::PANOV2BEST, image, result.temp, 0, tuning,
                                   nullptr, result.low, result.high, result.curve, result.processed));
}

TEST(PanoLutParameters, KnowsWhenToBeUsed) {
    PanoLutParameters parameters;
    EXPECT_FALSE(UsesPanoLutParameters(&parameters));
    EXPECT_TRUE(ApplyPanoVersionDefaults(AlgorithmId::PANOV5BEST, parameters));
    EXPECT_TRUE(parameters.IsDefault());
    EXPECT_FALSE(ApplyPanoVersionDefaults(AlgorithmId::CRPANOBEST, parameters));
    EXPECT_TRUE(ApplyPanoVersionDefaults(AlgorithmId::PANOV7HIGH, parameters));
    EXPECT_TRUE(parameters.oldSharpenization);
    EXPECT_TRUE(UsesPanoLutParameters(&parameters));
    parameters.highPercent = std::nan("");
    EXPECT_FALSE(UsesPanoLutParameters(&parameters));
}

TEST(PanoLut, BendsLinearPictures) {
    const TestImage image(10, 10, 1, 12, [](int, int, int) { return 2048; });
    EXPECT_TRUE(ApplyLinearPanoLut(GetBufferTools(), LutJobIndex::PANOV4LINEAR, image));
    EXPECT_EQ(GetSample(image, 0, 0), 2048);
    EXPECT_TRUE(ApplyLinearPanoLut(GetBufferTools(), LutJobIndex::PANOLINEAR, image));
    EXPECT_LT(GetSample(image, 0, 0), 1700);
}

}  // namespace
