#include "datamodel/dicomcodec/DicomElementText.h"

#include <gtest/gtest.h>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

TEST(DicomElementText, ExplainsValues) {
    const struct {
        std::uint32_t tag;
        VR vr;
        std::string bytes, charSets, details;
    } cases[] = {
        {0x00080016, VR::UI, "1.2.840.10008.5.1.4.1.1.7", "", "Secondary Capture Image Storage"},
        {0x00020010, VR::UI, "1.2.840.10008.1.2.1", "", "Explicit VR Little Endian"},
        {0x00080005, VR::CS, "\\ISO 2022 IR 87 ", "",
         "'ISO 2022 IR 6' (Default Repertoire - ISO 646 (G0)) \\ "
         "'ISO 2022 IR 87' (Japanese - JIS X 0208: Kanji (G0))"},
        {0x00080060, VR::CS, "XX", "", "Unknown Modality"},
        {0x00100040, VR::CS, "F ", "", "Female"},
        {0x00200020, VR::CS, "AL\\F", "", "Anterior Left \\ Foot"},
        {0x00280006, VR::US, std::string("\0\0", 2), "", "Color by Pixel (interlaced)"},
        {0x00280103, VR::US, std::string("\1\0", 2), "", "2's Complement"},
        {0x00280006, VR::US, "", "", "Unknown"},
        {0x00282110, VR::CS, "01", "", "True"},
        {0x00281054, VR::LO, "HU", "", "Hounsfield Units"},
        // A tag names an attribute, known or not.
        {0x00280009, VR::AT, std::string("\x18\0\x63\x10", 4), "", "(0018,1063) Frame Time"},
        {0x00280009, VR::AT, std::string("\x09\0\xAB\x01", 4), "", "(0009,01ab) Unknown"},
        {0x00280009, VR::AT, std::string("\x18\0\x63\x10\x18\0\x63\x10", 8), "", ""},
        // Texts come as UTF-8.
        {0x00100010, VR::PN, "M\xFCller^J\xF6rg^^", "ISO_IR 100", "Müller^Jörg"},
        {0x00081030, VR::LO, "\xE9t\xE9 \\ 2", "ISO_IR 100", "été \\ 2"},
        {0x00104000, VR::LT, "\xC4\xEF\xEA\r\n", "ISO_IR 126", "Δοκ\r\n"},
        {0x00280030, VR::DS, "0.1\\0.1 ", "", ""},
    };
    for (const auto& test : cases) {
        DicomDataSetElement node(test.tag, test.vr);
        node.SetBytes(test.bytes);
        MultiCharSetDataType charSets;
        charSets.FromString(test.charSets);
        EXPECT_EQ(FormatDetails(DicomDataElement(node, charSets)), test.details) << std::hex << test.tag;
    }
}

TEST(DicomElementText, ShowsRawBytes) {
    DicomDataSetElement node(0x00091001, VR::UN);
    const MultiCharSetDataType charSets;
    node.SetBytes("AB\x01\x80");
    EXPECT_EQ(FormatRawBytes(DicomDataElement(node, charSets), 4), R"(\x41\x42\x01\x80 => 'AB..')");
    EXPECT_EQ(FormatRawBytes(DicomDataElement(node, charSets), 2), R"(\x41\x42... => 'AB...')");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
