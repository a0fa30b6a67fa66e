#pragma once

// The only way into the XML parser for text that came from outside. The parser itself recurses for each
// level of nesting and trusts the text to be well-formed UTF-8: deep documents would overflow the stack, and
// a value that ends in half a character would swallow what follows it.

#include <cstddef>
#include <string>

class TiXmlDocument;

namespace BrelmontDental::DataModule::DataAdapterModule {

inline constexpr std::size_t kMaxXmlBytes = std::size_t{256} << 20;
inline constexpr int kMaxXmlNesting = 200;

// Parses a document's text into an empty document. False, with the document left empty, when the text is too
// large, holds a zero byte, nests deeper than kMaxXmlNesting, has an element with more than a thousand
// attributes, is not UTF-8 though no other encoding is declared, or is no XML.
bool ParseXmlBytes(const std::string& text, TiXmlDocument& document);

// The same for the content of a regular file.
bool ParseXmlFile(const std::string& path, TiXmlDocument& document);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
