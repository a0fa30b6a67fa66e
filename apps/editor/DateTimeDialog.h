#pragma once

// The dialog in which a date, or a date and a time, is chosen.

#include "apps/editor/ValueDialog.h"
#include "datamodel/values/DateTime.h"

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

class MordalDatePickerCtrl;
class MordalMaskedTextCtrl;

class MordalDateTimeDialog : public ValueDialog {
  public:
    MordalDateTimeDialog(wxWindow* parent, bool dateOnly);

    // For a value without a date, or with one that no calendar has, the dialog proposes today.
    void SetValue(const DataModule::DateTimeDataType& value);
    // Empty when the fields hold no date or no time of day. A time that was left alone keeps its fraction of
    // a second.
    DataModule::DateTimeDataType GetValue() const;

    bool Validate() override { return !GetValue().IsEmpty(); }

  private:
    wxString GetComplaint() const override;

    const bool m_dateOnly;
    MordalDatePickerCtrl* m_date;
    MordalMaskedTextCtrl* m_time;
    DataModule::DateTimeDataType m_given;
};

}  // namespace Editor
