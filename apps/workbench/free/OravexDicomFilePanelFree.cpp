#include "apps/workbench/free/OravexDicomFilePanelFree.h"

#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/free/OravexControlPanelFree.h"

namespace {

constexpr wxWindowID kControlPanelId = 10033;
constexpr wxWindowID kSplitterId = 10034;
constexpr int kControlPanelWidth = 320;

}  // namespace

OravexDicomFilePanelFree::OravexDicomFilePanelFree(wxWindow* notebook)
    : OravexDicomPanel(notebook, std::make_unique<ImageProcessorFree>(GetBufferTools()), kSplitterId),
      m_pane(new OravexControlPanelFree(GetSplitter(), kControlPanelId, *this)) {
    InstallControlPanel(m_pane);
}

bool OravexDicomFilePanelFree::ShowProcessedImage(const BDBuffer2D& image,
                                                  const ImageOrientation& orientation) {
    GetCanvas().SetOrientation(orientation);
    return GetCanvas().SetImage(image);
}

bool OravexDicomFilePanelFree::ShowLoadedImage(const BrelmontDental::DataModule::PatientDataSet&,
                                               bool configured) {
    if (!configured) return false;
    BuildControlPanel(kControlPanelWidth);
    return RestoreUnprocessedImage();
}
