#include "gui/controls/annotations/LayerText.h"

#include <algorithm>
#include <charconv>
#include <initializer_list>
#include <vector>

#include "datamodel/values/TextUtils.h"
#include "gui/controls/annotations/GraphicObjectBase.h"
#include "processing/algorithms/ParameterText.h"

using BrelmontDental::DataModule::EqualsNoCase;

namespace {

// A keyword's code is its place in the list.
int FindKeyword(std::string_view text, int fallback, std::initializer_list<std::string_view> keywords) {
    const auto found = std::ranges::find_if(keywords, [text](auto word) { return EqualsNoCase(word, text); });
    return found == keywords.end() ? fallback : static_cast<int>(found - keywords.begin());
}

std::vector<int> HexadecimalComponents(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return {};
    std::vector<int> components;
    for (std::size_t at = 0; at < digits.size(); at += 2) {
        unsigned int value = 0;
        std::from_chars(digits.data() + at, digits.data() + at + 2, value, 16);
        components.push_back(static_cast<int>(value));
    }
    return components;
}

// A single comma after a field only ends it. Any other run of commas stands for as many empty fields as it is
// long, so that "255,,0" has four. Stops when there are too many for a colour.
std::vector<int> DecimalComponents(std::string_view text) {
    constexpr std::size_t tooMany = 5;
    const auto isComma = [](char c) { return c == ','; };
    if (std::ranges::all_of(text, isComma)) return std::vector<int>(std::min(text.size() + 1, tooMany));

    std::vector<int> components;
    for (std::size_t at = 0; at < text.size() && components.size() < tooMany;) {
        const bool commas = isComma(text[at]);
        const std::size_t end =
            std::min(commas ? text.find_first_not_of(',', at) : text.find(',', at), text.size());
        if (!commas) {
            components.push_back(ParseIntValue(text.substr(at, end - at)));
        } else if (at == 0 || end - at > 1) {
            components.resize(components.size() + std::min(end - at, tooMany));
        }
        at = end;
    }
    return components;
}

}  // namespace

int ParseGraphicObjectType(std::string_view text) {
    for (int type = 0; IsValidType(type); ++type) {
        if (EqualsNoCase(GraphicObjectTypeName(type), text)) return type;
    }
    return -1;
}

int ParseUnit(std::string_view text) { return FindKeyword(text, -1, {"pixel", "display"}); }

int ParsePenStyle(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"transparent", "solid", "dot", "longdash", "shortdash", "dotdash"});
}

int ParseBrushStyle(std::string_view text, int fallback) {
    return FindKeyword(text, fallback,
                       {"transparent", "solid", "bdiagonalhatch", "xdiagonalhatch", "fdiagonalhatch",
                        "crosshatch", "horizontalhatch", "verticalhatch"});
}

int ParseFillingRule(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"oddeven", "winding"});
}

int ParsePlacement(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"left", "top", "right", "bottom"});
}

int ParseTextOrigin(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"topleft", "topright", "bottomleft", "bottomright", "centered"});
}

int ParseFontFamily(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"default", "decorative", "roman", "script", "swiss", "modern"});
}

int ParseFontStyle(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"normal", "italic"});
}

int ParseFontWeight(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"normal", "light", "bold"});
}

int ParseLabelDecoration(std::string_view text, int fallback) {
    return FindKeyword(text, fallback, {"none", "rectangle", "ellipse"});
}

std::optional<bool> ParseBool(std::string_view text) {
    bool value = text == "1";
    if (value || text == "0" || StringToBool(text, value)) return value;
    return std::nullopt;
}

int ParsePenWidth(std::string_view text) {
    return std::clamp(ParseIntValue(text), 1, GraphicObjectBasePoint::kMaxPenWidth);
}

GraphicObjectColor ParseColour(std::string_view text, const GraphicObjectColor& fallback) {
    const std::string packed = BrelmontDental::DataModule::RemoveChar(text, ' ');
    if (packed.empty()) return fallback;
    std::vector<int> components =
        packed.front() == '#' ? HexadecimalComponents(packed.substr(1)) : DecimalComponents(text);
    if (components.size() == 3) components.push_back(255);
    if (components.size() != 4) return fallback;
    const auto byte = [&](std::size_t i) {
        return static_cast<std::uint8_t>(std::clamp(components[i], 0, 255));
    };
    return {byte(0), byte(1), byte(2), byte(3)};
}

std::string DecodeLineBreaks(std::string_view text) {
    constexpr std::string_view carriageReturn = "{-cr-}";
    constexpr std::string_view lineFeed = "{-eol-}";
    std::string decoded;
    while (!text.empty()) {
        if (text.starts_with(carriageReturn)) {
            decoded += '\r';
            text.remove_prefix(carriageReturn.size());
        } else if (text.starts_with(lineFeed)) {
            decoded += '\n';
            text.remove_prefix(lineFeed.size());
        } else {
            decoded += text.front();
            text.remove_prefix(1);
        }
    }
    return decoded;
}
