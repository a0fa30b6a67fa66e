#include "apps/viewer/LumivoFrame.h"

#include <gmock/gmock.h>
#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/dcmemory.h>
#include <wx/dialog.h>
#include <wx/menu.h>
#include <wx/slider.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <cmath>
#include <ctime>
#include <filesystem>

#include "apps/viewer/FrameBar.h"
#include "apps/viewer/LumivoCanvas.h"
#include "apps/viewer/LumivoDicomFilePanel.h"
#include "apps/viewer/LumivoHistogram.h"
#include "apps/viewer/LumivoNotebook.h"
#include "apps/viewer/LumivoPrintout.h"
#include "apps/viewer/ViewerIds.h"
#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/DumpTree.h"
#include "gui/dicomcontrols/InstanceList.h"
#include "gui/dicomcontrols/PatientList.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace Viewer {
namespace {

using namespace Testing;
using testing::ElementsAre;
using testing::HasSubstr;

// image(name, pixels, bits, Keyword=value, ...) writes a secondary capture into the test's folder.
constexpr char imageWriter[] = R"(
import os, sys, numpy, pydicom
from pydicom.uid import generate_uid
os.chdir(sys.argv[1])
ramp = numpy.arange(4096, dtype='uint16').reshape(32, 128)
def image(name, pixels=ramp, bits=12, **attributes):
    ds = pydicom.Dataset()
    ds.SOPClassUID = '1.2.840.10008.5.1.4.1.1.7' + ('.3' if pixels.ndim == 3 else '')
    ds.SOPInstanceUID, ds.StudyInstanceUID, ds.SeriesInstanceUID = generate_uid(), generate_uid(), generate_uid()
    ds.PatientName, ds.PatientID, ds.Modality = 'Doe^Jane', '1', 'OT'
    ds.StudyDate, ds.StudyTime, ds.StudyID, ds.SeriesNumber, ds.InstanceNumber = '20240131', '1200', '7', 1, 1
    ds.Rows, ds.Columns = pixels.shape[-2:]
    if pixels.ndim == 3: ds.NumberOfFrames = len(pixels)
    ds.SamplesPerPixel, ds.PhotometricInterpretation = 1, 'MONOCHROME2'
    ds.BitsAllocated, ds.BitsStored, ds.HighBit = pixels.itemsize * 8, bits, bits - 1
    ds.PixelRepresentation, ds.PixelData = int(pixels.dtype.kind == 'i'), pixels.tobytes()
    for keyword, value in attributes.items(): setattr(ds, keyword, value)
    ds.file_meta = pydicom.dataset.FileMetaDataset()
    ds.file_meta.TransferSyntaxUID = pydicom.uid.ExplicitVRLittleEndian
    ds.is_little_endian, ds.is_implicit_VR = True, False
    ds.save_as(name, write_like_original=False)
)";

class ViewerTest : public WindowTest {
  protected:
    ViewerTest() { Show(*m_frame); }

    void MakeFiles(const std::string& script) { RunPython(imageWriter + script, {m_folder.Path()}); }
    int Open(const std::string& name) {
        const wxString path = FromPathBytes(name.starts_with('/') ? name : m_folder.File(name));
        const int opened = m_frame->OpenFiles(wxArrayString(1, &path));
        Settle();
        return opened;
    }

    LumivoNotebook& Notebook() { return dynamic_cast<LumivoNotebook&>(*m_frame->FindWindow(IdNotebook)); }
    LumivoDicomFilePanel& Page() { return dynamic_cast<LumivoDicomFilePanel&>(*Notebook().CurrentPage()); }
    template <class Control = wxWindow>
    Control& Find(int id) {
        return dynamic_cast<Control&>(*Notebook().CurrentPage()->FindWindow(id));
    }
    LumivoCanvas& Canvas() { return Find<LumivoCanvas>(IdCanvas); }
    WindowLevel Sliders() {
        return {Find<wxSlider>(IdCenterSlider).GetValue(), Find<wxSlider>(IdWidthSlider).GetValue()};
    }
    std::string Status(int field) { return m_frame->GetStatusBar()->GetStatusText(field).utf8_string(); }
    bool IsEnabled(int command) {
        m_frame->GetMenuBar()->UpdateMenus();
        return m_frame->GetMenuBar()->IsEnabled(command);
    }
    // One byte for each pixel.
    std::string ShownGreys() {
        const wxImage image = Canvas().GetBitmap().ConvertToImage();
        std::string greys(image.GetWidth() * image.GetHeight(), 0);
        for (size_t i = 0; i < greys.size(); ++i) greys[i] = static_cast<char>(image.GetData()[3 * i]);
        return greys;
    }
    // Of the greys with as many at the end of a binary PGM file.
    static int LargestDifference(const std::string& greys, const std::string& pgm) {
        int largest = greys.empty() || pgm.size() < greys.size() ? 256 : 0;
        for (size_t i = 1; i <= std::min(greys.size(), pgm.size()); ++i) {
            largest =
                std::max(largest, std::abs(std::uint8_t(greys.end()[-i]) - std::uint8_t(pgm.end()[-i])));
        }
        return largest;
    }
    // In the colour of the overlay.
    int CountTextPixels(const wxRect& part = {}) {
        const wxImage whole = Picture(Canvas());
        const wxImage picture = part.IsEmpty() ? whole : whole.GetSubImage(part);
        int count = 0;
        for (int i = 0; i < picture.GetWidth() * picture.GetHeight(); ++i) {
            count += picture.GetData()[3 * i] > picture.GetData()[3 * i + 2] + 100;
        }
        return count;
    }
    // A preview draws on a sheet that is so many times smaller than the printer's. A millimetre has 4 dots.
    wxImage PrintFirstSheet(const wxSize& dots, int reduction) {
        wxBitmap sheet(dots / reduction, 24);
        wxMemoryDC dc(sheet);
        dc.SetBackground(*wxWHITE_BRUSH);
        dc.Clear();
        const PrintSettings settings;
        LumivoPrintout printout(Page(), settings.GetPageSetupData());
        printout.SetDC(&dc);
        printout.SetPageSizePixels(dots.x, dots.y);
        printout.SetPaperRectPixels(dots);
        printout.SetPageSizeMM(dots.x / 4, dots.y / 4);
        printout.SetPPIScreen(96, 96);
        printout.SetPPIPrinter(96, 96);
        EXPECT_TRUE(printout.OnPrintPage(1));
        dc.SelectObject(wxNullBitmap);
        return sheet.ConvertToImage();
    }

    TempFolder m_folder;
    LumivoFrame* m_frame = new LumivoFrame("Lumivo", {1300, 950}, false);
};

TEST_F(ViewerTest, ShowsTheGreysThatDcmtkComputes) {
    MakeFiles(R"(
image('unsigned')
image('signed', (ramp.astype('int32') * 16 - 32768).astype('int16'), 16)
image('inverted', PhotometricInterpretation='MONOCHROME1')
image('rescaled', RescaleSlope=2, RescaleIntercept=-1000, RescaleType='US')
)");
    const struct {
        std::string name;
        std::vector<WindowLevel> windows;
    } cases[] = {
        {"unsigned", {{2048, 4096}, {1000, 300}, {4000, 8000}, {2000, 2}}},
        {"signed", {{0, 65536}, {-20000, 5000}, {30000, 40000}}},
        {"inverted", {{2048, 4096}, {1000, 300}, {4000, 8000}}},
        {"rescaled", {{40, 400}}},
    };
    for (const auto& [name, windows] : cases) {
        ASSERT_EQ(Open(name), 1);
        for (const auto& [center, width] : windows) {
            ASSERT_TRUE(Page().ApplyWindow({center, width}));
            const std::string expected = RunTool("dcmj2pnm +Ww " + std::to_string(center) + " " +
                                                 std::to_string(width) + " " + Quote(m_folder.File(name)));
            EXPECT_LE(LargestDifference(ShownGreys(), expected), 1) << name << " " << center << "/" << width;
        }
    }
}

TEST_F(ViewerTest, TheWindowOfTheFileAndAutoHoldUnderEveryRescale) {
    MakeFiles(R"(
for name, slope, intercept, center, width in (
        ('shifted', 1, -1024, -600, 1500), ('steep', 4, 0, 9000, 12000), ('falling', -1, 0, -2000, 3000),
        ('fine', '0.0002', 0, '0.4', '0.8'), ('fine falling', '-0.0002', 1, '0.6', '0.8'), ('coarser', '0.05', 3, 100, 50)):
    image(name, SOPClassUID='1.2.840.10008.5.1.4.1.1.2', RescaleSlope=slope, RescaleIntercept=intercept,
          WindowCenter=center, WindowWidth=width)
)");
    // Stored values
    const struct {
        std::string name;
        double black, white;
    } cases[] = {{"shifted", -326, 1173}, {"steep", 750, 3749.75},   {"falling", 3500, 501},
                 {"fine", 0, 4000},       {"fine falling", 4000, 0}, {"coarser", 1440, 2420}};
    const auto ramp = [](double black, double white) {
        std::string greys;
        for (int value = 0; value < 4096; ++value)
            greys +=
                static_cast<char>(std::lround(255 * std::clamp((value - black) / (white - black), 0., 1.)));
        return greys;
    };
    for (const auto& [name, black, white] : cases) {
        ASSERT_EQ(Open(name), 1);
        EXPECT_LE(LargestDifference(ShownGreys(), ramp(black, white)), 1) << name;
        Click(Find(IdAutoWindow));
        EXPECT_LE(LargestDifference(ShownGreys(), black < white ? ramp(0, 4095) : ramp(4095, 0)), 1) << name;
    }
}

TEST_F(ViewerTest, ButtonsPresetsAndDragsMoveTheWindow) {
    MakeFiles("image('a', ramp // 2 + 100, WindowCenter=[1024, 3000.9], WindowWidth=[1024, 99999])");
    ASSERT_EQ(Open("a"), 1);
    EXPECT_THAT(
        Canvas().GetOverlay().GetText(wxOverlay::BottomLeft),
        ElementsAre("Window center : 1024", "Window width : 1024", "Brightness : 64", "Contrast : 96"));
    const std::string greysAtFirst = ShownGreys();

    Click(Find(IdAutoWindow));
    EXPECT_EQ(Sliders(), (WindowLevel{1123, 2047}));
    Click(Find(IdResetWidth));
    EXPECT_EQ(Sliders(), (WindowLevel{1123, 1024}));
    Click(Find(IdResetCenter));
    EXPECT_EQ(ShownGreys(), greysAtFirst);

    const wxSize page = Page().GetClientSize();
    MoveMouse(Canvas(), {100, 100});
    PressMouse();
    MoveMouse(Canvas(), {400, 150});
    ReleaseMouse();
    EXPECT_EQ(Sliders(), (WindowLevel{1024 + 300 * 4096 / page.x, 1024 + 50 * 99998 / page.y}));

    auto& presets = Find<wxChoice>(IdPresets);
    EXPECT_THAT(presets.GetStrings(), ElementsAre("1024 / 1024", "3000 / 99999"));
    presets.SetFocus();
    PressKey(WXK_DOWN);
    EXPECT_EQ(Sliders(), (WindowLevel{3000, 99999}));
    Find(IdCenterSlider).SetFocus();
    PressKey(WXK_LEFT);
    EXPECT_EQ(Canvas().GetOverlay().GetText(wxOverlay::BottomLeft)[0], "Window center : 2999");
    Click(Find(IdResetWindow));
    EXPECT_EQ(Sliders(), (WindowLevel{3000, 99999}));
}

TEST_F(ViewerTest, ProcessesTheImagesOfKnownDevicesAndCanShowThemRaw) {
    MakeFiles(R"(
pixels = numpy.tile(ramp // 2 + 500, (8, 2))
image('unknown', pixels[None])
image('sensor', pixels, SOPClassUID='1.2.840.10008.5.1.4.1.1.1.3.1', Modality='IO', ManufacturerModelName='QVT 7')
)");
    const WindowRequest window{1500, 3000};
    ASSERT_EQ(Open("unknown"), 1);
    EXPECT_FALSE(Find(IdProcessedImage).IsShown());
    Page().ApplyWindow(window);
    const std::string raw = ShownGreys();

    ASSERT_EQ(Open("sensor"), 1);
    Page().ApplyWindow(window);
    EXPECT_TRUE(Find<wxCheckBox>(IdProcessedImage).IsChecked());
    EXPECT_GT(LargestDifference(ShownGreys(), raw), 10);
    Click(Find(IdProcessedImage));
    EXPECT_EQ(LargestDifference(ShownGreys(), raw), 0);
}

TEST_F(ViewerTest, ALowPageHasTheImageBesideTheAttributes) {
    ASSERT_EQ(Open(SampleFolder() + "/test_files/MR_small.dcm"), 1);
    EXPECT_GT(Canvas().GetScreenRect().y, Find(IdFileTree).GetScreenRect().GetBottom());
    m_frame->SetSize(1366, 740);
    ASSERT_TRUE(WaitUntil(
        [this] { return Canvas().GetScreenRect().x > Find(IdFileTree).GetScreenRect().GetRight(); }));
    EXPECT_GT(Canvas().GetSize().y, 450);
}

TEST_F(ViewerTest, OverlayGivesWayToTheRightButtonAndToDragsOfAZoomedImage) {
    MakeFiles("image('a', numpy.tile(ramp, (16, 8)), ImageComments='first\\r\\nsecond')");
    ASSERT_EQ(Open("a"), 1);
    EXPECT_THAT(Canvas().GetOverlay().GetText(wxOverlay::TopLeft),
                ElementsAre("Patient : Doe Jane", "Patient Id : 1", "Comment : first  second"));
    EXPECT_GT(CountTextPixels(), 0);
    Click(Canvas(), wxDefaultPosition, wxMOUSE_BTN_RIGHT);
    Click(Canvas());
    EXPECT_EQ(CountTextPixels(), 0);
    Click(Canvas(), wxDefaultPosition, wxMOUSE_BTN_RIGHT);

    TurnWheel(Canvas(), 20);
    EXPECT_EQ(Status(2), "1000 %");
    const WindowLevel window = Sliders();
    const wxPoint view = Canvas().GetViewStart();
    HoldKey(WXK_CONTROL, true);
    MoveMouse(Canvas(), {100, 100});
    PressMouse();
    MoveMouse(Canvas(), {130, 120});
    EXPECT_EQ(CountTextPixels(), 0);
    ReleaseMouse();
    HoldKey(WXK_CONTROL, false);
    EXPECT_GT(CountTextPixels({0, 0, 100, 30}), 0) << "in the corner of the window, not of the image";
    EXPECT_EQ(Canvas().GetViewStart(), view - wxPoint(30, 20));
    EXPECT_EQ(Sliders(), window);
}

TEST_F(ViewerTest, TwoLinesOfARowDoNotMeet) {
    const auto draw = [](const wxString& left, const wxString& right) {
        wxOverlay overlay(12, 6, *wxWHITE);
        overlay.AddText(left, wxOverlay::TopLeft);
        overlay.AddText(right, wxOverlay::TopRight);
        wxBitmap bitmap(300, 30, 24);
        wxMemoryDC dc(bitmap);
        dc.SetBackground(*wxBLACK_BRUSH);
        dc.Clear();
        overlay.Draw(dc, {0, 0, 300, 30});
        dc.SelectObject(wxNullBitmap);
        return bitmap.ConvertToImage();
    };
    const wxString endless('W', 500);
    for (const wxString& left : {wxString("Patient : Doe"), endless}) {
        const wxImage alone = draw(left, ""), both = draw(left, endless);
        int lastColumn = 0;
        for (int i = 0; i < 300 * 30; ++i)
            lastColumn = alone.GetData()[3 * i] ? std::max(lastColumn, i % 300) : lastColumn;
        EXPECT_LT(lastColumn, 295);
        for (int i = 0; i < 300 * 30; ++i) {
            if (i % 300 > lastColumn + 6) continue;
            ASSERT_EQ(both.GetData()[3 * i], alone.GetData()[3 * i]);
        }
    }
}

TEST_F(ViewerTest, HistogramChangesPlacesWithTheIconIfThereIsOne) {
    MakeRichDicomFile(m_folder.File("icon"));
    for (const std::string& path : {m_folder.File("icon"), SampleFolder() + "/test_files/MR_small.dcm"}) {
        ASSERT_EQ(Open(path), 1);
        auto& histogram = Find<LumivoHistogram>(IdHistogram);
        const std::string zoom = Status(2);
        Click(histogram, wxDefaultPosition, wxMOUSE_BTN_RIGHT);
        const bool hasIcon = path.ends_with("icon");
        EXPECT_EQ(histogram.GetToolTipText(), hasIcon ? "Thumbnail" : "Histogram");
        EXPECT_EQ(histogram.IsAutoFit(), !hasIcon);
        EXPECT_EQ(Status(2), zoom);
        Click(histogram, wxDefaultPosition, wxMOUSE_BTN_RIGHT);
        EXPECT_EQ(histogram.GetBitmap().GetSize(), wxSize(256, 128));
    }
}

TEST(FrameAnimation, RestsAtBothEnds) {
    FrameAnimation animation;
    std::vector<int> frames{0};
    while (frames.size() < 9) frames.push_back(animation.Step(frames.back(), 3));
    EXPECT_THAT(frames, ElementsAre(0, 0, 1, 2, 2, 1, 0, 0, 1));
}

TEST_F(ViewerTest, FramesKeepTheWindowAndAPageMayCloseWhileItAnimates) {
    MakeFiles("image('one'); image('five', numpy.stack([ramp * 0 + 500 * i for i in range(5)]))");
    ASSERT_EQ(Open("one"), 1);
    EXPECT_FALSE(Find(IdAnimate).IsShownOnScreen());
    ASSERT_EQ(Open("five"), 1);
    EXPECT_EQ(Status(1), "128 x 32 x 12 x 1 x 5");

    Page().ApplyWindow({1000, 2000});
    auto& slider = Find<wxSlider>(IdFrameSlider);
    slider.SetFocus();
    PressKey(WXK_RIGHT);
    PressKey(WXK_RIGHT);
    EXPECT_NEAR(std::uint8_t(ShownGreys()[0]), 128, 1);
    EXPECT_EQ(Sliders(), (WindowLevel{1000, 2000}));

    UseDialog([](wxDialog& dialog) {
        EXPECT_THAT(static_cast<wxTextCtrl*>(dialog.FindWindow(IdXmlText))->GetValue().utf8_string(),
                    HasSubstr("Jane"));
        Click(*dialog.FindWindow(IdXmlOk));
        EXPECT_FALSE(dialog.IsShown());
    });
    Click(Find(IdInfo));
    EXPECT_THAT(DialogTexts(), ElementsAre("Lumivo File Info : five (Frame 3 of 5)"));

    Show(*m_frame);
    Click(Find(IdAnimate));
    EXPECT_FALSE(slider.IsEnabled());
    EXPECT_TRUE(WaitUntil([&] { return slider.GetValue() == 5; }));
    Notebook().DeletePage(1);
    Settle();
    EXPECT_EQ(Status(0), m_folder.File("one"));
}

TEST_F(ViewerTest, SearchGoesRoundAndStartsAnewAfterAClick) {
    MakeFiles("image('a', StationName='molar', StudyDescription='Molar', ImageComments='premolars')");
    ASSERT_EQ(Open("a"), 1);
    auto& tree = Find<DicomControls::wxPatientDataSetDumpTreeListCtrl>(IdFileTree);
    const auto step = [&](int modifiers = wxMOD_NONE) {
        PressKey(WXK_F3, modifiers);
        return tree.GetItemText(tree.GetCurrentItem()).utf8_string();
    };
    const auto matches = [this] { return Find(IdMatchCount).GetLabel(); };
    PressKey(WXK_F3);
    TypeText("molar");
    for (const char* element : {"1010", "1030", "4000", "1010"}) EXPECT_THAT(step(), HasSubstr(element));
    EXPECT_EQ(matches(), "3");
    step();
    tree.SelectItem(tree.GetRootItem());
    EXPECT_THAT(step(wxMOD_SHIFT), HasSubstr("4000"));

    Click(Find(IdMatchCase));
    step();
    EXPECT_EQ(matches(), "2");

    Find<wxTextCtrl>(IdSearchText).ChangeValue("100%s");
    AnswerDialog(wxID_OK);
    step();
    EXPECT_EQ(matches(), "0");
    EXPECT_THAT(DialogTexts(), ElementsAre(HasSubstr("\"100%s\" has not been found")));
    EXPECT_EQ(Find<wxTextCtrl>(IdSearchText).GetStringSelection(), "100%s");
}

TEST_F(ViewerTest, SavesTheVisibleFileAfterItsTabWasDragged) {
    MakeFiles(
        "image('a', WindowCenter=100, WindowWidth=50); image('b', ramp[::-1, :64].copy(), PatientID='2')");
    ASSERT_EQ(Open(m_folder.Path()), 2);
    wxAuiTabCtrl* tabs = Notebook().GetActiveTabCtrl();
    Drag(*tabs, tabs->GetPage(0).rect.GetPosition() + wxPoint(30, 12),
         tabs->GetPage(1).rect.GetPosition() + wxPoint(60, 12));
    ASSERT_EQ(Notebook().GetPageText(1), "a");
    EXPECT_EQ(Status(0), m_folder.File("a"));

    AnswerFileDialog(m_folder.File("saved"), 1);
    PressKey('S', wxMOD_CONTROL);
    const std::string saved = Quote(m_folder.File("saved.tif"));
    EXPECT_THAT(RunTool("tiffinfo " + saved),
                testing::AllOf(HasSubstr("Width: 128"), HasSubstr("Bits/Sample: 8")));
    const std::string stored = RunPython(
        "import sys, pydicom; sys.stdout.buffer.write((pydicom.dcmread(sys.argv[1]).pixel_array >> "
        "4).astype('uint8').tobytes())",
        {m_folder.File("a")});
    EXPECT_LE(LargestDifference(stored, RunTool("tifftopnm -quiet " + saved)), 1);

    AnswerFileDialog(m_folder.File("saved.xyz"));
    AnswerDialog(wxID_OK);
    PressKey('S', wxMOD_CONTROL);
    EXPECT_THAT(DialogTexts().back(), HasSubstr("Cannot save this image as '" + m_folder.File("saved.xyz")));
    EXPECT_THAT(m_folder.Names(), ElementsAre("a", "b", "saved.tif"));
}

TEST_F(ViewerTest, NeverSavesOntoTheFileThatItShows) {
    MakeFiles("image('a.dcm'); os.symlink('a.dcm', 'link.tif'); os.link('a.dcm', 'same.jpg')");
    const std::string before = ReadBytes(m_folder.File("a.dcm"));
    ASSERT_EQ(Open("a.dcm"), 1);
    for (const char* name : {"a.dcm", "link.tif", "same.jpg"}) {
        AnswerFileDialog(m_folder.File(name));
        AnswerDialog(wxID_OK);
        PressKey('S', wxMOD_CONTROL);
        EXPECT_THAT(DialogTexts().back(), HasSubstr("Cannot save this image as"));
        EXPECT_TRUE(ReadBytes(m_folder.File(name)) == before) << name;
    }
}

TEST_F(ViewerTest, InfoBearsALongUnbrokenValue) {
    MakeFiles("v = '0f' * 30000; image('a', PatientID=v, StudyID=v, StudyDescription=v, ImageComments=v)");
    ASSERT_EQ(Open("a"), 1);
    const std::clock_t start = std::clock();
    UseDialog([](wxDialog&) { Settle(); });
    Click(Find(IdInfo));
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 6);
}

TEST_F(ViewerTest, PrinterAndPreviewGiveAPixelADotAndShrinkWhatDoesNotFit) {
    MakeFiles(R"(
for name, shape in ('small', (400, 400)), ('wide', (400, 1360)), ('high', (2160, 400)):
    image(name, numpy.zeros(shape, 'uint16'))
)");
    const std::pair<const char*, wxRect> cases[] = {
        {"small", {0, 0, 400, 400}}, {"wide", {60, 60, 680, 200}}, {"high", {60, 60, 200, 1080}}};
    for (const auto& [name, place] : cases) {
        ASSERT_EQ(Open(name), 1);
        for (const int reduction : {1, 4}) {
            const wxImage sheet = PrintFirstSheet({800, 1200}, reduction);
            const auto isBlack = [&](const wxPoint& dot) {
                return ColourAt(sheet, dot.x / reduction, dot.y / reduction) == *wxBLACK;
            };
            EXPECT_TRUE(isBlack(place.GetBottomRight() - wxPoint(8, 8))) << name;
            EXPECT_FALSE(isBlack(place.GetBottomRight() + wxPoint(8, -8))) << name;
            EXPECT_FALSE(isBlack(place.GetBottomRight() + wxPoint(-8, 8))) << name;
            EXPECT_EQ(isBlack({40, 100}), place.x == 0) << name;
        }
    }
}

TEST_F(ViewerTest, ADicomDirListsItsPatientsAndOpensOnlyFilesOfItsFolder) {
    MakeFiles(R"(
import subprocess
os.makedirs('disc/IN')
image('disc/IN/A1', PatientName='Abel^Ann', InstanceNumber=1)
image('disc/IN/A2', PatientName='Abel^Ann', InstanceNumber=2)
image('disc/IN/B1', PatientName='Bell^Bob', PatientID='2')
subprocess.run('dcmmkdir -q +r IN', shell=True, cwd='disc', check=True)
image('B1')
directory = open('disc/DICOMDIR', 'rb').read()
open('disc/DICOMDIR', 'wb').write(directory.replace(b'IN\\B1', b'..\\B1'))
)");
    ASSERT_EQ(Open("disc/DICOMDIR"), 1);
    EXPECT_FALSE(IsEnabled(IdSave) || IsEnabled(IdPrint) || IsEnabled(IdFindNext));
    EXPECT_EQ(Status(1) + Status(2), "");
    auto& patients = Find<DicomControls::wxPatientDataSetPatientListCtrl>(IdPatientList);
    auto& instances = Find<DicomControls::wxPatientDataSetInstanceListCtrl>(IdInstanceList);
    ASSERT_EQ(patients.GetItemCount(), 2);
    EXPECT_EQ(instances.GetItemCount(), patients.GetItemText(0) == "Abel" ? 2 : 1);

    patients.Select(1);
    Settle();
    ASSERT_EQ(instances.GetItemCount(), 3);
    int missing = 0;
    for (long item = 0; item < 3; ++item) {
        missing += instances.GetItemDataObject(item)->GetImage() == instances.FileMissingImage;
        instances.Select(item);
    }
    EXPECT_EQ(missing, 1);
    instances.Focus(0);
    instances.SetFocus();
    PressKey(WXK_RETURN);
    ASSERT_EQ(Notebook().GetPageCount(), 3u);
    EXPECT_THAT((std::vector{Notebook().GetPageText(1), Notebook().GetPageText(2)}),
                testing::UnorderedElementsAre("A1", "A2"));
    EXPECT_TRUE(IsEnabled(IdSave) && IsEnabled(IdFindNext));

    patients.Select(0, false);
    patients.Select(1, false);
    Settle();
    EXPECT_EQ(instances.GetItemCount(), 0);
}

TEST_F(ViewerTest, AFileWithoutPixelsShowsItsAttributesAndATextFileNothing) {
    MakeFiles("image('deep', ramp.astype('uint32'), 32); open('text', 'w').write('no image')");
    EXPECT_EQ(Open("text"), 0);
    EXPECT_FALSE(IsEnabled(IdSave) || IsEnabled(IdFindNext));
    ASSERT_EQ(Open("deep"), 1);
    EXPECT_GT(Find<DicomControls::wxTreeListCtrl>(IdFileTree).GetCount(), 10u);
    Click(Find(IdAutoWindow));
    Drag(Canvas(), {10, 10}, {100, 100});
    EXPECT_FALSE(Canvas().GetBitmap().IsOk() || IsEnabled(IdSave) || IsEnabled(IdPrintPreview));
    EXPECT_TRUE(IsEnabled(IdFindNext));
}

}  // namespace
}  // namespace Viewer
