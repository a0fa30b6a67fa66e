#include "gui/controls/FoldPanelBar.h"

#include "testing/windows/WindowTest.h"

namespace {

using namespace Controls;
using FoldPanelBarTest = Testing::WindowTest;

TEST_F(FoldPanelBarTest, FoldsOnAClickAndKeepsItsPlace) {
    auto* bar = new wxFoldPanelBar(NewFrame({300, 300}));
    std::vector<wxFoldPanel*> pages;
    std::vector<wxWindow*> windows;
    for (const auto& [width, collapsed] : {std::pair{250, true}, {50, false}, {50, false}, {50, false}}) {
        pages.push_back(bar->AddFoldPanel("Page", collapsed));
        windows.push_back(new wxPanel(pages.back(), wxID_ANY, wxDefaultPosition, {width, 200}));
        bar->AddFoldPanelWindow(pages.back(), windows.back(), 8, 5, 10);
    }
    Show(*bar);
    const int caption = pages[0]->GetSize().y;
    EXPECT_FALSE(windows[0]->IsShown());
    EXPECT_EQ(windows[1]->GetRect(), wxRect(5, caption + 8, bar->GetClientSize().x - 15, 200));
    EXPECT_GE(bar->GetBestSize().x, 265);

    bar->Scroll(0, 10);
    Settle();
    const wxPoint place = pages[2]->GetScreenPosition();
    for (const bool open : {false, true}) {
        Click(*pages[2], {100, 5});
        EXPECT_EQ(windows[2]->IsShown(), open);
        EXPECT_EQ(pages[2]->GetScreenPosition(), place);
        EXPECT_EQ(pages[3]->GetScreenPosition().y - place.y, open ? pages[1]->GetSize().y : caption);
    }

    // With nothing left to scroll, the first page is at the top again.
    for (wxFoldPanel* page : pages) page->Expand(false);
    Settle();
    EXPECT_EQ(pages[0]->GetPosition(), wxPoint(0, 0));
}

}  // namespace
