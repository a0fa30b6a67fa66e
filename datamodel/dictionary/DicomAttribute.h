#pragma once

// What the dictionary knows of a DICOM attribute. Elements of a data set derive from it.

#include <cstdint>
#include <string_view>

#include "datamodel/dictionary/ValueMultiplicity.h"
#include "datamodel/dictionary/ValueRepresentation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// A new one is the placeholder for every attribute that the dictionary does not have; it has the id 0.
struct DicomAttribute {
    int id = 0;
    std::uint16_t group = 0xFFFF;
    std::uint16_t element = 0xFFFF;
    std::string_view name = "Unknown";  // a text of the dictionary, which lasts as long as the program
    ValueRepresentation vr = ValueRepresentation::UN;
    ValueMultiplicity vm = ValueMultiplicity::_1;
    bool retired = true;

    // Group in the high 16 bits, element in the low ones.
    constexpr std::uint32_t GetTag() const { return std::uint32_t{group} << 16 | element; }
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
