#include "datamodel/codes/FilterTerms.h"

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm disFilterClassTerms[] = {
    {"", "Unknown filter class"},
    {"SHARPNESS", "Sharpness filter class"},
    {"DENOISING", "Denoising filter class"},
    {"ZEPHANE", "Zephane filter class"},
};

constexpr CodeTerm transferStatusTerms[] = {
    {"", "Unknown"},
    {"New", "New", 1},
    {"In progress", "In progress", 1},
    {"Suspended", "Suspended", 1},
    {"Canceled", "Canceled", 2},
    {"Success", "Done with success", 2},
    {"Warning", "Done with warning", 2},
    {"Error", "Not done due to error", 2},
};

constexpr CodeTerm algorithmTypeTerms[] = {
    {"", "Unknown"},
    {"FILTER_BACK_PROJ", "Filter Back Projection"},
    {"ITERATIVE", "Iterative"},
};
// clang-format on

}  // namespace

constinit const CodeList DISFilterClass::Codes{disFilterClassTerms, "Unknown filter class"};

constinit const CodeList TransferStatus::Codes{transferStatusTerms, "", ""};

constinit const CodeList AlgorithmType::Codes{algorithmTypeTerms, "", ""};

TransferStatus::Enum TransferStatus::FromCode(std::string_view text) {
    for (int value = New; value <= Error; ++value)
        if (EqualsNoCase(Codes.terms[value].code, text)) return static_cast<Enum>(value);
    return Unknown;
}

int TransferStatus::GetPhase(int value) { return GetEntryOrUnknown(value).detail; }

}  // namespace BrelmontDental::DataModule
