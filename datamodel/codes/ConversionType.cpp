#include "datamodel/codes/ConversionType.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm conversionTypeTerms[] = {
    {"", "Unknown"},
    {"DV", "Digitized Video"},
    {"DI", "Digital Interface"},
    {"DF", "Digitized Film"},
    {"WSD", "Workstation"},
    {"SD", "Scanned Document"},
    {"SI", "Scanned Image"},
    {"DRW", "Drawing"},
    {"SYN", "Synthetic Image"},
};
// clang-format on

}  // namespace

constinit const CodeList ConversionType::Codes{conversionTypeTerms, "Unknown"};

}  // namespace BrelmontDental::DataModule
