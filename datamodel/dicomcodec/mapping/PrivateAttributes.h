#pragma once

// The private group 0009 of the system's own files. Its attributes are found by their tags, whatever the
// creator element says; who writes some of them names the creator.

#include <algorithm>
#include <initializer_list>

#include "datamodel/dicomcodec/mapping/RowMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

inline constexpr const char* privateCreator = "VORNEX";
inline constexpr const char* holderPrivateCreator = "VaskDentalPrivate";

void WritePrivateCreator(ElementMapper& map, const char* creator = privateCreator);

bool IsPrivateAttribute(int id);

// Some groups describe the program of an acquisition and belong to its number: in the row, or in the file
// that the row changes.
bool HasProgram(const ElementMapper& map, const NumberDataType<int>& programNumber);

// Maps the members that are not private, and for reading those as well: which private members are written
// depends on others.
template <typename Row>
void MapStandardMembers(ElementMapper& map, Row& row, std::initializer_list<AttributeId::Enum> except = {}) {
    MapMembersIf(map, row, [&map, except](int id) {
        return std::find(except.begin(), except.end(), id) == except.end() &&
               (map.IsReading() || !IsPrivateAttribute(id));
    });
}

// Writes the listed members behind their creator, if one of them has a value.
template <typename Row>
void WritePrivateMembers(ElementMapper& map, Row& row, std::initializer_list<AttributeId::Enum> ids,
                         const char* creator = privateCreator) {
    const auto isListed = [ids](int id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); };
    bool hasValue = false;
    Row::VisitMembers([&](auto member, RowAttribute attribute) {
        if constexpr (IsElementValue<std::remove_reference_t<decltype(row.*member)>>)
            hasValue = hasValue || (isListed(attribute.id) && !IsItemEmpty(row.*member));
    });
    if (!hasValue) return;
    WritePrivateCreator(map, creator);
    MapMembersIf(map, row, isListed);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
