#pragma once

// The teeth that the maker's imaging software writes into an image: up to four texts of two characters, in
// ISO or in universal notation and without a mark which. A text such as 12 is a tooth in both, so all of them
// together decide, unless the user chose a notation.

#include <string_view>

#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {

struct ToothNotation {
    enum Enum : int { Undecided = -1, Iso = 0, Universal = 1 };
};

// The user's setting; Undecided without one.
ToothNotation::Enum ReadToothNotationPreference();

struct ToothList {
    TeethValue teeth;        // by position in the image; empty when the notation remains open
    bool isPresent = false;  // there is a tooth, if only one knew which
};

// Says in the debug log what it made of every text.
ToothList ParseTeeth(std::string_view entries, ToothNotation::Enum preference);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
