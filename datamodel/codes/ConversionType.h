#pragma once

// Conversion Type: how a secondary capture image came to be digital.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct ConversionType : CodedTerms<ConversionType> {
    enum Enum : int {
        Unknown,
        DigitizedVideo,
        DigitalInterface,
        DigitizedFilm,
        Workstation,
        ScannedDocument,
        ScannedImage,
        Drawing,
        SyntheticImage
    };
    static const CodeList Codes;
    friend ConversionType CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
