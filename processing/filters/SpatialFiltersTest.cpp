#include "processing/filters/SpatialFilters.h"

#include <gtest/gtest.h>

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/filters/FilterTesting.h"
#include "testing/TestSupport.h"

namespace {

int TestFormula(int x, int y, int) { return (x * 9973 + y * 31337 + x * y * 7) & 0xFFFF; }

TEST(SpatialFilters, TurnAndMirrorAsPamflipDoes) {
    const TestImage image(37, 23, 1, 16, TestFormula);
    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("in.pgm"), ToPgm(image));
    struct {
        int id;
        const char* option;
    } const cases[] = {{AlgorithmId::FLIP_V, "-lr"},
                       {AlgorithmId::FLIP_H, "-tb"},
                       {AlgorithmId::ROTATE_180, "-r180"},
                       {AlgorithmId::ROTATE_90R, "-cw"},
                       {AlgorithmId::ROTATE_90L, "-ccw"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.option);
        const bool quarter = c.id == AlgorithmId::ROTATE_90R || c.id == AlgorithmId::ROTATE_90L;
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        EXPECT_EQ(CreateAlgorithm(c.id)->Run(image, output), !quarter);
        if (quarter) {
            ASSERT_TRUE(output.Create(image.height, image.width, 1, 16));
            ASSERT_TRUE(CreateAlgorithm(c.id)->Run(image, output));
        }
        EXPECT_EQ(ToPgm(output),
                  Testing::RunTool("pamflip -plain " + std::string(c.option) + ' ' +
                                   Testing::Quote(folder.File("in.pgm")) + " | tr -s '[:space:]' '\\n'"));
    }
}

TEST(SpatialFilters, EmbossShowsSlopes) {
    // A dark image with one bright sample, at both depths.
    for (const int bits : {8, 12}) {
        const int step = 1 << (bits - 8);
        const TestImage image(5, 5, 1, bits,
                              [=](int x, int y, int) { return x == 2 && y == 2 ? 21 * step : 0; });
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        ASSERT_TRUE(Algorithm_EmbossFilter(nullptr).Run(image, output));
        constexpr int kExpected[5][5] = {{0, 0, 0, 0, 0},
                                         {0, 150, 117, 117, 0},
                                         {0, 180, 150, 117, 0},
                                         {0, 180, 180, 150, 0},
                                         {0, 0, 0, 0, 0}};
        for (int y = 0; y < 5; ++y) {
            for (int x = 0; x < 5; ++x)
                EXPECT_EQ(GetSample(output, x, y), kExpected[y][x] * step) << x << ' ' << y;
        }
    }
}

}  // namespace
