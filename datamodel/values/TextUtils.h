#pragma once

// Cutting, trimming, splitting and joining of byte strings. A byte is a character here, only ASCII letters
// have a case, and the locale decides nothing. Arguments are never changed. Text with a character set is cut
// with SplitCodedText of CodedText.h, since a separator's byte may be half of a character there.

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace BrelmontDental::DataModule {

inline constexpr std::string_view whiteSpace = " \t\r\n";

// What separates the values of a multi-valued DICOM text. It has nothing to do with paths.
inline constexpr char valueSeparator = '\\';

std::string Left(std::string_view text, std::size_t count);
std::string Right(std::string_view text, std::size_t count);
// An empty text when the position lies beyond the end.
std::string Mid(std::string_view text, std::size_t position, std::size_t count = std::string::npos);
bool StartsWith(std::string_view text, std::string_view prefix);

// Each byte of characters is trimmed wherever it stands at the edge.
std::string TrimLeft(std::string_view text, std::string_view characters = whiteSpace);
std::string TrimRight(std::string_view text, std::string_view characters = whiteSpace);
std::string Trim(std::string_view text, std::string_view characters = whiteSpace);
std::string TrimRightChar(std::string_view text, char character);

// Appends count fill characters.
std::string PadRight(std::string_view text, char fill, std::size_t count);
// Text made exactly width bytes wide: filled up, or cut with the suffix at its end. A cut never goes through
// a UTF-8 character; fill characters take the place of what is left of it.
std::string TruncateString(std::string_view text, char fill, std::size_t width, std::string_view suffix);
std::string RemoveChar(std::string_view text, char character);

// The pieces between separators, empty ones too; gives their number. An empty text is one empty piece.
std::size_t Split(std::string_view text, std::string_view separator, std::vector<std::string>& out);
std::size_t Split(std::string_view text, char separator, std::vector<std::string>& out);
std::vector<std::string> Split(std::string_view text, char separator);
// Leading empty elements leave no separator behind.
std::string Join(const std::vector<std::string>& elements, std::string_view separator);

std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualsNoCase(std::string_view first, std::string_view second);

// One line of a hex dump: prefix, offset of the line and up to 16 bytes.
std::string HexDumpLine(std::size_t line, const void* bytes, std::size_t size, std::string_view prefix);

}  // namespace BrelmontDental::DataModule
