#pragma once

// Transfer syntaxes: how a DICOM file is encoded. Pixel decoders and encoders are chosen by these numbers,
// and the code of a transfer syntax is its UID. Tiff is the maker's own: its pixel data is a TIFF image.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct TransferSyntax : CodedTerms<TransferSyntax> {
    // clang-format off
    enum Enum : int {
        Unknown = 0,
        ImplicitVRLittleEndian = 1,
        ExplicitVRLittleEndian = 2,
        DeflatedExplicitVRLittleEndian = 3,
        ExplicitVRBigEndian = 4,
        JPEGBaseline_Process1 = 5,
        JPEGExtended_Process2_4 = 6,
        JPEGExtended_Process3_5 = 7,
        JPEGSpectralSelectionNonHierarchical_Process6_8 = 8,
        JPEGSpectralSelectionNonHierarchical_Process7_9 = 9,
        JPEGFullProgressionNonHierarchical_Process10_12 = 10,
        JPEGFullProgressionNonHierarchical_Process11_13 = 11,
        JPEGLosslessNonHierarchical_Process14 = 12,
        JPEGLosslessNonHierarchical_Process15 = 13,
        JPEGExtendedHierarchical_Process16_18 = 14,
        JPEGExtendedHierarchical_Process17_19 = 15,
        JPEGSpectralSelectionHierarchical_Process20_22 = 16,
        JPEGSpectralSelectionHierarchical_Process21_23 = 17,
        JPEGFullProgressionHierarchical_Process24_26 = 18,
        JPEGFullProgressionHierarchical_Process25_27 = 19,
        JPEGLosslessHierarchical_Process28 = 20,
        JPEGLosslessHierarchical_Process29 = 21,
        JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14 = 22,
        JPEGLSLosslessImageCompression = 23,
        JPEGLSLossyNearLosslessImageCompression = 24,
        JPEG2000ImageCompressionLosslessOnly = 25,
        JPEG2000ImageCompression = 26,
        MPEG2MainProfileMainLevel = 27,
        RLELossless = 28,
        Tiff = 29,
    };
    // clang-format on
    static const CodeList Codes;
    friend TransferSyntax CodeScope(Enum);

    static constexpr int Default = ImplicitVRLittleEndian;

    static std::string ToUID(int value, const std::string& rawText = {}) { return ToCode(value, rawText); }
    static Enum FromUID(std::string_view text) { return FromCode(text); }

    // True when the pixel data is encapsulated or the whole data set is deflated.
    static bool IsCompressed(int value);
};

}  // namespace BrelmontDental::DataModule
