#include "gui/controls/annotations/LayerLimits.h"

#include <gtest/gtest.h>

#include <cmath>

#include "gui/controls/annotations/TestLayers.h"
#include "testing/TestSupport.h"

namespace {

using namespace Testing;

// With a small step a circle, with a large one a star whose lines all cross.
PointList Round(int count, double step) {
    PointList points;
    for (int i = 0; i < count; ++i)
        points.emplace_back(std::round(300 * std::cos(i * step)), std::round(300 * std::sin(i * step)));
    return points;
}

TEST(LayerLimits, LeaveOutWhatWouldFreezeAWindowButNoLongTracing) {
    const std::string pages(5000, 'x');
    const std::pair<std::string, std::size_t> cases[] = {
        {ObjectXml("polygon", "", Round(5000, 0.005)), 1},
        {ObjectXml("polygon", "", Round(2000, 3)), 0},
        {ObjectXml("gridcurved", "", Round(2000, 3)), 0},
        {ObjectXml("text", "value='" + pages.substr(0, 1000) + "'"), 1},
        {ObjectXml("text", "value='" + pages + "'"), 0},
        {ObjectXml("note", "label='" + pages + "'"), 0},
    };
    for (const auto& [object, kept] : cases) {
        GraphicLayers layers;
        ASSERT_TRUE(ReadLayers(LayerXml(object + ObjectXml("point", "")), layers));
        EXPECT_EQ(layers.GetObjects().at(0)->GetCount(), kept + 1) << object.substr(0, 40);
    }
}

TEST(LayerLimits, AHugeFileIsNotRead) {
    const TempFolder folder;
    WriteBytes(folder.File("huge"), DocumentXml(std::string(kMaxLayerFileBytes, ' ')));
    GraphicLayers layers;
    EXPECT_FALSE(LoadLayersFromFile(folder.File("huge"), layers));
}

}  // namespace
