#include "datamodel/values/TextUtils.h"

#include <algorithm>

#include "datamodel/values/Numbers.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr std::size_t npos = std::string_view::npos;

char UpperLetter(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }
char LowerLetter(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

// The longest length up to the given one that does not end inside a UTF-8 character.
std::size_t WholeCharacters(std::string_view text, std::size_t length) {
    if (length >= text.size()) return text.size();
    std::size_t start = length;
    while (start > 0 && length - start < 4 && (static_cast<unsigned char>(text[start]) & 0xC0) == 0x80)
        --start;
    // Bytes that belong to no character (another character set) are cut where they stand.
    return static_cast<unsigned char>(text[start]) >= 0xC0 ? start : length;
}

}  // namespace

std::string Left(std::string_view text, std::size_t count) { return std::string(text.substr(0, count)); }

std::string Right(std::string_view text, std::size_t count) {
    return std::string(text.substr(text.size() - std::min(count, text.size())));
}

std::string Mid(std::string_view text, std::size_t position, std::size_t count) {
    return position < text.size() ? std::string(text.substr(position, count)) : std::string();
}

bool StartsWith(std::string_view text, std::string_view prefix) { return text.starts_with(prefix); }

std::string TrimLeft(std::string_view text, std::string_view characters) {
    text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
    return std::string(text);
}

std::string TrimRight(std::string_view text, std::string_view characters) {
    return std::string(text.substr(0, text.find_last_not_of(characters) + 1));
}

std::string Trim(std::string_view text, std::string_view characters) {
    return TrimRight(TrimLeft(text, characters), characters);
}

std::string TrimRightChar(std::string_view text, char character) { return TrimRight(text, {&character, 1}); }
std::string PadRight(std::string_view text, char fill, std::size_t count) {
    return std::string(text) + std::string(count, fill);
}

std::string TruncateString(std::string_view text, char fill, std::size_t width, std::string_view suffix) {
    if (text.size() <= width) return PadRight(text, fill, width - text.size());
    const std::size_t room = width - std::min(suffix.size(), width);
    const std::size_t kept = WholeCharacters(text, room);
    return PadRight(text.substr(0, kept), fill, room - kept) + Left(suffix, width);
}

std::string RemoveChar(std::string_view text, char character) {
    std::string result(text);
    std::erase(result, character);
    return result;
}

std::size_t Split(std::string_view text, std::string_view separator, std::vector<std::string>& out) {
    out.clear();
    std::size_t start = 0;
    if (!separator.empty()) {
        for (std::size_t found; (found = text.find(separator, start)) != npos;
             start = found + separator.size())
            out.emplace_back(text.substr(start, found - start));
    }
    out.emplace_back(text.substr(start));
    return out.size();
}

std::size_t Split(std::string_view text, char separator, std::vector<std::string>& out) {
    return Split(text, std::string_view(&separator, 1), out);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    Split(text, separator, pieces);
    return pieces;
}

std::string Join(const std::vector<std::string>& elements, std::string_view separator) {
    std::string result;
    for (const std::string& element : elements) {
        if (!result.empty()) result += separator;
        result += element;
    }
    return result;
}

std::string ToUpper(std::string_view text) {
    std::string result(text);
    std::transform(result.begin(), result.end(), result.begin(), UpperLetter);
    return result;
}

std::string ToLower(std::string_view text) {
    std::string result(text);
    std::transform(result.begin(), result.end(), result.begin(), LowerLetter);
    return result;
}

bool EqualsNoCase(std::string_view first, std::string_view second) {
    return std::equal(first.begin(), first.end(), second.begin(), second.end(),
                      [](char a, char b) { return LowerLetter(a) == LowerLetter(b); });
}

std::string HexDumpLine(std::size_t line, const void* bytes, std::size_t size, std::string_view prefix) {
    constexpr std::size_t lineBytes = 16;
    const auto hex = [](std::uint64_t value, std::size_t width) {
        const std::string digits = IntToString(value, true);
        return std::string(width - std::min(width, digits.size()), '0') + digits;
    };
    const std::size_t offset = line * lineBytes;
    std::string result = std::string(prefix) + hex(offset, 8) + "  ";
    const std::size_t count = offset < size ? std::min(lineBytes, size - offset) : 0;
    for (std::size_t i = 0; i < count; ++i) {
        result += hex(static_cast<const unsigned char*>(bytes)[offset + i], 2);
        result += i == 7 ? "  " : " ";
    }
    return result;
}

}  // namespace BrelmontDental::DataModule
