#include "tools/filetools/DicomFileDumper.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "datamodel/dicomcodec/DicomElementText.h"
#include "datamodel/dicomcodec/DicomElementWalk.h"
#include "datamodel/values/DumpText.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Kind = DicomElementKind;
using VR = ValueRepresentation;

// Widths of the columns
constexpr std::size_t offsetWidth = 12;
constexpr std::size_t tagWidth = 13;
constexpr std::size_t nameWidth = 35;
constexpr std::size_t vrWidth = 4;
constexpr std::size_t vmWidth = 6;
constexpr std::size_t lengthWidth = 10;
constexpr std::size_t valueWidth = 64;

std::string ToColumn(std::string_view text, std::size_t width) {
    return TruncateString(text, ' ', width, "");
}

std::string ToUpperHex(std::uint64_t number, std::size_t width) {
    char digits[16];
    const char* const end = std::to_chars(std::begin(digits), std::end(digits), number, 16).ptr;
    const std::string_view text(digits, static_cast<std::size_t>(end - digits));
    return std::string(width - std::min(width, text.size()), '0') + ToUpper(text);
}

std::string GetValueText(const DicomDataElement& element) {
    return element.vr == VR::UN ? FormatRawBytes(element, rawBytesShown) : element.GetValueString();
}

std::string ToOneLine(std::string_view text) { return RemoveChar(ReplaceCharacter(text, '\n', ' '), '\r'); }

std::string EscapeForXml(std::string_view text) { return EscapeXmlEntities(EscapeXmlText(text)); }

}  // namespace

std::string DicomFileDumper::Dump(DicomFileDumpExtent* extent) {
    m_level = 0;
    m_text = GetHeader();
    const std::size_t headerSize = m_text.size();
    const bool complete = WalkDicomFile(m_path, *this);
    if (extent) {
        *extent = complete                      ? DicomFileDumpExtent::Everything
                  : m_text.size() == headerSize ? DicomFileDumpExtent::Nothing
                                                : DicomFileDumpExtent::Part;
    }
    m_text += GetFooter();
    return std::exchange(m_text, {});
}

std::string DicomFileDumperTxt::GetHeader() const {
    return (m_withOffsets ? ToColumn("Offset", offsetWidth) : std::string()) + ToColumn("Tag", tagWidth) +
           ToColumn("Description", nameWidth + 2) + ToColumn("VR", vrWidth) + ToColumn("VM", vmWidth) +
           ToColumn("Length", lengthWidth) + "Value\n\n";
}

int DicomFileDumperTxt::OnElement(DicomDataElement& element) {
    switch (element.kind) {
        case Kind::Value:
            AddElement(element);
            AddValue(element);
            break;
        case Kind::Sequence:
            AddElement(element);
            m_text += "...\n";
            ++m_level;
            AddMark("Sequence:");
            ++m_level;
            break;
        case Kind::Item:
            AddMark("Item:");
            ++m_level;
            break;
        case Kind::ItemDelimitation:
            --m_level;
            AddMark("End of Item.");
            break;
        case Kind::SequenceDelimitation:
            --m_level;
            AddMark("End of Sequence.");
            --m_level;
            break;
    }
    return 1;
}

void DicomFileDumperTxt::AddMark(std::string_view text) {
    if (m_withOffsets) m_text.append(offsetWidth, ' ');
    m_text.append(static_cast<std::size_t>(m_level), '\t');
    m_text += text;
    m_text += '\n';
}

void DicomFileDumperTxt::AddElement(const DicomDataElement& element) {
    if (m_withOffsets) m_text += ToColumn("0x" + ToUpperHex(element.elementOffset, 8), offsetWidth);
    m_text.append(static_cast<std::size_t>(m_level), '\t');
    m_text += "(" + ToUpperHex(element.group, 4) + "," + ToUpperHex(element.element, 4) + ")  ";
    m_text += TruncateString(element.name, ' ', nameWidth, "...") + "  ";
    m_text += ToColumn(element.GetVrText(), vrWidth);
    m_text += ToColumn(ValueMultiplicityTable::GetText(element.vm), vmWidth);
    m_text += ToColumn(UIntToString(element.length), lengthWidth);
}

void DicomFileDumperTxt::AddValue(const DicomDataElement& element) {
    std::string value = ToOneLine(GetValueText(element));
    const bool isShown = HasValueText(element.vr) || !value.empty();
    if (!isShown) value = valueNotShown;
    m_text += isShown ? "[" + value + "]" : value;

    const std::string details = ToOneLine(FormatDetails(element));
    if (!details.empty()) {
        m_text.append(valueWidth - std::min(valueWidth, value.size()), ' ');
        m_text += "        (" + details + ")";
    }
    m_text += '\n';
}

std::string DicomFileDumperXml::GetHeader() const {
    return "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\" ?>\n<DataSet>\n";
}

std::string DicomFileDumperXml::GetFooter() const { return "</DataSet>\n"; }

int DicomFileDumperXml::OnElement(DicomDataElement& element) {
    switch (element.kind) {
        case Kind::Value:
            AddOpenTag("DataElement", element);
            AddValue(element);
            AddLine("</DataElement>");
            break;
        case Kind::Sequence:
            AddOpenTag("DataSequence", element);
            ++m_level;
            break;
        case Kind::Item:
            AddLine("<DataSet>");
            ++m_level;
            break;
        case Kind::ItemDelimitation:
            --m_level;
            AddLine("</DataSet>");
            break;
        case Kind::SequenceDelimitation:
            --m_level;
            AddLine("</DataSequence>");
            break;
    }
    return 1;
}

// Everything stands inside the outer DataSet element.
void DicomFileDumperXml::AddLine(std::string_view text) {
    m_text.append(static_cast<std::size_t>(m_level + 1) * 2, ' ');
    m_text += text;
    m_text += '\n';
}

void DicomFileDumperXml::AddOpenTag(std::string_view name, const DicomDataElement& element) {
    std::string tag = "<" + std::string(name);
    const auto addAttribute = [&tag](std::string_view attribute, std::string_view value) {
        tag.append(" ").append(attribute).append("=\"").append(value).append("\"");
    };
    addAttribute("group", ToUpperHex(element.group, 4));
    addAttribute("element", ToUpperHex(element.element, 4));
    addAttribute("VR", element.GetVrText());
    addAttribute("VM", ValueMultiplicityTable::GetText(element.vm));
    addAttribute("name", EscapeForXml(element.name));
    addAttribute("length", UIntToString(element.length));
    AddLine(tag + ">");
}

void DicomFileDumperXml::AddValue(const DicomDataElement& element) {
    const auto addChild = [this](const std::string& name, const std::string& text) {
        AddLine("  <" + name + ">" + EscapeForXml(text) + "</" + name + ">");
    };
    const std::string details = FormatDetails(element);
    std::string value = FormatText(element);
    const bool isExplained = !details.empty() && details != value;
    // Bytes that do not decode are better than nothing.
    if (value.empty()) value = HasValueText(element.vr) ? GetValueText(element) : valueNotShown;
    addChild("Value", value);
    if (isExplained) addChild("Details", details);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
