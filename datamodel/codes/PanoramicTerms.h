#pragma once

// Terms of panoramic and other dental images: what they show, how they were taken, and how their pixel
// values relate to the X-ray intensity.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct PanoramicImageType : CodedTerms<PanoramicImageType> {
    enum Enum : int {
        Unknown,
        Full,
        Reduced,
        MolarLeft,
        MolarRight,
        Molar,
        Incisor,
        IncisorMolarLeft,
        IncisorMolarRight,
        Sinus,
        TMJLateral,
        TMJPosteriorAnterior,
        TMJLateralPosteriorAnterior,
        DoseMeasurement
    };
    static const CodeList Codes;
    friend PanoramicImageType CodeScope(Enum);
};

struct PanoramicAcquisitionMode : CodedTerms<PanoramicAcquisitionMode> {
    enum Enum : int { Unknown, Optimized, Constant, Wide, Regular, Extended };
    static const CodeList Codes;
    friend PanoramicAcquisitionMode CodeScope(Enum);
};

struct PixelIntensityRelationship : CodedTerms<PixelIntensityRelationship> {
    enum Enum : int { Unknown, Linear, Logarithmic };
    static const CodeList Codes;
    friend PixelIntensityRelationship CodeScope(Enum);
};

struct PixelIntensityRelationshipSign : CodedNumbers<PixelIntensityRelationshipSign> {
    enum Enum : int { Reverse = -1, Unknown = 0, Normal = 1 };
    static constexpr int Default = Unknown;
    static const CodeNumberList Codes;
    friend PixelIntensityRelationshipSign CodeScope(Enum);
};

struct VornexImageClassification : CodedNumbers<VornexImageClassification> {
    enum Enum : int { Unknown = -1, Unclassified, IntraOral, ExtraOral };
    static const CodeNumberList Codes;
    friend VornexImageClassification CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
