#pragma once

// One step of the walk through a data set, as dumps and trees show it: an element with what the dictionary
// knows of it, or the beginning or end of an item. It is a view, valid only during the call that gets it.
//
// vr is the representation by which the value is understood: where the file says UN, the dictionary may know
// better. To show what stands in the file, use GetVrText.

#include <cstdint>
#include <string>
#include <string_view>

#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/dicomcodec/ElementEncoding.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

struct DicomElementKind {
    enum Enum : int { Value = 0, Sequence = 1, Item = 2, SequenceDelimitation = 3, ItemDelimitation = 4 };
};

class DicomDataElement : public DicomAttribute {
  public:
    // The start or end of an item or sequence.
    explicit DicomDataElement(DicomElementKind::Enum elementKind) : kind(elementKind) {}
    DicomDataElement(const DicomDataSetElement& node, const MultiCharSetDataType& charSets,
                     const ElementContext& context = {});

    DicomElementKind::Enum kind;
    // As the file says it: 4294967295 where it is left open.
    std::uint32_t length = 0;
    // Place of the element's tag in the file; noOffset for everything that is no element.
    std::uint64_t elementOffset = noOffset;

    // Two letters, also those of representations younger than our table.
    std::string_view GetVrText() const;
    // The sets in which the texts around the element are written.
    const MultiCharSetDataType& GetCharSets() const;

    // The value as text: see DicomDataElementCodec::GetText. Empty for pixels and other bulk data.
    std::string GetValueString() const;
    // The first bytes of the value as they are stored, at most count.
    std::string GetRawBytes(std::size_t count) const;
    // The value as a type of the data model; empty when the element does not hold one.
    template <typename T>
    T GetValue() const {
        T value{};
        const std::string* const bytes = m_node ? m_node->GetBytes() : nullptr;
        if (bytes) DicomDataElementCodec(vr, GetCharSets()).Decode(*bytes, value);
        return value;
    }

  private:
    const DicomDataSetElement* m_node = nullptr;
    const MultiCharSetDataType* m_charSets = nullptr;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
