#include "datamodel/dicomcodec/DicomDataElement.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

DicomDataElement::DicomDataElement(const DicomDataSetElement& node, const MultiCharSetDataType& charSets,
                                   const PixelContext& context)
    : DicomAttribute(DicomDictionary::GetAttributeByTag(node.GetTag())),
      kind(node.IsSequence() ? DicomElementKind::Sequence : DicomElementKind::Value),
      length(node.GetLength()),
      elementOffset(node.GetElementOffset()),
      m_node(&node),
      m_charSets(&charSets) {
    group = TagGroup(node.GetTag());
    element = TagElement(node.GetTag());
    const ValueRepresentation resolved = ResolveVr(node, context);
    // What the file does not know the dictionary may.
    if (id == 0 || (resolved != ValueRepresentation::Unknown && resolved != ValueRepresentation::UN))
        vr = resolved;
    else if (vr == ValueRepresentation::SQ)
        vr = ValueRepresentation::UN;
}

std::string_view DicomDataElement::GetVrText() const {
    const std::string_view letters = m_node ? m_node->GetVrLetters() : std::string_view();
    return letters.empty() ? ValueRepresentationTable::GetText(vr) : letters;
}

const MultiCharSetDataType& DicomDataElement::GetCharSets() const {
    static const MultiCharSetDataType defaultRepertoire;
    return m_charSets ? *m_charSets : defaultRepertoire;
}

std::string DicomDataElement::GetValueString() const {
    if (!m_node || m_node->GetForm() != DicomDataSetElement::Form::Value) return {};
    const bool bulk =
        vr == ValueRepresentation::OB || vr == ValueRepresentation::OW || vr == ValueRepresentation::OF;
    const std::string* const bytes = bulk ? nullptr : m_node->GetBytes();
    return bytes ? DicomDataElementCodec(vr, GetCharSets()).GetText(*bytes) : std::string();
}

std::string DicomDataElement::GetRawBytes(std::size_t count) const {
    std::string bytes(count, '\0');
    bytes.resize(m_node ? m_node->ReadBytes(0, bytes.data(), count) : 0);
    return bytes;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
