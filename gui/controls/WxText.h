#pragma once

// Text of the data model for windows. Bytes that are not valid UTF-8 are shown as ISO 8859-1, because the
// toolkit turns what it cannot convert into nothing, without a word.

#include <wx/string.h>

#include <cstddef>
#include <string>

inline wxString ToWxStringN(const char* text, std::size_t length) {
    const wxString result = wxString::FromUTF8(text, length);
    return result.empty() && length > 0 ? wxString(text, wxConvISO8859_1, length) : result;
}

inline wxString ToWxString(const std::string& text) { return ToWxStringN(text.data(), text.size()); }
