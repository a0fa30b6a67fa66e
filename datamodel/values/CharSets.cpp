#include "datamodel/values/CharSets.h"

#include <algorithm>
#include <iterator>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

struct CharSetEntry {
    const char* code;
    const char* name;
    const char* content;
    TextEncoding g0;
    TextEncoding g1;
};

using enum TextEncoding;

constexpr const char* ascii = "ISO 646 (G0)";
constexpr const char* latin = "ISO 646 (G0), ISO 8859 Supplementary Set (G1)";
constexpr const char* thai = "ISO 646 (G0), TIS 620-2533 (1990) (G1)";
constexpr const char* katakana = "JIS X 0201: Romaji (G0), JIS X 0201: Katakana (G1)";

// clang-format off
constexpr CharSetEntry entries[] = {
    {"",                "Unknown Character Set", "N/a",    Ascii,    Ascii},
    {"",                "Default Repertoire",    ascii,    Ascii,    Ascii},
    {"ISO_IR 13",       "Japanese",              katakana, JisX0201, Ascii},
    {"ISO_IR 100",      "Latin alphabet No. 1",  latin,    IsoIr100, Ascii},
    {"ISO_IR 101",      "Latin alphabet No. 2",  latin,    IsoIr101, Ascii},
    {"ISO_IR 109",      "Latin alphabet No. 3",  latin,    IsoIr109, Ascii},
    {"ISO_IR 110",      "Latin alphabet No. 4",  latin,    IsoIr110, Ascii},
    {"ISO_IR 126",      "Greek",                 latin,    IsoIr126, Ascii},
    {"ISO_IR 127",      "Arabic",                latin,    IsoIr127, Ascii},
    {"ISO_IR 138",      "Hebrew",                latin,    IsoIr138, Ascii},
    {"ISO_IR 144",      "Cyrillic",              latin,    IsoIr144, Ascii},
    {"ISO_IR 148",      "Latin alphabet No. 5",  latin,    IsoIr148, Ascii},
    {"ISO_IR 166",      "Thai",                  thai,     IsoIr166, Ascii},
    {"ISO 2022 IR 6",   "Default Repertoire",    ascii,    Ascii,    Ascii},
    {"ISO 2022 IR 13",  "Japanese",              katakana, JisX0201, JisX0201},
    {"ISO 2022 IR 100", "Latin alphabet No. 1",  latin,    Ascii,    IsoIr100},
    {"ISO 2022 IR 101", "Latin alphabet No. 2",  latin,    Ascii,    IsoIr101},
    {"ISO 2022 IR 109", "Latin alphabet No. 3",  latin,    Ascii,    IsoIr109},
    {"ISO 2022 IR 110", "Latin alphabet No. 4",  latin,    Ascii,    IsoIr110},
    {"ISO 2022 IR 126", "Greek",                 latin,    Ascii,    IsoIr126},
    {"ISO 2022 IR 127", "Arabic",                latin,    Ascii,    IsoIr127},
    {"ISO 2022 IR 138", "Hebrew",                latin,    Ascii,    IsoIr138},
    {"ISO 2022 IR 144", "Cyrillic",              latin,    Ascii,    IsoIr144},
    {"ISO 2022 IR 148", "Latin alphabet No. 5",  latin,    Ascii,    IsoIr148},
    {"ISO 2022 IR 166", "Thai",                  thai,     Ascii,    IsoIr166},
    {"ISO 2022 IR 87",  "Japanese", "JIS X 0208: Kanji (G0)",                   JisX0208, Ascii},
    {"ISO 2022 IR 149", "Korean",   "KS X 1001: Hangul and Hanja (G1)",         Ascii,    EucKr},
    {"ISO 2022 IR 159", "Japanese", "JIS X 0212: Kanji Supplementary Set (G0)", JisX0212, Ascii},
    {"ISO_IR 192",      "Unicode in UTF-8", "ISO 10646 (UTF-8)", TextEncoding::Utf8,    Ascii},
    {"GB18030",         "GB18030",          "GB18030",           TextEncoding::Gb18030, Ascii},
};
// clang-format on

static_assert(std::size(entries) == CharSet::Gb18030 + 1);

bool IsKnown(int value) { return value > CharSet::Unknown && value <= CharSet::Gb18030; }

const CharSetEntry& EntryOf(int value) { return entries[IsKnown(value) ? value : CharSet::Unknown]; }

// Files also spell the terms in small letters and with other separators: iso-ir 100, ISO_2022_IR_6.
bool IsSameTerm(std::string_view text, std::string_view term) {
    const auto isSameCharacter = [](char mine, char other) {
        const auto isSeparator = [](char c) { return c == ' ' || c == '_' || c == '-'; };
        return isSeparator(other) ? isSeparator(mine) : mine == other;
    };
    return std::equal(text.begin(), text.end(), term.begin(), term.end(), isSameCharacter);
}

constexpr int toCodeExtensions = CharSet::Iso2022Ir6 - CharSet::DefaultRepertoire;

}  // namespace

std::string CharSet::ToCode(int value, const std::string& rawText) {
    return IsKnown(value) ? EntryOf(value).code : rawText;
}

std::string CharSet::ToDescription(int value) {
    return std::string(EntryOf(value).name) + " - " + EntryOf(value).content;
}

std::string CharSet::ToDisplayString(int value, const std::string& rawText) {
    return FormatCodedValue(ToCode(value, rawText), ToDescription(value));
}

CharSet::Enum CharSet::FromCode(std::string_view text) {
    const std::string term = ToUpper(Trim(text));
    for (int value = DefaultRepertoire; value <= Gb18030; ++value)
        if (IsSameTerm(term, EntryOf(value).code)) return static_cast<Enum>(value);
    return Unknown;
}

TextEncoding CharSet::G0Encoding(int value) { return EntryOf(value).g0; }
TextEncoding CharSet::G1Encoding(int value) { return EntryOf(value).g1; }

bool CharSet::UsesCodeExtensions(int value) { return value >= Iso2022Ir6 && value <= Iso2022Ir159; }

CharSet::Enum CharSet::ToBaseForm(int value) {
    if (value >= Iso2022Ir6 && value <= Iso2022Ir166) return static_cast<Enum>(value - toCodeExtensions);
    if (value == Iso2022Ir159) return Iso2022Ir87;
    return IsKnown(value) ? static_cast<Enum>(value) : Unknown;
}

CharSet::Enum CharSet::ToCodeExtensionForm(int value) {
    if (value >= DefaultRepertoire && value <= IsoIr166) return static_cast<Enum>(value + toCodeExtensions);
    return UsesCodeExtensions(value) ? static_cast<Enum>(value) : Unknown;
}

MultiCharSetDataType::MultiCharSetDataType(CharSet::Enum initial) {
    const bool needsFirstSet = initial >= CharSet::Iso2022Ir87 && initial <= CharSet::Iso2022Ir159;
    if (needsFirstSet) Item(0).SetValue(CharSet::Iso2022Ir6);
    Item(needsFirstSet ? 1 : 0).SetValue(initial);
}

std::size_t MultiCharSetDataType::FromString(const std::string& text, const std::string& separator) {
    Base::FromString(text, separator);
    if (GetCount() == 0)
        Item(0).FromString({});
    else if (GetAt(0).IsEmpty())
        Item(0).FromString(CharSet::ToCode(CharSet::Iso2022Ir6));
    return GetCount();
}

bool MultiCharSetDataType::IsEqual(const MultiCharSetDataType& other) const {
    const auto isSameSet = [](const auto& mine, const auto& theirs) {
        return mine.first == theirs.first && mine.second.IsEqual(theirs.second) &&
               (mine.second.GetValue() != CharSet::Unknown ||
                mine.second.GetRawText() == theirs.second.GetRawText());
    };
    return std::equal(begin(), end(), other.begin(), other.end(), isSameSet);
}

bool MultiCharSetDataType::IsWriteNeeded(bool onlyWhenNeeded) const {
    if (!onlyWhenNeeded) return true;
    return !IsEmpty() && !(GetCount() == 1 && begin()->second.HasValue(CharSet::DefaultRepertoire));
}

}  // namespace BrelmontDental::DataModule
