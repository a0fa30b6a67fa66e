#include "gui/controls/annotations/RulerTicks.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

using Ticks = std::vector<RulerTick>;

RulerScale Scale(int length, double minimum, double maximum) {
    RulerScale scale;
    scale.length = length;
    scale.minimum = minimum;
    scale.maximum = maximum;
    scale.showMinorTicks = true;
    return scale;
}

TEST(RulerTicks, ThirtyMillimetresOverAThousandPixels) {
    RulerScale scale = Scale(1000, 0, 30);
    scale.units = "mm";
    const RulerTicks ticks = LayOutRuler(scale);
    EXPECT_EQ(ticks.major,
              (Ticks{{0, 16, "0 mm"}, {333, 16, "10 mm"}, {667, 16, "20 mm"}, {1000, 16, "30 mm"}}));
    ASSERT_EQ(ticks.minor.size(), 31u);
    EXPECT_EQ((Ticks{ticks.minor[1], ticks.minor[5], ticks.minor[10]}),
              (Ticks{{33, 8, "1 mm"}, {167, 12, "5 mm"}, {333, 12, ""}}));
}

TEST(RulerTicks, RangesThroughZeroBackwardAndInTime) {
    EXPECT_EQ(LayOutRuler(Scale(100, -5, 5)).major, (Ticks{{50, 16, "0"}, {50, 16, "0"}}));
    EXPECT_EQ(LayOutRuler(Scale(100, 20, 5)).major, (Ticks{{0, 16, "20"}, {67, 16, "10"}}));

    RulerScale time = Scale(10000, -0.7, 3725);
    time.format = RulerFormat::Time;
    time.labelEdges = true;
    const RulerTicks ticks = LayOutRuler(time);
    EXPECT_EQ(ticks.major.front().label, "0");
    EXPECT_EQ(ticks.major.at(10).label, "1:10");
    EXPECT_EQ(ticks.major.back(), (RulerTick{10000, 16, "1:02:05"}));
    EXPECT_EQ(ticks.minor.at(1).label, "");
}

TEST(RulerTicks, LabelsThinOutOnlyWhereTheyWouldOverlap) {
    const RulerTicks panorama = LayOutRuler(Scale(1000, 0, 250));
    for (const auto& [extent, stride] : {std::pair{40, 1u}, {41, 2u}, {81, 5u}, {5000, 50u}})
        EXPECT_EQ(LabelStride(panorama.major, extent), stride) << extent;
    EXPECT_EQ(LabelStride(panorama.minor, 45), 20u);
}

TEST(RulerTicks, AbsurdScalesStayWithinTheirLength) {
    EXPECT_EQ(LayOutRuler(Scale(0, 0, 30)).major, Ticks{});
    EXPECT_EQ(LayOutRuler(Scale(100, 0, INFINITY)).major, Ticks{});
    EXPECT_EQ(LayOutRuler(Scale(100, -1e300, 1e300)).major.size(), 101u);
}

}  // namespace
