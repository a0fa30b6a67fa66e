#include "gui/controls/ImagePanel.h"

#include "testing/windows/WindowTest.h"

namespace {

using ImagePanelTest = Testing::WindowTest;

TEST_F(ImagePanelTest, CentresWhatFitsAndCropsWhatDoesNot) {
    auto* panel = new Controls::wxImagePanel(NewFrame({100, 60}));
    panel->SetBackgroundColour(*wxBLUE);
    wxImage image(200, 20);
    image.SetRGB(0, 0, 255, 0, 0);
    image.SetRGB(1, 0, 0, 255, 0);
    image.SetMaskColour(0, 255, 0);
    EXPECT_TRUE(panel->SetImage(image));
    Show(*panel);
    const wxImage picture = Picture(*panel);
    EXPECT_EQ(ColourAt(picture, 0, 19), *wxBLUE);
    EXPECT_EQ(ColourAt(picture, 0, 20), *wxRED);
    EXPECT_EQ(ColourAt(picture, 1, 20), *wxBLUE);

    EXPECT_FALSE(panel->SetImage({}));
    panel->Refresh();
    EXPECT_EQ(ColourAt(Picture(*panel), 0, 20), *wxBLUE);
}

}  // namespace
