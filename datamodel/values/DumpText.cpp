#include "datamodel/values/DumpText.h"

#include <algorithm>

#include "datamodel/values/CharConverter.h"

namespace BrelmontDental::DataModule {
namespace {

// The byte after the character that begins at this one; the same byte when there is no whole character, or
// one that XML does not allow.
std::size_t SkipCharacter(std::string_view text, std::size_t start) {
    const auto lead = static_cast<unsigned char>(text[start]);
    if (lead < 0x20) return start + (lead == '\t' || lead == '\n' || lead == '\r');
    const std::size_t length = lead < 0x80 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    const std::string_view character = text.substr(start, length);
    const bool isNoCharacter = character == "\xEF\xBF\xBE" || character == "\xEF\xBF\xBF";
    return character.size() == length && !isNoCharacter && IsValidUtf8(character) ? start + length : start;
}

}  // namespace

std::string EscapeXmlEntities(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (const char c : text) {
        switch (c) {
            case '&':
                result += "&amp;";
                break;
            case '\'':
                result += "&apos;";
                break;
            case '"':
                result += "&quot;";
                break;
            case '<':
                result += "&lt;";
                break;
            case '>':
                result += "&gt;";
                break;
            default:
                result += c;
        }
    }
    return result;
}

std::string EscapeXmlText(std::string_view text, char replacement) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        const std::size_t end = SkipCharacter(text, i);
        if (end == i)
            result += replacement;
        else
            result += text.substr(i, end - i);
        i = std::max(end, i + 1);
    }
    return result;
}

std::string ReplaceCharacter(std::string_view text, char find, char replacement) {
    std::string result(text);
    std::replace(result.begin(), result.end(), find, replacement);
    return result;
}

std::string ReplaceAll(std::string_view text, std::string_view find, std::string_view replacement) {
    std::string result(text);
    if (find.empty()) return result;
    for (std::size_t at = 0; (at = result.find(find, at)) != std::string::npos; at += replacement.size())
        result.replace(at, find.size(), replacement);
    return result;
}

}  // namespace BrelmontDental::DataModule
