#include "datamodel/dicomcodec/DataSetTexts.h"

#include <string>
#include <string_view>
#include <utility>

#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/values/CodedText.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

// What separates parts that each begin in the first character set again, the outermost first.
std::string_view GetDelimiters(VR vr) {
    if (vr == VR::PN) return "\\=^";
    return vr == VR::LO || vr == VR::SH ? "\\" : "";
}

// The representation of a text in the declared character sets; Unknown for everything else.
VR GetTextVr(const DicomDataSetElement& element) {
    if (element.GetForm() != DicomDataSetElement::Form::Value || element.GetVrLetters() == "UR")
        return VR::Unknown;
    // Texts may stand in the file as UN. What a private UN is only its maker knows.
    const bool isPrivate = TagGroup(element.GetTag()) % 2 == 1;
    const VR vr = isPrivate ? element.GetVr()
                            : GetKnownVr(element, DicomDictionary::GetAttributeByTag(element.GetTag()));
    return ValueRepresentationTable::GetEntry(vr).characterSet ? vr : VR::Unknown;
}

std::string ToUtf8(const MultiCharSetDataType& sets, const std::string& bytes, std::string_view delimiters) {
    if (delimiters.empty()) return DecodeText(sets, bytes);
    std::string utf8;
    bool first = true;
    for (const std::string& part : SplitCodedText(sets, bytes, delimiters.front())) {
        if (!std::exchange(first, false)) utf8 += delimiters.front();
        utf8 += ToUtf8(sets, part, delimiters.substr(1));
    }
    return utf8;
}

void ConvertTexts(DicomDataSet& dataSet, const MultiCharSetDataType& surroundings) {
    const MultiCharSetDataType sets = GetDeclaredCharSets(dataSet, surroundings);
    for (const auto& element : dataSet.GetElements()) {
        for (const auto& item : element->GetItems()) ConvertTexts(*item, sets);
        const VR vr = GetTextVr(*element);
        const std::string* const bytes = vr == VR::Unknown ? nullptr : element->GetBytes();
        // Escape sequences make other characters of the same bytes.
        if (!bytes || (IsValidAscii(*bytes) && bytes->find('\x1B') == std::string::npos)) continue;
        std::string text = ToUtf8(sets, TrimRight(*bytes, std::string_view("\0 ", 2)), GetDelimiters(vr));
        if (text.size() % 2 == 1) text += ' ';
        element->SetBytes(std::move(text));
    }
    if (DicomDataSetElement* const declaration = dataSet.Find(Tag::SpecificCharacterSet))
        declaration->SetBytes("ISO_IR 192");
}

}  // namespace

MultiCharSetDataType GetDeclaredCharSets(const DicomDataSet& dataSet,
                                         const MultiCharSetDataType& surroundings) {
    MultiCharSetDataType sets;
    if (!ReadValue(dataSet, AttributeId::SpecificCharacterSet, sets) || sets.IsEmpty()) return surroundings;
    return sets;
}

void ConvertTextsToUtf8(DicomDataSet& root) {
    ConvertTexts(root, MultiCharSetDataType());
    WriteValue(root, AttributeId::SpecificCharacterSet, MultiCharSetDataType(CharSet::Utf8),
               MultiCharSetDataType());
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
