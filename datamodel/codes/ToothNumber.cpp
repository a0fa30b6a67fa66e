#include "datamodel/codes/ToothNumber.h"

#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {
namespace {

// Code, meaning and ISO number.
// clang-format off
constexpr CodeTerm terms[] = {
    {"??", "Unknown"},
    {"T-54210", "Maxillary right third molar tooth", 18},
    {"T-54220", "Maxillary right second molar tooth", 17},
    {"T-54230", "Maxillary right first molar tooth", 16},
    {"T-54240", "Maxillary right second premolar tooth", 15},
    {"T-54250", "Maxillary right first premolar tooth", 14},
    {"T-54260", "Maxillary right canine tooth", 13},
    {"T-54270", "Maxillary right lateral incisor tooth", 12},
    {"T-54280", "Maxillary right central incisor tooth", 11},
    {"T-54290", "Maxillary left central incisor tooth", 21},
    {"T-54300", "Maxillary left lateral incisor tooth", 22},
    {"T-54310", "Maxillary left canine tooth", 23},
    {"T-54320", "Maxillary left first premolar tooth", 24},
    {"T-54330", "Maxillary left second premolar tooth", 25},
    {"T-54340", "Maxillary left first molar tooth", 26},
    {"T-54350", "Maxillary left second molar tooth", 27},
    {"T-54360", "Maxillary left third molar tooth", 28},
    {"T-54370", "Mandibular left third molar tooth", 38},
    {"T-54380", "Mandibular left second molar tooth", 37},
    {"T-54390", "Mandibular left first molar tooth", 36},
    {"T-54400", "Mandibular left second premolar tooth", 35},
    {"T-54410", "Mandibular left first premolar tooth", 34},
    {"T-54420", "Mandibular left canine tooth", 33},
    {"T-54430", "Mandibular left lateral tooth", 32},
    {"T-54440", "Mandibular left central incisor tooth", 31},
    {"T-54450", "Mandibular right central incisor tooth", 41},
    {"T-54460", "Mandibular right lateral incisor tooth", 42},
    {"T-54470", "Mandibular right canine tooth", 43},
    {"T-54480", "Mandibular right first premolar tooth", 44},
    {"T-54490", "Mandibular right second premolar tooth", 45},
    {"T-54500", "Mandibular right first molar tooth", 46},
    {"T-54510", "Mandibular right second molar tooth", 47},
    {"T-54520", "Mandibular right third molar tooth", 48},
    {"T-54650", "Deciduous maxillary right second molar tooth", 55},
    {"T-54640", "Deciduous maxillary right first molar tooth", 54},
    {"T-54630", "Deciduous maxillary right canine tooth", 53},
    {"T-54620", "Deciduous maxillary right lateral incisor tooth", 52},
    {"T-54610", "Deciduous maxillary right central incisor tooth", 51},
    {"T-54660", "Deciduous maxillary left central incisor tooth", 61},
    {"T-54670", "Deciduous maxillary left lateral incisor tooth", 62},
    {"T-54680", "Deciduous maxillary left canine tooth", 63},
    {"T-54690", "Deciduous maxillary left first molar tooth", 64},
    {"T-54700", "Deciduous maxillary left second molar tooth", 65},
    {"T-54800", "Deciduous mandibular left second molar tooth", 75},
    {"T-54790", "Deciduous mandibular left first molar tooth", 74},
    {"T-54780", "Deciduous mandibular left canine tooth", 73},
    {"T-54770", "Deciduous mandibular left lateral incisor tooth", 72},
    {"T-54760", "Deciduous mandibular left central incisor tooth", 71},
    {"T-54710", "Deciduous mandibular right central incisor tooth", 81},
    {"T-54720", "Deciduous mandibular right lateral incisor tooth", 82},
    {"T-54730", "Deciduous mandibular right canine tooth", 83},
    {"T-54740", "Deciduous mandibular right first molar tooth", 84},
    {"T-54750", "Deciduous mandibular right second molar tooth", 85},
};
// clang-format on
static_assert(std::size(terms) == 53);

constexpr int permanentTeeth = 32;

}  // namespace

constinit const CodeList ToothNumber::Codes{terms, ""};

std::string ToothNumber::ToCodeValue(int value) { return std::string(GetEntryOrUnknown(value).code); }

std::string ToothNumber::ToCodeMeaning(int value) {
    return std::string(GetEntryOrUnknown(value).description);
}

std::string ToothNumber::ToCodingScheme(int value) { return IsKnown(value) ? "SRT" : ""; }

int ToothNumber::ToIsoNumber(int value) { return GetEntryOrUnknown(value).detail; }

std::string ToothNumber::ToIsoText(int value) {
    return IsKnown(value) ? IntToString(ToIsoNumber(value)) : "";
}

std::string ToothNumber::ToUniversalText(int value) {
    if (!IsKnown(value)) return "";
    if (value <= permanentTeeth) return IntToString(value);
    return std::string(1, static_cast<char>('A' + value - permanentTeeth - 1));
}

std::string ToothNumber::ToDescription(int value) {
    return IsKnown(value) ? ToCodeMeaning(value) + " [" + ToCodingScheme(value) + "]" : "";
}

int ToothNumber::GetQuadrant(int value) {
    switch (ToIsoNumber(value) / 10) {
        case 1:
        case 4:
        case 5:
        case 8:
            return 2;
        case 2:
        case 3:
        case 6:
        case 7:
            return 1;
        default:
            return 0;
    }
}

ToothNumber::Enum ToothNumber::FromIsoNumber(int number) {
    for (int value = 1; IsKnown(value); ++value)
        if (ToIsoNumber(value) == number) return static_cast<Enum>(value);
    return Unknown;
}

ToothNumber::Enum ToothNumber::FromIsoText(std::string_view text) {
    std::int32_t number = 0;
    StringToInt(text, number);
    return FromIsoNumber(number);
}

ToothNumber::Enum ToothNumber::FromText(std::string_view text) {
    const std::string trimmed = ToUpper(Trim(text));
    for (int value = 1; IsKnown(value); ++value)
        if (ToUniversalText(value) == trimmed) return static_cast<Enum>(value);
    return Unknown;
}

}  // namespace BrelmontDental::DataModule
