#pragma once

// A text control that keeps out the characters with which a text would break its DICOM element, whether they
// are typed, pasted or dropped. A text that the program puts in is shown as it is. A read-only one is grey.

#include <wx/textctrl.h>

namespace Editor {

enum class TextFilter {
    None,
    // No backslash, which would split the value, and no control character.
    SingleValue,
    // Nor the delimiters of a name.
    NamePart,
};

class FilteredTextCtrl : public wxTextCtrl {
  public:
    FilteredTextCtrl(wxWindow* parent, wxWindowID id, TextFilter filter, long style = 0);

    // Without what the filter refuses.
    wxString GetFilteredValue() const { return Filter(GetValue()); }

  private:
    bool IsRefused(wchar_t character) const;
    wxString Filter(const wxString& text) const;
    void OnChar(wxKeyEvent& event);
    void RemoveRefused();

    const TextFilter m_filter;
};

}  // namespace Editor
