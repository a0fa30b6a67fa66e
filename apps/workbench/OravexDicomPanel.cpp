#include "apps/workbench/OravexDicomPanel.h"

#include <algorithm>

#include "apps/common/Panes.h"
#include "apps/workbench/ControlPane.h"
#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/PageNotifier.h"
#include "gui/controls/WxText.h"
#include "loading/LoadImage.h"
#include "processing/chain/ConfigureImageProcessor.h"

namespace {

constexpr wxWindowID kCanvasId = 10000;

std::string GetSettingsPath(const std::string& imagePath) { return imagePath + ".pres.xml"; }

}  // namespace

OravexDicomPanel::OravexDicomPanel(wxWindow* notebook, std::unique_ptr<ImageProcessorEx> processor,
                                   wxWindowID splitterId)
    : DocumentPage(notebook),
      m_processor(std::move(processor)),
      m_notifier(std::make_unique<MyNotifierCallback>(m_processor.get(), ProcessingStepId::LUTJOBS)),
      m_splitter(new wxSplitterWindow(this, splitterId, wxDefaultPosition, FromDIP(wxSize(200, 160)),
                                      wxSP_LIVE_UPDATE | wxCLIP_CHILDREN)),
      m_canvas(new OravexCanvasAlgoHilite(m_splitter, kCanvasId)) {
    m_splitter->SetMinimumPaneSize(FromDIP(128));
    FillWith(*this, *m_splitter, FromDIP(10));
}

// The pane points into the members, and the canvas to the pane.
OravexDicomPanel::~OravexDicomPanel() {
    m_canvas->SetControlPanel(nullptr);
    DestroyChildren();
}

void OravexDicomPanel::InstallControlPanel(ControlPane* pane) {
    m_pane = pane;
    m_splitter->SplitVertically(m_pane, m_canvas);
    m_canvas->SetControlPanel(m_pane);
}

bool OravexDicomPanel::Load(const wxString& path, unsigned frame) {
    SetPath(path);
    SetImageDescription({});
    m_pane->DestroySubPanel();
    m_processor->Reset();
    m_canvas->SetImage({});
    m_canvas->SetOrientation({});

    const std::string file = ToPathBytes(path);
    ImageInfos infos;
    DataModule::PatientDataSet dataSet;
    if (!LoadImageFile(file, m_image, frame, 0, true, &infos, &dataSet)) return false;
    SetImageDescription(
        {infos.columns, infos.rows, infos.bitsStored, infos.samplesPerPixel, infos.frameCount});
    m_canvas->LoadOverlay(file);
    m_canvas->LoadPrintLayer();

    const bool configured =
        ReprocessImage(dataSet, m_image, *m_processor, m_notifier.get(), GetSettingsPath(file), frame);
    return ShowLoadedImage(dataSet, configured);
}

bool OravexDicomPanel::BuildControlPanel(int width) {
    if (!m_pane->BuildFor(m_processor.get())) return false;
    Layout();
    m_splitter->SetSashPosition(std::max(FromDIP(width), m_pane->GetBestSize().x));
    return true;
}

bool OravexDicomPanel::SetStepAlgorithm(int stepId, int algorithmId, bool enable, std::optional<int> value,
                                        bool apply) {
    if (!IsValidAlgorithmId(algorithmId) || !IsValidProcessingStepId(stepId)) return false;
    if (!m_processor->SetStepParameter(stepId, algorithmId, enable, nullptr)) return false;
    if (value && !m_processor->SetStepParameter(stepId, algorithmId, *value)) return false;
    return !apply || m_processor->Update(false);
}
