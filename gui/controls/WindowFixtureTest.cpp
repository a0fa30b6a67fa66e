// Every window test relies on the fixture to notice what goes wrong and to deliver what it is given.

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>
#include <wx/dirdlg.h>
#include <wx/filedlg.h>
#include <wx/msgdlg.h>
#include <wx/panel.h>
#include <wx/textdlg.h>

#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace {

using testing::ElementsAre;
using WindowFixtureTest = Testing::WindowTest;

TEST_F(WindowFixtureTest, FailsOnAssertionsAndUnexpectedDialogs) {
    EXPECT_NONFATAL_FAILURE(wxImage().GetWidth(), "toolkit assertion");
    EXPECT_NONFATAL_FAILURE(wxMessageBox("Surprise"), "Surprise");
}

TEST_F(WindowFixtureTest, TellsClicksFromDoubleClicksUnderAWindowManager) {
    StartWindowManager();
    auto* panel = new wxPanel(NewFrame());
    panel->SetBackgroundColour(*wxRED);
    Show(*panel);
    std::string seen;
    panel->Bind(wxEVT_LEFT_DOWN, [&](wxMouseEvent& event) { seen += std::to_string(event.GetX()); });
    panel->Bind(wxEVT_LEFT_DCLICK, [&](wxMouseEvent&) { seen += "D"; });
    Click(*panel, {7, 7});
    Click(*panel, {7, 7});
    DoubleClick(*panel, {7, 7});
    Click(*panel, {7, 7});
    EXPECT_EQ(seen, "777D7");
    EXPECT_EQ(ColourAt(Picture(*panel), 0, 0), *wxRED);
}

TEST_F(WindowFixtureTest, AnswersDialogs) {
    AnswerDialog(wxID_NO);
    EXPECT_EQ(wxMessageBox("Sure?", "", wxYES_NO), wxNO);
    UseDialog([](wxDialog&) { TypeText("Ab+1\n"); });
    EXPECT_EQ(wxGetTextFromUser("Name", "Rename"), "Ab+1");
    EXPECT_THAT(DialogTexts(), ElementsAre("Sure?", "Rename"));

    const Testing::TempFolder folder;
    const std::string path = folder.File("a.dcm");
    Testing::WriteBytes(path, "");
    for (const long style : {wxFD_OPEN, wxFD_SAVE}) {
        AnswerFileDialog(path, 1);
        wxFileDialog dialog(nullptr, "File", "", "", "Text|*.txt|Images|*.dcm", style);
        ASSERT_EQ(dialog.ShowModal(), wxID_OK);
        EXPECT_EQ(dialog.GetPath().utf8_string(), path);
        EXPECT_EQ(dialog.GetFilterIndex(), 1);
    }
    AnswerFileDialog(folder.Path());
    EXPECT_EQ(wxDirSelector().utf8_string(), folder.Path());
}

}  // namespace
