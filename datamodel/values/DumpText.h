#pragma once

// Texts of attribute values in a dump: one value on one line, or inside an XML document. The text of a value
// multiplicity comes from ValueMultiplicityTable::GetText.

#include <string>
#include <string_view>

namespace BrelmontDental::DataModule {

// The five special characters as entities. An entity in the text is escaped once more. Control characters
// pass, so run EscapeXmlText first when the text comes from a file.
std::string EscapeXmlEntities(std::string_view text);
// The text with a question mark for everything that an XML document cannot hold: control characters, and
// bytes that are no UTF-8.
std::string EscapeXmlText(std::string_view text, char replacement = '?');

std::string ReplaceCharacter(std::string_view text, char find, char replacement);
// What a replacement inserts is not searched again.
std::string ReplaceAll(std::string_view text, std::string_view find, std::string_view replacement);

}  // namespace BrelmontDental::DataModule
