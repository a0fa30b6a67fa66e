#include "datamodel/values/ImagePixel.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

namespace {

ImagePixelDataType MakeImage(int samples, int planarConfiguration) {
    ImagePixelDataType image;
    image.SamplesPerPixel.SetValue(samples);
    if (planarConfiguration >= 0) image.PlanarConfiguration.FromString(planarConfiguration);
    image.Rows.SetValue(2);
    image.Columns.SetValue(3);
    image.BitsAllocated.SetValue(16);
    image.BitsStored.SetValue(12);
    image.PixelRepresentation.FromString(1);
    return image;
}

}  // namespace

TEST(ImagePixelTest, DescribesItsFrames) {
    struct Case {
        int samples, planarConfiguration;
        bool described;
        int stride;
        Interlacing::Enum interlacing;
    };
    const Case cases[] = {
        {1, -1, true, 6, Interlacing::Planes},
        {3, 0, true, 18, Interlacing::Pixels},
        {3, 1, true, 6, Interlacing::Planes},
        {3, -1, false, 0, Interlacing::Planes},
    };
    for (const Case& c : cases) {
        ImagePixelDataType image = MakeImage(c.samples, c.planarConfiguration);
        EXPECT_EQ(image.DescribeFrames(), c.described) << c.samples << " " << c.planarConfiguration;
        EXPECT_EQ(image.Frames.RowStride.GetValue(), c.stride);
        EXPECT_EQ(image.Frames.Interlacing.GetValue(), c.interlacing);
        EXPECT_EQ(image.Frames.SignedPixels.GetValue(), c.described);
        EXPECT_EQ(image.GetNativeSize(3), 36u);
    }

    ImagePixelDataType image = MakeImage(1, -1);
    image.SamplesPerPixel.Clear();
    EXPECT_TRUE(image.DescribeFrames());
    EXPECT_TRUE(image.SamplesPerPixel.HasValue(1));
    image.BitsAllocated.SetValue(12);
    EXPECT_FALSE(image.DescribeFrames());

    image.Rows.SetValue(65535);
    image.Columns.SetValue(65535);
    image.BitsAllocated.SetValue(16);
    EXPECT_EQ(image.GetNativeSize(3), 25769017350u);
    image.Rows.SetValue(-1);
    EXPECT_EQ(image.GetNativeSize(3), 0u);
}

TEST(ImagePixelTest, CopiesSharePixels) {
    ImagePixelDataType copy;
    EXPECT_TRUE(copy.IsPixelDataMissing());
    ImagePixelDataType image = MakeImage(1, -1);
    image.IsIconImage = true;
    image.DescribeFrames();
    for (unsigned int i = 0; i < 3; ++i) {
        PointerDataType pixels;
        pixels.SetBytes(std::string(12, static_cast<char>('0' + i)));
        image.Frames.CreateFrame(i).SetBuffer(0, pixels);
    }
    EXPECT_FALSE(image.IsPixelDataMissing());
    const std::uint8_t* pixels = image.Frames.GetFrame(1)->GetBuffer(0);

    copy = image;
    image.Clear();
    EXPECT_TRUE(image.IsPixelDataMissing());
    EXPECT_TRUE(image.IsIconImage) << "it stays the icon";
    ASSERT_EQ(copy.Frames.GetFrameCount(), 3u);
    EXPECT_EQ(copy.Frames.GetFrame(1)->GetBuffer(0), pixels);
    EXPECT_TRUE(copy.IsIconImage);

    image.PixelData.SetBytes("all in one piece");
    EXPECT_FALSE(image.IsPixelDataMissing());
}
