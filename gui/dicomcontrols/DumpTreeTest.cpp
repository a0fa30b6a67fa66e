#include "gui/dicomcontrols/DumpTree.h"

#include <gmock/gmock.h>
#include <wx/clipbrd.h>
#include <wx/timer.h>

#include <ctime>

#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/TreeFinder.h"
#include "gui/dicomcontrols/TreeListHeader.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace DicomControls {
namespace {

using DumpTree = wxPatientDataSetDumpTreeListCtrl;
using ::testing::HasSubstr;

class DumpTreeTest : public Testing::WindowTest {
  protected:
    // The script fills the data set "d".
    void MakeFile(const std::string& script) {
        Testing::RunPython(R"(
import sys
from pydicom.dataset import Dataset, FileMetaDataset
def item(**attributes):
    result = Dataset()
    result.update(attributes)
    return result
d = item(SOPClassUID='1.2.840.10008.5.1.4.1.1.7', SOPInstanceUID='1.2.3')
d.file_meta = FileMetaDataset()
d.file_meta.TransferSyntaxUID = '1.2.840.10008.1.2.1'
d.is_little_endian, d.is_implicit_VR = True, False
)" + script + "\nd.save_as(sys.argv[1], write_like_original=False)",
                           {path});
    }

    void MakeNestedFile() {
        MakeFile(R"(
d.SpecificCharacterSet = 'ISO_IR 192'
d.Modality = 'IO'
d.PatientName = 'Yamada^Tarou=山田^太郎'
d.ImageComments = 'Zähne (0008,103e)\r\nδόντια'
d.FrameIncrementPointer = 0x00181063
d.add_new(0x00090010, 'LO', 'MAKER')
d.add_new(0x00091001, 'UN', b'\x01\xfe')
inner = [item(CodeValue='T-1', CodeMeaning='tooth'), item()]
d.ReferencedStudySequence = [item(StudyID='A', PurposeOfReferenceCodeSequence=inner), item(StudyID='B')]
d['ReferencedStudySequence'].is_undefined_length = True
)");
    }

    bool Dump() { return tree->DumpFile(FromPathBytes(path)); }
    wxTreeItemId Row(const char* tag) { return tree->FindItem({}, tag, DumpTree::FindPrefix); }
    std::string Text(const char* tag, int column) {
        return tree->GetItemText(Row(tag), column).utf8_string();
    }
    bool IsTagWhole(const wxTreeItemId& row) {
        return row && tree->GetCellPadding(row, 0) + tree->GetTextExtent(tree->GetItemText(row)).x <=
                          tree->GetColumnWidth(0);
    }

    // A line for each element, indented as dcmdump does.
    std::string ListTags(const wxTreeItemId& parent) {
        std::string lines;
        wxTreeItemIdValue cookie;
        for (auto row = tree->GetFirstChild(parent, cookie); row; row = tree->GetNextChild(parent, cookie)) {
            if (tree->GetItemImage(row, 0) != DumpTree::ItemImage) {
                lines += std::string(2 * (tree->GetItemLevel(row) - 1), ' ') +
                         tree->GetItemText(row).Lower().Trim().utf8_string() + "\n";
            }
            lines += ListTags(row);
        }
        return lines;
    }

    Testing::TempFolder folder;
    std::string path = folder.File("é.dcm");
    DumpTree* tree =
        new DumpTree(NewFrame({1200, 640}), wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_SUNKEN);
};

TEST_F(DumpTreeTest, ShowsWhatOtherReadersFind) {
    MakeNestedFile();
    ASSERT_TRUE(Dump());
    Show(*tree);
    KeepPicture(*tree, "dump-tree");

    EXPECT_EQ(ListTags(tree->GetRootItem()),
              Testing::RunTool("dcmdump -q " + Testing::Quote(path) +
                               R"( | grep -aoE '^ *\([0-9a-f]{4},[0-9a-f]{4}\)' | grep -v '(fffe')"));
    EXPECT_EQ(Text("(0010,0010)", DumpTree::ValueColumn) + "|" + Text("(0020,4000)", DumpTree::ValueColumn),
              Testing::RunPython("import pydicom, sys\nd = pydicom.dcmread(sys.argv[1])\n"
                                 "sys.stdout.buffer.write(f'{d.PatientName}|{d.ImageComments}'.encode())",
                                 {path}));
    EXPECT_EQ(Text("(0010,0010)", DumpTree::DetailsColumn), "") << "only repeats the value";
    EXPECT_THAT(Text("(0028,0009)", DumpTree::DetailsColumn), HasSubstr("(0018,1063)"));
    EXPECT_EQ(Text("(0008,1110)", DumpTree::SizeColumn), "-1 ");

    const wxTreeItemId emptyItem = tree->GetLastChild(Row("(0040,A170)"));
    EXPECT_EQ(tree->GetItemText(emptyItem), "Item #2");
    EXPECT_TRUE(tree->IsExpanded(Row("(0040,A170)")));
    const auto* last =
        static_cast<wxMyTreeItemData*>(tree->GetItemData(tree->GetLastChild(tree->GetRootItem())));
    EXPECT_EQ(last->GetSerialNumber(), tree->GetCount());
}

TEST_F(DumpTreeTest, DecodesTheCharacterSetsOfTheFileAndEscapesWhatIsNoText) {
    path = Testing::SampleFolder() + "/charset_files/chrH31.dcm";
    ASSERT_TRUE(Dump());
    EXPECT_EQ(Text("(0010,0010)", DumpTree::ValueColumn), "Yamada^Tarou=山田^太郎=やまだ^たろう");

    path = folder.File("bad.dcm");
    MakeFile("d.Modality = 'QZ'");
    std::string bytes = Testing::ReadBytes(path);
    Testing::WriteBytes(path, bytes.replace(bytes.rfind("QZ"), 2, "Q\xFF"));
    ASSERT_TRUE(Dump());
    EXPECT_EQ(Text("(0008,0060)", DumpTree::ValueColumn), "\\x51\\xff");
}

TEST_F(DumpTreeTest, KeepsWhatCouldBeReadOfABadFile) {
    EXPECT_FALSE(Dump());
    EXPECT_EQ(tree->GetItemText(tree->GetRootItem()), "Dicom Data Set");
    EXPECT_EQ(tree->GetCount(), 0u);

    MakeNestedFile();
    const std::string bytes = Testing::ReadBytes(path);
    Testing::WriteBytes(path, bytes.substr(0, bytes.find("tooth")));
    EXPECT_FALSE(Dump());
    EXPECT_EQ(Text("(0008,0060)", DumpTree::ValueColumn), "IO");
    EXPECT_TRUE(tree->IsExpanded(tree->GetRootItem()));
    EXPECT_EQ(tree->GetColumnWidth(DumpTree::NameColumn), 175);
    EXPECT_TRUE(IsTagWhole(Row("(0008,0100)")));
}

TEST_F(DumpTreeTest, AClickOnATitleFitsTheColumnButADragDoesNot) {
    MakeNestedFile();
    ASSERT_TRUE(Dump());
    Show(*tree);
    const int fitted = tree->GetColumnWidth(0);
    EXPECT_TRUE(IsTagWhole(Row("(0008,0104)")));

    Drag(*tree->GetHeaderWindow(), {fitted, 10}, {90, 10});
    EXPECT_NEAR(tree->GetColumnWidth(0), 90, 2);
    Click(*tree->GetHeaderWindow(), {30, 10});
    EXPECT_EQ(tree->GetColumnWidth(0), fitted);
}

TEST_F(DumpTreeTest, CopiesTheSelectedRowsFromItsMenu) {
    MakeNestedFile();
    ASSERT_TRUE(Dump());
    Show(*tree);
    tree->SelectItem(Row("(0020,4000)"));
    tree->SelectItem(Row("(0008,0100)"), {}, false);

    // The menu has an event loop of its own.
    wxTimer user;
    user.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
        PressKey(WXK_DOWN);
        PressKey(WXK_RETURN);
    });
    tree->Bind(wxEVT_TREE_ITEM_RIGHT_CLICK, [&](wxTreeEvent& event) {
        user.StartOnce(1);
        event.Skip();
    });
    Click(*tree, tree->GetCellRect(Row("(0008,0100)"), 1).GetPosition(), wxMOUSE_BTN_RIGHT);

    const wxClipboardLocker lock;
    wxTextDataObject copied;
    ASSERT_TRUE(wxTheClipboard->GetData(copied));
    EXPECT_THAT(copied.GetText().utf8_string(),
                ::testing::StartsWith("          [0008,0100] \tSH\t4 \tCode Value\tT-1\t\n"
                                      "  [0020,4000] \tLT\t32 \tImage Comments\tZähne [0008,103e]"));
}

TEST_F(DumpTreeTest, TheFinderGoesRoundItsMatchesAndForgetsThemWithTheRows) {
    MakeNestedFile();
    ASSERT_TRUE(Dump());
    wxFinderTreeListCtrl finder(tree);
    const auto selected = [&] { return tree->GetItemText(tree->GetSelections().at(0)).Trim(); };

    // The rows of a sequence come before the sequence.
    ASSERT_TRUE(finder.SetCriteria({.text = "Code", .matchCase = true}));
    EXPECT_EQ(finder.GetMatchCount(), 3u);
    tree->Collapse(Row("(0008,1110)"));
    EXPECT_TRUE(finder.FindPrevious());
    EXPECT_EQ(selected(), "(0008,0100)");
    EXPECT_TRUE(tree->IsExpanded(Row("(0008,1110)")));
    finder.FindPrevious();
    EXPECT_EQ(selected(), "(0040,A170)");
    finder.SetCriteria({.text = "Code", .matchCase = true});
    finder.FindPrevious();
    EXPECT_EQ(selected(), "(0008,0104)");

    ASSERT_TRUE(Dump());
    EXPECT_EQ(finder.GetMatchCount(), 0u);
    finder.FindNext();
    EXPECT_TRUE(tree->GetSelections().empty());
    finder.SetCriteria({.text = "Code", .matchCase = true});
    finder.FindNext();
    EXPECT_EQ(selected(), "(0008,0100)");

    EXPECT_FALSE(finder.SetCriteria({.text = "Dicom Data Set"}));
    EXPECT_FALSE(finder.FindNext());
    EXPECT_TRUE(finder.SetCriteria({}));
    EXPECT_TRUE(finder.FindNext());
}

TEST_F(DumpTreeTest, BearsFiftyThousandElementsAndAWholeLut) {
    MakeFile("");
    std::string bytes = Testing::ReadBytes(path);
    const auto append = [&](unsigned word) {
        bytes += {static_cast<char>(word), static_cast<char>(word >> 8)};
    };
    // The most that an explicit US holds, and a text as long as a LUT of 65536 values would be.
    for (const unsigned word : {0x0028u, 0x3006u, unsigned{'U' | 'S' << 8}, 65534u}) append(word);
    for (unsigned value = 0; value < 32767; ++value) append(value);
    for (const unsigned word : {0x0040u, 0xA160u, unsigned{'U' | 'T' << 8}, 0u, 0u, 6u}) append(word);
    bytes += std::string(6 * 65536 - 4, 'W') + "last";
    for (unsigned i = 0; i < 50000; ++i) {
        for (const unsigned word : {0x0041u, 0x1000 + i, unsigned{'U' | 'S' << 8}, 2u, i}) append(word);
    }
    Testing::WriteBytes(path, bytes);

    const std::clock_t start = std::clock();
    ASSERT_TRUE(Dump());
    Show(*tree);
    KeepPicture(*tree, "dump-tree-large");
    tree->EnsureVisible(tree->GetLastChild(tree->GetRootItem()));
    Settle();
    KeepPicture(*tree, "dump-tree-large-end");
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 40) << "seconds of the processor, with sanitizers";

    EXPECT_GT(tree->GetCount(), 50000u);
    EXPECT_TRUE(tree->GetItemText(Row("(0040,A160)"), DumpTree::ValueColumn).EndsWith("last"));
    Click(*tree, tree->GetCellRect(tree->GetLastChild(tree->GetRootItem()), 1).GetPosition());
    EXPECT_EQ(tree->GetItemText(tree->GetCurrentItem(), DumpTree::ValueColumn), "49999");
}

TEST_F(DumpTreeTest, LivesThroughEndlessNesting) {
    MakeFile("");
    std::string bytes = Testing::ReadBytes(path);
    const std::string level("\x40\x00\x30\xA7SQ\0\0\xFF\xFF\xFF\xFF\xFE\xFF\x00\xE0\xFF\xFF\xFF\xFF", 20);
    for (int i = 0; i < 100000; ++i) bytes += level;
    Testing::WriteBytes(path, bytes);

    EXPECT_FALSE(Dump());
    Show(*tree);
    EXPECT_LT(tree->GetCellRect(tree->GetRootItem(), DumpTree::ValueColumn).x, tree->GetClientSize().x);
    tree->AutosizeColumns();
    wxFinderTreeListCtrl finder(tree);
    EXPECT_TRUE(finder.SetCriteria({.text = "Item #1"}));
    EXPECT_TRUE(finder.FindNext());
    Settle();
    EXPECT_GT(tree->GetItemLevel(tree->GetCurrentItem()), 100);
}

}  // namespace
}  // namespace DicomControls
