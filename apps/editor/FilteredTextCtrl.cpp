#include "apps/editor/FilteredTextCtrl.h"

#include <glib-object.h>
#include <wx/settings.h>

#include <string>

namespace Editor {
namespace {

// By characters: to wrap a long unbroken text by words takes the toolkit minutes. And not before the field is
// on the screen, for until then it has no width and each character would get a line.
void WrapOnceShown(wxTextCtrl& field) {
    field.SetWindowStyleFlag(field.GetWindowStyleFlag() | wxTE_DONTWRAP);
    const auto wrap = +[](gpointer, wxTextCtrl* shown) {
        shown->SetWindowStyleFlag((shown->GetWindowStyleFlag() & ~wxTE_DONTWRAP) | wxTE_CHARWRAP);
    };
    g_signal_connect(field.GetHandle(), "map", G_CALLBACK(wrap), &field);
}

}  // namespace

FilteredTextCtrl::FilteredTextCtrl(wxWindow* parent, wxWindowID id, TextFilter filter, long style)
    : wxTextCtrl(parent, id, {}, wxDefaultPosition, wxDefaultSize, style), m_filter(filter) {
    if (IsMultiLine()) WrapOnceShown(*this);
    const wxColour ground =
        wxSystemSettings::GetColour(IsEditable() ? wxSYS_COLOUR_WINDOW : wxSYS_COLOUR_BTNFACE);
    if (!IsEditable()) SetBackgroundColour(ground);
    // The theme gives only a single line margins and round corners.
    const wxString frame = "scrolledwindow { padding: 4px 7px; border-radius: 5px; background: " +
                           ground.GetAsString(wxC2S_HTML_SYNTAX) + "; }";
    if (IsMultiLine()) GTKApplyCssStyle(frame.utf8_str());

    Bind(wxEVT_CHAR, &FilteredTextCtrl::OnChar, this);
    Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
        event.Skip();
        // GTK is in the middle of its change now.
        CallAfter(&FilteredTextCtrl::RemoveRefused);
    });
}

bool FilteredTextCtrl::IsRefused(wchar_t character) const {
    if (m_filter == TextFilter::None) return false;
    const bool isControl = character < 0x20 || (character >= 0x7F && character < 0xA0);
    const bool isNameDelimiter = character == L'^' || character == L'=';
    return isControl || character == L'\\' || (m_filter == TextFilter::NamePart && isNameDelimiter);
}

wxString FilteredTextCtrl::Filter(const wxString& text) const {
    std::wstring kept = text.ToStdWstring();
    std::erase_if(kept, [this](wchar_t character) { return IsRefused(character); });
    return kept;
}

// The other keys with a control code move or delete, and type nothing.
void FilteredTextCtrl::OnChar(wxKeyEvent& event) {
    const wchar_t character = event.GetUnicodeKey();
    const bool isTyped =
        (character >= L' ' && character != WXK_DELETE) || (character == WXK_RETURN && IsMultiLine());
    event.Skip(!isTyped || event.HasModifiers() || !IsRefused(character));
}

void FilteredTextCtrl::RemoveRefused() {
    const wxString text = GetValue();
    const wxString kept = Filter(text);
    if (kept == text) return;
    const std::size_t caret = Filter(text.Left(static_cast<std::size_t>(GetInsertionPoint()))).length();
    ChangeValue(kept);
    SetInsertionPoint(static_cast<long>(caret));
}

}  // namespace Editor
