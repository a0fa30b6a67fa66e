#pragma once

// What the standard says about public attributes that the dictionary lacks: just enough to tell texts from
// numbers in a file that names no representations.

#include <cstdint>

#include "datamodel/dictionary/ValueRepresentation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// One representation stands for its like: PN; LO for texts with several values; LT for those with one; OB for
// all that is binary. Unknown for every other tag.
ValueRepresentation GetKindOfUnlistedAttribute(std::uint32_t tag);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
