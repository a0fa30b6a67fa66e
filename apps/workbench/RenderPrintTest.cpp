#include "apps/workbench/RenderPrint.h"

#include <wx/dcmemory.h>

#include "testing/windows/WindowTest.h"

namespace {

class RenderPrintTest : public Testing::WindowTest {
  protected:
    // How much of a sheet a black picture covers, on a printer of 600 dots per inch with a page of 3000 x
    // 2500.
    static wxSize Covered(const wxSize& sheet, float pixelSizeY, const ImageOrientation& orientation = {}) {
        DrawingInfos infos;
        infos.SetImageWidth(1000);
        infos.SetImageHeight(800);
        infos.SetPixelSizeX(0.1f);
        infos.SetPixelSizeY(pixelSizeY);
        Controls::wxRenderer renderer(infos);
        renderer.LoadFromContainer(std::make_shared<GraphicLayers>());
        const wxBitmap picture(orientation.quarterTurned ? wxImage(800, 1000) : wxImage(1000, 800));
        MyPrintout printout("", std::make_unique<MyDrawingCallbackBase>(picture, renderer, orientation));

        wxBitmap paper(sheet, 24);
        {
            wxMemoryDC dc(paper);
            dc.SetBackground(*wxWHITE_BRUSH);
            dc.Clear();
            printout.SetDC(&dc);
            printout.SetPPIScreen(96, 96);
            printout.SetPPIPrinter(600, 600);
            printout.SetPageSizePixels(3000, 2500);
            EXPECT_FALSE(printout.OnPrintPage(2));
            if (!printout.OnPrintPage(1)) return wxDefaultSize;
        }
        const wxImage printed = paper.ConvertToImage();
        wxSize covered;
        while (covered.x < sheet.x && printed.GetRed(covered.x, 5) < 128) ++covered.x;
        while (covered.y < sheet.y && printed.GetRed(5, covered.y) < 128) ++covered.y;
        return covered;
    }
};

TEST_F(RenderPrintTest, PrintsAtThePhysicalSizeAndPreviewsTheSameShareOfThePage) {
    EXPECT_EQ(Covered({3000, 2500}, 0.1f), wxSize(2362, 1889));
    EXPECT_EQ(Covered({300, 250}, 0.1f), wxSize(236, 189));
    // 100 mm x 40 mm, turned.
    EXPECT_EQ(Covered({300, 250}, 0.05f, {.quarterTurned = true}), wxSize(94, 236));
    EXPECT_EQ(Covered({300, 250}, 1e-6f), wxDefaultSize);
}

}  // namespace
