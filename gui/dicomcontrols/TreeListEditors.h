#pragma once

// The small windows that open over a cell of the tree-list control. Enter or the loss of the focus takes
// their text, Escape drops it; then they delete themselves.

#include <wx/gdicmn.h>
#include <wx/validate.h>

#include <cstdint>
#include <functional>

#include "gui/dicomcontrols/TreeListColumn.h"

namespace DicomControls {

// For a text field that must hold a decimal integer of 32 bits, with blanks around it or not.
class wxEditLongValidator : public wxValidator {
  public:
    // Without a target it only validates.
    explicit wxEditLongValidator(std::int32_t* target = nullptr) : m_target(target) {}

    wxObject* Clone() const override { return new wxEditLongValidator(*this); }
    bool Validate(wxWindow* parent) override;
    bool TransferToWindow() override;
    // False, and the target stays, when the text is no such number.
    bool TransferFromWindow() override;

  private:
    std::int32_t* m_target;
};

class CellEditor {
  public:
    // Called once, when the editor closes: with its text if that was accepted and is a new one, else with
    // null.
    using OnClosed = std::function<void(const wxString* changedText)>;

    // Nothing happens the second time.
    virtual void Finish(bool accept) = 0;

  protected:
    ~CellEditor() = default;
};

// A child of the owner that has the focus; null for a kind without an editor.
CellEditor* OpenCellEditor(EditorKind kind, wxWindow& owner, const wxRect& cell, int alignment,
                           const wxString& text, CellEditor::OnClosed onClosed);

}  // namespace DicomControls
