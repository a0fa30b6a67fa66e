#include "apps/workbench/free/ModifierCrio.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/translation.h>

#include <algorithm>
#include <utility>

#include "apps/workbench/free/GalleryControls.h"
#include "processing/algorithms/InfosIntraOral.h"

namespace {

using Panel = AlgorithmModifierCRIO;

constexpr int kReferenceDeviation = 70;

struct Field {
    wxWindowID id;
    int CrioValues::*value;  // null for the gamma
    const char* caption;
    const char* tooltip;
};

// clang-format off
constexpr Field kFields[] = {
    {Panel::DeviationId, &CrioValues::ecartType100, wxTRANSLATE("Deviation x100 (uint):"),
     wxTRANSLATE("Standard deviation for the PERIO filter (\"STD1\")")},
    {Panel::MarginId, &CrioValues::margin, wxTRANSLATE("Margin (uint):"),
     wxTRANSLATE("Margin of excluded pixels for the reference histogram used for calculation (\"NP2\"/\"NED2\")")},
    {Panel::LowThresholdId, &CrioValues::minThreshold, wxTRANSLATE("Low thres. (uint):"),
     wxTRANSLATE("Low threshold for min/max histogram calculation (\"TP3\"/\"TED3\")")},
    {Panel::HighThresholdId, &CrioValues::maxThreshold, wxTRANSLATE("High thres. (uint):"),
     wxTRANSLATE("High threshold for min/max histogram calculation (\"TP3\"/\"TED3\")")},
    {Panel::MinimumId, &CrioValues::lutComputedMin, wxTRANSLATE("Min of Lut (uint): "),
     wxTRANSLATE("Computed value of the low threshold of lut (\"Himin4\")")},
    {Panel::MaximumId, &CrioValues::lutComputedMax, wxTRANSLATE("Max of Lut (uint):"),
     wxTRANSLATE("Computed value of the high threshold of lut (\"Himax4\")")},
    {Panel::GammaId, nullptr, wxTRANSLATE("Gamma x100 (int):"),
     wxTRANSLATE("Gamma value used for the lut construction of the ENDO/DEJ filters (\"GE5\"/\"GD5\")")},
    {Panel::HighOutputId, &CrioValues::preprocessingLevel, wxTRANSLATE("High out (uint):"),
     wxTRANSLATE("Value of the \"h\" parameter used for the sinus lut construction of the ENDO/DEJ filters (\"hED5\")")},
};
// clang-format on

void SetNumber(CrioValues& values, const Field& field, int number) {
    if (field.value) {
        values.*field.value = number;
    } else {
        values.power = static_cast<float>(number / 100.0);
    }
}

wxCheckBox* CreateOverrideBox(wxWindow* parent, wxWindowID id) {
    auto* box = InPaneFont(new wxCheckBox(parent, id, wxEmptyString));
    box->SetToolTip(_("Check it to enter in \"override mode\""));
    return box;
}

}  // namespace

AlgorithmModifierCRIO::AlgorithmModifierCRIO(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner,
                                             wxWindow* parent)
    : AlgorithmModifierBase(algorithm, owner, parent) {
    static_assert(std::size(kFields) == std::tuple_size_v<decltype(m_fields)>);
    Build();
}

bool AlgorithmModifierCRIO::CreateInfos() {
    const auto* infos = GetAlgorithmInfos<InfosCRIO>();
    if (!infos || !IsCrioV1LutJob(LutJobIndexToId(infos->GetFilterType()))) return false;
    InfosCRIO first(infos->GetFilterType(), kReferenceDeviation);
    return first.Validate() && SetAllInfos(first);
}

wxSizer* AlgorithmModifierCRIO::BuildLayout(wxWindow* box) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        const Field& field = kFields[i];
        wxWindow* const caption = CreateCaption(box, wxGetTranslation(field.caption));
        wxWindow* check = nullptr;
        if (field.id == MinimumId) check = m_overrideMinimum = CreateOverrideBox(box, OverrideMinimumId);
        if (field.id == MaximumId) check = m_overrideMaximum = CreateOverrideBox(box, OverrideMaximumId);
        m_fields[i] = CreateNumberField(box, field.id);
        caption->SetToolTip(wxGetTranslation(field.tooltip));
        m_fields[i]->SetToolTip(caption->GetToolTipText());
        AddFieldRow(*column, caption, {check, m_fields[i]});
    }
    return column;
}

bool AlgorithmModifierCRIO::UpdateControls() {
    return AlgorithmModifierBase::UpdateControls() && RefreshFromAlgorithm();
}

bool AlgorithmModifierCRIO::LoadControls() {
    m_overrideMinimum->SetValue(false);
    m_overrideMaximum->SetValue(false);
    FillCrioFields(*static_cast<const InfosCRIO*>(GetReference()));
    return true;
}

bool AlgorithmModifierCRIO::RefreshFromAlgorithm() {
    const auto* infos = GetAlgorithmInfos<InfosCRIO>();
    if (infos) FillCrioFields(*infos);
    return infos != nullptr;
}

bool AlgorithmModifierCRIO::OnCheckBox(wxCommandEvent& event) {
    if (event.GetEventObject() != m_overrideMinimum && event.GetEventObject() != m_overrideMaximum) {
        return AlgorithmModifierBase::OnCheckBox(event);
    }
    auto* const edited = Edit<InfosCRIO>();
    if (!edited) return false;
    edited->EditCrioValues().keepLutComputedMin = m_overrideMinimum->GetValue();
    edited->EditCrioValues().keepLutComputedMax = m_overrideMaximum->GetValue();
    FillCrioFields(*edited);
    return UpdateButtons();
}

bool AlgorithmModifierCRIO::OnText(wxCommandEvent& event) {
    auto* const edited = Edit<InfosCRIO>();
    if (!edited) return false;
    const auto field = std::ranges::find(m_fields, event.GetEventObject());
    const auto number = field != m_fields.end() ? ReadNumber(*field) : std::nullopt;
    const bool fits = number && std::in_range<int>(*number);
    if (fits)
        SetNumber(edited->EditCrioValues(), kFields[field - m_fields.begin()], static_cast<int>(*number));
    return UpdateButtons() && fits && AreCrioFieldsNumbers();
}

void AlgorithmModifierCRIO::FillCrioFields(const InfosCRIO& infos) {
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        const Field& field = kFields[i];
        m_fields[i]->Enable(IsEditable(field.id, infos));
        WriteNumber(*m_fields[i], field.value ? infos.GetCrioValues().*field.value : infos.GetPowerX100());
    }
}

bool AlgorithmModifierCRIO::IsEditable(wxWindowID field, const InfosCRIO& infos) const {
    const bool perio = infos.GetFilterType() == LutJobIndex::CRIOPERIO;
    switch (field) {
        case DeviationId:
            return perio;
        case GammaId:
        case HighOutputId:
            return !perio;
        case MinimumId:
            return m_overrideMinimum->GetValue();
        case MaximumId:
            return m_overrideMaximum->GetValue();
        default:  // what the ends are worked out from
            return !m_overrideMinimum->GetValue() && !m_overrideMaximum->GetValue();
    }
}

bool AlgorithmModifierCRIO::AreCrioFieldsNumbers() const { return AreNumbers(m_fields); }
