#pragma once

// Small data sets for tests of mapping functions.
//
//     DicomDataSet dataSet;
//     Put(dataSet, AttributeId::KVP, "70");
//     EXPECT_EQ(Get(dataSet, AttributeId::KVP), "70");

#include <cstdint>
#include <initializer_list>
#include <string>

#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// An element with these bytes, in the dictionary's representation unless another is given.
inline void Put(DicomDataSet& dataSet, int id, const std::string& bytes,
                ValueRepresentation vr = ValueRepresentation::Unknown) {
    const DicomAttribute& attribute = DicomDictionary::GetAttribute(id);
    auto element = std::make_unique<DicomDataSetElement>(
        attribute.GetTag(), vr == ValueRepresentation::Unknown ? attribute.vr : vr);
    element->SetBytes(bytes);
    dataSet.Replace(std::move(element));
}

inline DicomDataSet& PutItem(DicomDataSet& dataSet, int sequenceId) {
    DicomDataSetElement* sequence = dataSet.FindAttribute(sequenceId);
    if (!sequence)
        sequence = &dataSet.Replace(std::make_unique<DicomDataSetElement>(
            GetAttributeTag(sequenceId), ValueRepresentation::SQ, DicomDataSetElement::Form::Sequence));
    return sequence->AddItem();
}

// Numbers of 16 bits as they stand in a file.
inline std::string Words(std::initializer_list<int> numbers) {
    std::string bytes;
    for (const int number : numbers) {
        bytes += static_cast<char>(number);
        bytes += static_cast<char>(number >> 8);
    }
    return bytes;
}

// The value as text, numbers too; "none" for an element that is not there.
inline std::string Get(const DicomDataSet& dataSet, int id) {
    const DicomDataSetElement* const element = dataSet.FindAttribute(id);
    if (!element) return "none";
    if (element->IsSequence()) return std::to_string(element->GetItemCount()) + " items";
    const MultiCharSetDataType charSets;
    return DicomDataElementCodec(GetKnownVr(*element, DicomDictionary::GetAttribute(id)), charSets)
        .GetText(*element->GetBytes());
}

// Maps one value with one of the mapping functions; gives false when it makes the whole object useless.
template <typename MapValue>
bool Map(ElementMapper::Direction direction, DicomDataSet& dataSet, MapValue mapValue) {
    const MultiCharSetDataType charSets;
    ElementMapper map(direction, dataSet, charSets);
    mapValue(map);
    return !map.HasFailed();
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
