#include "apps/workbench/free/ModifierCeph.h"

#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/translation.h>

#include <algorithm>
#include <cstdint>

#include "apps/workbench/free/GalleryControls.h"
#include "gui/controls/WxText.h"
#include "processing/algorithms/InfosCeph.h"

namespace {

using Panel = AlgorithmModifierCephBoneEdges;

struct Field {
    wxWindowID id;
    const char* caption;
    int CephTuning::*value;  // null for the flag and the strength
};

constexpr Field kFields[] = {
    {Panel::HistoBorderId, wxTRANSLATE("Histo Border (uint):"), &CephTuning::histoBorder},
    {Panel::SubmentoId, wxTRANSLATE("Submento (bool):"), nullptr},
    {Panel::LevelId, wxTRANSLATE("Level (uint):"), &CephTuning::level},
    {Panel::K100Id, wxTRANSLATE("K100 (uint):"), &CephTuning::k100},
    {Panel::SampleFrequencyId, wxTRANSLATE("Samp. Freq. (uint):"), &CephTuning::sampleFrequency},
    {Panel::Gauss1SizeId, wxTRANSLATE("Gauss1 size (uint):"), &CephTuning::gauss1FilterSize},
    {Panel::Sigma100Id, wxTRANSLATE("Sigma100 (uint):"), &CephTuning::sigma1x100},
    {Panel::S100Id, wxTRANSLATE("S100 (short):"), &CephTuning::s100},
    {Panel::S200Id, wxTRANSLATE("S200 (short):"), &CephTuning::s200},
    {Panel::StrengthId, wxTRANSLATE("Strength (uint):"), nullptr},
    {Panel::Clip128Id, wxTRANSLATE("Clip128 (uint):"), &CephTuning::clip128},
};

int GetNumber(const InfosCEPHV2& infos, const Field& field) {
    if (field.id == Panel::StrengthId) return infos.GetFilterStrength();
    return field.value ? infos.GetTuning().*field.value : infos.GetTuning().submentoVertex;
}

void SetNumber(InfosCEPHV2& infos, const Field& field, long number) {
    const auto low = static_cast<std::uint16_t>(number);
    if (field.id == Panel::StrengthId) {
        infos.SetFilterStrength(low);
        return;
    }
    CephTuning tuning = infos.GetTuning();
    if (field.value) {
        tuning.*field.value = low;
    } else {
        tuning.submentoVertex = number != 0;
    }
    infos.SetTuning(tuning);
    // The level, K100 and Clip128 act through the lists.
    infos.RebuildCoeffs();
}

wxString ProgramIdToName(int program) {
    return ToWxString(IsCrFamilyId(program) ? CrFamilyIdToName(program) : "UNKNOWN");
}

int ProgramIdFromLabel(const wxString& label) { return CrFamilyNameToId(label.utf8_string()); }

}  // namespace

AlgorithmModifierCephBoneEdges::AlgorithmModifierCephBoneEdges(AlgorithmSingleInputEx& algorithm,
                                                               ModifierOwner& owner, wxWindow* parent)
    : AlgorithmModifierBase(algorithm, owner, parent) {
    static_assert(std::size(kFields) == std::tuple_size_v<decltype(m_fields)>);
    Build();
}

bool AlgorithmModifierCephBoneEdges::CreateInfos() {
    const auto* infos = GetAlgorithmInfos<InfosCEPHV2>();
    if (!infos) return false;
    const auto start = [this](auto first) { return first.Validate() && SetAllInfos(first); };
    switch (const int job = infos->GetFilterType()) {
        case LutJobIndex::CEPHV2BONE:
        case LutJobIndex::CEPHV2EDGES:
            return start(InfosCEPHV2(job, infos->GetProgram(), 3));
        case LutJobIndex::CEPHV3BONE:
        case LutJobIndex::CEPHV3EDGES:
            return start(InfosCEPHV3(job, infos->GetProgram(), 4));
        case LutJobIndex::CRCEPHBONE:
        case LutJobIndex::CRCEPHEDGES:
            return start(InfosCRCEPH(job, 0, 4));
        default:
            return false;
    }
}

wxSizer* AlgorithmModifierCephBoneEdges::BuildLayout(wxWindow* box) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(CreateChoiceRow(box, _("Program Id:"), ProgramId, m_program), wxSizerFlags().Expand());
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        m_fields[i] = CreateNumberField(box, kFields[i].id);
        AddFieldRow(*column, CreateCaption(box, wxGetTranslation(kFields[i].caption)), {m_fields[i]});
    }
    return column;
}

bool AlgorithmModifierCephBoneEdges::UpdateControls() {
    const auto* infos = GetAlgorithmInfos<InfosCEPHV2>();
    if (!AlgorithmModifierBase::UpdateControls() || !infos) return false;
    for (int program = GetCrFamilyIdMin(); program <= GetCrFamilyIdMax(); ++program) {
        m_program->Append(ProgramIdToName(program));
    }
    FillCephFields(*infos, infos->GetProgram());
    return true;
}

bool AlgorithmModifierCephBoneEdges::LoadControls() {
    const auto& reference = *static_cast<const InfosCEPHV2*>(GetReference());
    FillCephFields(reference, reference.GetProgram());
    return true;
}

bool AlgorithmModifierCephBoneEdges::OnChoice(wxCommandEvent&) {
    auto* const edited = Edit<InfosCEPHV2>();
    const int program = ProgramIdFromLabel(m_program->GetStringSelection());
    if (edited && program != 0 && program != m_shownProgram) {
        if (!Edit<InfosCRCEPH>()) edited->SetProgram(program);
        edited->Validate();
        FillCephFields(*edited, program);
    }
    return UpdateButtons() && edited;
}

bool AlgorithmModifierCephBoneEdges::OnText(wxCommandEvent& event) {
    auto* const edited = Edit<InfosCEPHV2>();
    const auto field = std::ranges::find(m_fields, event.GetEventObject());
    const auto number = edited && field != m_fields.end() ? ReadNumber(*field) : std::nullopt;
    if (number) SetNumber(*edited, kFields[field - m_fields.begin()], *number);
    return UpdateButtons() && number && AreCephFieldsNumbers();
}

void AlgorithmModifierCephBoneEdges::FillCephFields(const InfosCEPHV2& infos, int program) {
    m_shownProgram = program;
    m_program->SetStringSelection(ProgramIdToName(program));
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        m_fields[i]->Enable(program == CrFamily::CUSTOM);
        WriteNumber(*m_fields[i], GetNumber(infos, kFields[i]));
    }
}

bool AlgorithmModifierCephBoneEdges::AreCephFieldsNumbers() const { return AreNumbers(m_fields); }
