#include "apps/editor/MordalFrame.h"

#include <gmock/gmock.h>
#include <wx/notebook.h>
#include <wx/sizer.h>
#include <wx/statusbr.h>

#include "apps/editor/MordalPage.h"
#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/DumpTree.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace Editor {
namespace {

using namespace Testing;
using testing::ElementsAre;

class MordalFrameTest : public WindowTest {
  protected:
    MordalFrameTest() {
        WriteBytes(first, ReadBytes(SampleFolder() + "/test_files/CT_small.dcm"));
        WriteBytes(second, ReadBytes(SampleFolder() + "/test_files/MR_small.dcm"));
        Show(*frame);
    }

    int OpenFolder() { return frame->OpenFiles(wxArrayString(1, &folderPath)); }
    MordalNotebook& Notebook() { return dynamic_cast<MordalNotebook&>(*frame->FindWindow(10023)); }

    TempFolder folder;
    const wxString folderPath = FromPathBytes(folder.Path());
    const std::string first = folder.File("a \"é.dcm");
    const std::string second = folder.File("b");
    MordalFrame* const frame = new MordalFrame("Mordal", {1000, 600});
};

TEST_F(MordalFrameTest, OpensWhatItCanEditInSilenceAndSavesThePageThatIsShown) {
    PressKey('S', wxMOD_CONTROL);
    WriteBytes(folder.File("c.txt"), std::string(400, 'x'));
    WriteBytes(folder.File("cut.dcm"), ReadBytes(first).substr(0, 20000));
    EXPECT_EQ(OpenFolder(), 2);
    EXPECT_EQ(frame->GetStatusBar()->GetStatusText(), FromPathBytes(second));
    EXPECT_THAT(DialogTexts(), ElementsAre());

    Notebook().SetSelection(0);
    Settle();
    const std::string copy = folder.File("copy");
    AnswerFileDialog(copy);
    PressKey('S', wxMOD_CONTROL);
    EXPECT_THAT(ListDicomDifferences(first, copy), ElementsAre("00080018"));
    EXPECT_EQ(frame->GetStatusBar()->GetStatusText(), FromPathBytes(first));
}

TEST_F(MordalFrameTest, OpensAndSavesAFileWithAStaleMetaGroup) {
    const std::string stale = folder.File("stale"), copy = folder.File("copy");
    const auto getMetaGroup = [](const std::string& file) {
        return file.substr(132, 12 + static_cast<unsigned char>(file[140]));
    };
    std::string bytes = ReadBytes(first);
    WriteBytes(stale, bytes.insert(132 + getMetaGroup(bytes).size(), getMetaGroup(ReadBytes(second))));
    ASSERT_EQ(OpenFolder(), 3);
    ASSERT_TRUE(Notebook().GetSelectedPage()->Save(FromPathBytes(copy)));
    EXPECT_THAT(ListDicomDifferences(first, copy), ElementsAre("00080018"));
}

TEST_F(MordalFrameTest, ASaveOverTheSourceThatFailsSaysSoAndLeavesItWhole) {
    OpenFolder();
    Settle();
    const std::string before = ReadBytes(second);
    AnswerFileDialog(second);
    AnswerDialog(wxID_OK);
    {
        const FullDisk full(2000);
        Click(*Notebook().GetSelectedPage()->FindWindow(10027));
    }
    EXPECT_THAT(DialogTexts(), ElementsAre(testing::_, "Cannot save this image as '" + second + "' file"));
    EXPECT_EQ(ReadBytes(second), before);
    EXPECT_EQ(folder.Names().size(), 2u);
}

TEST_F(MordalFrameTest, TheFirstPageGetsRoomForEveryPanelAndTheValuesOfTheTree) {
    frame->SetSize(683, 384);
    OpenFolder();
    MordalPage& page = *Notebook().GetSelectedPage();
    auto& tree = dynamic_cast<MordalTreeCtrl&>(*page.FindWindow(10025));
    const int valueStart = tree.GetCellRect(tree.GetRootItem(), MordalTreeCtrl::ValueColumn).x;
    EXPECT_TRUE(WaitUntil([&] { return tree.GetSize().x > valueStart + 200; }));
    auto& tabs = dynamic_cast<wxNotebook&>(*page.FindWindow(10026));
    for (size_t tab = 0; tab < tabs.GetPageCount(); ++tab) {
        tabs.SetSelection(tab);
        Settle();
        const wxWindow& panel = *tabs.GetPage(tab);
        EXPECT_TRUE(wxRect(panel.GetClientSize()).Contains(wxRect(panel.GetSizer()->GetMinSize()))) << tab;
    }
}

TEST(Mordal, SaysInOneLineThatThereIsNoDisplay) {
    EXPECT_THAT(
        RunTool("env -i ASAN_OPTIONS=detect_leaks=0 " + Quote(ProgramPath("Mordal")) + " 2>&1; echo $?"),
        testing::MatchesRegex("Cannot open the display[^\n]*\n255\n"));
}

}  // namespace
}  // namespace Editor
