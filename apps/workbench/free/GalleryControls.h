#pragma once

// The small controls of the filter gallery and of its settings panels. Each belongs to its parent.

#include <wx/button.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <initializer_list>
#include <optional>
#include <span>

#include "apps/workbench/QuickActionControls.h"

class wxChoice;

template <class Control>
Control* InPaneFont(Control* control) {
    control->SetFont(GetPaneFont());
    return control;
}

wxStaticText* CreateCaption(wxWindow* parent, const wxString& text, const wxFont& font = GetPaneFont());
// At least as wide as given, in device-independent pixels.
wxButton* CreateSmallButton(wxWindow* parent, wxWindowID id, const wxString& label, int width);
// A caption and, filling the rest of the row, a new choice without entries.
wxSizer* CreateChoiceRow(wxWindow* parent, const wxString& caption, wxWindowID id, wxChoice*& choice);
// The caption on the left, and on the right those of the controls that are not null.
void AddFieldRow(wxSizer& column, wxWindow* caption, std::initializer_list<wxWindow*> controls);

wxTextCtrl* CreateNumberField(wxWindow* parent, wxWindowID id);
// Counts as typing: the field sends its event.
void WriteNumber(wxTextCtrl& field, int number);
// Nothing unless the whole text is a decimal integer.
std::optional<long> ReadNumber(const wxTextCtrl* field);
bool AreNumbers(std::span<wxTextCtrl* const> fields);
