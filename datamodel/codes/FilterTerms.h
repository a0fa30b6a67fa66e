#pragma once

// Filters that acquisition software applied, states of a transfer, and reconstruction algorithms.

#include "datamodel/codes/CodeList.h"

namespace BrelmontDental::DataModule {

struct DISFilterClass : CodedTerms<DISFilterClass> {
    enum Enum : int { Unknown, Sharpness, Denoising, Zephane };
    static const CodeList Codes;
    friend DISFilterClass CodeScope(Enum);
};

// Read in any letter case.
struct TransferStatus : CodedTerms<TransferStatus> {
    enum Enum : int { Unknown, New, InProgress, Suspended, Canceled, Success, Warning, Error };
    static const CodeList Codes;
    friend TransferStatus CodeScope(Enum);

    static Enum FromCode(std::string_view text);
    // 1 while there is still something to transfer, 2 when the transfer has ended in whatever way, 0 for a
    // number that is no state.
    static int GetPhase(int value);
};

struct AlgorithmType : CodedTerms<AlgorithmType> {
    enum Enum : int { Unknown, FilterBackProjection, Iterative };
    static const CodeList Codes;
    friend AlgorithmType CodeScope(Enum);
};

}  // namespace BrelmontDental::DataModule
