#include "apps/workbench/OravexCanvas.h"

#include <wx/prntbase.h>

#include "apps/workbench/ControlPages.h"
#include "apps/workbench/OravexControlPanel.h"
#include "apps/workbench/OravexDicomFilePanel.h"
#include "apps/workbench/WorkbenchTesting.h"
#include "datamodel/codes/AlgorithmId.h"

namespace {

using namespace Testing;

bool IsSame(const wxImage& a, const wxImage& b) {
    return a.GetSize() == b.GetSize() &&
           std::equal(a.GetData(), a.GetData() + 3 * a.GetWidth() * a.GetHeight(), b.GetData());
}

class OravexCanvasTest : public WorkbenchTest {
  protected:
    void OpenImage(bool annotated = false) {
        const std::string path = MakeFile("image.dcm", kCapture);
        if (annotated) {
            WriteBytes(path + ".ovl.xml",
                       "<Layers><Layer id='1'><GraphicObjects>"
                       "<GraphicObject type='line' unit='pixel' color='#FF0000' penwidth='15'>"
                       "<Point x='50' y='40'/><Point x='70' y='40'/>"
                       "</GraphicObject></GraphicObjects></Layer></Layers>");
        }
        m_page = &Open<OravexDicomFilePanel>(path);
    }
    OravexCanvasAlgoHilite& Canvas() { return m_page->GetCanvas(); }
    const OravexControlPanelHilite& Controls() { return *m_page->GetControlPanel().GetHilitePage(); }
    void Switch(int algorithmId, int stepId = ProcessingStepId::PREPROCESSING) {
        ASSERT_TRUE(m_page->GetControlPanel().SwitchAlgorithm(stepId, algorithmId, true));
        Settle();
    }

    wxPoint ToClient(int x, int y) {
        const float zoom = Canvas().GetZoom();
        return Canvas().CalcScrolledPosition(Canvas().GetOffset() +
                                             wxSize((x + 0.5) * zoom, (y + 0.5) * zoom));
    }
    wxColour ColourOfPixel(int x, int y) {
        return ColourAt(Picture(Canvas()), ToClient(x, y).x, ToClient(x, y).y);
    }

    OravexDicomFilePanel* m_page = nullptr;
};

TEST_F(OravexCanvasTest, TheHighlightFollowsTheMouseAndLeavesNoTrace) {
    OpenImage();
    const wxImage plain = Picture(Canvas());
    const wxColour middle = ColourOfPixel(135, 80);
    const wxColour corner = ColourOfPixel(14, 11);

    Click(Canvas(), ToClient(120, 80), wxMOUSE_BTN_RIGHT);
    EXPECT_NE(ColourOfPixel(135, 80), middle);
    // Partly beside the image.
    MoveMouse(Canvas(), ToClient(3, 3));
    EXPECT_EQ(ColourOfPixel(135, 80), middle);
    EXPECT_NE(ColourOfPixel(14, 11), corner);
    MoveMouse(Canvas(), {-50, 20});
    EXPECT_TRUE(IsSame(Picture(Canvas()), plain));
    EXPECT_TRUE(Canvas().IsHighlightOn());

    // Nothing of the old picture comes into a new one.
    MoveMouse(Canvas(), ToClient(120, 80));
    Switch(AlgorithmId::NEGATIVE, ProcessingStepId::COLORS);
    EXPECT_EQ(ColourOfPixel(135, 80).Red(), 255 - middle.Red());
    EXPECT_FALSE(Canvas().SetImage({}));
    EXPECT_FALSE(Canvas().MoveHighlight(ToClient(120, 80)));
}

TEST_F(OravexCanvasTest, AnImageOfFewerThanEightBitsOpensAndIsHighlighted) {
    m_page = &Open<OravexDicomFilePanel>(MakeFile("six.dcm", R"(
ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.WindowCenter, ds.WindowWidth = 8, 6, 5, 32, 64
ds.PixelData = (pixels / 64).astype('u1').tobytes())"));
    const wxColour plain = ColourOfPixel(135, 80);
    Click(Canvas(), ToClient(120, 80), wxMOUSE_BTN_RIGHT);
    EXPECT_NE(ColourOfPixel(135, 80), plain);
}

TEST_F(OravexCanvasTest, MarksStayOnTheirAnatomy) {
    OpenImage(true);
    EXPECT_EQ(ColourOfPixel(60, 40), *wxRED);
    Switch(AlgorithmId::FLIP_V);
    EXPECT_EQ(ColourOfPixel(179, 40), *wxRED);
    Switch(AlgorithmId::ROTATE_180);
    EXPECT_EQ(ColourOfPixel(60, 119), *wxRED);

    Canvas().SetAutoFit(false);
    Canvas().SetZoom(10);
    Canvas().Scroll(300, 700);
    Settle();
    EXPECT_EQ(ColourOfPixel(60, 119), *wxRED);

    Canvas().SetAutoFit(true);
    Switch(AlgorithmId::ROTATE_90R);
    const wxImage turned = Picture(Canvas());
    EXPECT_TRUE(IsSame(turned, turned.ConvertToGreyscale()));
}

TEST_F(OravexCanvasTest, WheelSliderAndBoxAgreeOnTheZoom) {
    OpenImage();
    const auto& scale = Controls().GetZoomScale();
    EXPECT_TRUE(Controls().GetAutoFitBox().GetValue());
    EXPECT_FALSE(scale.slider->IsEnabled());
    TurnWheel(Canvas(), 1);
    EXPECT_FALSE(Controls().GetAutoFitBox().GetValue());
    EXPECT_EQ(scale.value->GetLabel(), "400");

    Reveal(*scale.slider).SetFocus();
    PressKey(WXK_HOME);
    EXPECT_EQ(StatusText(2), "10 %");
    Click(Reveal(Controls().GetAutoFitBox()), {8, 8});
    EXPECT_EQ(Canvas().GetZoom(), Canvas().GetFitZoom());
    EXPECT_EQ(scale.slider->GetValue(), static_cast<int>(Canvas().GetZoomIndex()));
    EXPECT_FALSE(scale.slider->IsEnabled());
}

TEST_F(OravexCanvasTest, FullScreenHandsItsZoomBackAndOutlivesNoPage) {
    StartWindowManager();
    OpenImage();
    const auto canvasOf = [](wxDialog& dialog) -> OravexCanvasAlgoHilite& {
        EXPECT_TRUE(WaitUntil([&] { return dialog.GetSize() == wxSize(screenWidth, screenHeight); }));
        return dynamic_cast<OravexCanvasAlgoHilite&>(*dialog.GetChildren()[0]);
    };
    // A page in fit mode stays in it, and so do its controls.
    UseDialog([&](wxDialog& dialog) {
        EXPECT_TRUE(canvasOf(dialog).GetShownBuffer().IsEqual(Canvas().GetShownBuffer()));
        TurnWheel(canvasOf(dialog), 1);
        PressKey(WXK_ESCAPE);
        EXPECT_FALSE(dialog.IsShown());
    });
    m_page->GetControlPanel().ToggleFullScreen();
    EXPECT_TRUE(Controls().GetAutoFitBox().GetValue());
    Notebook().DeletePage(0);

    OpenImage();
    Canvas().SetAutoFit(false);
    Canvas().SetZoom(2);
    UseDialog([&](wxDialog& dialog) {
        TurnWheel(canvasOf(dialog), 1);
        DoubleClick(canvasOf(dialog));
        EXPECT_FALSE(dialog.IsShown());
    });
    DoubleClick(Canvas());
    EXPECT_EQ(Canvas().GetZoom(), 3);
}

TEST_F(OravexCanvasTest, BackspacePreviewsAnImageWithAnnotationsOnly) {
    for (const bool annotated : {false, true}) {
        OpenImage(annotated);
        MoveMouse(Canvas(), ToClient(100, annotated ? 100 : 50));
        PressKey(WXK_BACK);
        wxWindow* const preview = wxWindow::FindWindowByLabel("Print Preview");
        ASSERT_EQ(preview != nullptr, annotated);
        if (preview) preview->Close();
        Settle();
    }
}

}  // namespace
