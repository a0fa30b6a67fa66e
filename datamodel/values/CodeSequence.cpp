#include "datamodel/values/CodeSequence.h"

namespace BrelmontDental::DataModule {

void CodeSequenceDataType::SetModified(bool modified) {
    CodeValue.SetModified(modified);
    CodingSchemeDesignator.SetModified(modified);
    CodingSchemeVersion.SetModified(modified);
    CodeMeaning.SetModified(modified);
}

void CodeSequenceDataType::Clear(bool /*all*/) {
    CodeValue.Clear();
    CodingSchemeDesignator.Clear();
    CodingSchemeVersion.Clear();
    CodeMeaning.Clear();
}

std::string CodeSequenceDataType::ToDescription() const {
    return CodeMeaning.GetText() + " [" + CodingSchemeDesignator.GetText() + "]";
}

std::string CodeSequenceDataType::ToDisplayString() const {
    return "'" + CodeValue.GetText() + "' (" + ToDescription() + ")";
}

void CodeSequenceDataType::SetCode(const std::string& value, const std::string& scheme,
                                   const std::string& meaning) {
    CodeValue.SetText(value);
    CodingSchemeDesignator.SetText(scheme);
    CodeMeaning.SetText(meaning);
}

template class CoreMultiDataType<CodeSequenceDataType, unsigned int>;
template class CoreMultiDataType<CodeSequenceEnumeratedDataType<AnatomicModifier>, unsigned int>;
template class CoreMultiDataType<CodeSequenceEnumeratedDataType<PurposeOfReference>, unsigned int>;
template class CoreMultiDataType<AnatomicElementDataType<ToothNumber>, unsigned int>;
template class CoreMultiCodedStringDataType<AnatomicElementDataType<ToothNumber>, unsigned int>;

}  // namespace BrelmontDental::DataModule
