#include "gui/controls/DrawingInfos.h"

#include <gtest/gtest.h>

namespace {

TEST(DrawingInfos, KeepsItsRatioAndMaskWhenGivenNonsense) {
    DrawingInfos infos;
    EXPECT_FALSE(infos.IsValid());
    infos.SetResolutions(96, 300);
    for (const auto& [reference, device] : {std::pair{96, 0}, {0, 300}, {-96, -96}}) {
        infos.SetResolutions(reference, device);
        EXPECT_EQ(infos.GetResolutionRatio(), 3.125f);
    }
    EXPECT_FALSE(infos.SetPartsMask(4));
    EXPECT_EQ(infos.GetPartsMask(), 3);
    EXPECT_FALSE(infos.SetColour({}));
    EXPECT_FALSE(infos.GetColour(nullptr));
}

TEST(DrawingInfos, AssignmentCopiesEverythingAndGivesAMissingRatio) {
    const GraphicObjectColor red(255, 0, 0, 255);
    const DrawingInfos full(0.5f, 2, 101, 50, 0.1f, 0.2f, 72, 300, 3, &red, 1, {4, 7}, 2, 8, 9, false);
    DrawingInfos copy;
    copy = full;
    EXPECT_EQ(copy, full);
    EXPECT_TRUE(copy.IsValid());
    EXPECT_EQ(copy.GetScaledWidth(), 51);

    copy = DrawingInfos();
    EXPECT_FALSE(copy.GetColour(nullptr));
    EXPECT_EQ(copy.GetResolutionRatio(), 1);
}

}  // namespace
