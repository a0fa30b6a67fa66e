#pragma once

// The numbers by which the toolkit library knows value representations.

#include <algorithm>
#include <iterator>

#include "datamodel/dictionary/ValueRepresentation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// By toolkit number; 26 and 27 mean nothing here.
inline constexpr ValueRepresentation toolkitValueRepresentations[] = {
    ValueRepresentation::UL,      ValueRepresentation::UI, ValueRepresentation::CS,
    ValueRepresentation::US,      ValueRepresentation::AE, ValueRepresentation::AT,
    ValueRepresentation::LO,      ValueRepresentation::SH, ValueRepresentation::IS,
    ValueRepresentation::OB,      ValueRepresentation::SQ, ValueRepresentation::DA,
    ValueRepresentation::TM,      ValueRepresentation::LT, ValueRepresentation::ST,
    ValueRepresentation::PN,      ValueRepresentation::DS, ValueRepresentation::AS,
    ValueRepresentation::SL,      ValueRepresentation::FD, ValueRepresentation::OX,
    ValueRepresentation::SS,      ValueRepresentation::OW, ValueRepresentation::FL,
    ValueRepresentation::UT,      ValueRepresentation::DT, ValueRepresentation::Unknown,
    ValueRepresentation::Unknown, ValueRepresentation::XS, ValueRepresentation::UN,
};

// Unknown for a number that the library does not have.
constexpr ValueRepresentation FromToolkitNumber(int number) {
    const bool known = number >= 0 && number < static_cast<int>(std::size(toolkitValueRepresentations));
    return known ? toolkitValueRepresentations[number] : ValueRepresentation::Unknown;
}

// The library has no numbers for Unknown, OF and SW; they take those of UN and XS.
constexpr int ToToolkitNumber(ValueRepresentation vr) {
    using VR = ValueRepresentation;
    if (vr == VR::Unknown || vr == VR::OF) vr = VR::UN;
    if (vr == VR::SW) vr = VR::XS;
    const auto* const found =
        std::find(std::begin(toolkitValueRepresentations), std::end(toolkitValueRepresentations), vr);
    return static_cast<int>(found - std::begin(toolkitValueRepresentations));
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
