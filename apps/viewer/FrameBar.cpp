#include "apps/viewer/FrameBar.h"

#include <wx/checkbox.h>
#include <wx/intl.h>
#include <wx/sizer.h>
#include <wx/slider.h>
#include <wx/time.h>

#include <algorithm>

#include "apps/viewer/ViewerIds.h"

namespace Viewer {

namespace {

constexpr long framePeriod = 100;  // milliseconds
// The toolkit's timers come before its painting. Frames that take longer than the period to decode would
// leave the window dead without this pause.
constexpr long leastPause = 20;

}  // namespace

int FrameAnimation::Step(int frame, int frameCount) {
    const int next = frame + (m_forward ? 1 : -1);
    if (next >= 0 && next < frameCount) return next;
    m_forward = !m_forward;
    return frame;
}

FrameBar::FrameBar(wxWindow* parent, std::function<void(int frame)> showFrame)
    : ControlBar(parent), m_showFrame(std::move(showFrame)) {
    m_slider = new wxSlider(this, IdFrameSlider, 1, 1, 2, wxDefaultPosition, wxDefaultSize,
                            wxSL_HORIZONTAL | wxSL_AUTOTICKS | wxSL_LABELS);
    m_slider->SetToolTip(_("Select current frame"));
    m_slider->Bind(wxEVT_SLIDER, &FrameBar::OnFrameScroll, this);

    auto* animate = new wxCheckBox(this, IdAnimate, _("Animate"));
    animate->SetToolTip(_("Toggle animation with sequence of frames"));
    animate->Bind(wxEVT_CHECKBOX, &FrameBar::OnAnimate, this);
    m_timer.Bind(wxEVT_TIMER, &FrameBar::OnAnimationTimer, this);

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_slider, wxSizerFlags(1).Border(wxLEFT | wxRIGHT));
    row->Add(animate, wxSizerFlags().CentreVertical().Border());
    SetSizer(row);
    Hide();
}

void FrameBar::SetFrameCount(int count) {
    if (count > 1) m_slider->SetRange(1, count);
    if (Show(count > 1)) GetParent()->Layout();
}

void FrameBar::SetFrame(int frame) { m_slider->SetValue(frame + 1); }

int FrameBar::GetFrame() const { return m_slider->GetValue() - 1; }

void FrameBar::OnFrameScroll(wxCommandEvent&) {
    m_slider->SetFocus();
    m_showFrame(GetFrame());
}

void FrameBar::OnAnimate(wxCommandEvent& event) {
    m_slider->Enable(!event.IsChecked());
    if (event.IsChecked()) {
        m_timer.StartOnce(framePeriod);
    } else {
        m_timer.Stop();
    }
}

void FrameBar::OnAnimationTimer(wxTimerEvent&) {
    const wxLongLong start = wxGetUTCTimeMillis();
    const int next = m_animation.Step(GetFrame(), m_slider->GetMax());
    if (next != GetFrame()) m_showFrame(next);
    const long spent = (wxGetUTCTimeMillis() - start).ToLong();
    m_timer.StartOnce(static_cast<int>(std::clamp(framePeriod - spent, leastPause, framePeriod)));
}

}  // namespace Viewer
