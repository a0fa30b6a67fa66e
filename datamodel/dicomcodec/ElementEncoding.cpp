#include "datamodel/dicomcodec/ElementEncoding.h"

#include <algorithm>
#include <iterator>

#include "datamodel/dictionary/DicomDictionary.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

// Representations younger than the table, by their letters.
struct YoungVr {
    char letters[2];
    VR vr;
    unsigned unit;
};
constexpr YoungVr youngVrs[] = {
    {{'O', 'D'}, VR::UN, 8}, {{'O', 'L'}, VR::UN, 4}, {{'O', 'V'}, VR::UN, 8}, {{'S', 'V'}, VR::UN, 8},
    {{'U', 'V'}, VR::UN, 8}, {{'U', 'C'}, VR::UT, 1}, {{'U', 'R'}, VR::UT, 1},
};

const YoungVr* FindYoungVr(char first, char second) {
    const auto found = std::find_if(std::begin(youngVrs), std::end(youngVrs), [=](const YoungVr& young) {
        return young.letters[0] == first && young.letters[1] == second;
    });
    return found == std::end(youngVrs) ? nullptr : found;
}

bool IsLongForm(VR vr) {
    return vr == VR::OB || vr == VR::OF || vr == VR::OW || vr == VR::SQ || vr == VR::UN || vr == VR::UT;
}

bool IsCapital(char letter) { return letter >= 'A' && letter <= 'Z'; }
char ToCapital(char letter) {
    return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 32) : letter;
}

// A small number at the start of an element's value; the fallback when there is none.
int ReadWord(const DicomDataSet& dataSet, std::uint32_t tag, int fallback) {
    const DicomDataSetElement* const element = dataSet.Find(tag);
    unsigned char bytes[2];
    if (!element || element->ReadBytes(0, bytes, sizeof bytes) != sizeof bytes) return fallback;
    return bytes[0] | bytes[1] << 8;
}

constexpr std::uint32_t privateCreator0009 = 0x00090011;
constexpr std::string_view ownCreators[] = {"VORNEX", "VaskDentalPrivate"};

}  // namespace

TransferSyntax::Enum GetNamedSyntax(const DicomDataSet& root) {
    const DicomDataSetElement* const element = root.Find(Tag::TransferSyntaxUID);
    const std::string* const uid = element ? element->GetBytes() : nullptr;
    return uid ? TransferSyntax::FromUID(Trim(*uid, std::string_view("\0 ", 2))) : TransferSyntax::Unknown;
}

DicomEncoding GetEncoding(TransferSyntax::Enum transferSyntax) {
    if (transferSyntax == TransferSyntax::ImplicitVRLittleEndian) return DicomEncoding::ImplicitLittleEndian;
    if (transferSyntax == TransferSyntax::ExplicitVRBigEndian) return DicomEncoding::ExplicitBigEndian;
    return DicomEncoding::ExplicitLittleEndian;
}

ElementContext ElementContext::Enter(const DicomDataSet& dataSet) const {
    return {ReadWord(dataSet, Tag::PixelRepresentation, signedPixels) == 1,
            ReadWord(dataSet, Tag::BitsAllocated, wordPixels ? 16 : 8) > 8, HasOwnPrivateGroup(dataSet)};
}

bool IsForeign(std::uint32_t tag, const ElementContext& context) {
    return TagGroup(tag) == TagGroup(privateCreator0009) && !context.ownPrivateGroup;
}

bool HasOwnPrivateGroup(const DicomDataSet& dataSet) {
    const DicomDataSetElement* const creator = dataSet.Find(privateCreator0009);
    const std::string* const name = creator ? creator->GetBytes() : nullptr;
    return !name || std::find(std::begin(ownCreators), std::end(ownCreators), TrimRight(*name)) !=
                        std::end(ownCreators);
}

ValueRepresentation GetImplicitVr(std::uint32_t tag) {
    const std::uint16_t group = TagGroup(tag);
    const std::uint16_t element = TagElement(tag);
    if (element == 0) return VR::UL;
    if (group % 2 == 1 && element >= 0x10 && element <= 0xFF) return VR::LO;
    // Curves and overlays repeat in every second group; the dictionary has the first one.
    if (group % 2 == 0 && ((group & 0xFF00) == 0x5000 || (group & 0xFF00) == 0x6000)) tag &= 0xFF00FFFF;
    return DicomDictionary::GetAttributeByTag(tag).vr;
}

ValueRepresentation ResolveVr(ValueRepresentation vr, std::uint32_t tag, const ElementContext& context) {
    const VR number = context.signedPixels ? VR::SS : VR::US;
    if (vr == VR::XS) return number;
    if (vr == VR::SW) return tag == Tag::LUTData ? VR::OW : number;
    if (vr == VR::OX) return context.wordPixels ? VR::OW : VR::OB;
    return vr;
}

ValueRepresentation ResolveVr(const DicomDataSetElement& element, const ElementContext& context) {
    if (element.IsSequence()) return VR::SQ;
    if (element.IsEncapsulated()) return VR::OB;
    return ResolveVr(element.GetVr(), element.GetTag(), context);
}

VrLayout ParseVr(char first, char second) {
    if (const YoungVr* const young = FindYoungVr(first, second)) return {young->vr, false, true, young->unit};
    const char letters[2] = {ToCapital(first), ToCapital(second)};
    const VR vr = ValueRepresentationTable::FromText({letters, 2});
    if (vr != VR::Unknown)
        return {vr, true, IsLongForm(vr), static_cast<unsigned>(ValueRepresentationTable::GetValueSize(vr))};
    // Every new representation of the standard has the long form.
    if (IsCapital(first) && IsCapital(second)) return {VR::UN, false, true, 1};
    return {VR::Unknown, true, false, 1};
}

ElementHeader GetElementHeader(const DicomDataSetElement& element, const ElementContext& context) {
    const std::string_view own = element.GetVrLetters();
    if (!own.empty()) return {{own[0], own[1]}, true, ParseVr(own[0], own[1]).unit};
    const VR vr = ResolveVr(element, context);
    const bool longForm = IsLongForm(vr);
    if (vr == VR::Unknown || (!longForm && element.GetLength() > 0xFFFE)) return {{'U', 'N'}, true, 1};
    const std::string_view text = ValueRepresentationTable::GetText(vr);
    return {{text[0], text[1]}, longForm, static_cast<unsigned>(ValueRepresentationTable::GetValueSize(vr))};
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
