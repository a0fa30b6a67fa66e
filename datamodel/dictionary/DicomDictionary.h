#pragma once

// The DICOM attributes that the suite knows, by attribute id (AttributeIds.h) and by tag. The dictionary is
// constant data: it needs no start-up and any thread may read it.

#include <cstdint>
#include <string_view>

#include "datamodel/dictionary/AttributeIds.h"
#include "datamodel/dictionary/DicomAttribute.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// A tag is a number with the group in its high 16 bits. Whatever the dictionary does not have gives the
// placeholder "Unknown", whose id is 0.
struct DicomDictionary {
    static const DicomAttribute& GetAttribute(int id);
    static const DicomAttribute& GetAttributeByTag(std::uint32_t tag);
    static int FindIdByTag(std::uint32_t tag);
};

// (FFFF,FFFF) for an id that does not exist.
std::uint32_t GetAttributeTag(int id);
// The id's name in AttributeIds.h, for logs.
std::string_view GetAttributeIdentifier(int id);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
