#pragma once

// The two thresholds of the LUT step: a slider that shows the window which the job has found and lets the
// user choose another, its numbers, and a button that goes back to the job's own.

#include <wx/panel.h>

#include "gui/controls/RangeSlider.h"

class MyNotifierCallback;
class OravexControlPanel;

class ThresholdBar : public wxPanel {
  public:
    ThresholdBar(wxWindow* parent, OravexControlPanel& pane);

    Controls::wxRangeSlider& GetSlider() const { return *m_slider; }
    wxWindow& GetResetButton() const { return *m_reset; }

  private:
    void OnRange(Controls::wxRangeEvent& event);
    void OnResetButton();
    bool RequestRange(int low, int high);

    OravexControlPanel& m_pane;
    MyNotifierCallback& m_notifier;
    Controls::wxRangeSlider* m_slider;
    wxWindow* m_reset;
};
