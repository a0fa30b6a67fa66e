#include "apps/workbench/ThresholdBar.h"

#include <wx/sizer.h>
#include <wx/translation.h>
#include <wx/utils.h>

#include "apps/workbench/OravexControlPanel.h"
#include "apps/workbench/OravexDicomPanel.h"
#include "apps/workbench/PageNotifier.h"
#include "apps/workbench/QuickActionControls.h"
#include "apps/workbench/QuickActions.h"

using namespace Controls;

ThresholdBar::ThresholdBar(wxWindow* parent, OravexControlPanel& pane)
    : wxPanel(parent),
      m_pane(pane),
      m_notifier(pane.GetPage().GetNotifier()),
      m_slider(
          new wxRangeSliderGradient(this, wxID_ANY, 0, 0, 0, 0, wxDefaultPosition, FromDIP(wxSize(75, 20)))),
      m_reset(CreateQuickActionButton(this, QuickAction::Reset)) {
    m_slider->SetDrawArrows(true);
    m_slider->SetThumbRatio(2);
    m_slider->SetToolTip(_("Modification of the computed lut thresholds"));
    wxStaticText* const label = CreateQuickActionText(this, "xxxxxx=000000\nxxxxxx=000000");
    m_notifier.SetRangeControls(m_slider, label);
    m_notifier.OnLutWindowChanged();

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(CreateQuickActionPicto(this, QuickAction::LutThresholds), 0, wxALIGN_CENTER_VERTICAL);
    row->Add(m_slider, 1, wxALIGN_CENTER_VERTICAL | wxALL, FromDIP(5));
    row->Add(label, 0, wxALIGN_CENTER_VERTICAL);
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(row, 0, wxEXPAND);
    GetSizer()->Add(m_reset, 0, wxALL, FromDIP(2));

    for (const auto& type : {wxEVT_RANGE_LOW_CHANGED, wxEVT_RANGE_HIGH_CHANGED, wxEVT_RANGE_BAND_CHANGED,
                             wxEVT_RANGE_RELEASED}) {
        m_slider->Bind(type, &ThresholdBar::OnRange, this);
    }
    m_reset->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnResetButton(); });
}

void ThresholdBar::OnRange(wxRangeEvent& event) {
    if (m_notifier.IsWritingControls()) return;
    m_notifier.ShowInLabel(m_slider->GetLow(), m_slider->GetHigh());
    RequestRange(m_slider->GetLow(), m_slider->GetHigh());
    if (event.GetEventType() == wxEVT_RANGE_RELEASED) {
        // A job may refuse a window; the slider then goes back to that of the picture.
        m_pane.UpdateDisplay(true);
    } else {
        m_pane.RequestDisplay();
    }
}

void ThresholdBar::OnResetButton() {
    const int low = m_notifier.GetDefaultLow();
    const int high = m_notifier.GetDefaultHigh();
    if (m_slider->GetLow() == low && m_slider->GetHigh() == high) return;
    const wxBusyCursor busy;
    if (RequestRange(low, high)) m_pane.UpdateDisplay(true);
}

bool ThresholdBar::RequestRange(int low, int high) {
    return m_notifier.SetRequestedRange(low, high) && m_notifier.ApplyRequestedRange();
}
