#include "apps/workbench/OravexFrame.h"

#include <wx/menu.h>

#include "apps/workbench/OravexDicomFilePanel.h"
#include "apps/workbench/WorkbenchTesting.h"

namespace {

using namespace Testing;
using OravexFrameTest = WorkbenchTest;

TEST_F(OravexFrameTest, AFileThatCannotBeOpenedLeavesTheOtherPages) {
    const std::string good = MakeFile("good.dcm", kSensor7);
    AnswerFileDialog(good);
    Frame().ProcessCommand(OravexFrame::OpenId);
    ASSERT_EQ(Notebook().GetPageCount(), 1u);

    WriteBytes(m_folder.File("notes.txt"), "No image");
    EXPECT_FALSE(Frame().OpenFile(FromPathBytes(m_folder.File("notes.txt"))));
    EXPECT_FALSE(Frame().OpenFile(FromPathBytes(SampleFolder() + "/test_files/dicomdirtests/DICOMDIR")));
    AnswerDialog(wxID_OK);
    EXPECT_FALSE(Frame().OpenFile(FromPathBytes(MakeFile("empty.dcm", "del ds.PixelData"))));
    EXPECT_EQ(DialogTexts().back(), "Failed to initialize data! The current page is being removed...");

    Settle();
    ASSERT_EQ(Notebook().GetPageCount(), 1u);
    EXPECT_EQ(StatusText(0), good);
    EXPECT_EQ(StatusText(1), "240 x 160 x 12 x 1 x 1");
    EXPECT_EQ(StatusText(2),
              FormatZoomPercent(Notebook().GetCurrentDicomPanel()->GetCanvas().GetZoomPercent()));
}

TEST_F(OravexFrameTest, TheMenuShowsAndSetsTheMode) {
    EXPECT_TRUE(SetFreeMode(1));
    EXPECT_FALSE(SetFreeMode(2));
    EXPECT_TRUE(Frame().GetMenuBar()->IsChecked(OravexFrame::FreeModeId));
    Frame().ProcessCommand(OravexFrame::StandardModeId);
    EXPECT_FALSE(IsFreeMode());
}

}  // namespace
