#include "gui/controls/annotations/CoordinateMapping.h"

#include <gtest/gtest.h>

#include <cmath>

#include "gui/controls/annotations/TestLayers.h"

namespace {

using namespace Testing;

TEST(CoordinateMapping, RoundsHalfUpTowardZeroAndWithinLimits) {
    const std::pair<double, int> cases[] = {
        {2.5, 3}, {-2.5, -2},    {-0.7, 0}, {-20, -19}, {1e30, kDeviceLimit}, {-1e300, -kDeviceLimit},
        {NAN, 0}, {INFINITY, 0},
    };
    for (const auto& [value, expected] : cases) EXPECT_EQ(ToDevice(value), expected) << value;
}

TEST(CoordinateMapping, ScalesAndMirrorsPixels) {
    const auto point = ReadObject<GraphicObjectPoint>(ObjectXml("point", "", {{10, 0.01}}));
    for (int orientation = 0; orientation < 4; ++orientation) {
        EXPECT_EQ(ToDisplayX(point, TestInfos(orientation, 2)), orientation % 2 ? -20 : 20);
        EXPECT_EQ(ToDisplayY(point, TestInfos(orientation, 2)), orientation > 1 ? -0.02f : 0.02f);
    }
    const auto fine = ReadObject<GraphicObjectPolyLine>(ObjectXml("polyline", "", {{10, 5}, {10.01, 5}}));
    EXPECT_EQ(ToDisplayPoints(fine, TestInfos(), kSubPixels, {0, 7}),
              (std::vector<DevicePoint>{{1000, 507}, {1001, 507}}));
}

TEST(CoordinateMapping, PercentIsOfTheImageOrOfTheOutermostOwner) {
    const auto box = [](const PointList& corners) {
        return ReadObject<GraphicObjectRectangle>(ObjectXml("rectangle", "unit='display'", corners));
    };
    const auto place = [](const GraphicObjectBase& object) {
        const DrawingInfos infos = TestInfos(0, 2);
        return std::tuple(ToDisplayXRounded(object, infos), ToDisplayYRounded(object, infos),
                          ToDisplayWidth(object, infos), ToDisplayHeight(object, infos));
    };
    auto outer = box({{10, 50}, {30, 100}});
    auto middle = box({{1, 1}, {2, 2}});
    auto inner = box({{50, 10}, {100, 20}});
    EXPECT_EQ(place(outer), std::tuple(200, 600, 400, 600));
    middle.SetOwner(&outer);
    inner.SetOwner(&middle);
    EXPECT_EQ(place(inner), std::tuple(400, 660, 200, 60));

    const GraphicObjectPoint point(25, 50, outer);
    outer.SetOwner(&point);
    EXPECT_EQ(place(inner), std::tuple(500, 600, 0, 0));
    middle.SetUnit(GraphicObjectUnit::Pixel);
    EXPECT_EQ(place(inner), std::tuple(1000, 120, 1000, 120));
}

}  // namespace
