#include "datamodel/values/DumpText.h"

#include <algorithm>

namespace BrelmontDental::DataModule {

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
