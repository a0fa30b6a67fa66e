#pragma once

// One part of a name for people to read: all the spellings that the name has of it, in UTF-8.

#include <string>
#include <string_view>

#include "datamodel/values/PersonName.h"

namespace BrelmontDental::DataModule {

// Alphabetic, ideographic, phonetic; a spelling without the part leaves no separator behind.
std::string PersonNameComponentText(const PersonNameDataType& name, PersonNameComponent::Enum component,
                                    std::string_view separator = " ");

// The part in the first spelling that has it.
std::string PersonNameFirstComponentText(const PersonNameDataType& name, PersonNameComponent::Enum component);

inline std::string PersonNameFamilyText(const PersonNameDataType& name, std::string_view separator = " ") {
    return PersonNameComponentText(name, PersonNameComponent::FamilyName, separator);
}

inline std::string PersonNameGivenText(const PersonNameDataType& name, std::string_view separator = " ") {
    return PersonNameComponentText(name, PersonNameComponent::GivenName, separator);
}

}  // namespace BrelmontDental::DataModule
