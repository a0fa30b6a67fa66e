#include "datamodel/xml/ParseXmlBytes.h"

#include <tinyxml.h>

#include <string_view>

#include "datamodel/values/CharConverter.h"
#include "datamodel/values/TextUtils.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

bool StartsName(char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_' ||
           static_cast<unsigned char>(c) >= 0x80;
}

// The parser compares the name of each attribute with all before it.
constexpr int kMaxAttributes = 1000;

// Position of the ">" that ends the tag which begins at `start`; a ">" inside a quoted value does not.
std::size_t FindTagEnd(std::string_view text, std::size_t start, int& attributes) {
    char quote = 0;
    for (std::size_t i = start; i < text.size(); ++i) {
        if (quote) {
            if (text[i] == quote) quote = 0;
        } else if (text[i] == '"' || text[i] == '\'') {
            quote = text[i];
        } else if (text[i] == '=') {
            ++attributes;
        } else if (text[i] == '>') {
            return i;
        }
    }
    return std::string_view::npos;
}

// Counts levels the way the parser opens them, and rather one too many than one too few: what it takes for
// an element must never pass here as something else.
bool IsTooDeepOrWide(std::string_view text) {
    int depth = 0;
    for (std::size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at)) {
        const std::string_view rest = text.substr(at);
        std::size_t end = std::string_view::npos;
        if (rest.starts_with("<!--")) {
            end = text.find("-->", at + 4);
        } else if (rest.starts_with("<![CDATA[")) {
            end = text.find("]]>", at + 9);
        } else if (rest.starts_with("</")) {
            if (depth > 0) --depth;
            end = at;
        } else if (rest.size() > 1 && StartsName(rest[1])) {
            int attributes = 0;
            end = FindTagEnd(text, at + 1, attributes);
            if (attributes > kMaxAttributes) return true;
            if (end != std::string_view::npos && text[end - 1] != '/' && ++depth > kMaxXmlNesting)
                return true;
        } else {
            // Declarations and instructions end at the first ">". Where one could hide end tags in a quoted
            // value, the count above would fall; the few that stand inside elements have no need of quotes.
            end = text.find('>', at);
            if (depth > 0 && text.substr(at, end - at).find_first_of("\"'") != std::string_view::npos)
                return true;
        }
        if (end == std::string_view::npos) return false;  // the parser finds the same end missing
        at = end + 1;
    }
    return false;
}

// The encoding that the declaration names, in upper case; empty when it names none.
std::string DeclaredEncoding(std::string_view text) {
    if (text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());
    if (!text.starts_with("<?xml")) return {};
    const std::string_view declaration = text.substr(0, text.find('>'));
    std::size_t at = declaration.find("encoding");
    if (at == std::string_view::npos) return {};
    at = declaration.find_first_of("\"'", at);
    if (at == std::string_view::npos) return {};
    const std::size_t end = declaration.find(declaration[at], at + 1);
    if (end == std::string_view::npos) return {};
    return ToUpper(std::string(declaration.substr(at + 1, end - at - 1)));
}

// Line ends as XML demands them: the parser leaves this to its own file reader.
std::string WithLineFeeds(const std::string& text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\r') {
            result += text[i];
        } else if (i + 1 == text.size() || text[i + 1] != '\n') {
            result += '\n';
        }
    }
    return result;
}

}  // namespace

bool ParseXmlBytes(const std::string& text, TiXmlDocument& document) {
    document.Clear();
    if (text.empty() || text.size() > kMaxXmlBytes || text.find('\0') != std::string::npos) return false;
    const std::string encoding = DeclaredEncoding(text);
    const bool isUtf8 = encoding.empty() || encoding == "UTF-8" || encoding == "UTF8";
    if (isUtf8 && !IsValidUtf8(text)) return false;
    if (IsTooDeepOrWide(text)) return false;
    document.Parse(WithLineFeeds(text).c_str(), nullptr,
                   isUtf8 ? TIXML_ENCODING_UTF8 : TIXML_ENCODING_LEGACY);
    if (!document.Error() && document.RootElement()) return true;
    document.Clear();
    return false;
}

bool ParseXmlFile(const std::string& path, TiXmlDocument& document) {
    document.Clear();
    std::uint64_t size = 0;
    if (!Platform::GetFileSize(path, size) || size > kMaxXmlBytes) return false;
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file) return false;
    std::string text(static_cast<std::size_t>(size), '\0');
    return std::fread(text.data(), 1, text.size(), file.get()) == text.size() &&
           ParseXmlBytes(text, document);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
