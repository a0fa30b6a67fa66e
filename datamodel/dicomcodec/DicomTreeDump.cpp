#include "datamodel/dicomcodec/DicomTreeDump.h"

#include <algorithm>

#include "datamodel/dicomcodec/DicomElementText.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Kind = DicomElementKind;
using VR = ValueRepresentation;

std::string ToFourDigits(std::uint16_t number) { return ToUpper(IntToStringWidth(number, 4, true)); }

std::string GetLabel(const DicomDataElement& element) {
    return "(" + ToFourDigits(element.group) + "," + ToFourDigits(element.element) + ") ";
}

std::string GetLengthText(const DicomDataElement& element) {
    return (element.length == undefinedLength ? "-1" : IntToString(element.length)) + " ";
}

bool IsReadable(std::string_view text) {
    const auto isControl = [](char c) {
        return (c >= 0 && c < ' ' && whiteSpace.find(c) == std::string_view::npos) || c == 0x7F;
    };
    return IsValidUtf8(text) && std::none_of(text.begin(), text.end(), isControl);
}

// A value that only its maker knows is often a text all the same.
std::string GetUnknownValue(const DicomDataElement& element) {
    constexpr std::size_t longestText = 64;
    const std::string text = element.GetRawBytes(longestText);
    const bool isWhole = element.length <= longestText;
    if (!IsReadable(text) || !(isWhole || IsValidAscii(text))) return FormatRawBytes(element, rawBytesShown);
    return isWhole ? text : text + "...";
}

std::string GetValue(const DicomDataElement& element) {
    if (element.vr == VR::UN) return GetUnknownValue(element);
    if (!HasValueText(element.vr) && element.vr != VR::AT) return valueNotShown;
    const std::string text = FormatText(element);
    return text.empty() ? element.GetValueString() : text;
}

DicomTreeDumpInterface::Columns GetColumns(const DicomDataElement& element) {
    const bool isSequence = element.kind == Kind::Sequence;
    return {std::string(element.GetVrText()), GetLengthText(element), std::string(element.name),
            isSequence ? std::string() : GetValue(element),
            isSequence ? std::string() : FormatDetails(element)};
}

}  // namespace

DicomTreeDumpDataAdapterCallbackHandler::DicomTreeDumpDataAdapterCallbackHandler(DicomTreeDumpInterface& tree,
                                                                                 const std::string& title)
    : m_tree(tree) {
    m_tree.BeginDataSet(title);
}

DicomTreeDumpDataAdapterCallbackHandler::~DicomTreeDumpDataAdapterCallbackHandler() { m_tree.EndDataSet(); }

int DicomTreeDumpDataAdapterCallbackHandler::OnElement(DicomDataElement& element) {
    switch (element.kind) {
        case Kind::Value:
            m_tree.AddElement(GetLabel(element), GetColumns(element));
            break;
        case Kind::Sequence:
            m_itemCounts.push_back(0);
            m_tree.BeginSequence(GetLabel(element), GetColumns(element));
            break;
        case Kind::Item:
            m_tree.BeginItem("Item #" + IntToString(++m_itemCounts.back()));
            break;
        case Kind::ItemDelimitation:
            m_tree.EndItem();
            break;
        case Kind::SequenceDelimitation:
            m_itemCounts.pop_back();
            m_tree.EndLevel();
            break;
    }
    return 1;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
