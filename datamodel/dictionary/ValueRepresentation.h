#pragma once

// Value representations: how the value of a DICOM element is laid out.

#include <string_view>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// The last three stand in the dictionary for attributes whose representation depends on the data: XS is US
// or SS, OX is OB or OW, SW is US, SS or OW. No file names them.
// clang-format off
enum class ValueRepresentation : int {
    Unknown, AE, AS, AT, CS, DA, DS, DT, FL, FD, IS, LO, LT, OB, OF, OW,
    PN, SH, SL, SQ, SS, ST, TM, UI, UL, UN, US, UT, XS, OX, SW,
};
// clang-format on

struct ValueRepresentationEntry {
    std::string_view text;  // the two letters; "??" for Unknown
    std::string_view description;
    int maximumLength;  // of one value in bytes; -1 without a limit
    bool fixedLength;
    bool padded;  // to an even length, with the pad byte
    char padByte;
    bool string;
    bool characterSet;  // text in the data set's Specific Character Set
    bool numeric;
    int valueSize;  // bytes that swap places with the byte order
};

// Every function reads a code that does not exist as Unknown.
struct ValueRepresentationTable {
    static const ValueRepresentationEntry& GetEntry(ValueRepresentation vr);

    static std::string_view GetText(ValueRepresentation vr) { return GetEntry(vr).text; }
    static bool IsNumeric(ValueRepresentation vr) { return GetEntry(vr).numeric; }
    static bool IsPadded(ValueRepresentation vr) { return GetEntry(vr).padded; }
    static char GetPadByte(ValueRepresentation vr) { return GetEntry(vr).padByte; }
    static int GetValueSize(ValueRepresentation vr) { return GetEntry(vr).valueSize; }
    // True for numbers that are written as text, too.
    static bool IsText(ValueRepresentation vr) { return GetEntry(vr).string || GetEntry(vr).characterSet; }

    // Unknown for every text that is not one of the table's.
    static ValueRepresentation FromText(std::string_view text);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
