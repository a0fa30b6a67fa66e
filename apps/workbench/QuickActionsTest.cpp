#include "apps/workbench/QuickActions.h"

#include <wx/image.h>

#include <set>

#include "apps/workbench/QuickActionBitmaps.h"
#include "datamodel/codes/AlgorithmId.h"
#include "testing/windows/WindowTest.h"

namespace {

TEST(QuickActions, EveryJobGoesByThePictureOfItsKind) {
    const std::pair<std::string, std::set<int>> kinds[] = {
        {"PERIO", {QuickAction::Perio}},
        {"ENDO", {QuickAction::Endo}},
        {"DEJ", {QuickAction::DentinEnamelJunction}},
        {"LINEAR", {QuickAction::CephLinear, QuickAction::PanoLinear}},
        {"OPTIM", {QuickAction::CephOptimized}},
        {"BONE", {QuickAction::CephBone}},
        {"EDGES", {QuickAction::CephEdges}},
        {"BEST", {QuickAction::PanoOptimized}},
        {"HIGH", {QuickAction::PanoStrong}}};
    for (int id = 10000; id <= 20088; ++id) {
        const int action = QuickActionFromAlgorithmId(id);
        const bool hasOne = (id >= 10001 && id <= 10016) || (id >= 20001 && id <= 20043) ||
                            (id >= 20045 && id <= 20047) || (id >= 20053 && id <= 20073);
        ASSERT_EQ(action != QuickAction::None, hasOne) << id;
        const std::string name = hasOne ? AlgorithmIdToString(id, "") : "";
        for (const auto& [ending, actions] : kinds) {
            EXPECT_TRUE(!name.ends_with(ending) || actions.contains(action)) << name;
        }
        if (name.ends_with("LINEAR")) {
            EXPECT_EQ(action == QuickAction::CephLinear, name.find("CEPH") != std::string::npos) << name;
        }
    }
    EXPECT_EQ(QuickActionFromAlgorithmId(0), QuickAction::None);
    EXPECT_EQ(QuickActionName(26), "");
}

using QuickActionBitmapsTest = Testing::WindowTest;

TEST_F(QuickActionBitmapsTest, NoTwoButtonsOrStatesLookAlike) {
    ASSERT_TRUE(LoadQuickActionBitmaps());
    ASSERT_TRUE(LoadQuickActionBitmaps());
    std::set<std::string> seen;
    for (int action = 0; action < QuickAction::Count; ++action) {
        if (!QuickActionHasPicto(action)) continue;
        for (int state = 0; state < 4; ++state) {
            const wxImage image = GetQuickActionBitmap(action, PictureState(state)).ConvertToImage();
            ASSERT_EQ(image.GetSize(), wxSize(32, 32));
            wxImageHistogram colours;
            image.ComputeHistogram(colours);
            EXPECT_EQ(colours.count(wxImageHistogram::MakeKey(255, 0, 0)), 0u) << action;
            EXPECT_TRUE(seen.emplace(image.GetData(), image.GetData() + 32 * 32 * 3).second) << action;
        }
    }
    const wxBitmap alone = GetQuickActionBitmap(QuickAction::LutThresholds, PictureState::Normal);
    EXPECT_EQ(alone.GetSize(), wxSize(18, 13));
    EXPECT_NE(alone.GetMask(), nullptr);
    EXPECT_FALSE(GetQuickActionBitmap(26, PictureState::Normal).IsOk());
}

}  // namespace
