#pragma once

// The character sets of a data set, and its change to UTF-8 when a new text does not fit into them.

#include "datamodel/dicomcodec/DicomDataSet.h"
#include "datamodel/values/CharSets.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// What (0008,0005) declares. Without one an item has the sets of its surroundings.
MultiCharSetDataType GetDeclaredCharSets(const DicomDataSet& dataSet,
                                         const MultiCharSetDataType& surroundings = MultiCharSetDataType());

// Declares UTF-8 and writes every text of the data set and of its items in it, those of unknown
// representation too. False when that would take a guess: the old sets are unknown, or a value may be a text
// as well as numbers. The data set is of no use then.
[[nodiscard]] bool ConvertTextsToUtf8(DicomDataSet& root);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
