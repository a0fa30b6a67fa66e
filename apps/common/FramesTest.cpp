#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/aui/auibook.h>
#include <wx/dnd.h>

#include <filesystem>

#include "apps/common/CommandLine.h"
#include "apps/common/DocumentFrame.h"
#include "apps/common/FileDialogs.h"
#include "apps/common/InputFiles.h"
#include "gui/controls/ImageCanvas.h"
#include "gui/controls/WxText.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace {

using Texts = std::vector<std::string>;

Texts ToTexts(const wxArrayString& paths) {
    Texts texts;
    for (const wxString& path : paths) texts.push_back(ToPathBytes(path));
    return texts;
}

wxArrayString ToPaths(const Texts& texts) {
    wxArrayString paths;
    for (const std::string& text : texts) paths.Add(FromPathBytes(text));
    return paths;
}

// Shows an image that is as wide as its file is long.
class Page : public DocumentPage {
  public:
    Page(wxWindow* notebook, const wxString& path) : DocumentPage(notebook) {
        SetPath(path);
        SetColumns(static_cast<int>(Testing::ReadBytes(ToPathBytes(path)).size()));
        canvas->SetBitmap(wxBitmap(10, 10));
    }
    void SetColumns(int columns) {
        SetImageDescription({columns, 10});
        NotifyImageChanged();
    }
    int GetZoomPercent() const override { return canvas->GetZoomPercent(); }

    Controls::wxImageCanvas* canvas = new Controls::wxImageCanvas(this, wxID_ANY, {0, 0}, {200, 200});
};

class Notebook : public DocumentNotebook {
  public:
    explicit Notebook(wxWindow* parent) : DocumentNotebook(parent, wxID_ANY) {}
    bool OpenFile(const wxString& path) override { return AddDocument(new Page(this, path), path); }
    Page& At(size_t index) { return *static_cast<Page*>(GetPanel(index)); }
};

class Frame : public DocumentFrame {
  public:
    Frame() : DocumentFrame("Test", {900, 400}, false, StatusFields::PathSizeZoom) {}
    Texts Status() const {
        Texts fields;
        for (int i = 0; i < 3; ++i) fields.push_back(GetStatusBar()->GetStatusText(i).utf8_string());
        return fields;
    }

    Notebook* notebook = CreateNotebook<Notebook>();
};

class FramesTest : public Testing::WindowTest {
  protected:
    Frame& OpenTwoFiles() {
        Testing::WriteBytes(m_a, "1");
        Testing::WriteBytes(m_b, "22");
        auto* frame = new Frame;
        Show(*frame);
        EXPECT_EQ(frame->OpenFiles(ToPaths({m_a, m_b})), 2);
        Settle();
        return *frame;
    }

    Testing::TempFolder m_folder;
    const std::string m_a = m_folder.File("a");
    const std::string m_b = m_folder.File("b");
};

TEST(StatusTexts, EndAtTheFirstNumberThatIsMissing) {
    EXPECT_EQ(FormatImageSize({1024, 768, 12, 1, 1}), "1024 x 768 x 12 x 1 x 1");
    EXPECT_EQ(FormatImageSize({2048, 1536, 16, 0, 5}), "2048 x 1536 x 16");
    EXPECT_EQ(FormatImageSize({1024, 0, 12, 1, 1}), "");
    EXPECT_EQ(FormatZoomPercent(0), "0 %");
    EXPECT_EQ(FormatZoomPercent(-1), "");
}

TEST_F(FramesTest, ACommandLineGivesOptionsAndPathsOrNoPathsAtAll) {
    const std::vector<CommandSwitch> own = {{"f", "free", "force free mode"}};
    const CommandLine line =
        ParseCommandLine("Test", ToPaths({"a b", "--language=de", "-r", "--free", "--", "-c"}), "files", own);
    EXPECT_EQ(ToTexts(line.paths), (Texts{"a b", "-c"}));
    EXPECT_EQ(line.language, "de");
    EXPECT_TRUE(line.rightToLeft);
    EXPECT_TRUE(line.switches.contains("f"));

    const CommandLine refused = ParseCommandLine("Test", ToPaths({"a", "-f"}), "files");
    EXPECT_TRUE(refused.paths.empty() && !refused.language && !refused.rightToLeft);
}

TEST_F(FramesTest, AFolderStandsForItsRegularFilesInOrder) {
    const std::string latin1 = m_folder.File("c\xE9");
    for (const std::string& path : {latin1, m_b, m_folder.File(".hidden")}) Testing::WriteBytes(path, "");
    std::filesystem::create_symlink(m_b, m_a);
    std::filesystem::create_directory(m_folder.File("below"));
    Testing::WriteBytes(m_folder.File("below/d"), "");
    ASSERT_EQ(mkfifo(m_folder.File("pipe").c_str(), 0600), 0);

    const Texts paths = {"", m_b, m_folder.File("missing"), m_folder.File("pipe"), m_folder.Path() + "/"};
    EXPECT_EQ(ToTexts(ListInputFiles(ToPaths(paths))), (Texts{m_b, m_a, m_b, latin1}));
}

TEST_F(FramesTest, FiltersMatchUpperCaseAndNamesWithoutDot) {
    EXPECT_EQ(ToGtkWildcard("A (*.a)|*.a;*.b;*.B|All (*.*)|;*.*"), "A (*.a)|*.a;*.A;*.b;*.B|All (*.*)|*");
    EXPECT_EQ(ToGtkWildcard("*.*"), "*");
    EXPECT_TRUE(BuildDicomWildcard().StartsWith("Dicom files (*.dcm,*.dicom,*.pano,"));
}

TEST_F(FramesTest, SavingAddsTheExtensionAndAsksBeforeReplacingThatFile) {
    const wxString filters = "J|*.jpg;*.jpeg|T|*.tif";
    const auto ask = [](const wxString& wildcard) {
        return ToPathBytes(AskFileToSave(nullptr, "Save", wildcard));
    };
    AnswerFileDialog(m_a, 1);
    EXPECT_EQ(ask(filters), m_a + ".tif");
    AnswerFileDialog(m_a + ".png", 1);
    EXPECT_EQ(ask(filters), m_a + ".png");
    AnswerFileDialog(m_a);
    EXPECT_EQ(ask("*.*"), m_a);

    Testing::WriteBytes(m_a + ".jpg", "precious");
    AnswerFileDialog(m_a, 0);
    AnswerDialog(wxID_NO);
    AnswerDialog(wxID_CANCEL);
    EXPECT_EQ(ask(filters), "");
    AnswerFileDialog(m_a, 0);
    AnswerDialog(wxID_YES);
    EXPECT_EQ(ask(filters), m_a + ".jpg");
}

TEST_F(FramesTest, StatusBarHearsOnlyTheShownPage) {
    Frame& frame = OpenTwoFiles();
    frame.notebook->At(1).canvas->SetZoom(2);
    frame.notebook->At(1).SetColumns(7);
    frame.notebook->At(0).canvas->SetZoom(3);
    frame.notebook->At(0).SetColumns(9);
    EXPECT_EQ(frame.Status(), (Texts{m_b, "7 x 10", "200 %"}));

    const auto closeLastTab = [&frame] {
        wxAuiTabCtrl* tabs = frame.notebook->GetActiveTabCtrl();
        const wxRect tab = tabs->GetPages().Last().rect;
        MoveMouse(*tabs, tab.GetPosition());
        Click(*tabs, {tab.GetRight() - 14, tab.y + tab.height / 2});
    };
    closeLastTab();
    EXPECT_EQ(frame.Status(), (Texts{m_a, "9 x 10", "300 %"}));
    closeLastTab();
    EXPECT_EQ(frame.Status(), (Texts{"", "", ""}));
    EXPECT_EQ(frame.notebook->CurrentPage(), nullptr);
}

TEST_F(FramesTest, TheShownPageStaysCurrentWhenItsTabIsDragged) {
    Frame& frame = OpenTwoFiles();
    wxAuiTabCtrl* tabs = frame.notebook->GetActiveTabCtrl();
    const wxPoint first = tabs->GetPage(0).rect.GetPosition() + wxPoint(30, 12);
    const wxPoint second = tabs->GetPage(1).rect.GetPosition() + wxPoint(60, 12);
    Drag(*tabs, first, second);

    ASSERT_EQ(ToPathBytes(frame.notebook->At(1).GetPath()), m_a) << "the tabs have changed places";
    EXPECT_TRUE(frame.notebook->At(1).IsShown());
    EXPECT_EQ(frame.notebook->CurrentPage(), &frame.notebook->At(1));
    EXPECT_EQ(frame.Status()[0], m_a);

    Click(*tabs, first);
    EXPECT_TRUE(frame.notebook->At(0).IsShown());
    EXPECT_EQ(frame.Status()[0], m_b);
}

TEST_F(FramesTest, OpensWhatIsDropped) {
    Frame& frame = OpenTwoFiles();
    EXPECT_TRUE(
        static_cast<wxFileDropTarget*>(frame.GetDropTarget())->OnDropFiles(0, 0, ToPaths({m_folder.Path()})));
    Settle();
    EXPECT_EQ(frame.notebook->GetPageCount(), 4u);
}

}  // namespace
