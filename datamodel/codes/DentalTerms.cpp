#include "datamodel/codes/DentalTerms.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm lateralityTerms[] = {
    {"", "Unknown"},
    {"R", "Right"},
    {"L", "Left"},
    {"U", "Unpaired"},
    {"B", "Both left and right"},
};

constexpr CodeTerm detectorTypeTerms[] = {
    {"", "Unknown"},
    {"DIRECT", "X-Ray photoconductor"},
    {"SCINTILLATOR", "Phosphor used"},
    {"STORAGE", "Storage phosphor"},
    {"FILM", "Scanned film/screen"},
};

constexpr CodeTerm positionerTypeTerms[] = {
    {"", "Unknown"},
    {"CARM", "Carm"},
    {"COLUMN", "Column"},
    {"MAMMOGRAPHIC", "Mammographic"},
    {"PANORAMIC", "Panoramic"},
    {"CEPHALOSTAT", "Cephalostat"},
    {"RIGID", "Rigid"},
    {"NONE", "None"},
};

constexpr CodeTerm collimatorShapeTerms[] = {
    {"", "Unknown"},
    {"RECTANGULAR", "Rectangular Collimator Shape"},
    {"CIRCULAR", "Circular Collimator Shape"},
    {"POLYGONAL", "Polygonal Collimator Shape"},
};

constexpr CodeTerm dentalArchTypeTerms[] = {
    {"", "Unknown"},
    {"EXTRA_SMALL", "Extra-small Dental Arch", "XS"},
    {"SMALL", "Small Dental Arch", "S"},
    {"MEDIUM", "Medium Dental Arch", "M"},
    {"LARGE", "Large Dental Arch", "L"},
    {"USER_DEFINED", "User defined Dental Arch Size", "UD"},
};

constexpr CodeTerm dentalArchShapeTerms[] = {
    {"", "Unknown"},
    {"ELLIPTICAL", "Elliptical Dental Arch", "E"},
    {"PARABOLIC", "Parabolic Dental Arch", "P"},
    {"UPSILOID", "Upsiloid Dental Arch", "U"},
};

constexpr CodeTerm imageLayerPositionTerms[] = {
    {"", "Unknown"},
    {"LINGUAL", "Lingual Image Layer", "L"},
    {"AXIAL", "Axial Image Layer", "A"},
    {"VESTIBULAR", "Vestibular Image Layer", "V"},
};
// clang-format on

}  // namespace

constinit const CodeList Laterality::Codes{lateralityTerms, "Unknown"};

constinit const CodeList DetectorType::Codes{detectorTypeTerms, "Unknown"};

constinit const CodeList PositionerType::Codes{positionerTypeTerms, "Unknown"};

constinit const CodeList CollimatorShape::Codes{collimatorShapeTerms, "", ""};

constinit const CodeList DentalArchType::Codes{dentalArchTypeTerms, ""};

constinit const CodeList DentalArchShape::Codes{dentalArchShapeTerms, ""};

constinit const CodeList ImageLayerPosition::Codes{imageLayerPositionTerms, ""};

}  // namespace BrelmontDental::DataModule
