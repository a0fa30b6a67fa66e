#pragma once

// Terms that say how pixels are stored and what look-up tables, detectors and volumes make of them.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct PhotometricInterpretation : CodedTerms<PhotometricInterpretation> {
    enum Enum : int {
        Unknown,
        Monochrome1,
        Monochrome2,
        PaletteColor,
        RGB,
        HSV,
        ARGB,
        CMYK,
        YBR_FULL,
        YBR_FULL_422,
        YBR_PARTIAL_422,
        YBR_PARTIAL_420,
        YBR_ICT,
        YBR_RCT
    };
    static const CodeList Codes;
    friend PhotometricInterpretation CodeScope(Enum);

    // An unknown interpretation is shown as "??" and so has this code. Never store it: a writer puts back the
    // raw text of the value, without which nobody can read the pixels.
    static std::string ToCode(int value, const std::string& rawText = {});
    // Samples that native pixel data stores for each pixel; 0 where that is not known.
    static int GetSamplesPerPixel(int value);
};

struct PixelRepresentation : CodedNumbers<PixelRepresentation> {
    enum Enum : int { Unknown = -1, Unsigned, Signed };
    static const CodeNumberList Codes;
    friend PixelRepresentation CodeScope(Enum);
};

struct PlanarConfiguration : CodedNumbers<PlanarConfiguration> {
    enum Enum : int { Unknown = -1, ByPixel, ByPlane };
    static const CodeNumberList Codes;
    friend PlanarConfiguration CodeScope(Enum);
};

struct LossyCompressionMethod : CodedTerms<LossyCompressionMethod> {
    enum Enum : int { Unknown, JPEG, JPEGLS, JPEG2000, MPEG2 };
    static const CodeList Codes;
    friend LossyCompressionMethod CodeScope(Enum);
};

struct VOILUTFunction : CodedTerms<VOILUTFunction> {
    enum Enum : int { Unknown, Linear, Sigmoid };
    static const CodeList Codes;
    friend VOILUTFunction CodeScope(Enum);
};

struct ModalityLUTType : CodedTerms<ModalityLUTType> {
    enum Enum : int { Unknown, OpticalDensity, HounsfieldUnits, Unspecified };
    static const CodeList Codes;
    friend ModalityLUTType CodeScope(Enum);
};

struct PixelPresentation : CodedTerms<PixelPresentation> {
    enum Enum : int { Unknown, Color, Monochrome, Mixed };
    static const CodeList Codes;
    friend PixelPresentation CodeScope(Enum);
};

struct VolumetricProperties : CodedTerms<VolumetricProperties> {
    enum Enum : int { Unknown, Volume, Sampled, Distorted, Mixed };
    static const CodeList Codes;
    friend VolumetricProperties CodeScope(Enum);
};

struct VolumeBasedCalculationTechnique : CodedTerms<VolumeBasedCalculationTechnique> {
    enum Enum : int { Unknown, MaxIP, MinIP, VolumeRender, SurfaceRender, MPR, CurvedMPR, None, Mixed };
    static const CodeList Codes;
    friend VolumeBasedCalculationTechnique CodeScope(Enum);
};

struct DetectorActiveShape : CodedTerms<DetectorActiveShape> {
    enum Enum : int { Unknown, Rectangle, Round, Hexagonal };
    static const CodeList Codes;
    friend DetectorActiveShape CodeScope(Enum);
};

struct PixelSpacingCalibrationType : CodedTerms<PixelSpacingCalibrationType> {
    enum Enum : int { Unknown, Geometry, Fiducial };
    static const CodeList Codes;
    friend PixelSpacingCalibrationType CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
