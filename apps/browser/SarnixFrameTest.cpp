#include "apps/browser/SarnixFrame.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <filesystem>

#include "apps/browser/BrowserIds.h"
#include "apps/browser/VirtualDirTreeCtrl.h"
#include "apps/common/InputFiles.h"
#include "gui/controls/WxText.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace Browser {
namespace {

namespace fs = std::filesystem;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Texts = std::vector<std::string>;

// Adams has one series of images for presentation and for processing; Baker's file is there twice.
constexpr char makeImages[] = R"py(
import os, sys, pydicom
from pydicom.uid import generate_uid
os.chdir(os.fsencode(sys.argv[1]))
for path, name, number, processing in [(b'a/one.dcm', 'Adams', 3, False), (b'a/two "\xc3\xa9" x.dcm', 'Adams', 2, True),
                                       (b'a/z\xe9', 'Adams', 1, False), (b'B/b.dcm', 'Baker', 1, False),
                                       (b'B/.copy/b.dcm', 'Baker', 1, False), (b'0.dcm', 'Clark', 1, False)]:
    ds = pydicom.dcmread(sys.argv[2])
    ds.PatientName, ds.PatientID, ds.InstanceNumber = name + '^Kim', name, number
    ds.StudyInstanceUID, ds.SeriesInstanceUID = (generate_uid(entropy_srcs=[name, level]) for level in 'ab')
    ds.SOPInstanceUID = generate_uid(entropy_srcs=[name, str(number)])
    ds.SOPClassUID = ds.file_meta.MediaStorageSOPClassUID = '1.2.840.10008.5.1.4.1.1.1.3' + '.1' * processing
    os.makedirs(os.path.dirname(path) or b'.', exist_ok=True)
    with open(path, 'wb') as file: ds.save_as(file)
)py";

class BrowserFrame : public Testing::WindowTest {
  protected:
    BrowserFrame() {
        // In place of the viewer: writes down the names of the files that it is given.
        const std::string viewer = m_folder.File("viewer");
        Testing::WriteBytes(
            viewer,
            "#!/bin/sh\nfor f; do [ -f \"$f\" ] && printf '%s|' \"${f##*/}\"; done >\"$0.new\"\n"
            "mv \"$0.new\" \"$0.arguments\"\n");
        fs::permissions(viewer, fs::perms::owner_all);
        m_frame = new SarnixFrame("Sarnix", {1100, 800}, false, viewer);
        m_patients = &Find<SarnixPatientListCtrl>(IdPatientList);
        m_images = &Find<SarnixImageListCtrl>(IdImageList);
        m_grid = &Find<SarnixThumbnails>(IdThumbnails);
        m_tree = &Find<wxVirtualDirTreeCtrl>(IdDirTree);
        Show(*m_frame);
    }

    template <class Window>
    Window& Find(int id) {
        return dynamic_cast<Window&>(*m_frame->FindWindow(id));
    }

    void OpenPractice() {
        fs::create_directory(m_root);
        Testing::RunPython(makeImages, {m_root, Testing::SampleFolder() + "/test_files/MR_small.dcm"});
        Testing::WriteBytes(m_root + "/notes.txt", "no image");
        mkfifo((m_root + "/pipe").c_str(), 0600);
        fs::create_directory_symlink("..", m_root + "/a/up");
        fs::create_directory_symlink("..", m_root + "/B/up");
        Open(fs::relative(m_root));
    }

    void Open(const std::string& folder) {
        m_frame->OpenRootFromArguments(FromPathBytes(folder));
        Settle();
    }

    Texts Patients() const {
        Texts names;
        for (int item = 0; item < m_patients->GetItemCount(); ++item)
            names.push_back(m_patients->GetItemText(item).utf8_string());
        return names;
    }

    Texts Thumbnails() const {
        Texts names;
        for (int index = 0; index < m_grid->GetItemCount(); ++index)
            names.push_back(ToShownName(m_grid->GetItem(index)->GetFilename()).utf8_string());
        return names;
    }

    std::vector<wxTreeItemId> Children(const wxTreeItemId& item) const {
        std::vector<wxTreeItemId> children;
        wxTreeItemIdValue place;
        for (auto child = m_tree->GetFirstChild(item, place); child;
             child = m_tree->GetNextChild(item, place))
            children.push_back(child);
        return children;
    }

    void ClickTree(const wxTreeItemId& item) {
        wxRect label;
        m_tree->GetBoundingRect(item, label, true);
        Click(*m_tree, label.GetPosition() + label.GetSize() / 2);
    }

    static void ClickRow(wxListCtrl& list, int row) {
        wxRect rect;
        list.GetItemRect(row, rect);
        Click(list, {50, rect.y + rect.height / 2});
    }

    wxPoint Thumbnail(int index) {
        return m_grid->GetLayout().GetItemRect(index).GetPosition() + wxSize(48, 40);
    }

    std::string TakeViewerArguments() {
        const std::string path = m_folder.File("viewer.arguments");
        EXPECT_TRUE(WaitUntil([&] { return fs::exists(path); }));
        const std::string arguments = Testing::ReadBytes(path);
        fs::remove(path);
        return arguments;
    }

    const Testing::TempFolder m_folder;
    const std::string m_root = m_folder.File("-Zahnärzte \"am\" Markt");
    SarnixFrame* m_frame;
    SarnixPatientListCtrl* m_patients;
    SarnixImageListCtrl* m_images;
    SarnixThumbnails* m_grid;
    wxVirtualDirTreeCtrl* m_tree;
};

TEST_F(BrowserFrame, ListsPatientsThenTheirImages) {
    OpenPractice();
    EXPECT_THAT(Patients(), ElementsAre("Adams", "Baker", "Clark"));
    EXPECT_EQ(m_patients->GetSelectedItemCount(), 0);
    EXPECT_EQ(m_images->GetItemCount(), 0);

    ClickRow(*m_patients, 0);
    EXPECT_THAT(Thumbnails(), ElementsAre("one.dcm", "two \"é\" x.dcm", "zé"));
    EXPECT_TRUE(m_grid->GetItem(0)->GetFilename().StartsWith("/"));
    EXPECT_EQ(m_grid->GetItem(2)->GetBitmap(m_grid, {96, 80}).GetSize(), wxSize(80, 80));
    KeepPicture(*m_frame, "browser");

    HoldKey(WXK_CONTROL, true);
    ClickRow(*m_patients, 1);
    EXPECT_EQ(m_images->GetItemCount(), 5);
    EXPECT_EQ(m_images->GetSelectedItemCount(), 1);
    fs::remove(m_root + "/B/b.dcm");
    ClickRow(*m_patients, 0);
    HoldKey(WXK_CONTROL, false);
    EXPECT_EQ(m_images->GetItemCount(), 2);
    EXPECT_THAT(Thumbnails(), ElementsAre("b.dcm"));
}

TEST_F(BrowserFrame, SortsThumbnailsWithTheListAndStartsTheViewer) {
    OpenPractice();
    ClickRow(*m_patients, 0);
    int instanceNumber = 20;
    for (int column = 0; column < 4; ++column) instanceNumber += m_images->GetColumnWidth(column);
    Click(*m_images, {instanceNumber, 10});
    EXPECT_THAT(Thumbnails(), ElementsAre("zé", "two \"é\" x.dcm", "one.dcm"));

    ClickRow(*m_images, 1);
    HoldKey(WXK_CONTROL, true);
    ClickRow(*m_images, 0);
    HoldKey(WXK_CONTROL, false);
    for (const int key : {WXK_RETURN, WXK_SPACE}) {
        PressKey(key);
        EXPECT_EQ(TakeViewerArguments(), "z\xe9|two \"é\" x.dcm|");
    }

    HoldKey(WXK_CONTROL, true);
    Click(*m_grid, Thumbnail(2));
    Click(*m_grid, Thumbnail(0));
    DoubleClick(*m_grid, Thumbnail(1));
    HoldKey(WXK_CONTROL, false);
    EXPECT_EQ(TakeViewerArguments(), "one.dcm|z\xe9|two \"é\" x.dcm|");
    DoubleClick(*m_grid, Thumbnail(2));
    EXPECT_EQ(TakeViewerArguments(), "one.dcm|");

    // The list keeps its rows selected, the grid its places: each opens what it shows as selected.
    Click(*m_images, {instanceNumber, 10});
    m_images->SetFocus();
    PressKey(WXK_RETURN);
    EXPECT_EQ(TakeViewerArguments(), "two \"é\" x.dcm|z\xe9|");
    HoldKey(WXK_CONTROL, true);
    DoubleClick(*m_grid, Thumbnail(0));
    HoldKey(WXK_CONTROL, false);
    EXPECT_EQ(TakeViewerArguments(), "z\xe9|one.dcm|");
}

TEST_F(BrowserFrame, ScansWhatIsChosenInTheTree) {
    OpenPractice();
    ClickRow(*m_patients, 0);
    const auto folders = Children(m_tree->GetRootItem());
    ASSERT_EQ(folders.size(), 2u);
    ClickTree(folders[1]);
    EXPECT_THAT(Patients(), ElementsAre("Baker"));
    EXPECT_THAT(Thumbnails(), IsEmpty());
    fs::remove_all(m_root + "/a");
    ClickTree(folders[0]);
    EXPECT_THAT(Patients(), IsEmpty());

    fs::copy(Testing::SampleFolder() + "/test_files/dicomdirtests/DICOMDIR", m_root);
    Click(Find<wxWindow>(IdRefresh));
    EXPECT_THAT(Patients(), ElementsAre("Baker", "Clark"));
    const auto items = Children(m_tree->GetRootItem());
    ASSERT_EQ(items.size(), 2u);
    ClickTree(items[1]);
    EXPECT_THAT(Patients(), ElementsAre("Doe", "Doe"));

    AnswerDialog(wxID_CANCEL);
    Click(Find<wxWindow>(IdSelectRoot));
    EXPECT_THAT(Patients(), ElementsAre("Doe", "Doe"));
    AnswerFileDialog(m_root + "/B");
    Click(Find<wxWindow>(IdSelectRoot));
    EXPECT_THAT(Patients(), ElementsAre("Baker"));
}

TEST_F(BrowserFrame, ListsAllOfADicomDirOrNothing) {
    fs::create_directory(m_root);
    // Two records are one patient to the browser; Baker has a study twice, and Clark a series.
    Testing::RunPython(R"py(
import os, subprocess, sys, pydicom
os.chdir(sys.argv[1])
for i, name in enumerate(['Adams^Kim', 'Adams^Kim^M', 'Baker', 'Baker', 'Clark', 'Clark']):
    ds = pydicom.dcmread(sys.argv[2])
    ds.PatientName, ds.PatientID = name, f'id{i}' if i < 2 else name
    ds.StudyInstanceUID, ds.SeriesInstanceUID = f'1.2.3.{min(i, 4)}', f'1.2.4.{i}'
    ds.SOPInstanceUID = ds.file_meta.MediaStorageSOPInstanceUID = f'1.2.5.{i}'
    ds.SeriesNumber = 1
    ds.save_as(f'I{i}')
subprocess.run('dcmmkdir -q I0 I1 I2 I3 I4 I5', shell=True, check=True)
data = open('DICOMDIR', 'rb').read()
for old, new in (b'id1', b'id0'), (b'1.2.3.3', b'1.2.3.2'), (b'1.2.4.5', b'1.2.4.4'): data = data.replace(old, new)
open('DICOMDIR', 'wb').write(data)

for name, step in ('x dead end', 2), ('y circle', 0):
    ds = pydicom.dcmread('DICOMDIR')
    first = ds.OffsetOfTheFirstDirectoryRecordOfTheRootDirectoryEntity
    ds.DirectoryRecordSequence[0].OffsetOfTheNextDirectoryRecord = first + step
    ds.save_as(name)
)py",
                       {m_root, Testing::SampleFolder() + "/test_files/MR_small.dcm"});
    Open(m_root);
    const auto items = Children(m_tree->GetRootItem());
    ASSERT_EQ(items.size(), 3u);
    ClickTree(items[0]);
    EXPECT_THAT(Patients(), ElementsAre("Adams", "Baker", "Clark"));
    for (int item = 0; item < m_patients->GetItemCount(); ++item) m_patients->Select(item);
    Settle();
    EXPECT_EQ(m_images->GetItemCount(), 6);
    for (const wxTreeItemId& damaged : {items[1], items[2]}) {
        ClickTree(damaged);
        EXPECT_THAT(Patients(), IsEmpty());
    }
}

TEST_F(BrowserFrame, TakesTheWorkingFolderInPlaceOfAFile) {
    const fs::path before = fs::current_path();
    fs::current_path(m_folder.Path());
    Open(Testing::SampleFolder() + "/test_files/MR_small.dcm");
    fs::current_path(before);
    EXPECT_TRUE(fs::equivalent(ToPathBytes(m_tree->GetFullPath(m_tree->GetRootItem())), m_folder.Path()));
}

TEST_F(BrowserFrame, BearsEverySampleFile) {
    Open(Testing::SampleFolder());
    for (int item = 0; item < m_patients->GetItemCount(); ++item) m_patients->Select(item);
    Settle();
    Texts rendered;
    for (int index = 0; index < m_grid->GetItemCount(); ++index) {
        const wxString path = m_grid->GetItem(index)->GetFilename();
        if (wxImage picture; SarnixThumbnails::RenderInstanceThumbnail(picture, path, {96, 80}))
            rendered.push_back(ToShownName(path).utf8_string());
    }
    EXPECT_THAT(rendered, ::testing::IsSupersetOf({"CT_small.dcm", "SC_rgb_rle.dcm", "SC_rgb_jpeg.dcm",
                                                   "693_J2KI.dcm", "chrGerm.dcm"}));
    EXPECT_THAT(Patients(), ::testing::IsSupersetOf({"Äneas", "Doe", "Lestrade"}));
}

}  // namespace
}  // namespace Browser
