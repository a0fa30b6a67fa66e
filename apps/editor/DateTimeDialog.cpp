#include "apps/editor/DateTimeDialog.h"

#include <wx/intl.h>

#include "apps/editor/DatePickerCtrl.h"
#include "apps/editor/MaskedTextCtrl.h"
#include "apps/editor/Pictures.h"
#include "gui/controls/WxText.h"

namespace Editor {
namespace {

constexpr wxWindowID dateLabelId = 10035;
constexpr wxWindowID dateId = 10036;
constexpr wxWindowID timeLabelId = 10037;
constexpr wxWindowID timeId = 10038;
constexpr int digitsMaskKind = 8;
constexpr char timePattern[] = "%H:%M:%S";

}  // namespace

MordalDateTimeDialog::MordalDateTimeDialog(wxWindow* parent, bool dateOnly)
    : ValueDialog(parent, _("Date Time Properties"), GetPicture(Picture::DateDialog), 200),
      m_dateOnly(dateOnly),
      m_date(new MordalDatePickerCtrl(this, dateId)),
      m_time(new MordalMaskedTextCtrl(this, timeId)) {
    AddField(_("Date:"), m_date, dateLabelId);
    AddField(_("Time"), m_time, timeLabelId)->Enable(!dateOnly);
    m_time->Enable(!dateOnly);
    if (!dateOnly) m_time->SetMaskStyle("##:##:##", digitsMaskKind, MaskFill::Zeros);
    AddButtons();
    m_date->SetFocus();
}

void MordalDateTimeDialog::SetValue(const DataModule::DateTimeDataType& value) {
    m_given = value;
    m_date->SetDay(value);
    m_time->SetValue(ToWxString(value.HasTime() ? value.FormatValue(timePattern) : ""));
}

DataModule::DateTimeDataType MordalDateTimeDialog::GetValue() const {
    DataModule::DateTimeDataType value = m_date->GetDay();
    if (value.IsEmpty()) return {};
    if (m_dateOnly) return value;
    if (!value.SetTimeText(m_time->GetValue().utf8_string())) return {};
    if (value.FormatValue(timePattern) == m_given.FormatValue(timePattern))
        value.SetTimeText(m_given.Format(DataModule::DateTimeKind::Time));
    return value;
}

wxString MordalDateTimeDialog::GetComplaint() const {
    if (!m_date->GetDay().IsEmpty()) return _("The time must lie between 00:00:00 and 23:59:59.");
    return wxString::Format(_("The date must be a day of the calendar, written like %s."),
                            m_date->GetExample());
}

}  // namespace Editor
