#pragma once

// The settings panel of the cephalometric jobs for bone and edges: the program, and the numbers that follow
// from it. They can be typed only for the program CUSTOM, and are stored as typed: the filters refuse at the
// run what they cannot work with. The reference is the makers' tuning of the job.

#include <array>

#include "apps/workbench/free/ModifierBase.h"

class InfosCEPHV2;
class wxChoice;
class wxTextCtrl;

class AlgorithmModifierCephBoneEdges final : public AlgorithmModifierBase {
  public:
    enum Id {
        ProgramId = 10064,
        HistoBorderId,
        SubmentoId,
        LevelId,
        K100Id,
        SampleFrequencyId,
        Gauss1SizeId,
        Sigma100Id,
        S100Id,
        S200Id,
        StrengthId,
        Clip128Id
    };

    AlgorithmModifierCephBoneEdges(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner, wxWindow* parent);

  private:
    bool CreateInfos() override;
    wxSizer* BuildLayout(wxWindow* box) override;
    bool UpdateControls() override;
    bool LoadControls() override;
    bool OnChoice(wxCommandEvent& event) override;
    bool OnText(wxCommandEvent& event) override;

    // The values reach the edited set as typed ones do.
    void FillCephFields(const InfosCEPHV2& infos, int program);
    bool AreCephFieldsNumbers() const;

    wxChoice* m_program = nullptr;
    // That of the edited set, except for a CR job, whose set knows only one program.
    int m_shownProgram = 0;
    std::array<wxTextCtrl*, Clip128Id - ProgramId> m_fields{};
};
