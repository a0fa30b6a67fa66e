#include "apps/browser/ThumbnailItems.h"

#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "apps/browser/ThumbnailLayout.h"
#include "apps/browser/ThumbnailScaling.h"
#include "imaging/bdcodec/BDBuffer.h"

namespace Browser {
namespace {

TEST(ThumbnailSelection, FollowsClicks) {
    // A click is a key (plain, Ctrl, Shift) and an item; a capital is a press that is not yet released.
    const std::pair<const char*, std::vector<int>> cases[] = {
        {"p2", {2}},          {"p2 p4", {4}},          {"p2 p-1", {}},        {"c3 c1 C4", {3, 1, 4}},
        {"c3 c1 C3", {3, 1}}, {"c3 c1 c3", {1}},       {"c3 c-1", {3}},       {"s2", {0, 1, 2}},
        {"p3 s1", {1, 2, 3}}, {"p3 s1 s5", {3, 4, 5}}, {"p3 s-1 s4", {3, 4}}, {"p1 s3 P2", {1, 2, 3}},
        {"p1 s3 p2", {2}},
    };
    for (const auto& [clicks, selection] : cases) {
        wxThumbnailsItems items;
        std::istringstream script(clicks);
        char key = 0;
        for (int hit = 0; script >> key >> hit;) {
            const wxKeyboardState keys(std::tolower(key) == 'c', std::tolower(key) == 's');
            const std::vector<int> before = items.GetSelection();
            bool changed = items.Press(hit, keys);
            if (std::islower(key)) changed |= items.Release(hit, keys);
            EXPECT_EQ(changed, items.GetSelection() != before) << clicks;
        }
        EXPECT_EQ(items.GetSelection(), selection) << clicks;
    }
}

TEST(ThumbnailLabel, BreaksAfterSeparatorsOrElseAnywhere) {
    const auto tenPixelsEach = [](const wxString& text) {
        std::vector<int> ends;
        while (ends.size() < text.length()) ends.push_back(10 * (ends.size() + 1));
        return ends;
    };
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"a.dcm", "a.dcm|"},
        {"abcdefghijklmnopqrstu", "abcdefghi|jklmnopqr|stu|"},
        {"molars_left-side.dcm", "molars_|left-side|.dcm|"},
        {"upper jaw 2026", "upper |jaw 2026|"},
    };
    for (const auto& [label, expected] : cases) {
        wxThumbnailItem item({}, label);
        item.WrapLabel(88, tenPixelsEach);
        wxString lines;
        for (int line = 0; line < item.GetLabelLineCount(); ++line) lines += item.GetLabelLine(line) + '|';
        EXPECT_EQ(lines, expected);
        EXPECT_EQ(item.GetLabelLine(item.GetLabelLineCount()), "");
    }
}

TEST(ThumbnailLayout, RowsAreAsHighAsTheirLongestLabel) {
    const ThumbnailLayout layout({}, 300, {1, 3, 0, 0, 2});
    EXPECT_EQ(layout.GetColumnCount(), 2);
    EXPECT_EQ(layout.GetSize(), wxSize(208, 3 * 88 + 5 * 16));
    EXPECT_EQ(layout.GetItemRect(0), wxRect(4, 4, 104, 136));
    EXPECT_EQ(layout.GetItemRect(3), wxRect(108, 140, 104, 88));
    const std::pair<wxPoint, int> hits[] = {
        {{-300, -5}, 0}, {{103, 136}, 0},  {{104, 137}, 3}, {{5000, 10}, 1},
        {{10, 344}, 4},  {{110, 300}, -1}, {{10, 345}, -1}, {{10, 100000}, -1},
    };
    for (const auto& [point, item] : hits)
        EXPECT_EQ(layout.HitTest(point), item) << point.x << "," << point.y;

    EXPECT_EQ(ThumbnailLayout({}, 100, {1, 1}).GetRowCount(), 2);
    EXPECT_EQ(ThumbnailLayout().HitTest({10, 10}), -1);
}

TEST(ThumbnailSize, FillsTheBoxAndKeepsBothSides) {
    EXPECT_EQ(FitThumbnailSize({1000, 800}, {96, 80}, 0), wxSize(96, 77));
    EXPECT_EQ(FitThumbnailSize({48, 52}, {96, 80}, 0), wxSize(73, 79));
    EXPECT_EQ(FitThumbnailSize({1000, 800}, {96, 80}, 10), wxSize(76, 60));
    EXPECT_EQ(FitThumbnailSize({1, 5000}, {96, 80}, 0), wxSize(1, 80));
}

TEST(ThumbnailScaling, InterpolatesAsTheModeSays) {
    BDImageMemory step;
    ASSERT_TRUE(step.Create(8, 4, 1, 8));
    for (int y = 0; y < step.height; ++y) {
        for (int x = 0; x < step.width; ++x) step.GetRow(0, y)[x] = x < 4 ? 50 : 200;
    }
    const auto greys = [&](ScaleMode mode) {
        wxImage picture;
        EXPECT_TRUE(ScaleBufferToImage(picture, step, {64, 32}, mode));
        std::set<int> seen;
        for (int x = 0; x < picture.GetWidth(); ++x) seen.insert(picture.GetRed(x, 16));
        return seen;
    };
    EXPECT_EQ(greys(ScaleMode::Nearest), std::set({50, 200}));
    EXPECT_GT(greys(ScaleMode::Bilinear).size(), 2u);
    // Only a cubic curve overshoots at an edge.
    EXPECT_EQ(*greys(ScaleMode::Bilinear).rbegin(), 200);
    EXPECT_GT(*greys(ScaleMode::Bicubic).rbegin(), 200);
}

}  // namespace
}  // namespace Browser
