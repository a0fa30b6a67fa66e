#pragma once

// A date that is typed, or picked from a calendar that drops down. The toolkit's own picker cannot read what
// it writes in many locales, and goes on with the date before when it cannot read a text; this one keeps the
// text and has no date then.

#include <wx/combo.h>

#include "apps/editor/DayFormat.h"
#include "datamodel/values/DateTime.h"

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

class MordalDatePickerCtrl : public wxComboCtrl {
  public:
    MordalDatePickerCtrl(wxWindow* parent, wxWindowID id);

    // Shows today for a value that names no day: a file may hold a year alone, or the 31st of February.
    void SetDay(const DataModule::DateTimeDataType& value);
    // Without a time. Empty unless the text is a day with a year of four digits.
    DataModule::DateTimeDataType GetDay() const;

    // A date as it has to be typed.
    wxString GetExample() const;

  private:
    const DayFormat m_format = DayFormat::OfUser();
};

}  // namespace Editor
