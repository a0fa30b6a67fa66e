#pragma once

// A name for the id of every attribute in the dictionary: AttributeId::PatientsName is 199. Rows call their
// members by the same names.

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

struct AttributeId {
    enum Enum : int {
#define ENTRY(id, group, element, vr, vm, retired, name, identifier) identifier = id,
#include "datamodel/dictionary/DicomAttributes.inc"
#undef ENTRY
        Count
    };
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
