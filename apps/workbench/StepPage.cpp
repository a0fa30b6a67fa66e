#include "apps/workbench/StepPage.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/utils.h>

#include <algorithm>

#include "apps/workbench/OravexControlPanel.h"
#include "apps/workbench/OravexDicomPanel.h"
#include "apps/workbench/QuickActionControls.h"
#include "apps/workbench/QuickActions.h"
#include "apps/workbench/ThresholdBar.h"
#include "gui/controls/WxText.h"
#include "processing/algorithms/AlgorithmIds.h"
#include "processing/algorithms/ParameterText.h"
#include "processing/chain/ImageProcessorEx.h"

namespace {

bool IsColorParameter(int id) { return id >= AlgorithmId::BRIGHTNESS && id <= AlgorithmId::GAMMA; }
bool IsRotation(int id) { return id >= AlgorithmId::ROTATE_180 && id <= AlgorithmId::ROTATE_90L; }

std::optional<int> ReadColorValue(const AlgoInfo& entry) {
    const int parameter = ParameterId::BRIGHTNESSVALUE + entry.GetAlgorithmId() - AlgorithmId::BRIGHTNESS;
    std::string text;
    if (!entry.GetInfos() || !entry.GetInfos()->GetByName(ParameterIdToName(parameter, {}), text)) return {};
    return ParseIntValue(text);
}

}  // namespace

StepPage::StepPage(wxWindow* parent, OravexControlPanel& pane, const StepInfo& step)
    : wxPanel(parent), m_pane(pane), m_stepId(step.GetStepId()) {
    if (step.CountAlgorithms() == 0) return;
    const bool isColors = m_stepId == ProcessingStepId::COLORS;
    auto* column = new wxBoxSizer(wxVERTICAL);
    SetSizer(column);
    auto* algorithms = new wxBoxSizer(isColors ? wxVERTICAL : wxHORIZONTAL);
    column->Add(algorithms, 0, wxEXPAND);
    const bool complete = std::ranges::all_of(step.GetAlgorithms(), [&](const AlgoInfo& entry) {
        return CreateAlgorithmControl(*algorithms, entry);
    });

    if (complete && m_stepId == ProcessingStepId::LUTJOBS) {
        m_thresholds = new ThresholdBar(this, pane);
        column->Add(m_thresholds, 0, wxEXPAND | wxTOP, FromDIP(2));
    } else if (complete && isColors) {
        AddColorResetButton(*column);
        BuildColorCheckBoxes(*column);
    }
    UpdateSwitches();
}

wxWindow* StepPage::GetAlgorithmControl(int algorithmId) const {
    const auto found = m_controls.find(algorithmId);
    return found == m_controls.end() ? nullptr : found->second;
}

void StepPage::UpdateSwitches() {
    const ImageProcessor& processor = m_pane.GetPage().GetImageProcessor();
    const bool processed = !m_pane.ShowsUnprocessed();
    if (m_thresholds) m_thresholds->Enable(processed);
    for (const auto& [algorithmId, row] : m_colorRows) row.slider->Enable(processed);
    for (const auto& [algorithmId, control] : m_controls) {
        const bool enabled = processed && processor.IsStepAlgorithmEnabled(m_stepId, algorithmId);
        if (auto* toggle = dynamic_cast<Controls::wxSkinButtonToggle*>(control)) toggle->SetValue(enabled);
        if (auto* box = dynamic_cast<wxCheckBox*>(control)) box->SetValue(enabled);
    }
}

bool StepPage::CreateAlgorithmControl(wxSizer& sizer, const AlgoInfo& entry) {
    const int algorithmId = entry.GetAlgorithmId();
    if (!IsValidAlgorithmId(algorithmId)) return false;
    if (IsColorParameter(algorithmId)) return AddColorRow(sizer, entry);
    if (QuickActionFromAlgorithmId(algorithmId) == QuickAction::None) return true;
    m_controls[algorithmId] = CreateAlgorithmButton(algorithmId);
    sizer.Add(m_controls[algorithmId], 0, wxALIGN_CENTER | wxALL, FromDIP(2));
    return true;
}

wxWindow* StepPage::CreateAlgorithmButton(int algorithmId) {
    const int action = QuickActionFromAlgorithmId(algorithmId);
    Controls::wxSkinButtonBase* button = nullptr;
    if (IsRotation(algorithmId)) {
        button = CreateQuickActionButton(this, action, algorithmId);
    } else if (algorithmId <= AlgorithmId::LastFilter) {
        button = CreateQuickActionToggle(this, action, algorithmId);
    } else {
        const bool exclusive = m_pane.GetPage().GetImageProcessor().FindStep(m_stepId)->IsExclusive();
        button = CreateQuickActionRadio(this, action, algorithmId, exclusive ? &m_radioGroup : nullptr);
    }
    // Every click of a rotation turns the picture once more.
    const auto onClick = [this, algorithmId, button](wxCommandEvent&) {
        m_pane.SwitchAlgorithm(m_stepId, algorithmId, IsRotation(algorithmId) || button->IsPressed());
    };
    button->Bind(wxEVT_BUTTON, onClick);
    button->Bind(wxEVT_TOGGLEBUTTON, onClick);
    return button;
}

bool StepPage::AddColorRow(wxSizer& sizer, const AlgoInfo& entry) {
    const std::optional<int> value = ReadColorValue(entry);
    if (!value) return false;
    const int algorithmId = entry.GetAlgorithmId();
    const int action = QuickActionFromAlgorithmId(algorithmId);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(CreateQuickActionPicto(this, action), 0, wxALIGN_CENTER_VERTICAL);
    wxSlider* const slider = CreateQuickActionSlider(this, action, *value, -128, 127);
    row->Add(slider, 1, wxALIGN_CENTER_VERTICAL);
    wxStaticText* const text = CreateQuickActionText(this, "- 127 ");
    text->SetLabel(wxString() << *value);
    row->Add(text, 0, wxALIGN_CENTER_VERTICAL);
    sizer.Add(row, 0, wxEXPAND);

    m_controls[algorithmId] = slider;
    m_colorRows[algorithmId] = {slider, text};
    slider->Bind(wxEVT_SLIDER, [this, algorithmId](wxCommandEvent&) { OnColorSlider(algorithmId); });
    return true;
}

void StepPage::AddColorResetButton(wxSizer& sizer) {
    m_colorReset = CreateQuickActionButton(this, QuickAction::Reset);
    m_colorReset->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { ResetColorSliders(); });
    sizer.Add(m_colorReset, 0, wxALL, FromDIP(2));
}

void StepPage::BuildColorCheckBoxes(wxSizer& sizer) {
    sizer.Add(new wxStaticLine(this), 0, wxEXPAND | wxALL, FromDIP(2));
    for (int algorithmId = AlgorithmId::NEGATIVE; algorithmId <= AlgorithmId::COLOR2; ++algorithmId) {
        auto* box = new wxCheckBox(this, algorithmId, ToWxString(AlgorithmIdToLabel(algorithmId)));
        box->SetFont(GetPaneFont());
        box->Bind(wxEVT_CHECKBOX, [this, algorithmId](wxCommandEvent& event) {
            m_pane.SwitchAlgorithm(m_stepId, algorithmId, event.IsChecked());
        });
        m_controls[algorithmId] = box;
        sizer.Add(box, 0, wxLEFT | wxRIGHT, FromDIP(2));
    }
}

void StepPage::OnColorSlider(int algorithmId) {
    const auto& [slider, text] = m_colorRows.at(algorithmId);
    text->SetLabel(wxString() << slider->GetValue());
    if (m_pane.GetPage().SetStepAlgorithm(m_stepId, algorithmId, true, slider->GetValue(), false)) {
        m_pane.RequestDisplay();
    }
}

void StepPage::ResetColorSliders() {
    if (std::ranges::all_of(m_colorRows,
                            [](const auto& row) { return row.second.slider->GetValue() == 0; })) {
        return;
    }
    const wxBusyCursor busy;
    for (const auto& [algorithmId, row] : m_colorRows) {
        row.slider->SetValue(0);
        OnColorSlider(algorithmId);
    }
    m_pane.UpdateDisplay(false);
}
