#include "apps/workbench/free/GalleryControls.h"

#include <wx/choice.h>
#include <wx/sizer.h>

#include <algorithm>

namespace {

constexpr wxWindowID kCaptionId = 10004;

// The theme pads its controls for a larger type than ours.
int GetControlHeight(const wxWindow& control) { return control.GetCharHeight() + control.FromDIP(10); }

}  // namespace

wxStaticText* CreateCaption(wxWindow* parent, const wxString& text, const wxFont& font) {
    wxStaticText* const caption = CreateQuickActionText(parent, text, font, kCaptionId);
    caption->SetLabelText(text);
    return caption;
}

wxButton* CreateSmallButton(wxWindow* parent, wxWindowID id, const wxString& label, int width) {
    auto* button =
        InPaneFont(new wxButton(parent, id, label, wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT));
    const int needed = button->GetTextExtent(label).x + parent->FromDIP(12);
    button->SetMinSize({std::max(parent->FromDIP(width), needed), GetControlHeight(*button)});
    return button;
}

wxSizer* CreateChoiceRow(wxWindow* parent, const wxString& caption, wxWindowID id, wxChoice*& choice) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(CreateCaption(parent, caption), wxSizerFlags().Center().Border(wxRIGHT, parent->FromDIP(5)));
    choice =
        InPaneFont(new wxChoice(parent, id, wxDefaultPosition, parent->FromDIP(wxSize(113, wxDefaultCoord))));
    LeaveWheelToPane(*choice);
    row->Add(choice, wxSizerFlags(1).Center());
    return row;
}

void AddFieldRow(wxSizer& column, wxWindow* caption, std::initializer_list<wxWindow*> controls) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(caption, wxSizerFlags().Center());
    row->AddStretchSpacer();
    for (wxWindow* control : controls) {
        if (control) row->Add(control, wxSizerFlags().Center().Border(wxLEFT, caption->FromDIP(4)));
    }
    column.Add(row, wxSizerFlags().Expand().Border(wxTOP, column.IsEmpty() ? 0 : caption->FromDIP(2)));
}

wxTextCtrl* CreateNumberField(wxWindow* parent, wxWindowID id) {
    auto* field = InPaneFont(new wxTextCtrl(parent, id));
    field->SetMinSize({parent->FromDIP(60), GetControlHeight(*field)});
    return field;
}

void WriteNumber(wxTextCtrl& field, int number) { field.SetValue(wxString() << number); }

std::optional<long> ReadNumber(const wxTextCtrl* field) {
    long number = 0;
    return field->GetValue().ToLong(&number) ? std::optional(number) : std::nullopt;
}

bool AreNumbers(std::span<wxTextCtrl* const> fields) {
    return std::ranges::all_of(fields, [](const wxTextCtrl* field) { return ReadNumber(field).has_value(); });
}
