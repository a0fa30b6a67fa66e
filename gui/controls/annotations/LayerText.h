#pragma once

// The values of a layer file's attributes, from their texts. Keywords are taken in any letter case; a text
// that is none of them gives the fallback.

#include <optional>
#include <string>
#include <string_view>

#include "gui/controls/annotations/GraphicObjectColor.h"

// These two give -1 for an unknown keyword.
int ParseGraphicObjectType(std::string_view text);
int ParseUnit(std::string_view text);

int ParsePenStyle(std::string_view text, int fallback);
int ParseBrushStyle(std::string_view text, int fallback);
int ParseFillingRule(std::string_view text, int fallback);
int ParsePlacement(std::string_view text, int fallback);
int ParseTextOrigin(std::string_view text, int fallback);
int ParseFontFamily(std::string_view text, int fallback);
int ParseFontStyle(std::string_view text, int fallback);
int ParseFontWeight(std::string_view text, int fallback);
int ParseLabelDecoration(std::string_view text, int fallback);

// "true" or "1", "false" or "0".
std::optional<bool> ParseBool(std::string_view text);

// Always 1 to 20.
int ParsePenWidth(std::string_view text);

// "#RRGGBB", "#RRGGBBAA", or three or four decimal numbers between commas.
GraphicObjectColor ParseColour(std::string_view text, const GraphicObjectColor& fallback);

// A note's text has "{-cr-}" and "{-eol-}" for its line breaks, which XML would turn into blanks.
std::string DecodeLineBreaks(std::string_view text);
