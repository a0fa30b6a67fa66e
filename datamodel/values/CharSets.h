#pragma once

// The character sets that a DICOM file can declare, and the value of its Specific Character Set attribute.
// CodedText.h reads and writes text in them.

#include <cstddef>
#include <string>
#include <string_view>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/MultiDataType.h"

namespace BrelmontDental::DataModule {

struct CharSet {
    enum Enum : int {
        Unknown,
        DefaultRepertoire,  // ASCII, declared by an empty text or by nothing
        IsoIr13,            // Japanese without kanji
        IsoIr100,           // Latin 1
        IsoIr101,
        IsoIr109,
        IsoIr110,
        IsoIr126,  // Greek
        IsoIr127,  // Arabic
        IsoIr138,  // Hebrew
        IsoIr144,  // Cyrillic
        IsoIr148,
        IsoIr166,  // Thai
        // The same sets where escape sequences may switch to further ones.
        Iso2022Ir6,
        Iso2022Ir13,
        Iso2022Ir100,
        Iso2022Ir101,
        Iso2022Ir109,
        Iso2022Ir110,
        Iso2022Ir126,
        Iso2022Ir127,
        Iso2022Ir138,
        Iso2022Ir144,
        Iso2022Ir148,
        Iso2022Ir166,
        Iso2022Ir87,   // kanji
        Iso2022Ir149,  // Korean
        Iso2022Ir159,  // further kanji
        Utf8,
        Gb18030,
    };
    static constexpr Enum Default = DefaultRepertoire;
    friend CharSet CodeScope(Enum);

    // The defined term; the raw text for a set that is not known.
    static std::string ToCode(int value, const std::string& rawText = {});
    static std::string ToDescription(int value);
    static std::string ToDisplayString(int value, const std::string& rawText = {});
    // White space around the term, the case of its letters and the kind of its separators do not matter.
    static Enum FromCode(std::string_view text);

    // Encodings of the bytes below 128 (G0) and of those above (G1). G1 is plain ASCII where the set has none
    // or where the G0 encoding covers both.
    static TextEncoding G0Encoding(int value);
    static TextEncoding G1Encoding(int value);

    static bool UsesCodeExtensions(int value);
    // The set without and with code extensions; Unknown where there is no such form.
    static Enum ToBaseForm(int value);
    static Enum ToCodeExtensionForm(int value);
};

// Item 0 is the set in which every text begins; escape sequences may switch to the others.
class MultiCharSetDataType
    : public MultiCodedStringDataType<CodedStringDataType<CharSet::Enum>, unsigned int> {
    using Base = MultiCodedStringDataType<CodedStringDataType<CharSet::Enum>, unsigned int>;

  public:
    MultiCharSetDataType() : MultiCharSetDataType(CharSet::DefaultRepertoire) {}
    explicit MultiCharSetDataType(CharSet::Enum initial);

    using Base::FromString;
    // Fills in the first set where the text leaves it out. Gives the number of sets.
    std::size_t FromString(const std::string& text, const std::string& separator) override;

    // Two lists are equal when they name the same sets in the same places; an empty item equals nothing.
    bool IsEqual(const MultiCharSetDataType& other) const;
    // Whether a file needs the attribute at all: not for the default repertoire.
    bool IsWriteNeeded(bool onlyWhenNeeded) const;
};

}  // namespace BrelmontDental::DataModule
