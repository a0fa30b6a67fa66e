#include "datamodel/values/DateTime.h"

#include <algorithm>
#include <tuple>

#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr int fractionDigits = 6;

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Takes a number of exactly that many digits off the start of the text.
bool TakeNumber(std::string_view& text, std::size_t digits, int& out) {
    if (text.size() < digits || !std::all_of(text.begin(), text.begin() + digits, IsDigit)) return false;
    StringToInt(text.substr(0, digits), out);
    text.remove_prefix(digits);
    return true;
}

std::string Digits(int value, int width) { return IntToStringWidth(value, width); }

}  // namespace

date_time::date_time(int year, int month, int day)
    : m_year(year), m_month(month), m_day(day), m_dateFields(3) {}

date_time::date_time(int year, int month, int day, int hour, int minute, int second)
    : date_time(year, month, day) {
    m_hour = hour;
    m_minute = minute;
    m_second = second;
    m_hasTime = true;
}

date_time date_time::NotGiven() {
    date_time result(1900, 1, 1);
    result.m_dateFields = 0;
    return result;
}

date_time date_time::FromTm(const std::tm& time) {
    return {time.tm_year + 1900, time.tm_mon + 1, time.tm_mday, time.tm_hour, time.tm_min, time.tm_sec};
}

date_time date_time::Now() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    return localtime_r(&now, &local) ? FromTm(local) : date_time();
}

bool date_time::IsDateValid() const {
    return m_year >= 0 && m_year <= 9999 && m_month >= 1 && m_month <= 12 && m_day >= 1 && m_day <= 31;
}

bool date_time::IsTimeValid() const {
    // A leap second is the 60th.
    return m_hour >= 0 && m_hour <= 23 && m_minute >= 0 && m_minute <= 59 && m_second >= 0 && m_second <= 60;
}

std::string date_time::Format(std::string_view pattern) const {
    if (!IsValid()) return {};
    std::string text;
    std::size_t endOfFields = 0;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char field = pattern[i] == '%' && i + 1 < pattern.size() ? pattern[++i] : '\0';
        const bool cutBefore =
            (field == 'm' && m_dateFields == 1) || (field == 'd' && (m_dateFields == 1 || m_dateFields == 2));
        if (cutBefore) return text.substr(0, endOfFields);
        switch (field) {
            case 'Y':
                text += Digits(m_year, 4);
                break;
            case 'm':
                text += Digits(m_month, 2);
                break;
            case 'd':
                text += Digits(m_day, 2);
                break;
            case 'H':
                text += Digits(m_hour, 2);
                break;
            case 'M':
                text += Digits(m_minute, 2);
                break;
            case 'S':
                text += Digits(m_second, 2);
                break;
            default:
                text += pattern[i];
                continue;
        }
        endOfFields = text.size();
    }
    return text;
}

bool date_time::Parse(std::string_view text, DateTimeKind kind) {
    // Old files write 2024.03.01 and 15:30:00.
    constexpr std::size_t oldDateLength = 10;
    std::string plain = Trim(text, std::string_view(" \t\r\n\0", 5));
    plain = kind == DateTimeKind::Time
                ? RemoveChar(plain, ':')
                : RemoveChar(Left(plain, oldDateLength), '.') + Mid(plain, oldDateLength);

    date_time parsed = *this;
    std::string_view rest = plain;
    const bool read = kind == DateTimeKind::Time ? parsed.ReadTime(rest)
                                                 : parsed.ReadDate(rest, kind == DateTimeKind::DateTime);
    if (!read || !parsed.IsValid()) return false;
    *this = parsed;
    return true;
}

bool date_time::ReadDate(std::string_view text, bool isDateTime) {
    int year = 0, month = 1, day = 1;
    if (!TakeNumber(text, 4, year)) return false;
    m_dateFields = 1;
    if (TakeNumber(text, 2, month)) m_dateFields += 1 + TakeNumber(text, 2, day);
    std::tie(m_year, m_month, m_day) = std::tie(year, month, day);
    if (!isDateTime) return m_dateFields == 3;

    if (m_dateFields == 3 && !text.empty() && IsDigit(text[0])) {
        m_utcOffset = 0;
        ReadTime(text);
    }
    ReadUtcOffset(text);
    // What follows a whole date is ignored, but a cut date with something after it is some other text.
    return m_dateFields == 3 || text.empty();
}

bool date_time::ReadTime(std::string_view& text) {
    int hour = 0, minute = 0, second = 0;
    if (!TakeNumber(text, 2, hour)) return false;
    const bool whole = TakeNumber(text, 2, minute) && TakeNumber(text, 2, second);
    std::tie(m_hour, m_minute, m_second) = std::tie(hour, minute, second);
    m_hasTime = true;

    m_microseconds = 0;
    if (whole && text.size() > 1 && text[0] == '.' && IsDigit(text[1])) {
        text.remove_prefix(1);
        for (int place = 0; place < fractionDigits; ++place) {
            int digit = 0;
            TakeNumber(text, 1, digit);
            m_microseconds = m_microseconds * 10 + digit;
        }
    }
    return whole || text.empty();
}

void date_time::ReadUtcOffset(std::string_view& text) {
    std::string_view rest = text;
    int offset = 0;
    if (rest.empty() || (rest[0] != '+' && rest[0] != '-')) return;
    rest.remove_prefix(1);
    if (!TakeNumber(rest, 4, offset) || offset > 1400 || offset % 100 > 59) return;
    m_utcOffset = static_cast<std::int16_t>(text[0] == '-' ? -offset : offset);
    text = rest;
}

bool date_time::operator==(const date_time& other) const {
    const auto fields = [](const date_time& t) {
        return std::tie(t.m_year, t.m_month, t.m_day, t.m_hour, t.m_minute, t.m_second, t.m_microseconds,
                        t.m_utcOffset);
    };
    return fields(*this) == fields(other);
}

std::string DateTimeDataType::Format(DateTimeKind kind) const {
    const char* const patterns[] = {"%Y%m%d", "%H%M%S", "%Y%m%d%H%M%S"};
    std::string text = FormatValue(patterns[static_cast<int>(kind)]);
    if (text.empty()) return text;
    const date_time& value = GetValue();
    if (kind != DateTimeKind::Date && value.GetMicroseconds() != 0)
        text += "." + IntToStringWidth(value.GetMicroseconds(), fractionDigits);
    if (kind == DateTimeKind::DateTime && value.GetUtcOffset() != 0)
        text += IntToStringWidth(value.GetUtcOffset(), 4, false, true);
    return text;
}

bool DateTimeDataType::Parse(std::string_view text, DateTimeKind kind) {
    date_time value = GetValue();
    if (!value.Parse(text, kind)) return false;
    SetValue(value);
    return true;
}

}  // namespace BrelmontDental::DataModule
