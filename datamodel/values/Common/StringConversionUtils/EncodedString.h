#pragma once

// Text that carries its encoding along. One attribute value can switch between character sets, so it decodes
// into a list of such runs.

#include <string>
#include <vector>

#include "datamodel/values/CharConverter.h"

namespace BrelmontDental::DataModule {

struct EncodedString {
    std::string bytes;
    TextEncoding encoding = TextEncoding::Ascii;

    bool operator==(const EncodedString&) const = default;
};

using EncodedStringList = std::vector<EncodedString>;

// All runs in one encoding. False, and the output stays as it was, when one of them does not convert.
bool JoinTo(const EncodedStringList& runs, TextEncoding target, std::string& out);

}  // namespace BrelmontDental::DataModule
