#include "apps/editor/DatePickerCtrl.h"

#include <wx/calctrl.h>

namespace Editor {
namespace {

using Day = DayFormat::Day;

Day ToDay(const wxDateTime& date) {
    return std::chrono::year(date.GetYear()) / (date.GetMonth() + 1) / date.GetDay();
}

// At noon, which no change of the clocks leaves out.
wxDateTime ToDateTime(const Day& day) {
    return wxDateTime(static_cast<wxDateTime::wxDateTime_t>(unsigned(day.day())),
                      static_cast<wxDateTime::Month>(unsigned(day.month()) - 1), int(day.year()), 12);
}

// Writes the day that is picked into the text of its combo box, and leaves that alone otherwise.
class CalendarPopup : public wxCalendarCtrl, public wxComboPopup {
  public:
    explicit CalendarPopup(const DayFormat& format) : m_format(format) {}

    bool Create(wxWindow* parent) override {
        if (!wxCalendarCtrl::Create(parent, wxID_ANY)) return false;
        for (const auto& type :
             {wxEVT_CALENDAR_SEL_CHANGED, wxEVT_CALENDAR_PAGE_CHANGED, wxEVT_CALENDAR_DOUBLECLICKED})
            Bind(type, &CalendarPopup::OnPicked, this);
        return true;
    }

    wxWindow* GetControl() override { return this; }
    wxSize GetAdjustedSize(int, int, int) override { return GetBestSize(); }
    wxString GetStringValue() const override { return m_combo->GetValue(); }
    void SetStringValue(const wxString& text) override {
        if (const auto day = m_format.Parse(text.utf8_string())) SetDate(ToDateTime(*day));
    }

  private:
    void OnPicked(wxCalendarEvent& event) {
        m_combo->SetText(m_format.Format(ToDay(GetDate())));
        if (event.GetEventType() == wxEVT_CALENDAR_DOUBLECLICKED) Dismiss();
    }

    const DayFormat m_format;
};

}  // namespace

MordalDatePickerCtrl::MordalDatePickerCtrl(wxWindow* parent, wxWindowID id) : wxComboCtrl(parent, id) {
    SetPopupControl(new CalendarPopup(m_format));
    SetMinSize(GetSizeFromText("0000-00-00 00"));
    // These keys close the calendar before they close the dialog.
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        const bool closes = event.GetKeyCode() == WXK_ESCAPE || event.GetKeyCode() == WXK_RETURN;
        if (!closes || !IsPopupShown()) return event.Skip();
        Dismiss();
    });
}

void MordalDatePickerCtrl::SetDay(const DataModule::DateTimeDataType& value) {
    const DataModule::date_time& date = value.GetValue();
    const Day day = std::chrono::year(date.GetYear()) / date.GetMonth() / date.GetDay();
    const bool isDay = value.HasDate() && !value.FormatValue("%d").empty() && DayFormat::IsValid(day);
    SetValue(m_format.Format(isDay ? day : ToDay(wxDateTime::Now())));
}

DataModule::DateTimeDataType MordalDatePickerCtrl::GetDay() const {
    const std::optional<Day> day = m_format.Parse(GetValue().utf8_string());
    if (!day) return {};
    return DataModule::DateTimeDataType(DataModule::date_time(
        int(day->year()), static_cast<int>(unsigned(day->month())), static_cast<int>(unsigned(day->day()))));
}

wxString MordalDatePickerCtrl::GetExample() const {
    return m_format.Format(std::chrono::year(1999) / 12 / 31);
}

}  // namespace Editor
