#pragma once

// Tells by its looks whether a value whose representation nobody knows is a text in the declared character
// sets. To convert numbers would destroy them, and a text that is not converted becomes unreadable. Only
// a sentence in mostly plain letters is sure to be a text: a word, or any other script, may be numbers as
// well.

#include <string_view>

#include "datamodel/values/CharSets.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

enum class UnknownContent { Text, Other, Doubtful };

// For bytes that are not all ASCII.
UnknownContent GuessContent(const MultiCharSetDataType& sets, std::string_view bytes);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
