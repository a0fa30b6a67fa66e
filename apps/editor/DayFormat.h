#pragma once

// How a day is written for typing: in digits, with a year of four, in the order that the user is used to.

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

namespace Editor {

class DayFormat {
  public:
    using Day = std::chrono::year_month_day;

    // Takes the order and the separator from a format of strftime, whatever names, eras and digits that has.
    explicit DayFormat(std::string_view localFormat);
    static DayFormat OfUser();

    // A day of the calendar in the years 1000 to 9999: who types 80 does not mean the year 80.
    static bool IsValid(const Day& day);

    std::string Format(const Day& day) const;
    // Empty unless the text is a valid day. One that begins with its year is understood in every format.
    std::optional<Day> Parse(std::string_view text) const;

  private:
    enum class Order { YearFirst, MonthFirst, DayFirst };

    Order m_order = Order::YearFirst;
    char m_separator = '-';
};

}  // namespace Editor
