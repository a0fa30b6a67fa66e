#pragma once

// The settings panels of the two enhancement filters. Their reference is what the filter had when the panel
// was made.

#include <array>

#include "apps/workbench/free/ModifierBase.h"
#include "processing/algorithms/InfosEnhance.h"

class wxChoice;
class wxSlider;

// One of the modes, from a list.
class AlgorithmModifierEnhanceFilter final : public AlgorithmModifierBase {
  public:
    enum Id { ModeId = 10047 };

    AlgorithmModifierEnhanceFilter(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner, wxWindow* parent);

  private:
    bool CreateInfos() override;
    wxSizer* BuildLayout(wxWindow* box) override;
    bool UpdateControls() override;
    bool LoadControls() override;
    bool OnChoice(wxCommandEvent& event) override;

    wxChoice* m_mode = nullptr;
};

// A slider for the gain of each band.
class AlgorithmModifierTunedEnhanceFilter final : public AlgorithmModifierBase {
  public:
    // Its value text follows each slider.
    enum Id { FirstSliderId = 10050 };

    AlgorithmModifierTunedEnhanceFilter(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner,
                                        wxWindow* parent);

  private:
    static constexpr std::size_t kBands = std::tuple_size_v<SubbandGains>;

    bool CreateInfos() override;
    wxSizer* BuildLayout(wxWindow* box) override;
    bool UpdateControls() override;
    bool LoadControls() override;
    bool OnScroll(wxScrollEvent& event) override;

    void SetSubbandSliders(const InfosTunedEnhanceFilter& infos);
    void SetSubbandLabels(const InfosTunedEnhanceFilter& infos);

    std::array<wxSlider*, kBands> m_sliders{};
    std::array<wxWindow*, kBands> m_values{};
};
