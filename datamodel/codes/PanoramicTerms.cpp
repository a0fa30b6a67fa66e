#include "datamodel/codes/PanoramicTerms.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm panoramicImageTypeTerms[] = {
    {"", "Unknown"},
    {"FULL", "Full Panoramic", "FP"},
    {"REDUCED", "Reduced Panoramic", "RP"},
    {"MOLAR_L", "Left Molar Region", "MLB"},
    {"MOLAR_R", "Right Molar Region", "MRB"},
    {"MOLAR", "Molar Region", "MLRB"},
    {"INCISOR", "Incisor Region", "IB"},
    {"INCISOR_MOLAR_L", "Incisor Region and Left Molar Region", "IB-MLB"},
    {"INCISOR_MOLAR_R", "Incisor Region and Right Molar Region", "IB-MRB"},
    {"SINUS", "Sinus", "S"},
    {"TMJ_L", "Lateral Temporomandibular Joint", "TMJ-LA"},
    {"TMJ_PA", "Posterior/Anterior Temporomandibular Joint", "TMJ-PA"},
    {"TMJ_LPA", "Lateral and Posterior/Anterior Temporomandibular Joint", "TMJ-LA-PA"},
    {"TP_DMI", "Dose Measurement on incisor", "TP-DMI"},
};

constexpr CodeTerm panoramicAcquisitionModeTerms[] = {
    {"", "Unknown"},
    {"OPTIMIZED", "Optimized Contiguous Surface Angulation", "OA"},
    {"CONSTANT", "Constant Magnification", "CM"},
    {"WIDE", "Wide Image Layer", "WIL"},
    {"REGULAR", "Regular TMJ Mode (x2)", "X2"},
    {"EXTENDED", "Extended TMJ Mode (x4)", "X4"},
};

constexpr CodeTerm pixelIntensityRelationshipTerms[] = {
    {"", "Unknown"},
    {"LIN", "Linear"},
    {"LOG", "Logarithmical"},
};

constexpr CodeNumber pixelIntensityRelationshipSignNumbers[] = {
    {-1, "Reverse (higher value <-> less intensity)"},
    {1, "Normal (lower value <-> less intensity)"},
};

constexpr CodeNumber vornexImageClassificationNumbers[] = {
    {0, "Unclassified image"},
    {1, "Intra Oral image type"},
    {2, "Extra Oral image type"},
};
// clang-format on

}  // namespace

constinit const CodeList PanoramicImageType::Codes{panoramicImageTypeTerms, ""};

constinit const CodeList PanoramicAcquisitionMode::Codes{panoramicAcquisitionModeTerms, ""};

constinit const CodeList PixelIntensityRelationship::Codes{pixelIntensityRelationshipTerms, "Unknown", ""};

constinit const CodeNumberList PixelIntensityRelationshipSign::Codes{pixelIntensityRelationshipSignNumbers,
                                                                     CodeNumberFormat::Decimal};

constinit const CodeNumberList VornexImageClassification::Codes{vornexImageClassificationNumbers,
                                                                CodeNumberFormat::Decimal};

}  // namespace BrelmontDental::DataModule
