#pragma once

// The settings panel of the intra-oral jobs for imaging plates. Each run works out the two ends of the table
// from the histogram, and the panel shows them; the check box beside an end makes the run take the typed
// value instead. The reference is the makers' tuning of the job.

#include <array>

#include "apps/workbench/free/ModifierBase.h"

class InfosCRIO;
class wxTextCtrl;

class AlgorithmModifierCRIO final : public AlgorithmModifierBase {
  public:
    enum Id {
        DeviationId = 10076,
        MarginId,
        LowThresholdId,
        HighThresholdId,
        OverrideMinimumId,
        MinimumId,
        OverrideMaximumId,
        MaximumId,
        GammaId,
        HighOutputId
    };

    AlgorithmModifierCRIO(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner, wxWindow* parent);

    bool RefreshFromAlgorithm() override;

  private:
    bool CreateInfos() override;
    wxSizer* BuildLayout(wxWindow* box) override;
    bool UpdateControls() override;
    bool LoadControls() override;
    bool OnCheckBox(wxCommandEvent& event) override;
    bool OnText(wxCommandEvent& event) override;

    // The values reach the edited set as typed ones do. The check boxes stay as they are.
    void FillCrioFields(const InfosCRIO& infos);
    bool IsEditable(wxWindowID field, const InfosCRIO& infos) const;
    bool AreCrioFieldsNumbers() const;

    std::array<wxTextCtrl*, 8> m_fields{};
    wxCheckBox* m_overrideMinimum = nullptr;
    wxCheckBox* m_overrideMaximum = nullptr;
};
