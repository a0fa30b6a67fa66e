#include "datamodel/codes/PatientTerms.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm sexTerms[] = {
    {"", "Unknown"},
    {"M", "Male"},
    {"F", "Female"},
    {"O", "Other"},
};

constexpr CodeNumber pregnancyStatusNumbers[] = {
    {1, "Not Pregnant"},
    {2, "Possibly Pregnant"},
    {3, "Definitely Pregnant"},
    {4, "Not Known"},
};

constexpr CodeTerm presentationIntentTypeTerms[] = {
    {"", "Unknown Presentation Intent Type"},
    {"", "Default Intent based on SOP Class"},
    {"FOR PRESENTATION", "For Presentation Intent"},
    {"FOR PROCESSING", "For Processing Intent"},
};

constexpr CodeTerm viewPositionTerms[] = {
    {"", "Unknown"},
    {"AP", "Anterior//Posterior"},
    {"PA", "Posterior//Anterior"},
    {"LL", "Left Lateral"},
    {"RL", "Right Lateral"},
    {"LLD", "Left Lateral Decubitus"},
    {"RLD", "Right Lateral Decubitus"},
    {"LLO", "Left Lateral Oblique"},
    {"RLO", "Right Lateral Oblique"},
};

constexpr CodeTerm patientPositionTerms[] = {
    {"", "Unknown Patient Position"},
    {"HFP", "Head First-Prone"},
    {"HFS", "Head First-Supine"},
    {"HFDR", "Head First-Decubitus Right"},
    {"HFDL", "Head First-Decubitus Left"},
    {"FFDR", "Feet First-Decubitus Right"},
    {"FFDL", "Feet First-Decubitus Left"},
    {"FFP", "Feet First-Prone"},
    {"FFS", "Feet First-Supine"},
};
// clang-format on

}  // namespace

constinit const CodeList Sex::Codes{sexTerms, "Unknown"};

constinit const CodeNumberList PregnancyStatus::Codes{pregnancyStatusNumbers,
                                                      CodeNumberFormat::FourHexDigits};

constinit const CodeList PresentationIntentType::Codes{presentationIntentTypeTerms, "Unknown"};

constinit const CodeList ViewPosition::Codes{viewPositionTerms, "Unknown"};

constinit const CodeList PatientPosition::Codes{patientPositionTerms, "Unknown"};

}  // namespace BrelmontDental::DataModule
