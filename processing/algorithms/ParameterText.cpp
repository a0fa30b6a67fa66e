#include "processing/algorithms/ParameterText.h"

#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

using namespace BrelmontDental;

int ParseIntValue(std::string_view text) {
    std::int32_t value = 0;
    DataModule::StringToInt(text, value);
    return value;
}

std::string FormatIntValue(int value) { return DataModule::IntToString(value); }

double ParseDoubleValue(std::string_view text, double defaultValue) {
    DataModule::ParseDouble(text, defaultValue);
    return defaultValue;
}

float ParseFloatValue(std::string_view text, float defaultValue) {
    return static_cast<float>(ParseDoubleValue(text, defaultValue));
}

std::string FloatToString(float value) { return DataModule::FormatDouble(value); }

bool StringToBool(std::string_view text, bool& value) {
    const bool isTrue = DataModule::EqualsNoCase(text, "true");
    if (!isTrue && !DataModule::EqualsNoCase(text, "false")) return false;
    value = isTrue;
    return true;
}

std::string BoolToString(bool value) { return value ? "true" : "false"; }
