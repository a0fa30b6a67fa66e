#include "apps/workbench/free/ModifierBase.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/translation.h>
#include <wx/utils.h>

#include "apps/workbench/free/GalleryControls.h"

AlgorithmModifierBase::AlgorithmModifierBase(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner,
                                             wxWindow* parent)
    : ImageViewerPanelBaseEx(parent), m_algorithm(algorithm), m_owner(owner) {
    Hide();
}

void AlgorithmModifierBase::Build(Buttons buttons, const wxString& title) {
    CreateInfos();

    const int border = FromDIP(5);
    const wxSizerFlags row = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, border);
    auto* column = new wxBoxSizer(wxVERTICAL);
    wxStaticBoxSizer* const group = CreatePaneGroup(this, title);
    group->Add(BuildLayout(group->GetStaticBox()), wxSizerFlags().Expand().Border(wxALL, border));
    column->Add(group, wxSizerFlags().Expand().Border(wxALL, border));
    if (buttons == Buttons::ApplyAndReset) {
        m_apply = CreateSmallButton(this, ApplyId, _("Apply"), 50);
        m_reset = CreateSmallButton(this, ResetId, _("Reset"), 50);
        auto* grid = new wxGridSizer(2);
        for (wxButton* button : {m_apply, m_reset}) grid->Add(button, wxSizerFlags().Center());
        column->Add(grid, row);
    }
    column->Add(new wxStaticLine(this, SeparatorId), row);
    m_disabled = InPaneFont(new wxCheckBox(this, DisabledId, _("Disabled")));
    column->Add(m_disabled, row);
    SetSizer(column);

    UpdateControls();
}

bool AlgorithmModifierBase::UpdateControls() {
    if (m_apply) m_apply->Disable();
    return true;
}

bool AlgorithmModifierBase::OnButton(wxCommandEvent& event) {
    const wxBusyCursor busy;
    if (!m_edited) return false;
    if (event.GetEventObject() == m_reset) return Reset();
    if (event.GetEventObject() != m_apply) return false;
    if (!m_algorithm.SetInfos(*m_edited)) return Reset();
    m_applied->CopyFrom(*m_edited);
    return UpdateButtons();
}

// The algorithm keeps the applied values until the next "Apply".
bool AlgorithmModifierBase::Reset() {
    if (IsAppliedReference()) return true;
    if (!LoadControls()) return false;
    m_edited->CopyFrom(*m_reference);
    return UpdateButtons();
}

bool AlgorithmModifierBase::OnCheckBox(wxCommandEvent& event) {
    if (event.GetEventObject() == m_disabled) m_algorithmEnabled = !m_disabled->GetValue();
    return UpdateButtons();
}

bool AlgorithmModifierBase::UpdateButtons() {
    if (m_apply) {
        m_apply->Enable(IsEditedModified());
        m_reset->Enable(!IsAppliedReference());
    }
    return m_owner.RefreshRunList();
}
