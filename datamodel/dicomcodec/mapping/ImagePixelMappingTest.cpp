#include <gtest/gtest.h>

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/MappingTestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Direction = ElementMapper::Direction;

// Two frames of 2 x 1 pixels with 8 bits.
void PutPixels(DicomDataSet& dataSet) {
    Put(dataSet, AttributeId::Rows, Words({2}));
    Put(dataSet, AttributeId::Columns, Words({1}));
    Put(dataSet, AttributeId::BitsAllocated, Words({8}));
    Put(dataSet, AttributeId::BitsStored, Words({8}));
    Put(dataSet, AttributeId::PhotometricInterpretation, "MONOCHROME2 ");
    Put(dataSet, AttributeId::NumberOfFrames, "2 ");
    Put(dataSet, AttributeId::PixelData, "abcd", ValueRepresentation::OB);
}

bool Read(DicomDataSet& dataSet, ImageDataRow& row, int options, unsigned int frame = 0) {
    PixelTransfer pixels;
    pixels.request.options = options;
    pixels.request.frame = frame;
    return Map(Direction::Read, dataSet, [&](ElementMapper& map) { MapImageRow(map, row, pixels); });
}

TEST(ImagePixelMapping, ReadsThePixelsThatAreAskedFor) {
    const struct {
        int options;
        unsigned int frame;
        const char* buffer;
        const char* frames[2];
    } cases[] = {
        {FillOption::None, 0, "", {"", ""}},          {FillOption::ImageBuffer, 0, "ab", {"", ""}},
        {FillOption::OneFrame, 1, "", {"", "cd"}},    {FillOption::IconAndFrame, 0, "", {"ab", ""}},
        {FillOption::AllFrames, 0, "", {"ab", "cd"}},
    };
    for (const auto& request : cases) {
        SCOPED_TRACE(request.options);
        DicomDataSet dataSet;
        PutPixels(dataSet);
        ImageDataRow row;
        EXPECT_TRUE(Read(dataSet, row, request.options, request.frame));
        EXPECT_EQ(row.ImagePixel.PixelData.ToByteString(), request.buffer);
        for (const unsigned int i : {0u, 1u}) {
            const FrameDataType* const frame = row.ImagePixel.Frames.GetFrame(i);
            EXPECT_EQ(frame ? frame->GetFragment(0).ToByteString() : "", request.frames[i]);
        }
    }
}

TEST(ImagePixelMapping, RefusesPixelsThatAreNotThere) {
    const struct {
        const char* what;
        int id;
        std::string bytes;
        int options;
        unsigned int frame;
        bool readable;
    } cases[] = {
        {"frame beyond the last", AttributeId::NumberOfFrames, "2 ", FillOption::None, 2, false},
        {"count without frames", AttributeId::NumberOfFrames, "2000000000", FillOption::AllFrames, 0, false},
        {"negative count", AttributeId::NumberOfFrames, "-3", FillOption::OneFrame, 0, true},
        {"no rows", AttributeId::Rows, "", FillOption::OneFrame, 0, false},
        {"no rows, but no pixels either", AttributeId::Rows, "", FillOption::None, 0, true},
    };
    for (const auto& damage : cases) {
        SCOPED_TRACE(damage.what);
        DicomDataSet dataSet;
        PutPixels(dataSet);
        Put(dataSet, damage.id, damage.bytes);
        ImageDataRow row;
        EXPECT_EQ(Read(dataSet, row, damage.options, damage.frame), damage.readable);
    }
}

TEST(ImagePixelMapping, StoredBitsFitIntoTheAllocatedOnes) {
    for (const int bits : {0, 9, 60000}) {
        DicomDataSet dataSet;
        PutPixels(dataSet);
        Put(dataSet, AttributeId::BitsStored, Words({bits}));
        ImageDataRow row;
        Read(dataSet, row, FillOption::None);
        EXPECT_EQ(row.ImagePixel.BitsStored.GetValue(), 8);
    }
}

// An icon is worth neither a lost image nor an error.
TEST(ImagePixelMapping, DamagedIconsAreMissingIcons) {
    DicomDataSet dataSet;
    PutPixels(dataSet);
    DicomDataSet& icon = PutItem(dataSet, AttributeId::IconImageSequence);
    PutPixels(icon);
    ImageDataRow row;
    EXPECT_TRUE(Read(dataSet, row, FillOption::IconAndFrame));
    EXPECT_FALSE(row.IconImage.IsPixelDataMissing());

    icon.Remove(GetAttributeTag(AttributeId::Columns));
    ImageDataRow other;
    EXPECT_TRUE(Read(dataSet, other, FillOption::IconAndFrame));
    EXPECT_TRUE(other.IconImage.IsPixelDataMissing());
    EXPECT_FALSE(other.ImagePixel.IsPixelDataMissing());

    EXPECT_TRUE(
        Map(Direction::Update, dataSet, [&other](ElementMapper& map) { MapImageRow(map, other, {}); }));
    EXPECT_EQ(Get(dataSet, AttributeId::IconImageSequence), "1 items") << "a row without icon leaves it";
}

// A grey icon cannot be laid out as its colour image.
TEST(ImagePixelMapping, ImagesDecodeWithoutTheirIcon) {
    DicomDataSet dataSet;
    PutPixels(dataSet);
    PutPixels(PutItem(dataSet, AttributeId::IconImageSequence));
    Put(dataSet, AttributeId::SamplesPerPixel, Words({3}));
    Put(dataSet, AttributeId::PhotometricInterpretation, "RGB ");
    Put(dataSet, AttributeId::PlanarConfiguration, Words({0}));
    Put(dataSet, AttributeId::PixelData, "abcdefghijkl", ValueRepresentation::OB);
    ImageDataRow row;
    ASSERT_TRUE(Read(dataSet, row, FillOption::IconAndFrame));
    const auto decoder = DataTransformerModule::CreateDataTransformerDecoder(
        TransferSyntax::ExplicitVRLittleEndian, 1, Interlacing::Pixels);
    EXPECT_TRUE(decoder->DecodeImage(row));
    EXPECT_EQ(row.ImagePixel.Frames.GetFrame(0)->GetFragment(0).ToByteString(), "abcdef");
    EXPECT_TRUE(row.IconImage.IsPixelDataMissing());
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
