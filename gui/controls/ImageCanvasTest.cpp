#include "gui/controls/ImageCanvas.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <wx/menu.h>
#include <wx/sizer.h>

#include <ctime>
#include <set>

#include "gui/controls/BitmapFunctions.h"
#include "testing/windows/WindowTest.h"

namespace {

using namespace Controls;
using testing::ElementsAre;

class Canvas : public wxImageCanvas {
  public:
    using wxImageCanvas::wxImageCanvas;
    bool UseGraphicsContext() override { return smooth; }
    void DrawContent(wxDC& dc) override {
        ++paints;
        wxImageCanvas::DrawContent(dc);
    }
    void OnScrollWin(wxScrollWinEvent& event) override { lastScroll = event.GetEventType(); }

    bool smooth = false;
    wxEventType lastScroll = wxEVT_NULL;
    int paints = 0;
};

// Red and green tell the column and the row of a pixel, as far as a byte goes.
wxBitmap Coordinates(int width, int height) {
    wxImage image(width, height);
    unsigned char* sample = image.GetData();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x, sample += 3) {
            sample[0] = static_cast<unsigned char>(x);
            sample[1] = static_cast<unsigned char>(y);
        }
    }
    return wxBitmap(image);
}

class ImageCanvasTest : public Testing::WindowTest {
  protected:
    ImageCanvasTest() {
        canvas->SetBackgroundColour(*wxBLUE);
        frame->Bind(wxEVT_IMAGE_CANVAS_ZOOM,
                    [this](auto& event) { percents.push_back(event.GetExtraLong()); });
        Show(*canvas);
    }

    wxPoint PixelAt(const wxPoint& client) const {
        wxPoint pixel;
        bool outside;
        canvas->ClientToImage(canvas->CalcUnscrolledPosition(client), pixel, outside);
        return pixel;
    }
    wxPoint PixelInTheMiddle() const { return PixelAt(wxPoint(0, 0) + canvas->GetClientSize() / 2); }

    wxFrame* frame = NewFrame({600, 400});
    Canvas* canvas = new Canvas(frame);
    std::vector<long> percents;
};

TEST_F(ImageCanvasTest, WheelStepsThroughTheTable) {
    canvas->SetBitmap(Coordinates(100, 50));
    EXPECT_TRUE(canvas->SetZoom(0.8f));
    EXPECT_EQ(canvas->GetZoomIndex(), 5u);
    TurnWheel(*canvas, -4);
    canvas->SetZoom(0.05f);
    TurnWheel(*canvas, -1);
    TurnWheel(*canvas, 1);
    canvas->SetZoom(12);
    TurnWheel(*canvas, 1);
    EXPECT_THAT(percents, ElementsAre(100, 80, 75, 66, 50, 33, 10, 25, 1000));
    EXPECT_EQ(canvas->GetZoomIndex(), canvas->GetZoomCount() - 1);
}

TEST_F(ImageCanvasTest, ATouchpadZoomsByWholeNotches) {
    for (const int rotation : {50, 50, 50, 50, -60, -30, -30}) {
        wxMouseEvent event(wxEVT_MOUSEWHEEL);
        event.m_wheelDelta = 120;
        event.m_wheelRotation = rotation;
        canvas->ProcessWindowEvent(event);
    }
    EXPECT_THAT(percents, ElementsAre(150, 100));
}

TEST_F(ImageCanvasTest, CentresASmallImageOnTheBackground) {
    canvas->SetBitmap(Coordinates(100, 50));
    canvas->SetZoom(2);
    ASSERT_EQ(canvas->GetOffset(), wxPoint(200, 150));
    EXPECT_FALSE(canvas->IsScrollable());
    for (const bool smooth : {false, true}) {
        canvas->smooth = smooth;
        canvas->Refresh();
        const wxImage picture = Picture(*canvas);
        EXPECT_EQ(ColourAt(picture, 199, 150), *wxBLUE);
        EXPECT_EQ(ColourAt(picture, 200, 150), wxColour(0, 0, 0));
        EXPECT_EQ(ColourAt(picture, 399, 249), wxColour(99, 49, 0));
        EXPECT_EQ(ColourAt(picture, 399, 250), *wxBLUE);
    }

    for (const auto& [x, column, beside] :
         {std::tuple{198, 0, true}, {199, 0, false}, {399, 99, false}, {400, 99, true}}) {
        wxPoint pixel;
        bool outside;
        ASSERT_TRUE(canvas->ClientToImage({x, 160}, pixel, outside));
        EXPECT_EQ(pixel, wxPoint(column, 5));
        EXPECT_EQ(outside, beside) << x;
    }

    EXPECT_FALSE(canvas->SetBitmap(wxNullBitmap));
    EXPECT_EQ(ColourAt(Picture(*canvas), 300, 200), *wxBLUE);
}

TEST_F(ImageCanvasTest, ImageFollowsADragAndKeepsItsMiddleThroughZooms) {
    // Wider than the window, but at first less high.
    canvas->SetBitmap(Coordinates(3000, 300));
    Drag(*canvas, {500, 200}, {100, 220});
    EXPECT_EQ(canvas->GetViewStart(), wxPoint(400, 0));
    EXPECT_EQ(canvas->GetMouseDelta(), wxPoint(-200, 10));

    const wxPoint middle(700, 150);
    EXPECT_EQ(PixelInTheMiddle(), middle);
    for (const int notches : {4, 6, -11}) {
        TurnWheel(*canvas, notches);
        EXPECT_NEAR(PixelInTheMiddle().x, middle.x, 2) << canvas->GetZoom();
        EXPECT_NEAR(PixelInTheMiddle().y, middle.y, 2) << canvas->GetZoom();
    }

    canvas->SetZoom(10);
    const wxPoint start = canvas->GetViewStart();
    percents.clear();
    EXPECT_TRUE(canvas->UpdateBitmap(Coordinates(3000, 300)));
    EXPECT_EQ(canvas->GetViewStart(), start);
    EXPECT_TRUE(percents.empty());

    canvas->Scroll(30, 30);
    Drag(*canvas, {100, 100}, {131, 300});
    EXPECT_EQ(canvas->GetViewStart(), wxPoint(0, 0));
}

TEST_F(ImageCanvasTest, ADragGoesOnThroughAZoomAlsoWithoutScrollBars) {
    canvas = new Canvas(NewFrame({600, 400}), wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE);
    Show(*canvas);
    canvas->SetBitmap(Coordinates(1000, 1000));
    MoveMouse(*canvas, {595, 100});
    PressMouse();
    TurnWheel(*canvas, 1, {595, 100});
    MoveMouse(*canvas, {585, 100});
    ReleaseMouse();
    EXPECT_EQ(canvas->GetViewStart(), wxPoint(160, 100));
}

TEST_F(ImageCanvasTest, ShowsThePixelThatItReportsAtEveryZoom) {
    canvas->SetBitmap(Coordinates(4000, 1500));
    for (const float zoom : {1.0f, 3.0f, 10.0f}) {
        canvas->SetZoom(zoom);
        canvas->Scroll(99999, 99999);
        const wxImage picture = Picture(*canvas);
        for (int step = 0; step < 350; ++step) {
            const wxPoint pixel = PixelAt({step, step});
            ASSERT_EQ(ColourAt(picture, step, step), wxColour(pixel.x % 256, pixel.y % 256, 0))
                << zoom << " " << step;
        }
        EXPECT_EQ(PixelAt(canvas->GetClientRect().GetBottomRight()), wxPoint(3999, 1499));
    }
}

TEST_F(ImageCanvasTest, ScrollBarMovesThePictureAndTellsADerivedCanvas) {
    canvas->SetBitmap(Coordinates(1000, 1000));
    canvas->SetZoom(2);
    canvas->Scroll(0, 0);
    Settle();
    EXPECT_EQ(canvas->lastScroll, wxEVT_NULL);
    const int bar = canvas->GetSize().x - 3;
    MoveMouse(*canvas, {bar - 1, 40});
    Drag(*canvas, {bar, 40}, {bar, 140});
    EXPECT_EQ(canvas->lastScroll, wxEVT_SCROLLWIN_THUMBRELEASE);
    const wxPoint pixel = PixelAt({10, 10});
    EXPECT_NEAR(pixel.y, 255, 25);
    EXPECT_EQ(ColourAt(Picture(*canvas), 10, 10), wxColour(5, pixel.y % 256, 0));
}

TEST_F(ImageCanvasTest, SmoothScalingBlendsAndLosesNoThinLine) {
    wxImage image(800, 800);
    image.SetRGB({400, 0, 1, 800}, 255, 255, 255);
    canvas->SetBitmap(wxBitmap(image));
    canvas->Scroll(100, 200);
    const auto levels = [&](float zoom) {
        canvas->SetZoom(zoom);
        const wxImage picture = Picture(*canvas);
        std::set<int> seen;
        for (int x = 270; x < 330; ++x) seen.insert(picture.GetRed(x, 200));
        return seen;
    };
    EXPECT_THAT(levels(8), ElementsAre(0, 255));
    canvas->smooth = true;
    EXPECT_GT(levels(10).size(), 8u);
    EXPECT_GT(*levels(0.125f).rbegin(), 20);

    // What was kept of the reduced image does not outlive a change of its pixels.
    ASSERT_TRUE(DrawBitmapAt(wxBitmap(wxImage(800, 800)), canvas->GetBitmap(), {0, 0}));
    EXPECT_THAT(levels(0.125f), ElementsAre(0));
}

TEST_F(ImageCanvasTest, FitModeFollowsTheWindowEvenThroughAnEmptyOne) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    wxSizerItem* sash = row->AddSpacer(0);
    row->Add(canvas, wxSizerFlags(1).Expand());
    frame->SetSizer(row);
    const auto setWidth = [&](int width) {
        sash->AssignSpacer(600 - width, 0);
        frame->Layout();
        Settle();
    };
    canvas->SetBitmap(Coordinates(3000, 1500));
    setWidth(150);
    canvas->SetAutoFit(true);
    EXPECT_FLOAT_EQ(canvas->GetZoom(), 0.05f);
    EXPECT_FALSE(canvas->SetZoomIndex(6) || canvas->ZoomOut() || canvas->ZoomToActualSize());
    TurnWheel(*canvas, 1);
    EXPECT_EQ(canvas->GetZoomIndex(), 0u);

    setWidth(0);
    EXPECT_GT(canvas->GetZoom(), 0);
    setWidth(600);
    EXPECT_FLOAT_EQ(canvas->GetZoom(), 0.2f);
    EXPECT_FALSE(canvas->IsScrollable());
    const wxImage picture = Picture(*canvas);
    EXPECT_EQ(ColourAt(picture, 599, 49), *wxBLUE);
    EXPECT_EQ(ColourAt(picture, 599, 50), wxColour(2997 % 256, 2, 0));

    ASSERT_TRUE(canvas->Rotate(1) && canvas->SetBitmap(canvas->GetBitmap()));
    EXPECT_EQ(canvas->GetOffset(), wxPoint(200, 0));
}

TEST_F(ImageCanvasTest, LeavesTheMenusTheirKeys) {
    auto* menu = new wxMenu;
    menu->Append(wxID_OPEN, "Open\tCtrl-O");
    frame->SetMenuBar(new wxMenuBar);
    frame->GetMenuBar()->Append(menu, "File");
    bool opened = false;
    frame->Bind(wxEVT_MENU, [&](wxCommandEvent&) { opened = true; });
    Settle();
    Click(*canvas);
    ASSERT_TRUE(canvas->HasFocus());
    PressKey('O', wxMOD_CONTROL);
    EXPECT_TRUE(opened);
}

TEST_F(ImageCanvasTest, PaintCostsByTheWindowNotByTheZoom) {
    canvas->SetBitmap(Coordinates(3000, 1500));
    // In processor time, which other programs disturb least.
    const auto paintAt = [&](float zoom) {
        canvas->SetZoom(zoom);
        const std::clock_t start = std::clock();
        canvas->Update();
        return std::clock() - start;
    };
    const auto peakMegabytes = [] {
        rusage usage;
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss / 1024;
    };
    Settle();
    for (const bool smooth : {false, true}) {
        canvas->smooth = smooth;
        const long idle = peakMegabytes();
        std::clock_t enlarged = paintAt(10);
        EXPECT_LT(peakMegabytes() - idle, 100);
        std::clock_t reduced = paintAt(0.5f);
        for (int round = 0; round < 25; ++round) {
            enlarged = std::min(enlarged, paintAt(10));
            reduced = std::min(reduced, paintAt(0.5f));
        }
        EXPECT_LE(enlarged, 2 * reduced) << smooth;
    }
    EXPECT_GE(canvas->paints, 104);
}

}  // namespace
