#include "apps/editor/DatePickerCtrl.h"

#include <wx/combo.h>
#include <wx/textctrl.h>
#include <wx/uilocale.h>

namespace Editor {
namespace {

// Who types 80 does not mean the year 80.
constexpr int firstYear = 1000;

// That of the toolkit's picker.
wxString GetFormat() {
    wxString format = wxUILocale::GetCurrent().GetInfo(wxLOCALE_SHORT_DATE_FMT);
    format.Replace("%y", "%Y");
    return format;
}

wxDateTime ToCalendarDay(const DataModule::DateTimeDataType& value) {
    if (!value.HasDate() || value.FormatValue("%d").empty()) return {};
    const DataModule::date_time& date = value.GetValue();
    const auto month = static_cast<wxDateTime::Month>(date.GetMonth() - 1);
    if (date.GetYear() < firstYear || date.GetDay() > wxDateTime::GetNumberOfDays(month, date.GetYear()))
        return {};
    return wxDateTime(static_cast<wxDateTime::wxDateTime_t>(date.GetDay()), month, date.GetYear());
}

}  // namespace

MordalDatePickerCtrl::MordalDatePickerCtrl(wxWindow* parent, wxWindowID id)
    : wxDatePickerCtrl(parent, id, wxDefaultDateTime, wxDefaultPosition, wxDefaultSize,
                       wxDP_DROPDOWN | wxDP_SHOWCENTURY),
      m_combo(wxStaticCast(GetChildren().front(), wxComboCtrl)) {
    // The picker's own handler would put the date before in place of the text.
    m_combo->GetTextCtrl()->Bind(wxEVT_KILL_FOCUS,
                                 [this](wxFocusEvent& event) { event.Skip(!GetDay().IsEmpty()); });
}

void MordalDatePickerCtrl::SetDay(const DataModule::DateTimeDataType& value) {
    const wxDateTime day = ToCalendarDay(value);
    SetValue(day.IsValid() ? day : wxDateTime::Today());
}

DataModule::DateTimeDataType MordalDatePickerCtrl::GetDay() const {
    const wxString text = m_combo->GetValue().Strip(wxString::both);
    wxDateTime day;
    wxString::const_iterator end;
    if (!day.ParseFormat(text, GetFormat(), &end) || end != text.end() || day.GetYear() < firstYear)
        return {};
    return DataModule::DateTimeDataType(
        DataModule::date_time(day.GetYear(), day.GetMonth() + 1, day.GetDay()));
}

wxString MordalDatePickerCtrl::GetExample() {
    return wxDateTime(31, wxDateTime::Dec, 1999).Format(GetFormat());
}

}  // namespace Editor
