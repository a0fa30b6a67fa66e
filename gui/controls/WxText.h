#pragma once

// Text of the data model for windows. The toolkit turns bytes that are not valid UTF-8 into nothing, without
// a word; here they are shown as Western European.

#include <wx/string.h>

#include <string_view>

#include "datamodel/values/CharConverter.h"

inline wxString ToWxString(std::string_view text) {
    return wxString::FromUTF8(BrelmontDental::DataModule::DecodeUndeclaredText(text));
}
