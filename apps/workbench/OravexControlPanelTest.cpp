#include "apps/workbench/OravexControlPanel.h"

#include <gmock/gmock.h>

#include <ranges>

#include "apps/workbench/ControlPages.h"
#include "apps/workbench/OravexDicomFilePanel.h"
#include "apps/workbench/PageNotifier.h"
#include "apps/workbench/StepPage.h"
#include "apps/workbench/ThresholdBar.h"
#include "apps/workbench/WorkbenchTesting.h"
#include "processing/chain/ImageProcessorEx.h"

namespace {

using namespace Testing;
using enum AlgorithmId::Enum;
using Step = ProcessingStepId;

// Too small for its sharpness filter.
constexpr char kTinySensor5[] =
    "ds.ManufacturerModelName, ds.Rows, ds.Columns, ds.PixelData = 'QVT 5 HR', 4, 4, ds.PixelData[:32]";

class OravexControlPanelTest : public WorkbenchTest {
  protected:
    void OpenFile(const std::string& path) { m_page = &Open<OravexDicomFilePanel>(path); }
    void OpenNew(const char* device) { OpenFile(MakeFile("image.dcm", device)); }
    OravexControlPanel& Pane() { return m_page->GetControlPanel(); }

    wxWindow& Control(int algorithmId) {
        const int step = m_page->GetImageProcessor().FindStepOfAlgorithm(algorithmId);
        return Reveal(*Pane().GetStepPage(step)->GetAlgorithmControl(algorithmId));
    }
    bool IsPressed(int algorithmId) {
        return dynamic_cast<Controls::wxSkinButtonToggle&>(Control(algorithmId)).GetValue();
    }
    wxWindow& SaveButton() {
        wxWindow& save = *Pane().FindWindow(OravexControlPanelRememberSettings::kSaveDefaultId);
        dynamic_cast<Controls::wxFoldPanel&>(*save.GetGrandParent()).Expand();
        Settle();
        return Reveal(save);
    }
    // Gives whether the picture changes.
    bool Use(int algorithmId) {
        const BDImage before = Shown(*m_page);
        Click(Control(algorithmId), {10, 10});
        return !Shows(before);
    }
    bool Shows(const BDBuffer2D& image) { return m_page->GetCanvas().GetShownBuffer().IsEqual(image); }
    static void DragThumb(wxWindow& slider, int by) {
        const wxPoint middle = wxPoint() + slider.GetSize() / 2;
        Drag(slider, middle, middle + wxSize(by, 0));
    }

    OravexDicomFilePanel* m_page = nullptr;
};

// Their sharpness buttons have the identifiers of the highlight's text and of the histogram.
TEST_F(OravexControlPanelTest, ControlsThatShareAnIdentifierBothWork) {
    for (const auto& [device, sharpness] :
         {std::pair{kCapture, ENHANCEFILTERQVT6}, {kSensor5, ENHANCEFILTERQVT5HS}}) {
        OpenNew(device);
        ASSERT_TRUE(Pane().IsReady());
        EXPECT_TRUE(Pane().GetHistogramPage()->GetView().GetBitmap().IsOk());
        const BDImage plain = Shown(*m_page);
        EXPECT_TRUE(Use(sharpness));
        Use(sharpness);
        EXPECT_TRUE(Shows(plain));

        const auto& scale = Pane().GetHilitePage()->GetHighlightScale();
        EXPECT_FALSE(scale.slider->IsEnabled());
        Click(m_page->GetCanvas(), wxDefaultPosition, wxMOUSE_BTN_RIGHT);
        ASSERT_TRUE(scale.slider->IsEnabled());
        Reveal(*scale.slider).SetFocus();
        PressKey(WXK_END);
        EXPECT_EQ(scale.value->GetLabel(), "500");
        EXPECT_EQ(m_page->GetCanvas().GetHighlightSize().width, 500);
    }
}

TEST_F(OravexControlPanelTest, EachJobOfAFamilyGivesItsOwnPictureAndOneButtonIsPressed) {
    const std::pair<const char*, std::vector<int>> families[] = {
        {kSensor7, {QVT7PERIO, QVT7ENDO, QVT7DEJ}},
        {kPanoramic, {PANOV2LINEAR, PANOV2BEST, PANOV2HIGH}},
        {kCephalometric, {CEPHV3LINEAR, CEPHV3OPTIM, CEPHV3BONE, CEPHV3EDGES}},
        {kPlate, {CRIOPERIO, CRIOENDO, CRIODEJ}}};
    for (const auto& [device, jobs] : families) {
        OpenNew(device);
        const BDImage first = Shown(*m_page);
        EXPECT_TRUE(IsPressed(jobs[0]));
        EXPECT_FALSE(Use(jobs[0]));
        for (const int job : jobs | std::views::reverse) {
            EXPECT_TRUE(Use(job)) << job;
            for (const int other : jobs) EXPECT_EQ(IsPressed(other), other == job) << job;
        }
        EXPECT_TRUE(Shows(first));
    }
}

TEST_F(OravexControlPanelTest, AClickTurnsOnceAndAFlipCanBeTakenBack) {
    OpenNew(kSensor7);
    const BDImage upright = Shown(*m_page);
    const auto sample = [](const BDBuffer2D& image, int x, int y) {
        return image.GetRowAs<std::uint16_t>(0, y)[x];
    };
    Use(FLIP_V);
    EXPECT_EQ(sample(Shown(*m_page), 239 - 100, 70), sample(upright, 100, 70));
    Use(FLIP_V);
    Use(ROTATE_90R);
    ASSERT_EQ(Shown(*m_page).width, 160);
    EXPECT_EQ(sample(Shown(*m_page), 159 - 70, 100), sample(upright, 100, 70));
    Use(ROTATE_90R);
    Use(ROTATE_180);
    EXPECT_TRUE(Shows(upright));
}

TEST_F(OravexControlPanelTest, ButtonsThatNoFamilyOffersWorkToo) {
    OpenNew(kCapture);
    ImageProcessor& processor = m_page->GetImageProcessor();
    AlgoInfoList entries;
    for (const int id : {FLIP_H, ROTATE_90L, GAUSSIAN_100, GAUSSIAN_200, GAUSSIAN_300}) {
        entries.emplace_back(processor.GetDeviceFamily(), id, false);
    }
    processor.GetStepManager()->AddStep(Step::SUBSAMPLING, entries, false, false);
    ASSERT_TRUE(Pane().BuildFor(&processor));
    Settle();
    const BDImage upright = Shown(*m_page);
    EXPECT_TRUE(Use(FLIP_H));
    Use(FLIP_H);
    EXPECT_TRUE(Use(ROTATE_90L));
    Use(ROTATE_90R);
    EXPECT_TRUE(Shows(upright));
    for (const int blur : {GAUSSIAN_100, GAUSSIAN_200, GAUSSIAN_300}) EXPECT_TRUE(Use(blur)) << blur;
}

TEST_F(OravexControlPanelTest, AnAlgorithmThatFailsIsSwitchedBack) {
    OpenNew(kTinySensor5);
    EXPECT_FALSE(Use(ENHANCEFILTERQVT5HR));
    EXPECT_FALSE(IsPressed(ENHANCEFILTERQVT5HR));
    EXPECT_TRUE(Use(NEGATIVE));
}

TEST_F(OravexControlPanelTest, AnImageOnWhichTheStepsFailDoesNotPassForProcessed) {
    const std::string path = MakeFile("tiny.dcm", kTinySensor5);
    WriteBytes(path + ".pres.xml", "<Steps><Step id='1'><Algo id='" + std::to_string(ENHANCEFILTERQVT5HR) +
                                       "' enabled='true'/></Step></Steps>");
    OpenFile(path);
    ASSERT_TRUE(Shows(m_page->GetImage()));
    EXPECT_FALSE(IsPressed(QVT5PERIO) || IsPressed(ENHANCEFILTERQVT5HR) || Control(BRIGHTNESS).IsEnabled());
    EXPECT_FALSE(Use(ROTATE_90R));

    // The click that fails switches the culprit off.
    Use(ENHANCEFILTERQVT5HR);
    EXPECT_TRUE(IsPressed(QVT5PERIO) && Control(BRIGHTNESS).IsEnabled());
    EXPECT_FALSE(m_page->GetCanvas().GetOrientation().quarterTurned);
}

TEST_F(OravexControlPanelTest, ThresholdsChangePictureAndCurveAndGoBack) {
    OpenNew(kSensor7);
    const MyNotifierCallback& notifier = m_page->GetNotifier();
    const ThresholdBar& bar = *Pane().GetStepPage(Step::LUTJOBS)->GetThresholdBar();
    const BDImage computed = Shown(*m_page);
    BDLut computedCurve;
    notifier.GetLut()->CopyTo(computedCurve);
    EXPECT_EQ(bar.GetSlider().GetLow(), notifier.GetDefaultLow());

    // While the button is still down.
    const wxPoint middle = wxPoint() + bar.GetSlider().GetSize() / 2;
    MoveMouse(bar.GetSlider(), middle);
    PressMouse();
    MoveMouse(bar.GetSlider(), middle + wxSize(6, 0));
    EXPECT_FALSE(Shows(computed));
    EXPECT_FALSE(notifier.GetLut()->GetTable().IsEqual(computedCurve.GetTable()));
    ReleaseMouse();
    EXPECT_GT(notifier.GetLow(), notifier.GetDefaultLow());

    Click(bar.GetResetButton());
    EXPECT_TRUE(Shows(computed));
    EXPECT_EQ(bar.GetSlider().GetHigh(), notifier.GetDefaultHigh());

    // The next job comes with its own window, not with what the slider had.
    DragThumb(bar.GetSlider(), 6);
    Use(QVT7ENDO);
    EXPECT_EQ(bar.GetSlider().GetLow(), notifier.GetDefaultLow());
    EXPECT_EQ(bar.GetSlider().GetHigh(), notifier.GetDefaultHigh());
}

TEST_F(OravexControlPanelTest, ColourSlidersAndBoxesChangeThePictureAndGoBack) {
    OpenNew(kCapture);
    const BDImage plain = Shown(*m_page);
    TurnWheel(Control(CONTRAST), -1);
    EXPECT_TRUE(Shows(plain)) << "the wheel is on its way down the pane";
    for (const int slider : {BRIGHTNESS, CONTRAST, GAMMA}) {
        const BDImage before = Shown(*m_page);
        DragThumb(Control(slider), 20);
        EXPECT_FALSE(Shows(before)) << slider;
    }
    Click(*Pane().GetStepPage(Step::COLORS)->GetColorResetButton());
    EXPECT_TRUE(Shows(plain));
    for (const int box : {NEGATIVE, BLUE1, BLUE2, COLOR1, COLOR2}) {
        EXPECT_TRUE(Use(box)) << box;
        EXPECT_EQ(Shown(*m_page).components, box == NEGATIVE ? 1 : 3);
        Use(box);
        EXPECT_TRUE(Shows(plain)) << box;
    }
}

TEST_F(OravexControlPanelTest, SavedSettingsServeTheNextImageOfTheFamilyUnlessItHasItsOwn) {
    OpenNew(kSensor7);
    const std::string own = m_folder.File("own.dcm");
    std::filesystem::copy_file(m_folder.File("image.dcm"), own);
    ASSERT_TRUE(m_page->GetImageProcessor().SaveStepsFile(own + ".pres.xml"));
    const BDImage plain = Shown(*m_page);
    Use(QVT7DEJ);
    Use(FLIP_V);
    DragThumb(Control(BRIGHTNESS), 15);
    const int brightness = static_cast<wxSlider&>(Control(BRIGHTNESS)).GetValue();
    const BDImage tuned = Shown(*m_page);

    Click(SaveButton());
    ASSERT_TRUE(std::filesystem::exists("DefaultProfile_IO.xml"));

    OpenFile(m_folder.File("image.dcm"));
    EXPECT_TRUE(Shows(tuned));
    EXPECT_TRUE(IsPressed(QVT7DEJ) && IsPressed(FLIP_V) && !IsPressed(QVT7PERIO));
    EXPECT_EQ(static_cast<wxSlider&>(Control(BRIGHTNESS)).GetValue(), brightness);
    OpenFile(own);
    EXPECT_TRUE(Shows(plain));
}

TEST_F(OravexControlPanelTest, SettingsThatAreNotSavedDoNotPassForSaved) {
    OpenNew(kCapture);
    EXPECT_FALSE(SaveButton().IsEnabled()) << "this family has no default profile";

    OpenNew(kSensor7);
    std::filesystem::create_directory("DefaultProfile_IO.xml");
    AnswerDialog(wxID_OK);
    Click(SaveButton());
    EXPECT_THAT(DialogTexts(), testing::ElementsAre(testing::EndsWith("/DefaultProfile_IO.xml")));
}

TEST_F(OravexControlPanelTest, MessagesOfTheProcessorWaitForALog) {
    OpenNew(kCapture);
    MyNotifierCallback& notifier = m_page->GetNotifier();
    notifier.TakeMessages();
    notifier.QueueMessage("early\n");
    EXPECT_FALSE(notifier.FlushMessages());

    auto* log = new wxTextCtrl(NewFrame(), wxID_ANY, {}, wxDefaultPosition, wxDefaultSize, wxTE_MULTILINE);
    notifier.SetLogControl(log);
    Use(NEGATIVE);
    EXPECT_THAT(log->GetValue().utf8_string(), testing::MatchesRegex("[0-9:]{8}: early\n[0-9:]{8}: .+"));
    EXPECT_TRUE(notifier.TakeMessages().empty());
}

TEST_F(OravexControlPanelTest, AfterTabsWereExchangedTheVisiblePatientIsTheOneThatChanges) {
    OpenFile(MakeFile("a.dcm", kCapture));
    OravexDicomFilePanel* const a = m_page;
    OpenFile(MakeFile("b.dcm", kCapture));
    const OravexDicomFilePanel* const b = m_page;
    const BDImage plain = Shown(*b);
    wxAuiTabCtrl& tabs = *Notebook().GetActiveTabCtrl();
    Drag(tabs, tabs.GetPage(0).rect.GetPosition() + wxPoint(30, 12),
         tabs.GetPage(1).rect.GetPosition() + wxPoint(60, 12));
    ASSERT_EQ(Notebook().GetPanel(1), a);
    ASSERT_TRUE(a->IsShown());

    m_page = a;
    DragThumb(Control(BRIGHTNESS), 20);
    EXPECT_FALSE(Shows(plain));
    EXPECT_TRUE(Shown(*b).IsEqual(plain));
    EXPECT_EQ(StatusText(0), m_folder.File("a.dcm"));
}

}  // namespace
