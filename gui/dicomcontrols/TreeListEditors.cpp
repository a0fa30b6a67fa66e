#include "gui/dicomcontrols/TreeListEditors.h"

#include <wx/app.h>
#include <wx/combobox.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>
#include <wx/utils.h>
#include <wx/valtext.h>
#include <wx/weakref.h>

#include <algorithm>
#include <optional>
#include <type_traits>
#include <utility>

#include "gui/dicomcontrols/TextFit.h"

namespace DicomControls {
namespace {

constexpr int spinMinimum = 0;
constexpr int spinMaximum = 100;

std::optional<std::int32_t> ReadInteger(const wxWindow* window) {
    const auto* const field = dynamic_cast<const wxTextEntry*>(window);
    long long value = 0;
    if (!field || !field->GetValue().Strip(wxString::both).ToLongLong(&value)) return std::nullopt;
    if (!std::in_range<std::int32_t>(value)) return std::nullopt;
    return static_cast<std::int32_t>(value);
}

template <class Control>
class InPlace final : public Control, public CellEditor {
  public:
    using Control::Control;

    CellEditor* Start(const wxRect& cell, const wxString& startText, OnClosed onClosed) {
        m_startText = startText;
        m_onClosed = std::move(onClosed);
        this->SetSize(GetRectOver(cell));
        // Unlike the character event, this one comes before a dialog's own use of Enter and Escape.
        this->Bind(wxEVT_CHAR_HOOK, &InPlace::OnKey, this);
        this->Bind(wxEVT_KEY_UP, &InPlace::OnKeyUp, this);
        this->Bind(wxEVT_KILL_FOCUS, &InPlace::OnFocusLost, this);
        this->SetFocus();
        return this;
    }

    void Finish(bool accept) override {
        // Hiding the editor and a dialog of the owner's handler both take the focus, which leads here again.
        if (std::exchange(m_finished, true)) return;
        const wxString text = GetText();
        const bool isTaken = accept && text != m_startText && IsValid();
        if (this->HasFocus() && !m_hasLostFocus) this->GetParent()->SetFocus();
        this->Hide();
        // The owner's handler may run an event loop, in which this window must not yet be deleted.
        const wxWeakRef<wxWindow> self(this);
        std::exchange(m_onClosed, nullptr)(isTaken ? &text : nullptr);
        if (self) wxPendingDelete.Append(this);
    }

  private:
    // The theme does not draw fields with buttons smaller than it likes.
    wxRect GetRectOver(const wxRect& cell) const {
        if constexpr (std::is_same_v<Control, wxTextCtrl>) return cell;
        const wxSize least = this->GetSizeFromTextSize(this->GetTextExtent("100").x);
        wxRect rect(cell.GetPosition(),
                    wxSize(std::max(cell.width, least.x), std::max(cell.height, least.y)));
        rect.y = std::max(cell.y - (rect.height - cell.height) / 2, 0);
        return rect;
    }

    wxString GetText() const {
        if constexpr (std::is_same_v<Control, wxSpinCtrl>)
            return wxString::Format("%d", this->GetValue());
        else
            return this->GetValue();
    }

    // The numeric filter already works on the keys, and would complain in a dialog.
    bool IsValid() {
        auto* const validator = dynamic_cast<wxEditLongValidator*>(this->GetValidator());
        return !validator || validator->Validate(this);
    }

    void OnKey(wxKeyEvent& event) {
        const int key = event.GetKeyCode();
        const bool isEnter = key == WXK_RETURN || key == WXK_NUMPAD_ENTER;
        if (m_finished || !(isEnter || key == WXK_ESCAPE)) return event.Skip();
        if (isEnter && GetText() != m_startText && !IsValid()) return wxBell();
        Finish(isEnter);
    }

    void OnKeyUp(wxKeyEvent& event) {
        event.Skip();
        if (m_finished) return;
        const wxRect rect = this->GetRect();
        const int textWidth = this->GetTextExtent(GetText().Left(longestDrawnText) + "M").x;
        const int room = this->GetParent()->GetClientSize().x - rect.x;
        const int wanted = std::min(this->GetSizeFromTextSize(textWidth).x, room);
        if (wanted > rect.width) this->SetSize(wxSize(wanted, rect.height));
    }

    void OnFocusLost(wxFocusEvent& event) {
        event.Skip();
        // The list of a combination box is no window of the toolkit.
        if (std::is_same_v<Control, wxComboBox> && !event.GetWindow()) return;
        m_hasLostFocus = true;
        // A frame that goes takes the focus away first, when its handlers are already gone.
        Finish(!this->IsBeingDeleted());
    }

    wxString m_startText;
    OnClosed m_onClosed;
    bool m_finished = false;
    bool m_hasLostFocus = false;
};

using wxEditTextCtrl = InPlace<wxTextCtrl>;
using wxEditComboCtrl = InPlace<wxComboBox>;
using wxEditSpinCtrl = InPlace<wxSpinCtrl>;

}  // namespace

bool wxEditLongValidator::Validate(wxWindow*) { return ReadInteger(GetWindow()).has_value(); }

bool wxEditLongValidator::TransferToWindow() {
    auto* const field = dynamic_cast<wxTextEntry*>(GetWindow());
    if (field && m_target) field->ChangeValue(wxString::Format("%d", *m_target));
    return field != nullptr;
}

bool wxEditLongValidator::TransferFromWindow() {
    const std::optional<std::int32_t> value = ReadInteger(GetWindow());
    if (value && m_target) *m_target = *value;
    return value.has_value();
}

CellEditor* OpenCellEditor(EditorKind kind, wxWindow& owner, const wxRect& cell, int alignment,
                           const wxString& text, CellEditor::OnClosed onClosed) {
    const long fieldStyle = wxBORDER_NONE | (alignment & (wxALIGN_RIGHT | wxALIGN_CENTER_HORIZONTAL));
    const auto start = [&](auto* editor) { return editor->Start(cell, text, std::move(onClosed)); };
    const auto startField = [&](const wxValidator& validator) {
        return start(new wxEditTextCtrl(&owner, wxID_ANY, text, cell.GetPosition(), wxDefaultSize, fieldStyle,
                                        validator));
    };
    switch (kind) {
        case EditorKind::Text:
            return startField(wxDefaultValidator);
        case EditorKind::Integer:
            return startField(wxEditLongValidator());
        case EditorKind::Numeric:
            return startField(wxTextValidator(wxFILTER_NUMERIC));
        case EditorKind::Combo:
            return start(new wxEditComboCtrl(&owner, wxID_ANY, text, cell.GetPosition()));
        case EditorKind::Spin:
            return start(new wxEditSpinCtrl(&owner, wxID_ANY, text, cell.GetPosition(), wxDefaultSize,
                                            fieldStyle | wxSP_ARROW_KEYS, spinMinimum, spinMaximum));
        default:
            return nullptr;
    }
}

}  // namespace DicomControls
