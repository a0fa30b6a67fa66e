#pragma once

// Text as DICOM files hold it: bytes whose meaning depends on the declared character sets and on escape
// sequences among them. Here it becomes UTF-8, and UTF-8 becomes such text.

#include <string>
#include <string_view>
#include <vector>

#include "datamodel/values/CharSets.h"

namespace BrelmontDental::DataModule {

// False when a term names no set that can be read, so that DecodeText only guesses at what is not ASCII.
bool AreCharSetsKnown(const MultiCharSetDataType& sets);

// Cuts at a delimiter (a backslash between values, "^" and "=" in person names), but not at a byte that looks
// like one and is half of a character. Empty pieces are kept. Each piece can be decoded by itself.
std::vector<std::string> SplitCodedText(const MultiCharSetDataType& sets, std::string_view bytes,
                                        char delimiter);

// Gives a character for every byte: where a file holds another encoding than it declares, the likeliest one
// is taken.
std::string DecodeText(const MultiCharSetDataType& sets, std::string_view bytes);

// False when a character has no place in the sets. The output then lacks those characters, or is empty when
// there is only one set without code extensions.
bool EncodeText(std::string_view utf8, const MultiCharSetDataType& sets, std::string& out);

}  // namespace BrelmontDental::DataModule
