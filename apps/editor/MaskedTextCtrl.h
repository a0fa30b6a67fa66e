#pragma once

// A line of text that follows a mask, such as ##:##:## for a time. MaskedText.h has the rules. The groups
// are filled up when the focus leaves.

#include <wx/textctrl.h>

#include "apps/editor/MaskedText.h"

namespace Editor {

class MordalMaskedTextCtrl : public wxTextCtrl {
  public:
    // The value is typed in again whenever a mask is applied.
    MordalMaskedTextCtrl(wxWindow* parent, wxWindowID id, const wxString& value = {},
                         const wxString& mask = {}, int kind = 0, MaskFill fill = MaskFill::Zeros,
                         long style = 0);

    void SetMaskStyle(const wxString& mask, int kind, MaskFill fill);

    // Types the text from the start, so that what the mask refuses is dropped.
    void SetValue(const wxString& text) override;
    // As those of MaskedText. Without a mask they are empty.
    wxString GetValue() const override;
    wxString GetCleanValue() const;

  private:
    void ShowText();
    void OnKeyDown(wxKeyEvent& event);
    void OnChar(wxKeyEvent& event);
    void OnSetFocus(wxFocusEvent& event);
    void OnKillFocus(wxFocusEvent& event);

    const wxString m_defaultValue;
    MaskedText m_text;
    // The next focus puts the caret at the start.
    bool m_focusReset = true;
};

}  // namespace Editor
