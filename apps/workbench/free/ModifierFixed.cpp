#include "apps/workbench/free/ModifierFixed.h"

#include <wx/sizer.h>
#include <wx/translation.h>

#include "apps/workbench/free/GalleryControls.h"

AlgorithmModifierDefault::AlgorithmModifierDefault(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner,
                                                   wxWindow* parent)
    : AlgorithmModifierBase(algorithm, owner, parent) {
    Build(Buttons::None);
}

wxSizer* AlgorithmModifierDefault::BuildLayout(wxWindow* box) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(CreateCaption(box, _("(No settings available...)"), GetPaneFont(8).Italic()),
                wxSizerFlags().Center());
    return column;
}

AlgorithmModifierBCG::AlgorithmModifierBCG(AlgorithmSingleInputEx& algorithm, ModifierOwner& owner,
                                           wxWindow* parent)
    : AlgorithmModifierBase(algorithm, owner, parent) {
    Build(Buttons::ApplyAndReset, _("Strength"));
}

wxSizer* AlgorithmModifierBCG::BuildLayout(wxWindow* box) {
    m_value = CreateQuickActionText(box, "00000", GetPaneFont(), ValueId, wxALIGN_CENTRE_HORIZONTAL);
    m_slider =
        new wxSlider(box, SliderId, 0, -128, 127, wxDefaultPosition, FromDIP(wxSize(80, wxDefaultCoord)));
    auto* scale = new wxBoxSizer(wxHORIZONTAL);
    scale->Add(CreateCaption(box, _("-128")), wxSizerFlags().Center());
    scale->Add(m_slider, wxSizerFlags(1).Center());
    scale->Add(CreateCaption(box, _("+127")), wxSizerFlags().Center());
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(m_value, wxSizerFlags().Center());
    column->Add(scale, wxSizerFlags().Expand());
    return column;
}

bool AlgorithmModifierBCG::UpdateControls() {
    m_slider->Disable();
    m_value->SetLabel("0");
    m_value->Disable();
    return false;
}
