#include "apps/workbench/free/ModifierEnhance.h"

#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/translation.h>

#include <algorithm>

#include "apps/workbench/free/GalleryControls.h"
#include "gui/controls/WxText.h"
#include "processing/filters/EnhanceFilters.h"

namespace {

constexpr int kModeCount = 10;
constexpr double kStepsPerGain = 100;

wxString GetModeName(int mode) { return ToWxString(EnhanceModeToName(mode, "???")); }

}  // namespace

AlgorithmModifierEnhanceFilter::AlgorithmModifierEnhanceFilter(AlgorithmSingleInputEx& algorithm,
                                                               ModifierOwner& owner, wxWindow* parent)
    : AlgorithmModifierBase(algorithm, owner, parent) {
    Build();
}

bool AlgorithmModifierEnhanceFilter::CreateInfos() {
    const auto* infos = GetAlgorithmInfos<InfosEnhanceFilter>();
    return infos && SetAllInfos(*infos);
}

wxSizer* AlgorithmModifierEnhanceFilter::BuildLayout(wxWindow* box) {
    return CreateChoiceRow(box, _("Filter strength:"), ModeId, m_mode);
}

bool AlgorithmModifierEnhanceFilter::UpdateControls() {
    if (!AlgorithmModifierBase::UpdateControls() || !GetReference()) return false;
    for (int mode = 0; mode < kModeCount; ++mode) m_mode->Append(GetModeName(mode));
    return LoadControls();
}

bool AlgorithmModifierEnhanceFilter::LoadControls() {
    m_mode->SetStringSelection(
        GetModeName(static_cast<const InfosEnhanceFilter*>(GetReference())->GetStrength()));
    return true;
}

bool AlgorithmModifierEnhanceFilter::OnChoice(wxCommandEvent&) {
    auto* const edited = Edit<InfosEnhanceFilter>();
    const int mode = EnhanceModeFromName(m_mode->GetStringSelection().utf8_string());
    if (edited && mode != -1) edited->SetStrength(mode);
    return UpdateButtons() && edited;
}

AlgorithmModifierTunedEnhanceFilter::AlgorithmModifierTunedEnhanceFilter(AlgorithmSingleInputEx& algorithm,
                                                                         ModifierOwner& owner,
                                                                         wxWindow* parent)
    : AlgorithmModifierBase(algorithm, owner, parent) {
    Build();
}

bool AlgorithmModifierTunedEnhanceFilter::CreateInfos() {
    const auto* infos = GetAlgorithmInfos<InfosTunedEnhanceFilter>();
    return infos && SetAllInfos(*infos);
}

wxSizer* AlgorithmModifierTunedEnhanceFilter::BuildLayout(wxWindow* box) {
    auto* grid = new wxFlexGridSizer(3);
    grid->AddGrowableCol(1);
    for (int band = 0; band < std::ssize(m_sliders); ++band) {
        const wxWindowID id = FirstSliderId + 2 * band;
        const wxString caption = wxGetTranslation(wxString::Format("Subband #%d:", band + 1));
        m_sliders[band] =
            new wxSlider(box, id, 500, 0, 1000, wxDefaultPosition, FromDIP(wxSize(80, wxDefaultCoord)));
        LeaveWheelToPane(*m_sliders[band]);
        m_values[band] = CreateQuickActionText(box, "10.00", GetPaneFont(), id + 1, wxALIGN_RIGHT);
        m_values[band]->SetLabel(" 1 ");
        grid->Add(CreateCaption(box, caption), wxSizerFlags().CenterVertical());
        grid->Add(m_sliders[band], wxSizerFlags().Expand());
        grid->Add(m_values[band], wxSizerFlags().CenterVertical());
    }
    return grid;
}

bool AlgorithmModifierTunedEnhanceFilter::UpdateControls() {
    return AlgorithmModifierBase::UpdateControls() && GetReference() && LoadControls();
}

bool AlgorithmModifierTunedEnhanceFilter::LoadControls() {
    const auto& reference = *static_cast<const InfosTunedEnhanceFilter*>(GetReference());
    SetSubbandSliders(reference);
    SetSubbandLabels(reference);
    return true;
}

bool AlgorithmModifierTunedEnhanceFilter::OnScroll(wxScrollEvent& event) {
    auto* const edited = Edit<InfosTunedEnhanceFilter>();
    const auto slider = std::ranges::find(m_sliders, event.GetEventObject());
    const bool known = edited && slider != m_sliders.end();
    if (known) {
        edited->SetSubband(slider - m_sliders.begin(), (*slider)->GetValue() / kStepsPerGain);
        SetSubbandLabels(*edited);
    }
    return UpdateButtons() && known;
}

void AlgorithmModifierTunedEnhanceFilter::SetSubbandSliders(const InfosTunedEnhanceFilter& infos) {
    for (std::size_t band = 0; band < kBands; ++band) {
        m_sliders[band]->SetValue(static_cast<int>(infos.GetSubbands()[band] * kStepsPerGain));
    }
}

void AlgorithmModifierTunedEnhanceFilter::SetSubbandLabels(const InfosTunedEnhanceFilter& infos) {
    for (std::size_t band = 0; band < kBands; ++band) {
        const wxString text = wxString::FromCDouble(infos.GetSubbands()[band], 2);
        if (m_values[band]->GetLabel() != text) m_values[band]->SetLabel(text);
    }
}
