#pragma once

// Mapping functions for the items of sequences that several modules have: coded terms, references, and what
// else stands in more than one place.

#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/values/CodeSequence.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapCodeItem(ElementMapper& map, CodeSequenceDataType& code);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
