#pragma once

// What the workbench's tests share: radiographs of several families, and a frame to open them in.

#include <wx/statusbr.h>

#include <filesystem>
#include <string>

#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/OravexDicomPanel.h"
#include "apps/workbench/OravexFrame.h"
#include "apps/workbench/OravexNotebook.h"
#include "apps/workbench/ProcessingMode.h"
#include "gui/controls/FoldPanelBar.h"
#include "gui/controls/WxText.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace Testing {

// Python statements that make the data set "ds" one of a device.
inline constexpr char kSensor7[] = "ds.ManufacturerModelName = 'QVT 7'";
inline constexpr char kSensor5[] = "ds.ManufacturerModelName = 'QVT 5 HS'";
inline constexpr char kPanoramic[] =
    "ds.SOPClassUID, ds.Modality, ds.ManufacturerModelName = DX, 'PX', 'Pano V2'";
inline constexpr char kCephalometric[] =
    "ds.SOPClassUID, ds.Modality, ds.ManufacturerModelName = DX, 'DX', 'Ceph V3'";
inline constexpr char kPlate[] = "ds.SOPClassUID, ds.Modality, ds.PlateType = CR, 'CR', 'CRIO'";
inline constexpr char kCapture[] = "ds.SOPClassUID, ds.Modality = SC, 'OT'";

// 240 x 160 pixels of 12 bits and 0.1 mm: waves and noise, brighter to the right and downwards.
inline void MakeRadiograph(const std::string& path, const std::string& statements) {
    RunPython(R"(
import sys, numpy, pydicom
DX, IO, CR, SC = ('1.2.840.10008.5.1.4.1.1.' + end for end in ('1.1.1', '1.3.1', '1', '7'))
ds = pydicom.Dataset()
ds.SOPClassUID, ds.Modality, ds.PatientName, ds.PatientID = IO, 'IO', 'Doe^Jane', 'P1'
ds.StudyInstanceUID, ds.SeriesInstanceUID, ds.SOPInstanceUID = '1.2.1', '1.2.2', '1.2.3'
y, x = numpy.mgrid[0:160, 0:240]
pixels = 900 + 6 * x + 4 * y + 400 * numpy.sin(x / 9) * numpy.cos(y / 7)
pixels += numpy.random.default_rng(1).normal(0, 30, x.shape)
ds.Rows, ds.Columns, ds.BitsAllocated, ds.BitsStored, ds.HighBit = 160, 240, 16, 12, 11
ds.SamplesPerPixel, ds.PixelRepresentation, ds.PhotometricInterpretation = 1, 0, 'MONOCHROME2'
ds.ImagerPixelSpacing, ds.WindowCenter, ds.WindowWidth = [0.1, 0.1], 2048, 4096
ds.PixelData = pixels.astype('<u2').tobytes()
exec(sys.argv[2])
ds.file_meta = pydicom.dataset.FileMetaDataset()
ds.file_meta.TransferSyntaxUID = pydicom.uid.ExplicitVRLittleEndian
ds.is_little_endian, ds.is_implicit_VR = True, False
ds.save_as(sys.argv[1], write_like_original=False)
)",
              {path, statements});
}

// Runs in a folder of its own, where the default profiles go.
class WorkbenchTest : public WindowTest {
  protected:
    WorkbenchTest() { std::filesystem::current_path(m_folder.Path()); }
    ~WorkbenchTest() override {
        SetFreeMode(0);
        std::filesystem::current_path(m_startFolder);
    }

    // Made and shown on the first call.
    OravexFrame& Frame() {
        if (m_frame) return *m_frame;
        m_frame = new OravexFrame("Oravex", {1100, 960}, false);
        Show(*m_frame);
        return *m_frame;
    }
    OravexNotebook& Notebook() { return Frame().GetNotebook(); }
    std::string StatusText(int field) { return Frame().GetStatusBar()->GetStatusText(field).utf8_string(); }

    std::string MakeFile(const std::string& name, const std::string& statements) {
        MakeRadiograph(m_folder.File(name), statements);
        return m_folder.File(name);
    }
    template <class Page>
    Page& Open(const std::string& path) {
        if (!Frame().OpenFile(FromPathBytes(path))) throw std::runtime_error("No page for " + path);
        Settle();
        return dynamic_cast<Page&>(*Notebook().GetCurrentDicomPanel());
    }

    // Scrolls the pane so that the mouse can get at the control.
    static wxWindow& Reveal(wxWindow& control) {
        for (wxWindow* above = control.GetParent(); above; above = above->GetParent()) {
            auto* const bar = dynamic_cast<Controls::wxFoldPanelBar*>(above);
            if (!bar) continue;
            const int y = bar->CalcUnscrolledPosition(bar->ScreenToClient(control.GetScreenPosition())).y;
            int unitX = 0;
            int unitY = 0;
            bar->GetScrollPixelsPerUnit(&unitX, &unitY);
            bar->Scroll(0, std::max(0, y - 100) / unitY);
            Settle();
        }
        return control;
    }

    // A copy of what the canvas shows.
    static BDImage Shown(const OravexDicomPanel& page) {
        BDImage image;
        page.GetCanvas().GetShownBuffer().CloneTo(image);
        return image;
    }

    const std::filesystem::path m_startFolder = std::filesystem::current_path();
    TempFolder m_folder;

  private:
    OravexFrame* m_frame = nullptr;
};

}  // namespace Testing
