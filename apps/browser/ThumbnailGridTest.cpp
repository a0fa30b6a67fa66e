#include "apps/browser/ThumbnailGrid.h"

#include <gmock/gmock.h>
#include <wx/settings.h>

#include <algorithm>
#include <atomic>
#include <semaphore>
#include <thread>

#include "apps/browser/ThumbnailService.h"
#include "gui/controls/WxText.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace Browser {
namespace {

using ::testing::ElementsAre;

// The renderer does what the path says, and gives a black picture.
class ThumbnailGrid : public Testing::WindowTest {
  protected:
    ThumbnailGrid() {
        SetThumbnailRenderer([this](wxImage& picture, const wxString& path, const wxSize& box) {
            ++m_renderings;
            if (path.StartsWith("wait")) m_gate.acquire();
            if (path.StartsWith("sleep")) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (path.StartsWith("throw")) throw std::bad_alloc();
            return picture.Create(path == "narrow" ? wxSize(1, 500) : box) && !path.StartsWith("fail");
        });
        m_control.Bind(wxEVT_COMMAND_THUMBNAIL_READY, [this](ThumbnailReadyEvent& event) {
            const bool failed = event.GetPicture().GetSize() == GetFailedImage().GetSize();
            m_answers.push_back(event.GetString().utf8_string() + (failed ? " failed" : ""));
        });
    }
    ~ThumbnailGrid() override {
        m_gate.release(10);
        StopThumbnailFactory();
        SetThumbnailRenderer({});
    }

    wxImage Ask(const wxString& path) { return GetThumbnail(&m_control, path, {96, 80}); }

    static wxThumbnailsBase& ShowGrid(const std::vector<wxString>& paths) {
        auto& grid = *new wxThumbnailsBase(NewFrame({340, 250}));
        grid.SetBorder(wxThumbnailsBase::BorderMode::Picture);
        for (const wxString& path : paths) grid.Insert(std::make_unique<wxThumbnailItem>(path, path));
        Show(grid);
        return grid;
    }

    static wxPoint MiddleOf(wxThumbnailsBase& grid, int index) {
        return grid.CalcScrolledPosition(grid.GetLayout().GetItemRect(index).GetPosition() + wxSize(48, 40));
    }

    static wxColour ColourOf(wxThumbnailsBase& grid, int index, const wxSize& offset = {0, 0}) {
        const wxPoint point = MiddleOf(grid, index) + offset;
        return ColourAt(Picture(grid), point.x, point.y);
    }

    std::counting_semaphore<> m_gate{0};
    std::atomic<int> m_renderings = 0;
    wxEvtHandler m_control;
    std::vector<std::string> m_answers;
};

TEST_F(ThumbnailGrid, ServiceAnswersInOrderAndOnceForEachControl) {
    EXPECT_FALSE(Ask("").IsOk());
    wxEvtHandler other;
    for (const char* path : {"wait", "a", "fail", "a", "throw"})
        EXPECT_TRUE(Ask(path).IsSameAs(GetLoadingImage()));
    RequestThumbnail({"a", &other, {96, 80}});
    Ask("b");
    m_gate.release();
    ASSERT_TRUE(WaitUntil([&] { return m_answers.size() == 5; }));
    EXPECT_THAT(m_answers, ElementsAre("wait", "a", "fail failed", "throw failed", "b"));
    EXPECT_EQ(m_renderings, 6);
}

TEST_F(ThumbnailGrid, ServiceRendersOnlySmallFilesAtOnce) {
    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("small"), std::string(102399, 'x'));
    Testing::WriteBytes(folder.File("large"), std::string(102400, 'x'));
    EXPECT_EQ(Ask(FromPathBytes(folder.File("small"))).GetSize(), wxSize(96, 80));
    EXPECT_TRUE(Ask(FromPathBytes(folder.File("large"))).IsSameAs(GetLoadingImage()));
}

TEST_F(ThumbnailGrid, CancellingSparesTheRequestInProgressAndOtherControls) {
    auto& grid = ShowGrid({"wait", "a", "b"});
    ASSERT_TRUE(WaitUntil([&] { return m_renderings == 1; }));
    Ask("c");
    grid.Clear();
    m_gate.release();
    ASSERT_TRUE(WaitUntil([&] { return m_answers.size() == 1; }));
    EXPECT_EQ(m_renderings, 2);

    Ask("wait");
    Ask("d");
    ASSERT_TRUE(WaitUntil([&] { return m_renderings == 3; }));
    CancelThumbnailRequests(&m_control);
    Ask("e");
    m_gate.release();
    ASSERT_TRUE(WaitUntil([&] { return m_answers.size() == 3; }));
    EXPECT_THAT(m_answers, ElementsAre("c", "wait", "e"));
}

TEST_F(ThumbnailGrid, MayDieWhileItsPictureIsMade) {
    auto& grid = ShowGrid({"wait"});
    ASSERT_TRUE(WaitUntil([&] { return m_renderings == 1; }));
    grid.Destroy();
    Ask("a");
    m_gate.release();
    EXPECT_TRUE(WaitUntil([&] { return m_answers.size() == 1; }));
}

TEST_F(ThumbnailGrid, NothingComesAfterTheStopHoweverBusyTheServiceWas) {
    constexpr const char* kinds[] = {"sleep", "fail", "throw", "good"};
    for (int round = 0; round < 10; ++round) {
        auto* grid = new wxThumbnailsBase(NewFrame());
        for (int i = 0; i < 50; ++i) {
            const wxString path = wxString::Format("%s %d", kinds[i % 4], i);
            if (i % 20 == 0) grid->Clear();
            grid->Insert(std::make_unique<wxThumbnailItem>(path, path));
            grid->GetItem(grid->GetItemCount() - 1)->GetBitmap(grid, {96, 80});
            Ask(path);
        }
        const std::size_t before = m_answers.size();
        ASSERT_TRUE(WaitUntil([&] { return m_answers.size() > before; }));
        grid->Destroy();
        StopThumbnailFactory();
        Settle();
        const std::pair atStop(m_answers.size(), m_renderings.load());
        Settle();
        EXPECT_EQ(std::pair(m_answers.size(), m_renderings.load()), atStop);
    }
}

TEST_F(ThumbnailGrid, ShowsPicturesSelectionAndHover) {
    auto& grid = ShowGrid({"wait", "a", "a", "fail", "", "narrow"});
    MoveMouse(grid, {10, 240});
    KeepPicture(grid, "thumbnails-loading");
    EXPECT_NE(ColourOf(grid, 1), *wxBLACK);
    m_gate.release();
    ASSERT_TRUE(WaitUntil([&] { return grid.GetItem(5)->GetBitmap(&grid, {96, 80}).GetWidth() == 1; }));
    Settle();
    EXPECT_EQ(ColourOf(grid, 1), *wxBLACK);
    EXPECT_EQ(ColourOf(grid, 2), *wxBLACK);
    EXPECT_EQ(m_renderings, 4);

    MoveMouse(grid, MiddleOf(grid, 1));
    EXPECT_EQ(ColourOf(grid, 1), wxColour(47, 47, 47));
    Click(grid, MiddleOf(grid, 0));
    EXPECT_EQ(ColourOf(grid, 1), *wxBLACK);
    EXPECT_EQ(ColourOf(grid, 0, {-49, 0}), *wxBLUE);
    EXPECT_EQ(ColourOf(grid, 0, {0, -41}), *wxBLUE);

    const wxColour plain = ColourOf(grid, 3);
    const wxColour highlight = wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT);
    Click(grid, MiddleOf(grid, 3), wxMOUSE_BTN_RIGHT);
    MoveMouse(grid, {-20, -20});
    EXPECT_EQ(ColourOf(grid, 3).Red(), plain.Red() * highlight.Red() / 255);
    KeepPicture(grid, "thumbnails");
}

TEST_F(ThumbnailGrid, FramesWhatTheBorderModeSays) {
    using Mode = wxThumbnailsBase::BorderMode;
    auto& grid = ShowGrid({"narrow"});
    ASSERT_TRUE(WaitUntil([&] { return grid.GetItem(0)->GetBitmap(&grid, {96, 80}).GetWidth() == 1; }));
    // Beside the picture, beside the box, below the box, below the label.
    const wxSize places[] = {{-2, 0}, {-49, 0}, {-45, 40}, {-45, 56}};
    const std::tuple<Mode, bool, const char*> cases[] = {
        {Mode::None, true, "----"}, {Mode::Cell, false, "----"},   {Mode::Cell, true, "-x-x"},
        {Mode::Box, true, "-xx-"},  {Mode::Picture, true, "x---"},
    };
    for (const auto& [mode, always, expected] : cases) {
        grid.SetBorder(mode, always);
        Settle();
        std::string framed;
        for (const wxSize& place : places) framed += ColourOf(grid, 0, place) == *wxLIGHT_GREY ? 'x' : '-';
        EXPECT_EQ(framed, expected) << static_cast<int>(mode);
    }
}

TEST_F(ThumbnailGrid, TellsItsParentOfChangesOnly) {
    auto& grid = ShowGrid({"a", "b"});
    MoveMouse(grid, {10, 240});
    std::string heard;
    wxWindow& parent = *grid.GetParent();
    parent.Bind(
        wxEVT_COMMAND_THUMBNAILS_HOVER_CHANGED, [&](wxCommandEvent&) { heard += 'h'; }, grid.GetId());
    parent.Bind(
        wxEVT_COMMAND_THUMBNAILS_SELECTION_CHANGED, [&](wxCommandEvent&) { heard += 's'; }, grid.GetId());
    MoveMouse(grid, MiddleOf(grid, 0));
    MoveMouse(grid, MiddleOf(grid, 0) + wxSize(9, 9));
    MoveMouse(grid, {-20, -20});
    EXPECT_EQ(std::exchange(heard, ""), "hh");
    for (const int index : {0, 0, 1}) Click(grid, MiddleOf(grid, index));
    EXPECT_EQ(std::ranges::count(heard, 's'), 2);
}

TEST_F(ThumbnailGrid, WithoutARendererReadsTheToolkitsFormats) {
    const Testing::TempFolder folder;
    const wxString path = FromPathBytes(folder.File("small.bmp"));
    ASSERT_TRUE(wxImage(48, 52).SaveFile(path, wxBITMAP_TYPE_BMP));
    SetThumbnailRenderer({});
    EXPECT_EQ(Ask(path).GetSize(), wxSize(73, 79));
    Ask("missing");
    ASSERT_TRUE(WaitUntil([&] { return !m_answers.empty(); }));
    EXPECT_THAT(m_answers, ElementsAre("missing failed"));
}

TEST_F(ThumbnailGrid, ScrollsAndAsksOnlyForWhatIsSeen) {
    std::vector<wxString> paths;
    for (int i = 0; i < 60; ++i) paths.push_back(wxString::Format("%d", i));
    auto& grid = ShowGrid(paths);
    ASSERT_TRUE(WaitUntil([&] { return ColourOf(grid, 8, {0, -30}) == *wxBLACK; }));
    EXPECT_EQ(m_renderings, 9);

    HoldKey(WXK_CONTROL, true);
    Click(grid, MiddleOf(grid, 7) - wxSize(0, 30));
    HoldKey(WXK_CONTROL, false);
    EXPECT_LE(MiddleOf(grid, 7).y + 40 + 16, grid.GetClientSize().y);

    grid.Scroll(0, 1000);
    Settle();
    Click(grid, MiddleOf(grid, 58));
    EXPECT_THAT(grid.GetSelection(), ElementsAre(58));
}

}  // namespace
}  // namespace Browser
