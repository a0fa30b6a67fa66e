#include "datamodel/dicomcodec/DicomDataElement.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

DicomDataElement::DicomDataElement(const DicomDataSetElement& node, const MultiCharSetDataType& charSets,
                                   const ElementContext& context)
    : DicomAttribute(DicomDictionary::GetAttributeByTag(node.GetTag())),
      kind(node.IsSequence() ? DicomElementKind::Sequence : DicomElementKind::Value),
      length(node.GetLength()),
      elementOffset(node.GetElementOffset()),
      m_node(&node),
      m_charSets(&charSets) {
    if (IsForeign(node.GetTag(), context)) static_cast<DicomAttribute&>(*this) = DicomAttribute();
    group = TagGroup(node.GetTag());
    element = TagElement(node.GetTag());
    const ValueRepresentation own = ResolveVr(node, context);
    const bool known = own != ValueRepresentation::Unknown && own != ValueRepresentation::UN;
    // What the file does not know the dictionary may, but a value is no sequence.
    if (known || id == 0 || vr == ValueRepresentation::SQ)
        vr = own;
    else
        vr = ResolveVr(vr, node.GetTag(), context);
}

std::string_view DicomDataElement::GetVrText() const {
    if (m_node && !m_node->GetVrLetters().empty()) return m_node->GetVrLetters();
    const bool unknown = m_node && !m_node->IsSequence() && m_node->GetVr() == ValueRepresentation::UN;
    return ValueRepresentationTable::GetText(unknown ? ValueRepresentation::UN : vr);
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
