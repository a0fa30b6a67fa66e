#include "processing/luts/IntraOralCurves.h"

#include <gtest/gtest.h>

#include "processing/filters/FilterTesting.h"
#include "testing/TestSupport.h"

namespace {

bool IsCr(int job) { return job >= LutJobIndex::CRIOPERIO; }

// What a job makes of an image.
struct Result {
    Result(int job, const BDBuffer2D& image) {
        BDImage temp;
        EXPECT_TRUE(image.CloneTo(temp) && table.CreateFor(image));
        if (IsCr(job)) {
            InfosCRIO infos(job, 70);
            infos.Validate();
            const CrioValues& values = infos.GetCrioValues();
            done = ComputeCrioWindow(GetBufferTools(), job, image, temp, 0, values, low, high, processed) &&
                   FillCrioLutChannel(job, low, high, values.power, values.preprocessingLevel, table, 0);
            return;
        }
        done = ComputeIntraOralWindow(GetBufferTools(), job, image, temp, 0, {}, 0, low, high, bins,
                                      processed) &&
               (job <= LutJobIndex::QVT5DEJ ? FillQvt5LutChannel(job, low, high, 0, 4095, table, 0)
                                            : FillIntraOralLutChannel(job, low, high, bins, table, 0));
    }

    bool done = false;
    int low = 0;
    int high = 0;
    IntraOralBins bins;
    bool processed = false;
    BDLut table;
};

int GetEntry(const BDLut& table, int entry) {
    int value = -1;
    EXPECT_TRUE(table.GetValue(entry, value, 0));
    return value;
}

TEST(IntraOralLut, GivesEveryJobARisingCurve) {
    for (const int bits : {8, 12, 16}) {
        const TestImage image = MakeRadiograph(600, 480, 1, bits, 1);
        for (int job = LutJobIndex::QVT5PERIO; job <= LutJobIndex::CRIOV2DEJ; ++job) {
            SCOPED_TRACE(std::to_string(bits) + " bits, job " + std::to_string(job));
            const Result result(job, image);
            ASSERT_TRUE(result.done);
            EXPECT_LT(result.low, result.high);
            const int last = result.table.GetSize() - 1;
            EXPECT_EQ(GetEntry(result.table, 0), 0);
            EXPECT_EQ(GetEntry(result.table, last), last);
            int before = 0;
            for (int i = 1; i <= 64; ++i) {
                const int value = GetEntry(result.table, last * i / 64);
                EXPECT_GE(value, before) << i;
                before = value;
            }
            // Something of the picture lies between black and white.
            const int middle = GetEntry(result.table, (result.low + 3 * result.high) / 4);
            EXPECT_GT(middle, 0);
        }
        EXPECT_FALSE(Result(LutJobIndex::PANOLINEAR, image).done);
    }
}

TEST(IntraOralLut, EqualsTheModel) {
    const std::string model = Testing::ReadBytes("processing/luts/CurveModel.py");
    const Testing::TempFolder folder;
    for (const int seed : {1, 5}) {
        const TestImage image = MakeRadiograph(600, 480, 1, 12, seed);
        Testing::WriteBytes(folder.File("image"), ToPgm(image));
        const Result result(LutJobIndex::QVT8ENDO, image);
        std::istringstream expected(Testing::RunPython(model, {"sensor", folder.File("image")}));
        for (const int bin :
             {result.low, result.bins.low, result.bins.high, result.bins.peak, result.bins.centre}) {
            int expectedBin = 0;
            ASSERT_TRUE(expected >> expectedBin);
            EXPECT_EQ(bin, expectedBin);
        }
    }

    const IntraOralBins bins{true, 350, 3700, 3300, 1900};
    for (const int job :
         {LutJobIndex::QVT5ENDO, LutJobIndex::QVT5DEJ, LutJobIndex::QVT6ENDO, LutJobIndex::QVT6DEJ,
          LutJobIndex::QVT7ENDO, LutJobIndex::QVT7DEJ, LutJobIndex::QVT8ENDO, LutJobIndex::QVT8DEJ,
          LutJobIndex::QVT9ENDOGAMMA, LutJobIndex::QVT9DEJGAMMA}) {
        SCOPED_TRACE(LutJobIndexToString(job));
        // The lines of the first sensor are cut to whole entries twice.
        const double tolerance = job <= LutJobIndex::QVT5DEJ ? 5 : 2;
        BDLut table;
        ASSERT_TRUE(table.CreateSameDepth(12, 1));
        ASSERT_TRUE(job <= LutJobIndex::QVT5DEJ ? FillQvt5LutChannel(job, 400, 3500, 0, 4095, table, 0)
                                                : FillIntraOralLutChannel(job, 400, 3500, bins, table, 0));
        std::istringstream expected(Testing::RunPython(
            model, {"table", LutJobIndexToString(job), "12", "400", "3500", "350", "3700", "3300", "1900"}));
        for (int i = 0; i < table.GetSize(); ++i) {
            double value = 0;
            ASSERT_TRUE(expected >> value);
            ASSERT_NEAR(GetEntry(table, i), value, tolerance) << i;
        }
    }
}

TEST(IntraOralLut, StretchesTheCurveOfTheFirstSensor) {
    BDLut table;
    ASSERT_TRUE(table.Create(12, 12, 1));
    ASSERT_TRUE(FillQvt5LutChannel(LutJobIndex::QVT5ENDO, 0, 4095, 0, 4095, table, 0));
    EXPECT_EQ(GetEntry(table, 3401), 4095);
    EXPECT_LT(GetEntry(table, 3300), 4095);
    EXPECT_NEAR(GetEntry(table, 3400 * 130 / 255), 60 * 4095 / 255, 20);
    EXPECT_FALSE(FillQvt5LutChannel(LutJobIndex::QVT5ENDO, 0, 4095, 100, 100, table, 0));
    EXPECT_FALSE(FillQvt5LutChannel(LutJobIndex::QVT5ENDO, 0, 4095, 4001, 4095, table, 0));
    // 16 bits: the products do not fit 32.
    ASSERT_TRUE(table.Create(16, 16, 1));
    ASSERT_TRUE(FillQvt5LutChannel(LutJobIndex::QVT5DEJ, 0, 65535, 0, 4095, table, 0));
    EXPECT_EQ(GetEntry(table, 54500), 65535);
    EXPECT_NEAR(GetEntry(table, 54411 * 155 / 255), 55 * 257, 300);
}

TEST(IntraOralLut, CleansNarrowPictures) {
    // Few greys, and a speck.
    const TestImage narrow(
        200, 200, 1, 12, [](int x, int y, int) { return x == 100 && y == 100 ? 2500 : 2000 + (x + y) % 30; });
    BDImage temp;
    ASSERT_TRUE(narrow.CloneTo(temp));
    int low = 0;
    int high = 0;
    IntraOralBins bins;
    bool processed = false;
    ASSERT_TRUE(ComputeIntraOralWindow(GetBufferTools(), LutJobIndex::QVT6PERIO, narrow, temp, 0, {}, 0, low,
                                       high, bins, processed));
    EXPECT_TRUE(processed);
    EXPECT_LT(GetSample(temp, 100, 100), 2030);
    EXPECT_FALSE(Result(LutJobIndex::QVT6PERIO, MakeRadiograph(300, 300, 1, 12, 1)).processed);
}

TEST(IntraOralLut, StretchesFinishedPicturesOfOneSensor) {
    const auto formula = [](int x, int, int) { return 1000 + 2 * x; };
    const TestImage image(500, 200, 1, 12, formula);
    EXPECT_TRUE(PostProcessIntraOral(GetBufferTools(), LutJobIndex::QVT7DEJ, image));
    EXPECT_EQ(GetSample(image, 0, 0), 1000);
    EXPECT_TRUE(PostProcessIntraOral(GetBufferTools(), LutJobIndex::QVT8DEJ, image));
    EXPECT_EQ(GetSample(image, 0, 0), 0);
    EXPECT_EQ(GetSample(image, 499, 0), 4095);
    // No grey is frequent: nothing to go by, and nothing turns black.
    const TestImage rare(30, 30, 1, 12, [](int x, int y, int) { return 1000 + 30 * x + y; });
    EXPECT_TRUE(PostProcessIntraOral(GetBufferTools(), LutJobIndex::QVT8DEJ, rare));
    EXPECT_EQ(GetSample(rare, 3, 4), 1094);
    // One frequent grey is no window either.
    const TestImage flat(300, 200, 1, 12, [](int, int, int) { return 2000; });
    EXPECT_TRUE(PostProcessIntraOral(GetBufferTools(), LutJobIndex::QVT8DEJ, flat));
    EXPECT_EQ(GetSample(flat, 3, 4), 2000);
}

}  // namespace
