#pragma once

// Text from one encoding into another, as a whole or not at all: nothing is replaced or left out. Character
// sets of DICOM are told apart in CharSets.h; this file only knows encodings.

#include <cstddef>
#include <string>
#include <string_view>

namespace BrelmontDental::DataModule {

enum class TextEncoding : int {
    Ascii,
    Utf8,
    Utf16,
    Utf16Le,
    Utf16Be,
    Utf32,
    Utf32Le,
    Utf32Be,
    Cp932,     // Windows: Japanese
    Cp1250,    // Windows: Central European
    Cp1251,    // Windows: Cyrillic
    Cp1252,    // Windows: Western
    Cp1253,    // Windows: Greek
    Cp1254,    // Windows: Turkish
    IsoIr6,    // ASCII
    IsoIr100,  // Latin 1
    IsoIr101,  // Latin 2
    IsoIr109,  // Latin 3
    IsoIr110,  // Latin 4
    IsoIr126,  // Greek
    IsoIr127,  // Arabic
    IsoIr138,  // Hebrew
    IsoIr144,  // Cyrillic
    IsoIr148,  // Latin 5
    IsoIr166,  // Thai
    EucKr,     // KS X 1001 in the right half, ASCII in the left one
    Gb18030,
    JisX0201,  // katakana in the right half, JIS roman in the left one
    IsoIr14,   // JIS roman
    JisX0208,  // kanji, two bytes of seven bits each
    IsoIr159,  // JIS X 0212, likewise
    EucCn,     // GB 2312 in the right half, ASCII in the left one
};

// The name under which character converters know an encoding; "ASCII" for a number that is none.
const char* GetEncodingName(TextEncoding encoding);

// False, and an empty output, when a byte of the input is no text or has no place in the target.
bool ConvertText(std::string_view input, TextEncoding from, TextEncoding to, std::string& out);

// Appends as much of a UTF-8 text as the encoding can hold, up to the first character that it lacks, and
// gives the number of input bytes that were taken.
std::size_t EncodeWhatFits(std::string_view utf8, TextEncoding to, std::string& out);

bool IsValidAscii(std::string_view text);
bool IsValidUtf8(std::string_view text);

// Code pages of stored data and of file names. File names and arguments are always UTF-8.
enum class CodePage { Utf8, Western };

// Wide text has one element for each character. False, and an empty output, when something does not convert.
bool ToWide(std::string_view text, CodePage codePage, std::wstring& out);
bool WideToNarrow(std::wstring_view text, CodePage codePage, std::string& out);
// With copyUnchanged the text is only copied.
bool ConvertCodePage(std::string_view text, CodePage from, std::string& out, CodePage to,
                     bool copyUnchanged = false);
// Empty when the text is not valid UTF-8.
std::wstring Utf8ToWide(std::string_view text);

}  // namespace BrelmontDental::DataModule
