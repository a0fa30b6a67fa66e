#include "processing/engines/LutManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "testing/TestSupport.h"

namespace {

std::vector<std::uint16_t> MakeTable(const DisplayConditions& conditions) {
    CLutManager manager(conditions);
    EXPECT_TRUE(manager.Resize(4096));
    manager.ComputeDensityRamp();
    const auto table = manager.GetDisplayLut();
    return {table.begin(), table.end()};
}

TEST(LutManager, ShowsEachDensityAtTheLuminanceThatDcmtkGivesItsDrivingLevel) {
    const auto table = MakeTable({});
    EXPECT_EQ(table.front(), 65535);
    EXPECT_EQ(table.back(), 0);
    EXPECT_TRUE(std::ranges::is_sorted(table, std::greater()));

    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("table"),
                        {reinterpret_cast<const char*>(table.data()), 2 * table.size()});
    Testing::RunTool("dcmdspfn +Io 0.21 3.0 +Ci 2000 +Ca 10 +Cd 4096 +Og " +
                     Testing::Quote(folder.File("curve")));
    const std::string worst = Testing::RunPython(R"(
import sys, numpy as np
curve = np.array([line.split()[:2] for line in open(sys.argv[1]) if line[:1].isdigit()], float)
shown = np.interp(np.fromfile(sys.argv[2], '<u2') / 65535 * 4095, curve[:, 0], curve[:, 1])
wanted = 2000 * 10 ** -np.linspace(0.21, 3.0, 4096) + 10
print(int(1e6 * np.abs(shown / wanted - 1).max()))
)",
                                                 {folder.File("curve"), folder.File("table")});
    EXPECT_LT(std::stoi(worst), 1000) << "millionths";
}

TEST(LutManager, EndsForAnyConditions) {
    // Darker and brighter than the display function goes.
    for (const DisplayConditions& conditions : {DisplayConditions{0, 9, 2000, 0}, {0, 5, 1e7, 0}}) {
        const auto table = MakeTable(conditions);
        EXPECT_EQ(table.front(), 65535);
        EXPECT_EQ(table.back(), 0);
        EXPECT_TRUE(std::ranges::is_sorted(table, std::greater()));
    }
    for (const DisplayConditions& conditions : {DisplayConditions{1, 1, 2000, 10},
                                                {0, 3, 0, 10},
                                                {0, 3, 2000, -50},
                                                {NAN, 3, 2000, 10},
                                                {0, INFINITY, 2000, 10},
                                                {0, 3, 1e-9, 0}}) {
        EXPECT_THROW(MakeTable(conditions), std::runtime_error);
    }
}

TEST(LutManager, NeedsASizeAndARamp) {
    CLutManager manager;
    EXPECT_FALSE(manager.Resize(0) || manager.Resize(65537));
    ASSERT_TRUE(manager.Resize(16));
    EXPECT_THROW(manager.GetDisplayLut(), std::runtime_error);
    manager.Release();
    manager.ComputeDensityRamp();
    EXPECT_THROW(manager.GetDisplayLut(), std::runtime_error);
    ASSERT_TRUE(manager.Resize(16));
    manager.ComputeDensityRamp();
    EXPECT_EQ(manager.GetDisplayLut().size(), 16u);
}

}  // namespace
