#pragma once

// The settings panel of one algorithm in the run list. It holds three parameter sets: the edited one, which
// its controls show; the applied one, which "Apply" last handed to the algorithm; and the reference, to which
// "Reset" takes the controls back. "Disabled" leaves the algorithm out of the runs.
//
// The constructor of a kind of panel calls Build. Panels are made by CreateAlgorithmModifier
// (ModifierFactory.h).

#include <memory>

#include "apps/workbench/free/ImageViewerPanel.h"
#include "processing/algorithms/Algorithm.h"

class wxButton;
class wxCheckBox;

class ModifierOwner {
  public:
    // Something in a panel has changed; that may be while the panel is being built.
    virtual bool RefreshRunList() = 0;

  protected:
    ~ModifierOwner() = default;
};

class AlgorithmModifierBase : public ImageViewerPanelBaseEx {
  public:
    enum Id { SeparatorId = 10027, ApplyId = 10031, ResetId = 10048, DisabledId = 10049 };

    // Whether the algorithm is to run. IsEnabled is the toolkit's, and tells of the window.
    bool IsAlgorithmEnabled() const { return m_algorithmEnabled; }
    // After a run: shows what the algorithm has worked out.
    virtual bool RefreshFromAlgorithm() { return true; }

    // All null in a panel that edits nothing.
    const InfosBase* GetReference() const { return m_reference.get(); }
    const InfosBase* GetApplied() const { return m_applied.get(); }
    const InfosBase* GetEdited() const { return m_edited.get(); }
    bool IsEditedModified() const { return m_edited && !m_edited->IsEqual(*m_applied); }
    bool IsAppliedReference() const { return m_applied && m_applied->IsEqual(*m_reference); }

  protected:
    // Algorithm and owner are borrowed. The panel starts hidden.
    AlgorithmModifierBase(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner, wxWindow* parent);

    enum class Buttons { None, ApplyAndReset };
    // CreateInfos, the controls around those of BuildLayout, UpdateControls. A panel whose sets cannot be
    // made still shows its controls.
    void Build(Buttons buttons = Buttons::ApplyAndReset, const wxString& title = {});

    // Gives the three sets their first values with SetAllInfos.
    virtual bool CreateInfos() { return true; }
    // The panel's own rows, as children of its group box.
    virtual wxSizer* BuildLayout(wxWindow* box) = 0;
    // The first state of the controls.
    virtual bool UpdateControls();
    // Shows the reference set, which exists.
    virtual bool LoadControls() { return true; }

    bool OnButton(wxCommandEvent& event) override;
    bool OnCheckBox(wxCommandEvent& event) override;
    // After every change of the edited set.
    bool UpdateButtons();

    template <class Infos>
    bool SetAllInfos(const Infos& infos) {
        for (auto* set : {&m_reference, &m_applied, &m_edited}) *set = std::make_unique<Infos>(infos);
        return true;
    }
    // Null for a set of another family.
    template <class Infos>
    const Infos* GetAlgorithmInfos() const {
        return dynamic_cast<const Infos*>(m_algorithm.GetInfos());
    }
    template <class Infos>
    Infos* Edit() {
        return dynamic_cast<Infos*>(m_edited.get());
    }

  private:
    bool Reset();

    AlgorithmSingleInputEx& m_algorithm;
    ModifierOwner& m_owner;
    bool m_algorithmEnabled = true;
    std::unique_ptr<InfosBase> m_reference;
    std::unique_ptr<InfosBase> m_applied;
    std::unique_ptr<InfosBase> m_edited;
    wxButton* m_apply = nullptr;  // both null in a panel without buttons
    wxButton* m_reset = nullptr;
    wxCheckBox* m_disabled = nullptr;
};
