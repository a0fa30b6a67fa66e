#pragma once

// Terms that say which side an image shows and how a dental X-ray was taken.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct Laterality : CodedTerms<Laterality> {
    enum Enum : int { Unknown, Right, Left, Unpaired, Both };
    static const CodeList Codes;
    friend Laterality CodeScope(Enum);
};

struct DetectorType : CodedTerms<DetectorType> {
    enum Enum : int { Unknown, Direct, Scintillator, Storage, Film };
    static const CodeList Codes;
    friend DetectorType CodeScope(Enum);
};

struct PositionerType : CodedTerms<PositionerType> {
    enum Enum : int { Unknown, CArm, Column, Mammographic, Panoramic, Cephalostat, Rigid, None };
    static const CodeList Codes;
    friend PositionerType CodeScope(Enum);
};

struct CollimatorShape : CodedTerms<CollimatorShape> {
    enum Enum : int { Unknown, Rectangular, Circular, Polygonal };
    static const CodeList Codes;
    friend CollimatorShape CodeScope(Enum);
};

struct DentalArchType : CodedTerms<DentalArchType> {
    enum Enum : int { Unknown, ExtraSmall, Small, Medium, Large, UserDefined };
    static const CodeList Codes;
    friend DentalArchType CodeScope(Enum);
};

struct DentalArchShape : CodedTerms<DentalArchShape> {
    enum Enum : int { Unknown, Elliptical, Parabolic, Upsiloid };
    static const CodeList Codes;
    friend DentalArchShape CodeScope(Enum);
};

struct ImageLayerPosition : CodedTerms<ImageLayerPosition> {
    enum Enum : int { Unknown, Lingual, Axial, Vestibular };
    static const CodeList Codes;
    friend ImageLayerPosition CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
