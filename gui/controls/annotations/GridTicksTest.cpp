#include "gui/controls/annotations/GridTicks.h"

#include <gmock/gmock.h>

#include "gui/controls/annotations/TestLayers.h"

namespace {

using namespace Testing;
using testing::ElementsAre;

constexpr DeviceArea kArea{-1000, -1000, 1000, 1000};

GridLayout Straight(const std::string& attributes, const DrawingInfos& infos = TestInfos()) {
    return LayOutGrid(ReadObject<GraphicObjectGrid>(ObjectXml("grid", attributes, {{100, 50}})), infos,
                      kArea);
}

GridLayout Oriented(const std::string& attributes, const DrawingInfos& infos = TestInfos()) {
    return LayOutGrid(ReadObject<GraphicObjectGridOrient>(ObjectXml("gridorient", attributes, {{100, 200}})),
                      infos, kArea);
}

std::vector<std::int64_t> Values(const GridLayout& layout) {
    std::vector<std::int64_t> values;
    for (const GridLabel& label : layout.labels) values.push_back(label.value);
    return values;
}

std::vector<int> Heights(const GridLayout& layout) {
    std::vector<int> heights;
    for (const auto& [from, to] : layout.ticks) heights.push_back(std::abs(to.y - from.y));
    return heights;
}

TEST(GridTicks, AStraightGridIsCentredOnItsPosition) {
    const std::string grid = "tickstep='10' tickbranch='80' tickstart='5' ";
    const GridLayout layout = Straight(grid + "tickcount='5' ticksperunit='4'");
    EXPECT_THAT(layout.ticks, ElementsAre(GridTick{{80, 90}, {80, 10}}, GridTick{{90, 20}, {90, 10}},
                                          GridTick{{100, 30}, {100, 10}}, GridTick{{110, 20}, {110, 10}},
                                          GridTick{{120, 90}, {120, 10}}));
    EXPECT_THAT(Values(layout), ElementsAre(5, 45));
    EXPECT_THAT(Values(Straight(grid + "tickcount='3' showsecondarylabels='1'")), ElementsAre(5, 15, 25));
    EXPECT_THAT(Values(Straight(grid + "tickcount='3' showlabels='0'")), ElementsAre());
    for (const char* bad : {"tickcount='4'", "tickcount='-3'", "tickcount='5' ticksperunit='0'"})
        EXPECT_TRUE(Straight(grid + bad).ticks.empty()) << bad;
}

TEST(GridTicks, AStraightGridStaysOnTheImageAtAnyZoomAndInAnyOrientation) {
    const std::string grid = "tickcount='101' tickstep='10' tickbranch='200' angle='-30'";
    for (int orientation = 0; orientation < 4; ++orientation) {
        const DrawingInfos infos = TestInfos(orientation, 0.37f);
        const auto [from, to] = Straight(grid, infos).ticks.at(100);
        const GraphicVector centre = MirrorPoint({(from.x + to.x) / 2.f, (from.y + to.y) / 2.f}, infos);
        const GraphicVector along = MirrorPoint({float(to.x - from.x), float(to.y - from.y)}, infos);
        EXPECT_NEAR(centre.x, 600 * 0.37, 1) << orientation;
        EXPECT_NEAR(along.y / along.x, -1.73, 0.1) << orientation;
    }
}

TEST(GridTicks, AnOrientedGridKeepsFractionsOfItsSpacing) {
    const std::string grid =
        "tickcount='7' ticksperunit='4' tickbranch='64' tickspacing='2.5' ticklabelstep='3' ";
    const std::string vectors = "orientationy='7' directionx='0.1' ";
    const GridLayout layout = Oriented(grid + vectors + "showlabelsbothside='0'");
    EXPECT_THAT(Heights(layout), ElementsAre(64, 2, 4, 2, 8, 2, 64));
    EXPECT_EQ(layout.ticks.at(4), (GridTick{{110, 224}, {110, 232}}));
    EXPECT_THAT(Values(layout), ElementsAre(0, 12, 18));
    EXPECT_EQ(layout.labels.at(1).anchor, (DevicePoint{110, 224}));
    EXPECT_TRUE(layout.labels.at(0).endsAtAnchor && !layout.labels.at(1).endsAtAnchor);

    EXPECT_EQ(Oriented(grid + vectors).ticks.at(9), (GridTick{{110, 176}, {110, 168}}));
    EXPECT_NEAR(Oriented(grid + vectors, TestInfos(1, 2)).ticks.back().to.x, -230, 2);
    for (const char* bad : {"orientationy='1'", "directionx='1'"})
        EXPECT_TRUE(Oriented(grid + bad).ticks.empty());
}

TEST(GridTicks, ACurvedGridReadsItsPointsByItsVersion) {
    const auto curved = [](const std::string& attributes, double unit, float zoom = 1) {
        PointList points;
        for (int i = 0; i < 13; ++i) points.emplace_back((100.25 + 10 * i) * unit, 50 * unit);
        const std::string xml =
            ObjectXml("gridcurved", "tickbranch='20' showlabelsbothside='0' " + attributes, points);
        return LayOutGrid(ReadObject<GraphicObjectGridCurved>(xml), TestInfos(0, zoom), kArea);
    };
    const GridLayout old = curved("", 1000);
    EXPECT_THAT(Heights(old), ElementsAre(40, 8, 8, 8, 8, 20, 8, 8, 8, 8, 40, 8, 40));
    EXPECT_THAT(Values(old), ElementsAre(0, 10, 12));
    EXPECT_EQ(old.curve.at(0), (DevicePoint{100, 50}));
    EXPECT_EQ(curved("", 1000, 100).curve.at(0), (DevicePoint{10025, 5000}));

    const GridLayout fine = curved("version='1.1' showsecondarylabels='1'", 1);
    EXPECT_EQ(fine.precision, kSubPixels);
    EXPECT_EQ(fine.ticks.at(0), (GridTick{{10025, 3000}, {10025, 7000}}));
    EXPECT_THAT(Values(fine), ElementsAre(0, 5, 10, 12));
    EXPECT_EQ(fine.labels.at(1).anchor, (DevicePoint{150, 60}));
}

TEST(GridTicks, OnlyWhatCanBeSeenIsLaidOut) {
    const GridLayout layout =
        Straight("tickcount='2000000001' tickstep='100' tickbranch='100' ticksperunit='1'");
    EXPECT_EQ(layout.ticks.size(), 23u);
    EXPECT_EQ(layout.labels.at(12).value, 100'000'000'000);
    EXPECT_EQ(layout.labels.at(12).anchor.x, 100);
    const GridLayout heap =
        Straight("tickcount='2000000001' tickstep='0' tickbranch='80' showsecondarylabels='1'");
    EXPECT_EQ(heap.labels.size(), std::size_t{kMaxGridTicks});
    EXPECT_EQ(heap.ticks.size(), 3u);
}

}  // namespace
