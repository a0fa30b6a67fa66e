#pragma once

// Text of the data model for windows. The toolkit turns bytes that are not valid UTF-8 into nothing, without
// a word; here they are shown as Western European.

#include <wx/string.h>

#include <string>
#include <string_view>

#include "datamodel/values/CharConverter.h"

inline wxString ToWxString(std::string_view text) {
    return wxString::FromUTF8(BrelmontDental::DataModule::DecodeUndeclaredText(text));
}

// A path is bytes everywhere below the windows. Unlike a text, it comes back from these two unchanged, also
// when it is no UTF-8.
inline std::string ToPathBytes(const wxString& path) {
    const wxCharBuffer bytes = path.fn_str();
    return bytes ? bytes.data() : "";
}
inline wxString FromPathBytes(const std::string& path) { return wxString(path.c_str(), *wxConvFileName); }
