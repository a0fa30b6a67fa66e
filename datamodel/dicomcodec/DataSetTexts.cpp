#include "datamodel/dicomcodec/DataSetTexts.h"

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/dicomcodec/ElementEncoding.h"
#include "datamodel/dicomcodec/UnknownContent.h"
#include "datamodel/dictionary/UnlistedAttributes.h"
#include "datamodel/values/CodedText.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

constexpr std::string_view padding("\0 ", 2);
constexpr std::string_view itemTag("\xFE\xFF\x00\xE0", 4);

// What separates parts that each begin in the first character set again, the outermost first.
std::string_view GetDelimiters(VR vr) {
    if (vr == VR::PN) return "\\=^";
    return vr == VR::LO || vr == VR::SH ? "\\" : "";
}

// Unknown or UN when neither the file nor the standard tells.
VR FindVr(const DicomDataSetElement& element, const DicomDataSet& dataSet) {
    // What a private element of somebody else is only its maker knows.
    const bool isForeign = TagGroup(element.GetTag()) % 2 == 1 && !HasOwnPrivateGroup(dataSet);
    if (isForeign) return element.GetVr();
    const VR vr = GetKnownVr(element, DicomDictionary::GetAttributeByTag(element.GetTag()));
    return vr == VR::Unknown || vr == VR::UN ? GetKindOfUnlistedAttribute(element.GetTag()) : vr;
}

// Escape sequences make other characters of the same bytes.
bool IsTheSameInEverySet(std::string_view bytes) {
    return IsValidAscii(bytes) && bytes.find('\x1B') == std::string::npos;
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

bool ConvertValue(DicomDataSetElement& element, const MultiCharSetDataType& sets,
                  std::string_view delimiters) {
    const std::string* const bytes = element.GetBytes();
    if (!bytes) return false;
    if (IsTheSameInEverySet(*bytes)) return true;
    if (!AreCharSetsKnown(sets)) return false;
    std::string text = ToUtf8(sets, TrimRight(*bytes, padding), delimiters);
    if (text.size() % 2 == 1) text += ' ';
    element.SetBytes(std::move(text));
    return true;
}

bool ConvertTexts(DicomDataSet& dataSet, const MultiCharSetDataType& surroundings, int depth);

bool ConvertItems(const DicomDataSetElement& sequence, const MultiCharSetDataType& sets, int depth) {
    return std::ranges::all_of(sequence.GetItems(),
                               [&](const auto& item) { return ConvertTexts(*item, sets, depth + 1); });
}

// It stays a block of bytes unless one of its texts changes.
bool ConvertHiddenSequence(DicomDataSet& dataSet, std::uint32_t tag, const std::string& bytes,
                           const MultiCharSetDataType& sets, int depth) {
    std::unique_ptr<DicomDataSetElement> sequence = ReadHiddenSequence(tag, bytes);
    if (!sequence || !ConvertItems(*sequence, sets, depth)) return false;
    const auto isEqual = [](const auto& first, const auto& second) { return IsEqual(*first, *second); };
    if (!std::ranges::equal(sequence->GetItems(), ReadHiddenSequence(tag, bytes)->GetItems(), isEqual))
        dataSet.Replace(std::move(sequence));
    return true;
}

// May put another element in the place of this one.
bool ConvertElement(DicomDataSetElement& element, DicomDataSet& dataSet, const MultiCharSetDataType& sets,
                    int depth) {
    if (element.GetForm() != DicomDataSetElement::Form::Value) return ConvertItems(element, sets, depth);
    // Of the representations that the table lacks only this one is a text in the declared sets.
    if (!element.GetVrLetters().empty())
        return element.GetVrLetters() != "UC" || ConvertValue(element, sets, GetDelimiters(VR::LO));
    const VR vr = FindVr(element, dataSet);
    if (vr != VR::Unknown && vr != VR::UN && vr != VR::SQ)
        return !ValueRepresentationTable::GetEntry(vr).characterSet ||
               ConvertValue(element, sets, GetDelimiters(vr));

    const std::string* const bytes = element.GetBytes();
    if (!bytes) return false;
    if (bytes->starts_with(itemTag))
        return ConvertHiddenSequence(dataSet, element.GetTag(), *bytes, sets, depth);
    if (IsTheSameInEverySet(*bytes)) return true;
    const UnknownContent content = GuessContent(sets, *bytes);
    if (content != UnknownContent::Text) return content == UnknownContent::Other;
    // Between sets with escape sequences a name and another text may read differently.
    return ToUtf8(sets, *bytes, GetDelimiters(VR::PN)) == ToUtf8(sets, *bytes, GetDelimiters(VR::LO)) &&
           ConvertValue(element, sets, GetDelimiters(VR::LO));
}

bool ConvertTexts(DicomDataSet& dataSet, const MultiCharSetDataType& surroundings, int depth) {
    // Each hidden sequence is read anew and so escapes the limit of the reader.
    constexpr int deepestNesting = 256;
    if (depth > deepestNesting) return false;
    const MultiCharSetDataType sets = GetDeclaredCharSets(dataSet, surroundings);
    for (std::size_t i = 0; i < dataSet.GetElements().size(); ++i) {
        DicomDataSetElement& element = *dataSet.GetElements()[i];
        // The meta group knows no character sets.
        if (TagGroup(element.GetTag()) != 0x0002 && !ConvertElement(element, dataSet, sets, depth))
            return false;
    }
    if (DicomDataSetElement* const declaration = dataSet.Find(Tag::SpecificCharacterSet))
        declaration->SetBytes("ISO_IR 192");
    return true;
}

}  // namespace

MultiCharSetDataType GetDeclaredCharSets(const DicomDataSet& dataSet,
                                         const MultiCharSetDataType& surroundings) {
    MultiCharSetDataType sets;
    if (!ReadValue(dataSet, AttributeId::SpecificCharacterSet, sets) || sets.IsEmpty()) return surroundings;
    return sets;
}

bool ConvertTextsToUtf8(DicomDataSet& root) {
    return ConvertTexts(root, MultiCharSetDataType(), 0) &&
           WriteValue(root, AttributeId::SpecificCharacterSet, MultiCharSetDataType(CharSet::Utf8),
                      MultiCharSetDataType());
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
