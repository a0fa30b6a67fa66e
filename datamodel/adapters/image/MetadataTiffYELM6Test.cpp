#include "datamodel/adapters/image/MetadataTiffYELM6.h"

#include <gtest/gtest.h>

#include <cstring>

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {
namespace {

struct Part {
    std::size_t offset;
    std::string bytes;
};

std::string Block(std::size_t length, int version, const std::vector<Part>& parts) {
    std::string block(length, '\0');
    if (version) block.replace(0, 2, {static_cast<char>(version & 0xFF), static_cast<char>(version >> 8)});
    for (const Part& part : parts) block.replace(part.offset, part.bytes.size(), part.bytes);
    return block;
}

std::string Float(float value) {
    std::string bytes(sizeof value, '\0');
    std::memcpy(bytes.data(), &value, sizeof value);
    return bytes;
}

std::string Panorama(char pixelKind, int start, int width) {
    std::string bytes(56, '\0');
    bytes[0] = 'P';
    bytes[1] = pixelKind;
    bytes[14] = 1;
    bytes.replace(16, 4,
                  {static_cast<char>(start), static_cast<char>(start >> 8), static_cast<char>(width),
                   static_cast<char>(width >> 8)});
    return bytes;
}

std::string Describe(const MetadataTiffYELM6& metadata) {
    if (!metadata.IsValid()) return "none";
    const YELM6Metadata& values = metadata.Get();
    std::string text = values.date.IsDateValid() ? values.date.Format("%Y-%m-%d") : "no date";
    text += "|" + values.description + "|" + values.modelName + "|";
    for (const auto& [position, tooth] : values.teeth.teeth)
        text += ToothNumber::ToIsoText(tooth.GetValue()) + " ";
    return text + "|" + FormatDouble(values.pixelSpacingX) + " " + FormatDouble(values.pixelSpacingY);
}

TEST(MetadataTiffYELM6, ReadsEveryLayout) {
    const BDBuffer2DInfo sensor(480, 380, 1, 8), large(1200, 900, 1, 8), camera(640, 480, 3, 8);
    const std::vector<Part> modern = {{2, "20210704"}, {10, "x"}, {266, "3638"}};
    const auto with = [&modern](std::vector<Part> parts) {
        parts.insert(parts.begin(), modern.begin(), modern.end());
        return parts;
    };
    const struct {
        BDBuffer2DInfo format;
        std::string block;
        const char* expected;
    } cases[] = {
        {sensor, Block(45, 0, {{0, "31/12/85"}, {8, "molar"}, {40, "36"}}),
         "1985-12-31|molar|QVT Model A|36 |0.05828 0.04884"},
        {sensor, Block(48, 0x5401, {{2, "01.02.07"}, {10, "M\374ller"}, {42, "55"}}),
         "2007-02-01|Müller|QVT Model A|55 |0.05828 0.04884"},
        {{768, 512, 1, 8},
         Block(278, 0x5402, {{2, "01/02/79"}, {266, "48"}}),
         "2079-02-01||QVT Model B|48 |0.039 0.039"},
        {large, Block(334, 0x5404, {{2, "30/02/07"}, {274, Panorama(1, 0, 1200)}, {266, "48"}}),
         "no date||Generic panoramic||0.08 0.08"},
        {large, Block(334, 0x5405, {{274, Panorama(1, 1, 1200)}, {266, "48"}}), "no date||Unknown|48 |0 0"},
        {sensor, Block(335, 0x5406, modern), "2021-07-04|x|QVT Model A|36 38 |0.05828 0.04884"},
        {sensor, Block(343, 0x5407, with({{335, Float(0.025f)}, {339, Float(0.025f)}})),
         "2021-07-04|x|QVT Model D|36 38 |0.025 0.025"},
        {sensor, Block(348, 0x5408, with({{340, Float(0.035f)}, {344, Float(0.035f)}, {334, "\1"}})),
         "2021-07-04|x|QVT Model C|36 38 |0.035 0.035"},
        {sensor, Block(354, 0x5409, with({{340, Float(0.035f)}, {344, Float(0.035f)}})),
         "2021-07-04|x|QVT Model B|36 38 |0.035 0.035"},
        {sensor, Block(354, 0x5409, with({{340, Float(0.019f)}, {344, Float(0.019f)}})),
         "2021-07-04|x|Unknown|36 38 |0.019 0.019"},
        {sensor, Block(354, 0x5409, with({{340, std::string(8, '\377')}})),
         "2021-07-04|x|Unknown|36 38 |0 0"},
        // Panoramic by its descriptor, which does not fit the image
        {sensor, Block(354, 0x5409, with({{274, Panorama(0, 0, 481)}})),
         "2021-07-04|x|Generic panoramic|36 38 |0 0"},
        {camera, Block(56, 0, {{14, "01/02/97"}, {22, "11"}, {24, "front"}}),
         "1997-02-01|front|Frame Grabber||0 0"},
        {camera, Block(288, 0x5402, {{16, "01/02/07"}, {24, "21"}, {26, "48"}}),
         "1907-02-01||Frame Grabber|21 48 |0 0"},
        {camera, Block(289, 0x5403, {{16, "20070201"}, {32, "front"}}), "2007-02-01|front|||0 0"},
        // No such block: a length that does not go with the version, other pixels, somebody else's text
        {sensor, Block(343, 0x5409, modern), "none"},
        {{480, 380, 1, 16}, Block(335, 0x5406, modern), "none"},
        {camera, Block(335, 0x5406, modern), "none"},
        {camera, "Seen from the left, with the retractor, after cleaning." + std::string(1, '\0'), "none"},
        {sensor, "2nd of two pictures made on the same morning" + std::string(1, '\0'), "none"},
        {sensor, "", "none"},
    };
    for (const auto& test : cases) {
        const MetadataTiffYELM6 metadata(test.block, test.format, ToothNotation::Undecided);
        EXPECT_EQ(Describe(metadata), test.expected) << test.block.size();
    }
}

TEST(MetadataTiffYELM6, ReadsHowTheImageWasShown) {
    const std::string settings("\376\3\37\4\1\2\3\4\0\5", 10);  // from brightness to filter type
    const struct {
        int version;
        std::size_t length;
        std::vector<int> expected;
    } cases[] = {
        {0x5405, 334, {0, 0, 0, 1, 0, 0, 0, 1, 0, 0}},
        {0x5406, 335, {3, 0, 0, 1, -2, 3, 4, 1, 0, 0}},
        {0x5409, 354, {3, 5, -2, 1, -2, 3, 4, 1, 0x201, 0x403}},
    };
    for (const auto& test : cases) {
        std::string block = Block(test.length, test.version, {{330, settings.substr(0, test.length - 330)}});
        if (test.length == 354) block.replace(348, 2, "\376\377");
        const MetadataTiffYELM6 metadata(block, {100, 100, 1, 8}, ToothNotation::Undecided);
        ASSERT_TRUE(metadata.IsValid());
        const YELM6DisplayParameters& display = metadata.Get().display;
        EXPECT_EQ((std::vector<int>{display.enhancedLut, display.filterType, display.filterParams,
                                    display.lutVisu, display.brightness, display.contrast, display.gamma,
                                    display.inverse, display.darkValue, display.saturationValue}),
                  test.expected)
            << test.version;
    }
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
