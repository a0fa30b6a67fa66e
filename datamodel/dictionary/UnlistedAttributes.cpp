#include "datamodel/dictionary/UnlistedAttributes.h"

#include <algorithm>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

#include "datamodel/dictionary/UnlistedAttributes.inc"

}  // namespace

ValueRepresentation GetKindOfUnlistedAttribute(std::uint32_t tag) {
    if (std::ranges::binary_search(names, tag)) return ValueRepresentation::PN;
    if (std::ranges::binary_search(lines, tag)) return ValueRepresentation::LO;
    if (std::ranges::binary_search(paragraphs, tag)) return ValueRepresentation::LT;
    if (std::ranges::binary_search(binaries, tag)) return ValueRepresentation::OB;
    return ValueRepresentation::Unknown;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
