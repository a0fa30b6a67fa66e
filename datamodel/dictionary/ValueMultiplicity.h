#pragma once

// Value multiplicities: how many values a DICOM attribute may hold.

#include <string_view>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// clang-format off
enum class ValueMultiplicity : int {
    _1, _1_2, _1_3, _1_8, _1_32, _1_99, _1_n, _2, _2_n, _2_2n, _3, _3_n, _3_3n, _4, _6, _8, _9, _16,
};
// clang-format on

struct ValueMultiplicityEntry {
    int minimum;
    int maximum;            // -1 without a limit, -2 for a multiple of 2, -3 for a multiple of 3
    std::string_view text;  // "1-n"
};

// Every function reads a code that does not exist as _1.
struct ValueMultiplicityTable {
    static const ValueMultiplicityEntry& GetEntry(ValueMultiplicity vm);

    static std::string_view GetText(ValueMultiplicity vm) { return GetEntry(vm).text; }
    static bool IsMultiValued(ValueMultiplicity vm) { return GetEntry(vm).maximum != 1; }

    // _1 for every text that is not one of the table's.
    static ValueMultiplicity FromText(std::string_view text);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
