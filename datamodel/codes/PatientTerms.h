#pragma once

// Terms that describe the patient and how the patient was imaged.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct Sex : CodedTerms<Sex> {
    enum Enum : int { Unknown, Male, Female, Other };
    static constexpr int Default = Other;
    static const CodeList Codes;
    friend Sex CodeScope(Enum);
};

struct PregnancyStatus : CodedNumbers<PregnancyStatus> {
    enum Enum : int { Unknown = -1, NotPregnant = 1, PossiblyPregnant, DefinitelyPregnant, NotKnown };
    static const CodeNumberList Codes;
    friend PregnancyStatus CodeScope(Enum);
};

// DefaultIntent is the intent that the SOP class implies. It is written as an empty text, and never read.
struct PresentationIntentType : CodedTerms<PresentationIntentType> {
    enum Enum : int { Unknown, DefaultIntent, ForPresentation, ForProcessing };
    static const CodeList Codes;
    friend PresentationIntentType CodeScope(Enum);
};

struct ViewPosition : CodedTerms<ViewPosition> {
    enum Enum : int { Unknown, AP, PA, LL, RL, LLD, RLD, LLO, RLO };
    static const CodeList Codes;
    friend ViewPosition CodeScope(Enum);
};

struct PatientPosition : CodedTerms<PatientPosition> {
    enum Enum : int { Unknown, HFP, HFS, HFDR, HFDL, FFDR, FFDL, FFP, FFS };
    static const CodeList Codes;
    friend PatientPosition CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
