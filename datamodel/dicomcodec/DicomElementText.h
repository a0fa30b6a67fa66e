#pragma once

// What dumps and element trees show of an element besides its value: the meaning of a coded value, the text
// in UTF-8, or the bytes of a value that nobody can read.

#include <cstddef>
#include <string>
#include <string_view>

#include "datamodel/dicomcodec/DicomDataElement.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Stands for a value that is not shown, such as pixels.
inline constexpr const char* valueNotShown = "__n/a__";
// Texts, numbers, and values that nobody but their maker knows.
bool HasValueText(ValueRepresentation vr);

// Every byte as an escape: \x41\x42
std::string ToHexEscapes(std::string_view bytes);

inline constexpr std::size_t rawBytesShown = 16;
// The first bytes of the value, escaped and as characters: \x41\x42\x01 => 'AB.'
std::string FormatRawBytes(const DicomDataElement& element, std::size_t count);

// A value in the character sets of the file, as UTF-8. Empty for other values, and for a text that cannot be
// decoded.
std::string FormatText(const DicomDataElement& element);

// The meaning of a coded value, the attribute that a value names, or else the text in UTF-8. Empty when there
// is nothing to say.
std::string FormatDetails(const DicomDataElement& element);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
