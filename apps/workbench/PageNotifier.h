#pragma once

// Shows the window of a page's LUT step in the threshold slider and its label, whenever the processor has a
// new one, and the processor's messages in a log, when it is given one.

#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/weakref.h>

#include "gui/controls/RangeSlider.h"
#include "processing/chain/NotifierCallback.h"

class MyNotifierCallback : public NotifierCallback {
  public:
    using NotifierCallback::NotifierCallback;

    // Either side may go first.
    void SetRangeControls(Controls::wxRangeSlider* slider, wxStaticText* label);
    void SetLogControl(wxTextCtrl* log) { m_log = log; }
    // The slider sends events while it is set from here. They are not the user's choice.
    bool IsWritingControls() const { return m_writingControls; }
    void ShowInLabel(int low, int high);

    // Takes the table anew after an update that did not notify: another window has another curve.
    void RefreshLut();

    // All are false without their controls; the messages then wait.
    bool FlushMessages() override;
    bool OnLutWindowChanged() override;
    bool OnLutWindowReset() override;

  private:
    bool WriteControls(int minimum, int maximum, int low, int high);

    wxWeakRef<Controls::wxRangeSlider> m_slider;
    wxWeakRef<wxStaticText> m_label;
    wxWeakRef<wxTextCtrl> m_log;
    bool m_writingControls = false;
};
