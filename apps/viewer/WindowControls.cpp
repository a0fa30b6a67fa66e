#include "apps/viewer/WindowControls.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/intl.h>
#include <wx/sizer.h>
#include <wx/slider.h>
#include <wx/stattext.h>

#include "apps/viewer/ViewerIds.h"

namespace Viewer {

WindowControls::WindowControls(wxWindow* parent, Actions actions)
    : ControlBar(parent), m_actions(std::move(actions)) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(BuildSliders(), wxSizerFlags(1).Border());
    row->Add(BuildButtons(), wxSizerFlags().Border());
    SetSizer(row);
    m_presetChoice->Hide();
    m_processedBox->Hide();
}

void WindowControls::SetImageInfos(const ImageInfos& infos, unsigned int preset) {
    m_presets.clear();
    wxArrayString labels;
    for (const ImageWindow& window : infos.windowing.windows) {
        const WindowLevel& level = m_presets.emplace_back(ToWindowLevel(window));
        labels.Add(wxString::Format("%d / %d", level.center, level.width));
    }
    m_presetChoice->Set(labels);
    m_presetChoice->Show(!m_presets.empty());
    if (preset >= m_presets.size()) preset = 0;
    m_default = m_presets.empty() ? WindowLevel() : m_presets[preset];
    if (!m_presets.empty()) m_presetChoice->SetSelection(static_cast<int>(preset));

    m_ranges = ComputeWindowRanges(infos.bitsStored, infos.windowing);
    m_centerSlider->SetRange(m_ranges.lowestCenter, m_ranges.highestCenter);
    m_widthSlider->SetRange(1, m_ranges.widestWidth);
    if (m_ranges.widestWidth > m_ranges.fullWidth) {
        m_widthSlider->SetSelection(m_ranges.fullWidth, m_ranges.widestWidth);
    }
    MoveSliders({m_default.center, m_default.width});
    GetParent()->Layout();
}

void WindowControls::SetProcessed(bool available, bool shown) {
    m_processedBox->SetValue(shown);
    if (m_processedBox->Show(available)) {
        InvalidateBestSize();
        Layout();
    }
}

WindowLevel WindowControls::MoveSliders(const WindowRequest& request) {
    const WindowLevel window = m_ranges.Clamp({request.center.value_or(m_centerSlider->GetValue()),
                                               request.width.value_or(m_widthSlider->GetValue())});
    m_centerSlider->SetValue(window.center);
    m_widthSlider->SetValue(window.width);
    return window;
}

WindowRequest WindowControls::GetDragRequest(const wxPoint& movement, const wxSize& pageSize) const {
    const auto dragged = [](const wxSlider& slider, int distance, int extent) {
        return slider.GetValue() + ComputeDragStep(distance, slider.GetMax() - slider.GetMin(), extent);
    };
    return {dragged(*m_centerSlider, movement.x, pageSize.x),
            dragged(*m_widthSlider, movement.y, pageSize.y)};
}

wxSizer* WindowControls::BuildSliders() {
    auto* grid = new wxFlexGridSizer(3, FromDIP(wxSize(5, 3)));
    grid->AddGrowableCol(1);
    const auto addRow = [&](const wxString& label, int sliderId, int resetId, const wxString& resetTip,
                            std::function<void()> reset) {
        grid->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical().Border(wxLEFT));
        auto* slider = new wxSlider(this, sliderId, 0, 0, 100, wxDefaultPosition, wxDefaultSize,
                                    wxSL_HORIZONTAL | wxSL_SELRANGE);
        slider->Bind(wxEVT_SLIDER, [this](wxCommandEvent&) { m_actions.applyWindow({}); });
        grid->Add(slider, wxSizerFlags().Expand());
        grid->Add(NewButton(resetId, _("Reset"), resetTip, std::move(reset)));
        return slider;
    };
    m_centerSlider = addRow(_("Window Center"), IdCenterSlider, IdResetCenter, _("Reset window center"),
                            [this] { m_actions.applyWindow({.center = m_default.center}); });
    m_widthSlider = addRow(_("Window Width"), IdWidthSlider, IdResetWidth, _("Reset window width"),
                           [this] { m_actions.applyWindow({.width = m_default.width}); });

    wxCheckBox* interpolation = NewCheckBox(
        IdInterpolation, _("Better interpolation for display"),
        _("Use wxGraphicsContext (GDI+) instead of wxDC (GDI) for resizing bitmaps"), m_actions.interpolate);
    interpolation->SetValue(true);

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(grid, wxSizerFlags().Expand());
    column->Add(interpolation, wxSizerFlags().Border(wxLEFT | wxTOP, FromDIP(5)));
    return column;
}

wxSizer* WindowControls::BuildButtons() {
    auto* windowRow = new wxBoxSizer(wxHORIZONTAL);
    windowRow->Add(NewButton(IdResetWindow, _("Reset all"), _("Reset both window center/window width"),
                             [this] { ResetWindow(); }),
                   1);
    windowRow->AddSpacer(FromDIP(6));
    windowRow->Add(NewButton(IdAutoWindow, _("Auto"), _("Compute best window center/window width"),
                             m_actions.autoWindow),
                   1);

    m_presetChoice = new wxChoice(this, IdPresets);
    m_presetChoice->Bind(wxEVT_CHOICE, &WindowControls::OnPresetSelected, this);

    m_processedBox =
        NewCheckBox(IdProcessedImage, _("Processed image"),
                    _("Toggle between raw Image and default processing"), m_actions.showProcessed);
    auto* imageRow = new wxBoxSizer(wxHORIZONTAL);
    imageRow->Add(m_processedBox, wxSizerFlags().CentreVertical().Border(wxRIGHT, FromDIP(3)));
    imageRow->Add(NewButton(IdInfo, _("Info"), _("Display image information as XML"), m_actions.showInfo), 1);

    auto* column = new wxBoxSizer(wxVERTICAL);
    const wxSizerFlags below = wxSizerFlags().Expand().Border(wxTOP, FromDIP(3));
    column->Add(windowRow, wxSizerFlags().Expand());
    column->Add(m_presetChoice, below);
    column->Add(imageRow, below);
    return column;
}

wxWindow* WindowControls::NewButton(int id, const wxString& label, const wxString& tip,
                                    std::function<void()> action) {
    auto* button = new wxButton(this, id, label);
    button->SetToolTip(tip);
    button->Bind(wxEVT_BUTTON, [action = std::move(action)](wxCommandEvent&) { action(); });
    return button;
}

wxCheckBox* WindowControls::NewCheckBox(int id, const wxString& label, const wxString& tip,
                                        std::function<void(bool)> action) {
    auto* box = new wxCheckBox(this, id, label);
    box->SetToolTip(tip);
    box->Bind(wxEVT_CHECKBOX,
              [action = std::move(action)](wxCommandEvent& event) { action(event.IsChecked()); });
    return box;
}

void WindowControls::OnPresetSelected(wxCommandEvent& event) {
    if (event.GetSelection() == wxNOT_FOUND) return;
    m_default = m_presets[event.GetSelection()];
    ResetWindow();
}

}  // namespace Viewer
