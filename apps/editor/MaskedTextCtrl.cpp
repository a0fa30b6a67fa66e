#include "apps/editor/MaskedTextCtrl.h"

#include <wx/msgdlg.h>

#include <optional>
#include <utility>

namespace Editor {
namespace {

std::optional<MaskKey> ToMaskKey(int keyCode) {
    switch (keyCode) {
        case WXK_BACK:
            return MaskKey::Backspace;
        case WXK_DELETE:
            return MaskKey::Delete;
        case WXK_END:
            return MaskKey::End;
        case WXK_LEFT:
        case WXK_UP:
        case WXK_NUMPAD_LEFT:
            return MaskKey::Left;
        case WXK_RIGHT:
        case WXK_DOWN:
        case WXK_NUMPAD_RIGHT:
            return MaskKey::Right;
        default:
            return {};
    }
}

}  // namespace

// The control gets no maximum length: a full one would not even hear of the characters that are typed.
MordalMaskedTextCtrl::MordalMaskedTextCtrl(wxWindow* parent, wxWindowID id, const wxString& value,
                                           const wxString& mask, int kind, MaskFill fill, long style)
    : wxTextCtrl(parent, id, value, wxDefaultPosition, wxDefaultSize, style), m_defaultValue(value) {
    SetMaskStyle(mask, kind, fill);
    Bind(wxEVT_KEY_DOWN, &MordalMaskedTextCtrl::OnKeyDown, this);
    Bind(wxEVT_CHAR, &MordalMaskedTextCtrl::OnChar, this);
    Bind(wxEVT_SET_FOCUS, &MordalMaskedTextCtrl::OnSetFocus, this);
    Bind(wxEVT_KILL_FOCUS, &MordalMaskedTextCtrl::OnKillFocus, this);
    // Cutting, pasting and dropping go past the mask, and are taken back.
    Bind(wxEVT_TEXT, [this](wxCommandEvent&) { CallAfter(&MordalMaskedTextCtrl::ShowText); });
}

void MordalMaskedTextCtrl::SetMaskStyle(const wxString& mask, int kind, MaskFill fill) {
    if (kind > lastMaskKind) wxMessageBox("Non Conforme Style MaskEdit");
    m_text = MaskedText(mask.ToStdWstring(), kind, fill);
    m_text.TypeFromStart(m_defaultValue.ToStdWstring());
    // A field without a value shows its pattern.
    if (!m_defaultValue.empty()) m_text.Finish();
    m_focusReset = true;
    if (m_text.HasMask()) ShowText();
}

void MordalMaskedTextCtrl::SetValue(const wxString& text) {
    m_text.SetValue(text.ToStdWstring());
    m_focusReset = true;
    ShowText();
}

wxString MordalMaskedTextCtrl::GetValue() const { return MaskedText(m_text).GetValue(); }

wxString MordalMaskedTextCtrl::GetCleanValue() const { return MaskedText(m_text).GetCleanValue(); }

void MordalMaskedTextCtrl::ShowText() {
    ChangeValue(m_text.GetDisplayText());
    SetInsertionPoint(static_cast<long>(m_text.GetCaret()));
}

// GTK would delete a selection before it tells of the character that is typed over it.
void MordalMaskedTextCtrl::OnKeyDown(wxKeyEvent& event) {
    event.Skip();
    long from = 0, to = 0;
    GetSelection(&from, &to);
    m_text.SetCaret(static_cast<std::size_t>(from));
    if (from != to && !event.HasModifiers()) SetInsertionPoint(from);
}

void MordalMaskedTextCtrl::OnChar(wxKeyEvent& event) {
    const std::optional<MaskKey> key = ToMaskKey(event.GetKeyCode());
    const wchar_t character = event.GetUnicodeKey();
    if (!IsEditable() || event.HasModifiers() || (!key && character < L' ')) return event.Skip();

    m_text.SetCaret(static_cast<std::size_t>(GetInsertionPoint()));
    if (key)
        m_text.Press(*key);
    else
        m_text.Type(character);
    m_focusReset = false;
    ShowText();
}

void MordalMaskedTextCtrl::OnSetFocus(wxFocusEvent& event) {
    event.Skip();
    // After this event GTK selects the whole text.
    CallAfter([this] {
        if (!std::exchange(m_focusReset, false)) return;
        m_text.MoveToStart();
        ShowText();
    });
}

void MordalMaskedTextCtrl::OnKillFocus(wxFocusEvent& event) {
    event.Skip();
    m_text.SetCaret(static_cast<std::size_t>(GetInsertionPoint()));
    m_text.Finish();
    m_focusReset = true;
    ShowText();
}

}  // namespace Editor
