#pragma once

// What the dialogs for a name and for a date have in common: a picture beside labelled fields, and OK and
// Cancel below. OK closes the dialog only when Validate agrees; otherwise the user is told why not.

#include <wx/dialog.h>

class wxFlexGridSizer;

namespace Editor {

class ValueDialog : public wxDialog {
  protected:
    ValueDialog(wxWindow* parent, const wxString& title, const wxBitmap& picture, int lineWidth);

    // Gives the label.
    wxWindow* AddField(const wxString& label, wxWindow* field, wxWindowID labelId = wxID_ANY);
    // After the last field, so that the Tab key reaches the buttons last.
    void AddButtons();

    // What is wrong with the fields after Validate has said no.
    virtual wxString GetComplaint() const = 0;

  private:
    wxFlexGridSizer* m_fields;
};

}  // namespace Editor
