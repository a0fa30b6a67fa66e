#include "datamodel/values/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr int valuePrecision = 8;

// Text without what the number streams skip: leading white space and one plus sign.
std::string_view StartOfNumber(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    return text;
}

template <typename T>
bool ReadInteger(std::string_view text, T& out) {
    out = 0;
    text = StartOfNumber(text);
    // Leaves the 0 for a number that does not fit, and for a negative one where T has no sign.
    std::from_chars(text.data(), text.data() + text.size(), out);
    return true;
}

std::string ToChars(double value, std::chars_format format, int precision) {
    char buffer[512];  // the longest double in fixed form has 309 digits before the point
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, format, precision);
    return std::string(buffer, end.ptr);
}

}  // namespace

std::string FormatHexadecimal(std::uint64_t bits, bool prefix) {
    char buffer[16];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, bits, 16);
    return (prefix ? "0x" : "") + std::string(buffer, end.ptr);
}

std::string IntToStringWidth(std::int32_t value, int width, bool hex, bool signOrPrefix) {
    std::string lead, digits;
    if (hex) {
        if (signOrPrefix) lead = "0x";
        digits = IntToString(value, true);
    } else if (signOrPrefix) {
        lead = value < 0 ? "-" : "+";
        digits = IntToString(std::abs(std::int64_t{value}));
    } else {
        digits = IntToString(value);
    }
    const std::size_t wanted = static_cast<std::size_t>(std::max(width, 0));
    if (digits.size() < wanted) digits.insert(0, wanted - digits.size(), '0');
    return lead + digits;
}

std::string DoubleToString(double value, std::ios_base::fmtflags flags) {
    if (!std::isfinite(value)) return {};
    const auto form = flags & std::ios_base::floatfield;
    std::string text = ToChars(value,
                               form == std::ios_base::scientific ? std::chars_format::scientific
                               : form == std::ios_base::fixed    ? std::chars_format::fixed
                                                                 : std::chars_format::general,
                               valuePrecision);
    const std::size_t exponent = text.find('e');
    if (exponent != std::string::npos) {
        text[exponent] = 'E';
        if (text.size() - exponent == 4) text.insert(exponent + 2, 1, '0');
    }
    return text;
}

bool StringToInt(std::string_view text, std::int32_t& out) { return ReadInteger(text, out); }
bool StringToUInt(std::string_view text, std::uint32_t& out) { return ReadInteger(text, out); }

bool StringToDouble(std::string_view text, double& out) {
    out = 0;
    return ParseDouble(text, out);
}

bool ParseDouble(std::string_view text, double& out) {
    std::string number(StartOfNumber(text));
    std::replace(number.begin(), number.end(), ',', '.');
    // Words such as "inf" and "nan" are no numbers here.
    const std::size_t first = number.find_first_not_of('-');
    if (first == std::string::npos ||
        !(number[first] == '.' || (number[first] >= '0' && number[first] <= '9')))
        return false;
    double value = 0;
    if (std::from_chars(number.data(), number.data() + number.size(), value).ec != std::errc{}) return false;
    out = value;
    return true;
}

std::string FormatDouble(double value, char separator) {
    std::string text = ToChars(value, std::chars_format::general, 6);
    std::replace(text.begin(), text.end(), '.', separator);
    return text;
}

}  // namespace BrelmontDental::DataModule
