#include "gui/controls/RangeSlider.h"

#include <wx/button.h>
#include <wx/panel.h>

#include <climits>

#include "testing/windows/WindowTest.h"

namespace {

using namespace Controls;

// Thumbs of 24 pixels leave a track of 200, so each pixel is one value. The middle of a thumb of even
// length lies half a pixel early, which makes a drag end one value below.
class RangeSliderTest : public Testing::WindowTest {
  protected:
    wxRangeSlider* NewSlider(long orientation) {
        const wxSize size = orientation == wxSL_HORIZONTAL ? wxSize(248, 24) : wxSize(24, 248);
        auto* slider = new wxRangeSliderGradient(panel, wxID_ANY, 50, 150, 0, 200, {10, 10}, size,
                                                 orientation | wxBORDER_NONE);
        for (const auto& [type, name] : {std::pair{wxEVT_RANGE_LOW_CHANGED, "low"},
                                         {wxEVT_RANGE_HIGH_CHANGED, "high"},
                                         {wxEVT_RANGE_BAND_CHANGED, "band"},
                                         {wxEVT_RANGE_RELEASED, "released"}}) {
            const auto note = [this, name = name](wxRangeEvent& event) {
                events += wxString::Format("%s %d-%d;", name, event.GetLow(), event.GetHigh()).utf8_string();
            };
            panel->Bind(type, note, slider->GetId());
        }
        Show(*slider);
        return slider;
    }
    std::string TakeEvents() { return std::exchange(events, {}); }

    wxPanel* panel = new wxPanel(NewFrame({300, 300}));
    std::string events;
};

TEST_F(RangeSliderTest, ThumbsAndBandFollowTheMouse) {
    wxRangeSlider* slider = NewSlider(wxSL_HORIZONTAL);
    const wxImage picture = Picture(*slider);
    EXPECT_EQ(ColourAt(picture, 49, 1), *wxBLACK);
    EXPECT_NEAR(picture.GetRed(124, 1), 128, 2);
    EXPECT_EQ(ColourAt(picture, 198, 1), *wxWHITE);

    Drag(*slider, {60, 5}, {41, 60});
    EXPECT_EQ(TakeEvents(), "low 39-150;low 30-150;released 30-150;");
    Drag(*slider, {190, 5}, {212, 5});
    EXPECT_EQ(TakeEvents(), "high 30-160;high 30-171;released 30-171;");
    // An odd width is kept, also against the end.
    Drag(*slider, {100, 5}, {60, 5});
    EXPECT_EQ(TakeEvents(), "band 10-151;band 0-141;released 0-141;");
    Drag(*slider, {10, 5}, {400, 5});
    EXPECT_EQ(TakeEvents(), "low 141-141;released 141-141;");
    Drag(*slider, {10, 5}, {30, 5});
    EXPECT_EQ(TakeEvents(), "");
}

TEST_F(RangeSliderTest, VerticalOneTakesMouseAndKeys) {
    wxRangeSlider* slider = NewSlider(wxSL_VERTICAL);
    auto* next = new wxButton(panel, wxID_ANY, "Next", {100, 10});
    Drag(*slider, {5, 190}, {5, 240});
    EXPECT_EQ(TakeEvents(), "high 50-174;high 50-199;released 50-199;");
    PressKey(WXK_DOWN);
    PressKey(WXK_DOWN);
    PressKey(WXK_LEFT);
    EXPECT_EQ(TakeEvents(), "band 51-200;released 51-200;released 51-200;released 51-200;");
    PressKey(WXK_UP, wxMOD_SHIFT);
    EXPECT_EQ(TakeEvents(), "high 51-199;released 51-199;released 51-199;");
    PressKey(WXK_TAB);
    EXPECT_TRUE(next->HasFocus());
}

TEST_F(RangeSliderTest, LetsGoOfTheMouseWhenItsPaneIsDisabled) {
    wxRangeSlider* slider = NewSlider(wxSL_HORIZONTAL);
    MoveMouse(*slider, {60, 5});
    PressMouse();
    panel->Disable();
    ReleaseMouse();
    EXPECT_FALSE(slider->HasCapture());
    panel->Enable();
    MoveMouse(*slider, {100, 5});
    EXPECT_EQ(TakeEvents(), "released 50-150;");
}

TEST_F(RangeSliderTest, BearsAnyRangeAndSize) {
    wxRangeSlider* slider = NewSlider(wxSL_HORIZONTAL);
    slider->SetRange(300, 160);
    EXPECT_EQ(TakeEvents(), "low 160-150;high 160-160;");
    slider->SetRange(7, 7);
    EXPECT_EQ(TakeEvents(), "high 160-7;low 7-7;");
    Drag(*slider, {10, 5}, {100, 5});
    EXPECT_EQ(TakeEvents(), "released 7-7;");

    slider->SetRange(INT_MIN, INT_MAX);
    slider->SetValues(INT_MAX, INT_MIN);
    Drag(*slider, {100, 5}, {200, 5});
    PressKey(WXK_RIGHT);
    slider->SetSize(1, 24);
    Drag(*slider, {0, 5}, {100, 5});
    EXPECT_EQ(slider->GetLow(), INT_MIN);
    EXPECT_EQ(slider->GetHigh(), INT_MAX);
}

}  // namespace
