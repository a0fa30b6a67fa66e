#pragma once

// A date that is typed in the user's way of writing it, or picked from a calendar. The toolkit's picker drops
// a text that it cannot read and goes on with the date before; this one keeps the text and has no date then.

#include <wx/datectrl.h>

#include "datamodel/values/DateTime.h"

class wxComboCtrl;

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

class MordalDatePickerCtrl : public wxDatePickerCtrl {
  public:
    MordalDatePickerCtrl(wxWindow* parent, wxWindowID id);

    // Shows today for a value that names no day: a file may hold a year alone, or the 31st of February.
    void SetDay(const DataModule::DateTimeDataType& value);
    // Without a time. Empty unless the text is a day with a year of four digits.
    DataModule::DateTimeDataType GetDay() const;

    // A date as it has to be typed.
    static wxString GetExample();

  private:
    wxComboCtrl* m_combo;
};

}  // namespace Editor
