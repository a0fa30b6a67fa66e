#include "apps/workbench/PageNotifier.h"

#include <wx/datetime.h>
#include <wx/translation.h>

#include "gui/controls/WxText.h"
#include "processing/chain/ImageProcessor.h"

void MyNotifierCallback::SetRangeControls(Controls::wxRangeSlider* slider, wxStaticText* label) {
    m_slider = slider;
    m_label = label;
}

void MyNotifierCallback::ShowInLabel(int low, int high) {
    if (m_label) m_label->SetLabelText(wxString::Format(_("Low=%d\nHigh=%d"), low, high));
}

void MyNotifierCallback::RefreshLut() {
    const StepInfo* const step = GetOwner() ? GetOwner()->FindStep(GetWatchedStep()) : nullptr;
    if (const auto* job = step ? step->GetKeptAlgorithmAt(0) : nullptr) SetLut(job->GetLut());
}

bool MyNotifierCallback::FlushMessages() {
    if (!m_log) return false;
    const wxDateTime now = wxDateTime::Now();
    const wxString time = now.IsValid() ? now.Format("%H:%M:%S") : wxString("???");
    for (const std::string& message : TakeMessages()) m_log->AppendText(time + ": " + ToWxString(message));
    return true;
}

bool MyNotifierCallback::OnLutWindowChanged() {
    return WriteControls(GetRangeMin(), GetRangeMax(), GetLow(), GetHigh());
}

bool MyNotifierCallback::OnLutWindowReset() {
    const BDBuffer2D* const input = GetOwner() ? GetOwner()->GetInputImage() : nullptr;
    return input && WriteControls(0, input->GetMaxValue(), 0, input->GetMaxValue());
}

bool MyNotifierCallback::WriteControls(int minimum, int maximum, int low, int high) {
    if (!m_slider || !m_label) return false;
    m_writingControls = true;
    m_slider->SetRange(minimum, maximum);
    m_slider->SetValues(low, high);
    m_writingControls = false;
    ShowInLabel(low, high);
    return true;
}
