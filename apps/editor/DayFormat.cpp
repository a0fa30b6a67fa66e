#include "apps/editor/DayFormat.h"

#include <langinfo.h>

#include <clocale>
#include <utility>
#include <vector>

namespace Editor {

DayFormat::DayFormat(std::string_view localFormat) {
    // No letter stands for itself in these formats.
    const std::size_t first = localFormat.find_first_of("demBbDYyF");
    if (first == localFormat.npos || std::string_view("YyF").find(localFormat[first]) != localFormat.npos)
        return;
    m_order = localFormat[first] == 'd' || localFormat[first] == 'e' ? Order::DayFirst : Order::MonthFirst;
    const std::size_t separator = localFormat.find_first_of("./-", first);
    m_separator = separator == first + 1 ? localFormat[separator] : '/';
}

DayFormat DayFormat::OfUser() {
    const locale_t locale = newlocale(LC_TIME_MASK, "", nullptr);
    if (!locale) return DayFormat("");
    const DayFormat format(nl_langinfo_l(D_FMT, locale));
    freelocale(locale);
    return format;
}

bool DayFormat::IsValid(const Day& day) {
    return day.ok() && day.year() >= std::chrono::year(1000) && day.year() <= std::chrono::year(9999);
}

std::string DayFormat::Format(const Day& day) const {
    const auto twoDigits = [](unsigned number) { return std::to_string(100 + number).substr(1); };
    const std::string y = std::to_string(int(day.year())), m = twoDigits(unsigned(day.month())),
                      d = twoDigits(unsigned(day.day()));
    if (m_order == Order::YearFirst) return y + m_separator + m + m_separator + d;
    return (m_order == Order::DayFirst ? d + m_separator + m : m + m_separator + d) + m_separator + y;
}

std::optional<DayFormat::Day> DayFormat::Parse(std::string_view text) const {
    std::vector<unsigned> numbers;
    std::size_t digits = 0;
    for (const char c : text) {
        if (c >= '0' && c <= '9') {
            if (digits == 0) numbers.push_back(0);
            if (++digits > 4) return {};
            numbers.back() = 10 * numbers.back() + static_cast<unsigned>(c - '0');
        } else {
            if (std::string_view("./- ").find(c) == text.npos) return {};
            digits = 0;
        }
    }
    if (numbers.size() != 3) return {};
    // Into the order year, month, day.
    if (m_order != Order::YearFirst && numbers[0] <= 31) {
        std::swap(numbers[0], numbers[2]);
        if (m_order == Order::MonthFirst) std::swap(numbers[1], numbers[2]);
    }
    if (numbers[1] > 12 || numbers[2] > 31) return {};
    const Day day = std::chrono::year(static_cast<int>(numbers[0])) / std::chrono::month(numbers[1]) /
                    std::chrono::day(numbers[2]);
    return IsValid(day) ? std::optional(day) : std::nullopt;
}

}  // namespace Editor
