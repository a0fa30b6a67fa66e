#pragma once

// The permanent and the deciduous teeth with their SNOMED codes and both notations that dentists use: the
// two digits of ISO (also called FDI), and the universal one with 1 to 32 and A to T. The enumerators go
// round the mouth as the dentist sees it, first the permanent teeth, so that they equal the universal number.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct ToothNumber : CodedTerms<ToothNumber> {
    // clang-format off
    enum Enum : int {
        Unknown = 0,
        T_18 = 1,
        T_17 = 2,
        T_16 = 3,
        T_15 = 4,
        T_14 = 5,
        T_13 = 6,
        T_12 = 7,
        T_11 = 8,
        T_21 = 9,
        T_22 = 10,
        T_23 = 11,
        T_24 = 12,
        T_25 = 13,
        T_26 = 14,
        T_27 = 15,
        T_28 = 16,
        T_38 = 17,
        T_37 = 18,
        T_36 = 19,
        T_35 = 20,
        T_34 = 21,
        T_33 = 22,
        T_32 = 23,
        T_31 = 24,
        T_41 = 25,
        T_42 = 26,
        T_43 = 27,
        T_44 = 28,
        T_45 = 29,
        T_46 = 30,
        T_47 = 31,
        T_48 = 32,
        T_55 = 33,
        T_54 = 34,
        T_53 = 35,
        T_52 = 36,
        T_51 = 37,
        T_61 = 38,
        T_62 = 39,
        T_63 = 40,
        T_64 = 41,
        T_65 = 42,
        T_75 = 43,
        T_74 = 44,
        T_73 = 45,
        T_72 = 46,
        T_71 = 47,
        T_81 = 48,
        T_82 = 49,
        T_83 = 50,
        T_84 = 51,
        T_85 = 52,
    };
    // clang-format on
    static const CodeList Codes;
    friend ToothNumber CodeScope(Enum);

    // Number and texts of the table; those of Unknown for a number that is no tooth.
    static std::string ToCodeValue(int value);
    static std::string ToCodeMeaning(int value);
    static std::string ToMeaning(int value) { return ToCodeMeaning(value); }
    static std::string ToCodingScheme(int value);
    static int ToIsoNumber(int value);
    static std::string ToIsoText(int value);
    static std::string ToUniversalText(int value);

    // Meaning and coding scheme; empty for a number that is no tooth.
    static std::string ToDescription(int value);

    // The patient's side of the jaw: 2 right, 1 left, 0 for a number that is no tooth.
    static int GetQuadrant(int value);

    static Enum FromIsoNumber(int number);
    // The number at the start of the text.
    static Enum FromIsoText(std::string_view text);
    // Universal notation, with blanks around it and the letters in either case.
    static Enum FromText(std::string_view text);
};

}  // namespace BrelmontDental::DataModule
