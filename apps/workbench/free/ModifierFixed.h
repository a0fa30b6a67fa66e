#pragma once

// The settings panels in which "Disabled" is all that can be changed.

#include "apps/workbench/free/ModifierBase.h"

class AlgorithmModifierDefault final : public AlgorithmModifierBase {
  public:
    AlgorithmModifierDefault(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner, wxWindow* parent);

  private:
    wxSizer* BuildLayout(wxWindow* box) override;
};

// Brightness, contrast and gamma. It shows their strength, which only the standard mode sets.
class AlgorithmModifierBCG final : public AlgorithmModifierBase {
  public:
    enum Id { ValueId = 10062, SliderId = 10063 };

    AlgorithmModifierBCG(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner, wxWindow* parent);

  private:
    wxSizer* BuildLayout(wxWindow* box) override;
    bool UpdateControls() override;

    wxWindow* m_value = nullptr;
    wxWindow* m_slider = nullptr;
};
