#pragma once

// Parameter values as text and back.

#include <string>
#include <string_view>

// The number at the start of the text; 0 when there is none.
int ParseIntValue(std::string_view text);
std::string FormatIntValue(int value);

// A point or a comma is understood; only points are written.
double ParseDoubleValue(std::string_view text, double defaultValue = 0);
float ParseFloatValue(std::string_view text, float defaultValue = 0);
std::string FloatToString(float value);

// "true" and "false" in any letter case; anything else gives false and leaves the value alone.
bool StringToBool(std::string_view text, bool& value);
std::string BoolToString(bool value);
