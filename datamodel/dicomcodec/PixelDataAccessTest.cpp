#include "datamodel/dicomcodec/PixelDataAccess.h"

#include <gtest/gtest.h>

#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using namespace std::string_literals;

// Pixels of 2 x 2 bytes.
ImagePixelDataType MakeDescription(int samples = 1) {
    ImagePixelDataType pixel;
    pixel.Rows.SetValue(2);
    pixel.Columns.SetValue(2);
    pixel.BitsAllocated.SetValue(8);
    pixel.BitsStored.SetValue(8);
    pixel.SamplesPerPixel.SetValue(samples);
    pixel.PlanarConfiguration.SetValue(PlanarConfiguration::ByPlane);
    return pixel;
}

std::string Join(const FrameDataType* frame) {
    std::string bytes;
    for (unsigned int i = 0; frame && !frame->GetFragment(i).IsNull(); ++i)
        bytes += frame->GetFragment(i).ToByteString() + "|";
    return bytes;
}

void SetNumberOfFrames(DicomDataSet& dataSet, int count) {
    WriteValue(dataSet, AttributeId::NumberOfFrames, NumberDataType<int>(count), MultiCharSetDataType());
}

TEST(PixelDataAccess, JoinsTheFragmentsOfAFrame) {
    const std::string jpeg = "\xFF\xD8";
    const struct {
        const char* name;
        int frames;
        std::vector<std::string> fragments;
        std::vector<std::string> joined;
    } cases[] = {
        {"one frame takes all", 1, {"", "ab", "cd"}, {"abcd|"}},
        {"one fragment for each", 2, {"", "ab", "cd"}, {"ab|", "cd|"}},
        {"by the offset table", 2, {"\x00\x00\x00\x00\x14\x00\x00\x00"s, "ab", "cd", "ef"}, {"abcd|", "ef|"}},
        {"a table that leads nowhere",
         2,
         {"\x00\x00\x00\x00\x11\x00\x00\x00"s, jpeg, "cd", jpeg},
         {jpeg + "cd|", jpeg + "|"}},
        {"by the beginnings of streams", 2, {"", jpeg, "cd", jpeg, "ef"}, {jpeg + "cd|", jpeg + "ef|"}},
        {"not to be told", 2, {"", "ab", "cd", "ef"}, {}},
        {"fewer than the file says", 3, {"", "ab", "cd"}, {}},
    };
    for (const auto& [name, count, fragments, joined] : cases) {
        SCOPED_TRACE(name);
        auto stream = std::make_shared<MemoryDataStream>();
        std::vector<DicomFragment> places;
        for (const std::string& fragment : fragments) {
            stream->Append("12345678");  // an item header
            places.push_back({stream->Append(fragment), static_cast<std::uint32_t>(fragment.size())});
        }
        DicomDataSet dataSet;
        SetNumberOfFrames(dataSet, count);
        dataSet.Replace(std::make_unique<DicomDataSetElement>(Tag::PixelData, ValueRepresentation::OB))
            .SetFragments(stream, places);
        ImagePixelDataType pixel = MakeDescription();
        EXPECT_EQ(ReadFrames(dataSet, 0, static_cast<unsigned int>(count), pixel), !joined.empty());
        ASSERT_EQ(pixel.Frames.GetFrameCount(), joined.size());
        for (unsigned int i = 0; i < joined.size(); ++i) EXPECT_EQ(Join(pixel.Frames.GetFrame(i)), joined[i]);
    }
}

TEST(PixelDataAccess, ReadsNativeFrames) {
    DicomDataSet dataSet;
    SetNumberOfFrames(dataSet, 2);
    dataSet.Replace(std::make_unique<DicomDataSetElement>(Tag::PixelData, ValueRepresentation::OB))
        .SetBytes("aaaabbbbccccddddeeeeff");
    ImagePixelDataType colour = MakeDescription(3);
    EXPECT_TRUE(ReadFrames(dataSet, 0, 2, colour));
    EXPECT_EQ(Join(colour.Frames.GetFrame(0)), "aaaa|bbbb|cccc|");
    // The file ends within the last plane.
    EXPECT_EQ(Join(colour.Frames.GetFrame(1)), "dddd|eeee|ff\0\0|"s);
    EXPECT_FALSE(ReadFrames(dataSet, 2, 3, colour));

    // Sizes that nobody could believe
    ImagePixelDataType huge = MakeDescription();
    huge.Rows.SetValue(65535);
    huge.Columns.SetValue(65535);
    EXPECT_FALSE(ReadFrames(dataSet, 0, 1, huge));
    huge.BitsAllocated.SetValue(12);
    EXPECT_FALSE(ReadFrames(dataSet, 0, 1, huge));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
