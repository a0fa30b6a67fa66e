#include "datamodel/dicomcodec/DicomElementText.h"

#include <algorithm>
#include <charconv>

#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/Modality.h"
#include "datamodel/codes/PanoramicTerms.h"
#include "datamodel/codes/PatientTerms.h"
#include "datamodel/codes/PixelTerms.h"
#include "datamodel/codes/SopClass.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/dictionary/DicomDictionary.h"
#include "datamodel/values/PatientOrientation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Element = DicomDataElement;
using VR = ValueRepresentation;

constexpr const char* betweenValues = " \\ ";

template <typename Terms>
std::string DescribeTerm(const Element& element) {
    return Terms::ToDescription(Terms::FromCode(element.GetValueString()));
}

template <typename Terms>
std::string DescribeNumber(const Element& element) {
    return Terms::ToDescription(element.GetValue<CodedNumberDataType<typename Terms::Enum>>().GetValue());
}

std::string DescribeCharSets(const Element& element) {
    return element.GetValue<MultiCharSetDataType>().ToDisplayString(betweenValues);
}

std::string DescribeOrientation(const Element& element) {
    std::vector<std::string> directions = Split(element.GetValueString(), valueSeparator);
    for (std::string& direction : directions) {
        PatientOrientationSetDataType letters;
        letters.FromString(direction);
        direction.clear();
        for (const auto& [rank, letter] : letters.Codes) {
            if (letter.IsEmpty()) continue;
            if (!direction.empty()) direction += ' ';
            direction += PatientOrientation::ToDescription(letter.GetValue());
        }
    }
    return Join(directions, betweenValues);
}

std::string DescribeLossyCompression(const Element& element) {
    return BooleanDataType::ToDescription(element.GetValueString() == "01");
}

struct CodedAttribute {
    int id;
    std::string (*describe)(const Element& element);
};

constexpr CodedAttribute codedAttributes[] = {
    {AttributeId::MediaStorageSOPClassUID, DescribeTerm<SOPClass>},
    {AttributeId::SOPClassUID, DescribeTerm<SOPClass>},
    {AttributeId::ReferencedSOPClassUID, DescribeTerm<SOPClass>},
    {AttributeId::TransferSyntaxUID, DescribeTerm<TransferSyntax>},
    {AttributeId::SpecificCharacterSet, DescribeCharSets},
    {AttributeId::Modality, DescribeTerm<Modality>},
    {AttributeId::PatientsSex, DescribeTerm<Sex>},
    {AttributeId::PatientOrientation, DescribeOrientation},
    {AttributeId::ImageLaterality, DescribeTerm<Laterality>},
    {AttributeId::PhotometricInterpretation, DescribeTerm<PhotometricInterpretation>},
    {AttributeId::PlanarConfiguration, DescribeNumber<PlanarConfiguration>},
    {AttributeId::PixelRepresentation, DescribeNumber<PixelRepresentation>},
    {AttributeId::RescaleType, DescribeTerm<ModalityLUTType>},
    {AttributeId::LossyImageCompression, DescribeLossyCompression},
    {AttributeId::Vornex_PanoramicImageType, DescribeTerm<PanoramicImageType>},
    {AttributeId::Vornex_PanoramicAcquisitionMode, DescribeTerm<PanoramicAcquisitionMode>},
    {AttributeId::Vornex_DentalArchType, DescribeTerm<DentalArchType>},
    {AttributeId::Vornex_DentalArchShape, DescribeTerm<DentalArchShape>},
    {AttributeId::Vornex_ImageLayerPosition, DescribeTerm<ImageLayerPosition>},
};

// (0010,0020) and the name of the attribute that a value names.
std::string DescribeTag(const std::string& digits) {
    std::uint32_t tag = 0;
    const char* const end = digits.data() + digits.size();
    if (digits.size() != 8 || std::from_chars(digits.data(), end, tag, 16).ptr != end) return {};
    return "(" + digits.substr(0, 4) + "," + digits.substr(4) + ") " +
           std::string(DicomDictionary::GetAttributeByTag(tag).name);
}

}  // namespace

bool HasValueText(ValueRepresentation vr) {
    return vr == VR::UN || ValueRepresentationTable::IsText(vr) || ValueRepresentationTable::IsNumeric(vr);
}

std::string ToHexEscapes(std::string_view bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 4);
    for (const char c : bytes) {
        const auto byte = static_cast<unsigned char>(c);
        text += {'\\', 'x', digits[byte >> 4], digits[byte & 15]};
    }
    return text;
}

std::string FormatRawBytes(const DicomDataElement& element, std::size_t count) {
    std::string bytes = element.GetRawBytes(count);
    const char* const ellipsis = element.length > count ? "..." : "";
    std::string text = ToHexEscapes(bytes) + ellipsis + " => '";
    std::replace_if(
        bytes.begin(), bytes.end(), [](char c) { return c < ' ' || c > '~'; }, '.');
    return text + bytes + ellipsis + "'";
}

std::string FormatText(const DicomDataElement& element) {
    switch (element.vr) {
        case VR::LO:
        case VR::SH:
            return element.GetValue<TextList>().ToText("\\");
        case VR::LT:
        case VR::ST:
        case VR::UT:
            return element.GetValue<WStringDataType>().GetText();
        case VR::PN:
            return element.GetValue<PersonNameList>().ToDisplayString("\\");
        default:
            return {};
    }
}

std::string FormatDetails(const DicomDataElement& element) {
    for (const CodedAttribute& attribute : codedAttributes)
        if (attribute.id == element.id) return attribute.describe(element);
    return element.vr == VR::AT ? DescribeTag(element.GetValueString()) : FormatText(element);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
