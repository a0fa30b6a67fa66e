#include "datamodel/codes/PixelTerms.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm photometricInterpretationTerms[] = {
    {"", "Unknown Photometric Interpretation"},
    {"MONOCHROME1", "Monochrome Image Plane - min White", 1},
    {"MONOCHROME2", "Monochrome Image Plane - min Black", 1},
    {"PALETTE COLOR", "RGB Palette Color LUT", 1},
    {"RGB", "RGB", 3},
    {"HSV", "HSV"},
    {"ARGB", "ARGB"},
    {"CMYK", "CMYK"},
    {"YBR_FULL", "Luminance/Chrominance Full", 3},
    {"YBR_FULL_422", "Luminance/Chrominance Full 422 (cosited sampling)", 2},
    {"YBR_PARTIAL_422", "Luminance/Chrominance Partial 422", 2},
    {"YBR_PARTIAL_420", "Luminance/Chrominance Partial 420"},
    {"YBR_ICT", "Luminance/Chrominance Irreversible Color Transformation", 3},
    {"YBR_RCT", "Luminance/Chrominance Reversible Color Transformation", 3},
};

constexpr CodeNumber pixelRepresentationNumbers[] = {
    {0, "Unsigned Integer"},
    {1, "2's Complement"},
};

constexpr CodeNumber planarConfigurationNumbers[] = {
    {0, "Color by Pixel (interlaced)"},
    {1, "Color by Plane (non-interlaced)"},
};

constexpr CodeTerm lossyCompressionMethodTerms[] = {
    {"", "Unknown"},
    {"ISO_10918_1", "JPEG Lossy Compression"},
    {"ISO_14495_1", "JPEG-LS Near-lossless Compression"},
    {"ISO_15444_1", "JPEG 2000 Irreversible Compression"},
    {"ISO_13818_2", "MPEG2 Compression"},
};

constexpr CodeTerm voiLutFunctionTerms[] = {
    {"", "Unknown Function"},
    {"LINEAR", "Linear Function"},
    {"SIGMOID", "Sigmoid Function"},
};

constexpr CodeTerm modalityLUTTypeTerms[] = {
    {"", "Unknown Identifier"},
    {"OD", "Thousands of Optical Density"},
    {"HU", "Hounsfield Units"},
    {"US", "Unspecified"},
};

constexpr CodeTerm pixelPresentationTerms[] = {
    {"", "Unknown"},
    {"COLOR", "Color"},
    {"MONOCHROME", "Monochrome"},
    {"MIXED", "Mixed"},
};

constexpr CodeTerm volumetricPropertiesTerms[] = {
    {"", "Unknown"},
    {"VOLUME", "Volume"},
    {"SAMPLED", "Sampled"},
    {"DISTORTED", "Distorted"},
    {"MIXED", "Mixed"},
};

constexpr CodeTerm volumeBasedCalculationTechniqueTerms[] = {
    {"", "Unknown"},
    {"MAX_IP", "Maximum Intensity Projection"},
    {"MIN_IP", "Minimum Intensity Projection"},
    {"VOLUME_RENDER", "Volume Rendering Projection"},
    {"SURFACE_RENDER", "Surface Rendering Projection"},
    {"MPR", "Multi Planar Reformat"},
    {"CURVED_MPR", "Curved Multi Planar Reformat"},
    {"NONE", "None"},
    {"MIXED", "Mixed"},
};

constexpr CodeTerm detectorActiveShapeTerms[] = {
    {"", "Unknown"},
    {"RECTANGLE", "Rectangle"},
    {"ROUND", "Round"},
    {"HEXAGONAL", "Hexagonal"},
};

constexpr CodeTerm pixelSpacingCalibrationTypeTerms[] = {
    {"", "Unknown"},
    {"GEOMETRY", "Geometry"},
    {"FIDUCIAL", "Fiducial"},
};
// clang-format on

}  // namespace

constinit const CodeList PhotometricInterpretation::Codes{photometricInterpretationTerms, "Unknown", ""};

constinit const CodeNumberList PixelRepresentation::Codes{pixelRepresentationNumbers,
                                                          CodeNumberFormat::FourHexDigits};

constinit const CodeNumberList PlanarConfiguration::Codes{planarConfigurationNumbers,
                                                          CodeNumberFormat::Decimal};

constinit const CodeList LossyCompressionMethod::Codes{lossyCompressionMethodTerms, "Unknown", ""};

constinit const CodeList VOILUTFunction::Codes{voiLutFunctionTerms, "Unknown Function", ""};

constinit const CodeList ModalityLUTType::Codes{modalityLUTTypeTerms, "Unknown Identifier", "UN"};

constinit const CodeList PixelPresentation::Codes{pixelPresentationTerms, "", ""};

constinit const CodeList VolumetricProperties::Codes{volumetricPropertiesTerms, "", ""};

constinit const CodeList VolumeBasedCalculationTechnique::Codes{volumeBasedCalculationTechniqueTerms, "", ""};

constinit const CodeList DetectorActiveShape::Codes{detectorActiveShapeTerms, "Unknown", "Unknown"};

constinit const CodeList PixelSpacingCalibrationType::Codes{pixelSpacingCalibrationTypeTerms, "Unknown", ""};

std::string PhotometricInterpretation::ToCode(int value, const std::string&) {
    return value == Unknown ? "??" : Codes.ToCode(value, {});
}

int PhotometricInterpretation::GetSamplesPerPixel(int value) { return GetEntryOrUnknown(value).detail; }

}  // namespace BrelmontDental::DataModule
