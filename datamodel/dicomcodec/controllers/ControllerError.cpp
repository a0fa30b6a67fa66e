#include "datamodel/dicomcodec/controllers/ControllerError.h"

#include "datamodel/dictionary/DicomDictionary.h"
#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

std::string DicomDataControllerError::ToString(std::string_view separator) const {
    constexpr std::size_t nameWidth = 50;
    std::string line = DataError::ToString(separator);
    line.append(separator).append(FormatAttributeTag(m_attributeId));
    line.append(separator).append(
        TruncateString(GetAttributeIdentifier(m_attributeId), ' ', nameWidth, "..."));
    line.append(separator);
    if (!m_text.empty()) line.append("\"").append(m_text).append("\"");
    return line;
}

std::string FormatAttributeTag(int attributeId) {
    const DicomAttribute& attribute = DicomDictionary::GetAttribute(attributeId);
    return "(" + IntToStringWidth(attribute.group, 4, true) + "," +
           IntToStringWidth(attribute.element, 4, true) + ")";
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
