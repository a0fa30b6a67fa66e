#pragma once

// Shows the window of a page's LUT step in the threshold slider and its label, whenever the processor has a
// new one. The workbench has no place for the processor's messages; the base keeps the latest.

#include <wx/stattext.h>
#include <wx/weakref.h>

#include "gui/controls/RangeSlider.h"
#include "processing/chain/NotifierCallback.h"

class MyNotifierCallback : public NotifierCallback {
  public:
    using NotifierCallback::NotifierCallback;

    // Either side may go first.
    void SetRangeControls(Controls::wxRangeSlider* slider, wxStaticText* label);
    // The slider sends events while it is set from here. They are not the user's choice.
    bool IsWritingControls() const { return m_writingControls; }
    void ShowInLabel(int low, int high);

    // Takes the table anew after an update that did not notify: another window has another curve.
    void RefreshLut();

    // Both are false without the controls.
    bool OnLutWindowChanged() override;
    bool OnLutWindowReset() override;

  private:
    bool WriteControls(int minimum, int maximum, int low, int high);

    wxWeakRef<Controls::wxRangeSlider> m_slider;
    wxWeakRef<wxStaticText> m_label;
    bool m_writingControls = false;
};
