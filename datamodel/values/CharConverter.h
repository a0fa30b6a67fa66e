#pragma once

// Text between UTF-8, which the whole suite works in, and other encodings. Nothing is replaced or left out.
// Character sets of DICOM are told apart in CharSets.h; this file only knows encodings.

#include <cstddef>
#include <string>
#include <string_view>

namespace BrelmontDental::DataModule {

enum class TextEncoding : int {
    Ascii,
    Utf8,
    Cp932,     // Windows: Japanese
    Cp949,     // Windows: Korean
    Cp1250,    // Windows: Central European
    Cp1251,    // Windows: Cyrillic
    Cp1252,    // Windows: Western
    Cp1253,    // Windows: Greek
    Cp1254,    // Windows: Turkish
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
    IsoIr203,  // Latin 9
    EucKr,     // KS X 1001 in the right half, ASCII in the left one
    EucCn,     // GB 2312 in the right half, ASCII in the left one
    Gb18030,
    JisX0201,  // katakana in the right half, ASCII with a yen sign and an overline in the left one
    JisX0208,  // kanji, two bytes of seven bits each
    JisX0212,  // further kanji, likewise
};

// These append what they convert, up to the first bytes that are no text in the encoding or the first
// character that it lacks, and give the number of input bytes that were taken.
std::size_t DecodeWhatFits(std::string_view bytes, TextEncoding from, std::string& utf8);
std::size_t EncodeWhatFits(std::string_view utf8, TextEncoding to, std::string& out);

// The whole text. False, and an empty output, when a byte of the input is no text or has no place in the
// target.
bool ConvertText(std::string_view input, TextEncoding from, TextEncoding to, std::string& out);

// Text of writers that do not say its encoding, as UTF-8: it is UTF-8 already, or else read as Western
// European. There is a character for every byte, so that nothing is lost.
std::string DecodeUndeclaredText(std::string_view bytes);

bool IsValidAscii(std::string_view text);
bool IsValidUtf8(std::string_view text);

}  // namespace BrelmontDental::DataModule
