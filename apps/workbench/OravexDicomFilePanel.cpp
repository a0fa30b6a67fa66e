#include "apps/workbench/OravexDicomFilePanel.h"

#include "apps/workbench/ControlPages.h"
#include "apps/workbench/InformationText.h"
#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/OravexControlPanel.h"
#include "processing/chain/ImageProcessorEx.h"

namespace {

constexpr wxWindowID kSplitterId = 10002;
constexpr wxWindowID kControlPanelId = 10003;
constexpr int kControlPanelWidth = 205;

}  // namespace

OravexDicomFilePanel::OravexDicomFilePanel(wxWindow* notebook)
    : OravexDicomPanel(notebook, std::make_unique<ImageProcessorEx>(GetBufferTools()), kSplitterId),
      m_pane(new OravexControlPanel(GetSplitter(), kControlPanelId, *this)) {
    InstallControlPanel(m_pane);
}

int OravexDicomFilePanel::GetZoomPercent() const { return GetCanvas().GetZoomPercent(); }

bool OravexDicomFilePanel::ShowLoadedImage(const BrelmontDental::DataModule::PatientDataSet& dataSet,
                                           bool configured) {
    // The controls start from what the first run has found.
    if (!configured || !GetImageProcessor().GetProcessedImage()) return GetCanvas().SetImage(GetImage());
    if (BuildControlPanel(kControlPanelWidth)) {
        m_pane->GetImageInfosPage()->SetText(BuildInformationText(dataSet).value_or(wxString()));
    }
    return m_pane->ShowProcessedImage();
}
