#include "apps/workbench/OravexControlPanel.h"

#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/translation.h>
#include <wx/utils.h>

#include <algorithm>

#include "apps/common/InputFiles.h"
#include "apps/workbench/ControlPages.h"
#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/OravexDicomPanel.h"
#include "apps/workbench/PageNotifier.h"
#include "apps/workbench/StepPage.h"
#include "gui/controls/WxText.h"
#include "processing/chain/ImageProcessorEx.h"

bool OravexControlPanel::BuildPages(ImageProcessor& processor) {
    wxWindow* const preferences = AddPage<OravexControlPanelRememberSettings>(
        _("Preferences"), true, [this] { SaveCurrentSettingsAsDefault(); });
    preferences->Enable(!DefaultProfilePath(processor.GetDeviceFamily()).empty());
    for (int index = 0; index < processor.GetStepCount(); ++index) {
        const StepInfo* const step = processor.GetStepAt(index);
        if (!step || !IsValidProcessingStepId(step->GetStepId())) return false;
        const bool leavesNoChoice = step->IsExclusive() && step->CountAlgorithms() == 1;
        if (leavesNoChoice) continue;
        m_steps.push_back(
            AddPage<StepPage>(ToWxString(ProcessingStepIdToLabel(step->GetStepId())), false, *this, *step));
    }
    m_histogram = AddPage<OravexControlPanelHistogram>(_("Histogram"), false);
    GetPage().GetCanvas().SetAutoFit(true);
    m_hilite = AddPage<OravexControlPanelHilite>(_("Highlight / Zoom"), false, GetPage().GetCanvas());
    ShowCanvasState();
    m_imageInfos = AddPage<OravexControlPanelImageInfos>(_("Image informations"), true);
    return true;
}

void OravexControlPanel::DestroySubPanel() {
    m_steps.clear();
    m_histogram = nullptr;
    m_hilite = nullptr;
    m_imageInfos = nullptr;
    ControlPane::DestroySubPanel();
}

StepPage* OravexControlPanel::GetStepPage(int stepId) const {
    const auto found = std::ranges::find(m_steps, stepId, &StepPage::GetStepId);
    return found == m_steps.end() ? nullptr : *found;
}

bool OravexControlPanel::SwitchAlgorithm(int stepId, int algorithmId, bool enable) {
    const StepInfo* const step = GetPage().GetImageProcessor().FindStep(stepId);
    if (!IsReady() || !step) return false;
    const wxBusyCursor busy;
    const AlgoInfo* const replaced = step->IsExclusive() ? step->GetFirstEnabledAlgorithm() : nullptr;
    // A turn cannot be switched back: it would wait, and come with the first change that works.
    const bool possible = !m_showsUnprocessed || !IsGeometricOperation(algorithmId);
    const bool switched =
        possible && GetPage().SetStepAlgorithm(stepId, algorithmId, enable, std::nullopt, true);
    // Its button would stay pressed over a picture that it has no part in, and every later change would fail.
    if (possible && !switched && enable) {
        GetPage().SetStepAlgorithm(stepId, replaced ? replaced->GetAlgorithmId() : algorithmId,
                                   replaced != nullptr, std::nullopt, false);
    }
    const bool shown = UpdateDisplay(true);
    UpdateSwitches();
    return switched && shown;
}

void OravexControlPanel::UpdateSwitches() {
    for (StepPage* page : m_steps) page->UpdateSwitches();
}

bool OravexControlPanel::UpdateDisplay(bool recomputeThresholds) {
    m_displayRequested = false;
    return IsReady() && GetPage().GetImageProcessor().Update(recomputeThresholds) && ShowProcessedImage();
}

void OravexControlPanel::RequestDisplay() {
    if (std::exchange(m_displayRequested, true)) return;
    CallAfter([this] {
        if (m_displayRequested) UpdateDisplay(false);
    });
}

bool OravexControlPanel::ShowProcessedImage() {
    ImageProcessor& processor = GetPage().GetImageProcessor();
    bool unprocessed = false;
    const BDBuffer2D* const image = processor.GetProcessedImage(&unprocessed);
    if (!image) return false;
    if (std::exchange(m_showsUnprocessed, unprocessed) != unprocessed) UpdateSwitches();
    if (m_histogram) {
        GetPage().GetNotifier().RefreshLut();
        m_histogram->RedrawHistogram(*image, GetPage().GetNotifier().GetLut());
    }
    GetPage().GetCanvas().SetOrientation(unprocessed ? ImageOrientation()
                                                     : ImageOrientation::Of(*processor.GetPostProcessor()));
    return GetPage().GetCanvas().SetImage(*image);
}

bool OravexControlPanel::SaveCurrentSettingsAsDefault() {
    ImageProcessorEx& processor = GetPage().GetImageProcessor();
    const std::string profile = DefaultProfilePath(processor.GetDeviceFamily());
    if (!IsReady() || profile.empty()) return false;
    if (const wxBusyCursor busy; processor.SaveProfile({}, processor.GetDeviceFamily(), true)) return true;
    const wxString path = wxFileName(FromPathBytes(profile)).GetAbsolutePath();
    wxMessageBox("Failed to save the default settings! This file cannot be written:\n" + ToShownPath(path),
                 "Error", wxOK | wxICON_ERROR, this);
    return false;
}

void OravexControlPanel::EnableZoomControls(bool enable) {
    if (m_hilite) m_hilite->EnableZoomControls(enable);
}

void OravexControlPanel::EnableHighlightControls(bool enable) {
    if (m_hilite) m_hilite->EnableHighlightControls(enable);
}

void OravexControlPanel::SetZoomIndex(unsigned index) {
    if (m_hilite) m_hilite->SetZoomIndex(index);
}
