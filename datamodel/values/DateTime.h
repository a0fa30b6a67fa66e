#pragma once

// Calendar dates and times of attributes. One value holds a date, a time or both, because a DICOM file keeps
// them in two elements (DA and TM) or in one (DT). It remembers which of the two it was given: a writer of
// two elements gives no value to the one for which HasDate or HasTime says no, so that no file gains a
// midnight or a 1st of January 1900.

#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

#include "datamodel/values/CoreDataType.h"

namespace BrelmontDental::DataModule {

enum class DateTimeKind : int {
    Date = 0,      // DA
    Time = 1,      // TM
    DateTime = 2,  // DT
};

class date_time {
  public:
    // All zeros, which is no valid date.
    date_time() = default;
    date_time(int year, int month, int day);
    date_time(int year, int month, int day, int hour, int minute, int second);
    // The 1st of January 1900 at midnight, given neither as date nor as time.
    static date_time NotGiven();
    static date_time FromTm(const std::tm& time);
    // Local time in whole seconds; not valid when it cannot be obtained.
    static date_time Now();

    int GetYear() const { return m_year; }
    int GetMonth() const { return m_month; }  // 1 to 12
    int GetDay() const { return m_day; }
    int GetHour() const { return m_hour; }
    int GetMinute() const { return m_minute; }
    int GetSecond() const { return m_second; }
    int GetMicroseconds() const { return m_microseconds; }
    // Hours and minutes as one decimal number: 100 is one hour east of UTC, -530 is five and a half west.
    int GetUtcOffset() const { return m_utcOffset; }

    bool HasDate() const { return m_dateFields > 0; }
    bool HasTime() const { return m_hasTime; }
    // The length of a month is not checked.
    bool IsDateValid() const;
    bool IsTimeValid() const;
    bool IsValid() const { return IsDateValid() && IsTimeValid(); }

    // Text with %Y (four digits), %m, %d, %H, %M, %S in the manner of strftime; other characters are copied.
    // Empty for a value that is not valid. A date that was read without its day or month ends there.
    std::string Format(std::string_view pattern) const;

    // Reads DICOM text. A date leaves the time as it is and the other way round. False, and nothing is
    // changed, when the text is not of that kind or out of range.
    bool Parse(std::string_view text, DateTimeKind kind);

    // Compares the calendar fields, not what was given.
    bool operator==(const date_time& other) const;

  private:
    bool ReadDate(std::string_view text, bool isDateTime);
    bool ReadTime(std::string_view& text);
    void ReadUtcOffset(std::string_view& text);

    int m_year = 0, m_month = 0, m_day = 0;
    int m_hour = 0, m_minute = 0, m_second = 0;
    int m_microseconds = 0;
    std::int16_t m_utcOffset = 0;
    std::int8_t m_dateFields = 0;  // how many of year, month and day were given
    bool m_hasTime = false;
};

class DateTimeDataType : public CoreDataType<date_time> {
  public:
    DateTimeDataType() : CoreDataType<date_time>(Default{date_time::NotGiven()}) {}
    explicit DateTimeDataType(const date_time& value)
        : CoreDataType<date_time>(value, Default{date_time::NotGiven()}) {}
    // Empty when the text is no DT text.
    explicit DateTimeDataType(std::string_view text) : DateTimeDataType() { SetDateTimeText(text); }

    // The DT text.
    std::string ToString() const override { return Format(DateTimeKind::DateTime); }
    std::string ToDisplayString() const override { return FormatValue("%Y-%m-%d @ %H:%M:%S"); }

    // DICOM text of one kind, whether or not that kind was given.
    std::string Format(DateTimeKind kind) const;
    std::string FormatValue(std::string_view pattern) const { return GetValue().Format(pattern); }

    // False, and the value stays as it was, when the text is not of that kind.
    bool Parse(std::string_view text, DateTimeKind kind);
    // Date and time from DT text, or only the date from DA text.
    bool SetDateTimeText(std::string_view text) { return Parse(text, DateTimeKind::DateTime); }
    bool SetTimeText(std::string_view text) { return Parse(text, DateTimeKind::Time); }

    bool HasDate() const { return !IsEmpty() && GetValue().HasDate(); }
    bool HasTime() const { return !IsEmpty() && GetValue().HasTime(); }
};

}  // namespace BrelmontDental::DataModule
