#pragma once

// The private group 0009 of the system's own files. Its attributes are found by their tags, whatever the
// creator element says; who writes some of them names the creator first.

#include <string>

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

inline constexpr const char* privateCreator = "VORNEX";
inline constexpr const char* holderPrivateCreator = "VaskDentalPrivate";

void WritePrivateCreator(ElementMapper& map, const char* creator = privateCreator);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
