#include "loading/FramePixels.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "datamodel/dicomcodec/controllers/NewInstance.h"

namespace {

using namespace BrelmontDental::DataModule;
using testing::ElementsAre;

// One row of pixels.
ImagePixelDataType MakePixels(const std::string& bytes, int bitsAllocated, int bitsStored, int columns,
                              int samples = 1) {
    ImagePixelDataType pixel;
    SetPixels(pixel, bitsAllocated, bitsStored, samples,
              samples == 3 ? PhotometricInterpretation::RGB : PhotometricInterpretation::Monochrome2);
    pixel.Rows.SetValue(1);
    pixel.Columns.SetValue(columns);
    pixel.DescribeFrames();
    PointerDataType block;
    block.SetBytes(bytes);
    pixel.Frames.CreateFrame(0).SetBuffer(0, block);
    return pixel;
}

std::vector<int> GetPlane(const BDBuffer2D& image, int plane) {
    const std::uint8_t* const row = image.GetRow(plane, 0);
    return {row, row + image.width};
}

void SetPalette(ImagePixelDataType& pixel, PaletteColor::Enum color, const std::string& entries, int bits) {
    LUTDataType& lut = pixel.PaletteLUTs.Item(color);
    lut.NumberOfEntries.SetValue(static_cast<int>(entries.size()) * 8 / bits);
    lut.FirstMappedValue.SetValue(10);
    lut.BitsAllocated.SetValue(bits);
    lut.BitsStored.SetValue(bits);
    lut.Data.SetBytes(entries);
}

TEST(FramePixels, ComeInPlanesWhateverTheirOrder) {
    ImagePixelDataType pixel = MakePixels("abcdef", 8, 8, 2, 3);
    BDImage image;
    ASSERT_TRUE(ExtractPixels(pixel, image, 0));
    EXPECT_THAT(GetPlane(image, 0), ElementsAre('a', 'd'));
    EXPECT_THAT(GetPlane(image, 2), ElementsAre('c', 'f'));
    pixel.Frames.Interlacing.SetValue(Interlacing::ReversedPixels);
    ASSERT_TRUE(ExtractPixels(pixel, image, 0));
    EXPECT_THAT(GetPlane(image, 0), ElementsAre('c', 'f'));

    EXPECT_FALSE(ExtractPixels(pixel, image, 1));
    EXPECT_FALSE(image.IsValid());
    pixel.Frames.Rows.SetValue(2);
    EXPECT_FALSE(ExtractPixels(pixel, image, 0)) << "the second row is missing";
}

TEST(FramePixels, LackBitsThatDoNotBelongToThem) {
    BDImage image;
    ASSERT_TRUE(ExtractPixels(MakePixels("\x05\xF1\xFF\x0F", 16, 8, 2), image, 0));
    EXPECT_EQ(image.bits, 8);
    EXPECT_THAT(GetPlane(image, 0), ElementsAre(5, 255));

    // In old files samples may lie above the lowest bits.
    ImagePixelDataType pixel = MakePixels("\x5F\xF0\xFF\x0F", 16, 8, 2);
    pixel.HighBit.SetValue(11);
    ASSERT_TRUE(ExtractPixels(pixel, image, 0));
    EXPECT_THAT(GetPlane(image, 0), ElementsAre(5, 255));
}

TEST(FramePixels, TakeColoursFromThePalette) {
    ImagePixelDataType pixel = MakePixels(std::string("\0\x0A\x0B\xFF", 4), 8, 8, 4);
    pixel.PhotometricInterpretation.SetValue(PhotometricInterpretation::PaletteColor);
    BDImage image;
    EXPECT_FALSE(ExtractPixels(pixel, image, 0)) << "no palette";
    SetPalette(pixel, PaletteColor::Red, "\x01\x02", 8);
    SetPalette(pixel, PaletteColor::Green, std::string("\0\x03\0\x04", 4), 16);
    SetPalette(pixel, PaletteColor::Blue, "\x05\x06", 8);
    ASSERT_TRUE(ExtractFramePixels(pixel, image, 0, 0));
    EXPECT_EQ(image.components, 3);
    EXPECT_THAT(GetPlane(image, 0), ElementsAre(1, 1, 2, 2));
    EXPECT_THAT(GetPlane(image, 1), ElementsAre(3, 3, 4, 4));
    EXPECT_THAT(GetPlane(image, 2), ElementsAre(5, 5, 6, 6));
}

TEST(FramePixels, TakeAWindowNarrowerThanOneValueFromEdgeToEdge) {
    ImagePixelDataType pixel = MakePixels("\x0A\x3C\xFE", 8, 8, 3);
    pixel.ModalityLUT.Rescale.RescaleSlope.SetValue(0.004);
    pixel.ModalityLUT.Rescale.RescaleIntercept.SetValue(0);
    pixel.VOILUT.Windows.Item(0).Center.SetValue(0.44);
    pixel.VOILUT.Windows.Item(0).Width.SetValue(0.8);
    BDImage image;
    ASSERT_TRUE(ExtractFramePixels(pixel, image, 0, 0));
    EXPECT_THAT(GetPlane(image, 0), ElementsAre(0, 64, 255));
}

TEST(FramePixels, StayAsTheyAreWithoutAWindow) {
    ImagePixelDataType pixel = MakePixels("\x01\x80\xFE", 8, 8, 3);
    pixel.ModalityLUT.Rescale.RescaleSlope.SetValue(3);
    pixel.ModalityLUT.Rescale.RescaleIntercept.SetValue(-7);
    BDImage image;
    ASSERT_TRUE(ExtractFramePixels(pixel, image, 0, 5));
    EXPECT_THAT(GetPlane(image, 0), ElementsAre(0x01, 0x80, 0xFE));
    pixel.PhotometricInterpretation.SetValue(PhotometricInterpretation::Monochrome1);
    ASSERT_TRUE(ExtractFramePixels(pixel, image, 0, 0));
    EXPECT_THAT(GetPlane(image, 0), ElementsAre(0xFE, 0x7F, 0x01));
}

}  // namespace
