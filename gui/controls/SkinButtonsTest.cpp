#include "gui/controls/SkinButtons.h"

#include <wx/dialog.h>
#include <wx/panel.h>

#include "testing/windows/WindowTest.h"

namespace {

using namespace Controls;
using Button = wxSkinButtonBase;

wxBitmap Square(const wxColour& colour) {
    wxImage image(30, 30);
    image.SetRGB({0, 0, 30, 30}, colour.Red(), colour.Green(), colour.Blue());
    return wxBitmap(image);
}

class SkinButtonsTest : public Testing::WindowTest {
  protected:
    SkinButtonsTest() {
        panel->SetBackgroundColour(*wxYELLOW);
        panel->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { events += "click;"; });
        panel->Bind(wxEVT_TOGGLEBUTTON,
                    [this](wxCommandEvent& event) { events += event.GetInt() ? "on;" : "off;"; });
        Show(*panel);
    }
    static wxColour Face(wxWindow& button, int x = 15) { return ColourAt(Picture(button), x, 15); }

    wxPanel* panel = new wxPanel(NewFrame({300, 100}));
    const wxBitmap normal = Square(*wxRED);
    std::string events;
};

TEST_F(SkinButtonsTest, PushButtonShowsItsStatesAndClicksOnlyInside) {
    auto* button = new wxSkinButtonBitmap(panel, wxID_ANY, normal);
    button->SetBitmapPressed(Square(*wxGREEN));
    button->SetBitmapHover(Square(*wxBLUE));
    EXPECT_EQ(button->GetSize(), wxSize(30, 30));
    EXPECT_EQ(Face(*button), *wxRED);
    MoveMouse(*button);
    EXPECT_EQ(Face(*button), *wxBLUE);
    PressMouse();
    EXPECT_EQ(Face(*button), *wxGREEN);
    MoveMouse(*button, {80, 15});
    EXPECT_EQ(Face(*button), *wxRED);
    MoveMouse(*button);
    EXPECT_EQ(Face(*button), *wxGREEN);
    ReleaseMouse();
    Drag(*button, {15, 15}, {80, 15});
    Click(*button, wxDefaultPosition, wxMOUSE_BTN_RIGHT);
    EXPECT_EQ(events, "click;");
    DoubleClick(*button);
    EXPECT_EQ(events, "click;click;click;");

    button->Disable();
    EXPECT_EQ(Face(*button, 15), *wxYELLOW);
    EXPECT_EQ(Face(*button, 16), *wxRED);
}

TEST_F(SkinButtonsTest, NothingSticksAfterADialogOrWhileDisabled) {
    auto* button = new wxSkinButtonBitmap(panel, wxID_ANY, normal);
    button->SetBitmapHover(Square(*wxBLUE));
    button->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) {
        wxDialog(panel, wxID_ANY, "Ask", {600, 500}).ShowModal();
    });
    UseDialog([](wxDialog& dialog) { MoveMouse(dialog); });
    Settle();
    Click(*button);
    EXPECT_EQ(Face(*button), *wxRED);

    MoveMouse(*button);
    PressMouse();
    panel->Disable();
    ReleaseMouse();
    EXPECT_FALSE(button->HasCapture() || button->IsPressed());
}

TEST_F(SkinButtonsTest, ToggleButtonChangesWithEveryWholeClick) {
    auto* button = new wxSkinButtonToggle(panel, wxID_ANY, normal);
    Settle();
    Click(*button);
    Drag(*button, {15, 15}, {80, 15});
    EXPECT_TRUE(button->GetValue());
    DoubleClick(*button);
    Click(*button);
    EXPECT_EQ(events, "on;off;on;off;");
}

TEST_F(SkinButtonsTest, TimedStylesTellSingleFromDoubleClicks) {
    auto* button = new Button;
    ASSERT_TRUE(button->Create(panel, wxID_ANY, "", normal));
    EXPECT_FALSE(button->SetButtonStyle(0x0403) || button->SetButtonStyle(0x0601));
    for (const auto& [style, clicks, expected, on] : {std::tuple{Button::ToggleOnSingleClick, 1, "on;", true},
                                                      {Button::ToggleOnSingleClick, 2, "click;", true},
                                                      {Button::ToggleOnDoubleClick, 1, "click;", true},
                                                      {Button::ToggleOnDoubleClick, 2, "off;", false}}) {
        ASSERT_TRUE(button->SetButtonStyle(style | Button::LabelBelow));
        events.clear();
        // Not through the display, where a busy machine could let the timer run out between two clicks.
        for (int click = 0; click < clicks; ++click) {
            for (const auto& type : {click == 0 ? wxEVT_LEFT_DOWN : wxEVT_LEFT_DCLICK, wxEVT_LEFT_UP}) {
                wxMouseEvent event(type);
                button->ProcessWindowEvent(event);
            }
        }
        ASSERT_TRUE(WaitUntil([&] { return !events.empty(); }));
        EXPECT_EQ(events, expected);
        EXPECT_EQ(button->IsPressed(), on);
    }
}

TEST_F(SkinButtonsTest, PictureLiesOppositeTheLabel) {
    auto* button = new Button;
    ASSERT_TRUE(button->Create(panel, wxID_ANY, "", normal));
    const wxSize text = button->GetTextExtent("A long label");
    const int middle = (text.x + 8 - 30) / 2;
    for (const auto& [layout, corner] : {std::pair{Button::LabelLeft, wxPoint(text.x + 8, 2)},
                                         {Button::LabelRight, {2, 2}},
                                         {Button::LabelAbove, {middle, text.y + 8}},
                                         {Button::LabelBelow, {middle, 2}}}) {
        button->SetButtonStyle(layout | Button::Push);
        button->SetLabel("A long label");
        const wxImage picture = Picture(*button);
        EXPECT_EQ(ColourAt(picture, corner.x, corner.y), *wxRED) << layout;
        EXPECT_EQ(ColourAt(picture, corner.x + 29, corner.y + 29), *wxRED) << layout;
    }
}

TEST_F(SkinButtonsTest, OneRadioButtonIsLitAndEitherSideMayGoFirst) {
    auto group = std::make_unique<wxSkinButtonRadioGroup>();
    std::vector<wxSkinButtonRadio*> buttons;
    for (int i = 0; i < 3; ++i)
        buttons.push_back(new wxSkinButtonRadio(panel, wxID_ANY, normal, group.get(), {40 * i, 0}));
    const auto lit = [&] {
        std::string states;
        for (const auto* button : buttons) states += button->GetValue() ? '1' : '0';
        return states;
    };
    Settle();
    EXPECT_EQ(lit(), "100");
    buttons[0]->SetValue(false);
    buttons[1]->SetValue(true);
    Click(*buttons[2]);
    Click(*buttons[2]);
    EXPECT_EQ(lit(), "001");

    delete buttons.back();
    buttons.pop_back();
    Click(*buttons[0]);
    EXPECT_EQ(lit(), "10");
    EXPECT_EQ(events, "click;click;");
    group.reset();
    Click(*buttons[1]);
}

}  // namespace
