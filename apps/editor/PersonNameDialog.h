#pragma once

// The dialog in which the five parts of a name are typed.

#include <array>

#include "apps/editor/ValueDialog.h"
#include "datamodel/values/PersonName.h"

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

class FilteredTextCtrl;

class MordalPersonNameDialog : public ValueDialog {
  public:
    explicit MordalPersonNameDialog(wxWindow* parent);

    void SetValue(const DataModule::PersonNameDataType& name);
    // After OK all three spellings hold what was typed, so that none of them keeps the old name.
    const DataModule::PersonNameDataType& GetValue() const { return m_name; }

    // Takes the name from the fields. It needs a family name and may have 64 characters, delimiters included.
    bool Validate() override;

  private:
    wxString GetComplaint() const override;

    // By PersonNameComponent.
    std::array<FilteredTextCtrl*, 5> m_fields{};
    DataModule::PersonNameDataType m_name;
};

}  // namespace Editor
