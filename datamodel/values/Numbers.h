#pragma once

// Numbers as text and back, the same on every machine: a point as decimal separator, whatever the locale.
// Reading follows the number streams: leading white space is skipped, the longest number at the start is
// taken and the rest is ignored.

#include <cstdint>
#include <ios>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace BrelmontDental::DataModule {

// Everything that computes as an integer: integers of every width, bytes as numbers, plain enumerators.
template <typename T>
concept IntegerLike = std::is_integral_v<decltype(+std::declval<T>())>;

// Use IntToString.
std::string FormatHexadecimal(std::uint64_t bits, bool prefix);

// Decimal text, or lower-case hexadecimal text of the value's 32 or 64 bits, with "0x" before it if wanted.
template <IntegerLike T>
std::string IntToString(T value, bool hex = false, bool prefix = false) {
    if (!hex) return std::to_string(+value);
    return FormatHexadecimal(static_cast<std::make_unsigned_t<decltype(+value)>>(+value), prefix);
}

// The same for the value's bits read as an unsigned number.
template <IntegerLike T>
std::string UIntToString(T value, bool hex = false, bool prefix = false) {
    return IntToString(static_cast<std::make_unsigned_t<decltype(+value)>>(+value), hex, prefix);
}

// Digits filled with zeros to a width. The flag puts "0x" before hexadecimal digits and the sign, plus
// included, before decimal ones; neither counts in the width. A longer number is written whole.
std::string IntToStringWidth(std::int32_t value, int width, bool hex = false, bool signOrPrefix = false);

// Eight significant digits (1234567.9, 1E+010); with std::ios::scientific eight digits after the point
// (1.50000000E+000, at most the 16 characters that a DICOM decimal string may have), with std::ios::fixed
// likewise without an exponent. Exponents have three digits. Infinities and NaN give an empty text, because
// no DICOM text can hold them.
std::string DoubleToString(double value, std::ios_base::fmtflags flags = {});

// These give 0 for a text without a number and for a number that does not fit, and always true: 0 means
// "missing" to their callers.
bool StringToInt(std::string_view text, std::int32_t& out);
bool StringToUInt(std::string_view text, std::uint32_t& out);
// False, and 0, when the text holds no number. Both 1.5 and 1,5 are one and a half.
bool StringToDouble(std::string_view text, double& out);

// As StringToDouble, but leaves the output alone when it fails.
bool ParseDouble(std::string_view text, double& out);
// Six significant digits and the given decimal separator.
std::string FormatDouble(double value, char separator = '.');

}  // namespace BrelmontDental::DataModule
