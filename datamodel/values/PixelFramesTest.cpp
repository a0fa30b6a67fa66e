#include "datamodel/values/PixelFrames.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

namespace {

PointerDataType Bytes(std::size_t count, char fill = 'p') {
    PointerDataType value;
    value.SetBytes(std::string(count, fill));
    return value;
}

// 4 columns and 3 rows of 8 bits
void Describe(FrameContainerDataType& frames, unsigned int samples, Interlacing::Enum interlacing) {
    frames.Rows.SetValue(3);
    frames.Columns.SetValue(4);
    frames.RowStride.SetValue(interlacing == Interlacing::Planes ? 4 : 4 * static_cast<int>(samples));
    frames.BitsAllocated.SetValue(8);
    frames.SamplesPerPixel.SetValue(samples);
    frames.Interlacing.SetValue(interlacing);
}

}  // namespace

TEST(PixelFramesTest, MissingFramesAndFragmentsMakeItIncomplete) {
    FrameContainerDataType frames;
    EXPECT_TRUE(frames.IsIncomplete());
    EXPECT_EQ(frames.GetFrameCount(), 0u);
    EXPECT_EQ(frames.GetFrame(0), nullptr);

    Describe(frames, 3, Interlacing::Planes);
    FrameDataType& frame = frames.CreateFrame(0);
    EXPECT_TRUE(frame.IsIncomplete());
    frame.SetBuffer(0, Bytes(12, 'r'));
    frame.SetBuffer(1, Bytes(12, 'g'));
    EXPECT_TRUE(frame.IsIncomplete());
    frame.SetBuffer(2, Bytes(12, 'b'));
    EXPECT_FALSE(frames.IsIncomplete());
    EXPECT_EQ(*frame.GetBuffer(2), 'b');

    const auto columns = frames.Columns;
    frames.Columns.Clear();
    EXPECT_TRUE(frames.IsIncomplete());
    frames.Columns = columns;

    frames.Interlacing.SetValue(Interlacing::Pixels);
    EXPECT_EQ(*frame.GetBuffer(2), 'r') << "all samples are in fragment 0";
    frames.CreateFrame(2).SetBuffer(0, Bytes(1));
    EXPECT_EQ(frames.GetFrameCount(), 3u);
    EXPECT_TRUE(frames.IsIncomplete()) << "frame 1 is missing";
    frames.CreateFrame(1).SetBuffer(0, Bytes(1));
    EXPECT_FALSE(frames.IsIncomplete());
    EXPECT_TRUE(frames.CreateFrame(0).IsIncomplete()) << "a new frame";
}

TEST(PixelFramesTest, CompressedFramesAreOneFragmentWhateverTheirPlanes) {
    FrameContainerDataType frames;
    Describe(frames, 3, Interlacing::Planes);
    frames.CreateFrame(0).SetBuffer(0, Bytes(1000));
    EXPECT_TRUE(frames.IsIncomplete());
    frames.Encapsulated.SetValue(true);
    EXPECT_FALSE(frames.IsIncomplete());
    EXPECT_FALSE(FrameCoversPixels(*frames.GetFrame(0)));
}

TEST(PixelFramesTest, ShortBuffersDoNotCoverTheirPixels) {
    struct Case {
        const char* name;
        unsigned int rows, columns, samples, bits;
        int stride;
        Interlacing::Enum interlacing;
        std::size_t size;
        bool covers;
    };
    const Case cases[] = {
        {"exact", 3, 4, 1, 8, 4, Interlacing::Planes, 12, true},
        {"one byte short", 3, 4, 1, 8, 4, Interlacing::Planes, 11, false},
        {"last row without padding", 3, 3, 1, 8, 4, Interlacing::Planes, 11, true},
        {"bottom-up", 3, 4, 1, 8, -4, Interlacing::Planes, 11, false},
        {"16 bits", 3, 4, 1, 16, 8, Interlacing::Planes, 23, false},
        {"12 bits take two bytes", 3, 4, 1, 12, 8, Interlacing::Planes, 23, false},
        {"interleaved", 3, 4, 3, 8, 12, Interlacing::Pixels, 35, false},
        {"interleaved, exact", 3, 4, 3, 8, 12, Interlacing::Pixels, 36, true},
        {"product of 32 bits is 0", 65536, 65536, 1, 8, 65536, Interlacing::Planes, 12, false},
        {"largest numbers", UINT32_MAX, UINT32_MAX, UINT32_MAX, UINT32_MAX, INT32_MIN, Interlacing::Pixels,
         12, false},
        {"no rows", 0, 4, 1, 8, 4, Interlacing::Planes, 12, false},
    };
    for (const Case& c : cases) {
        FrameContainerDataType frames;
        frames.Rows.SetValue(c.rows);
        frames.Columns.SetValue(c.columns);
        frames.RowStride.SetValue(c.stride);
        frames.BitsAllocated.SetValue(c.bits);
        frames.SamplesPerPixel.SetValue(c.samples);
        frames.Interlacing.SetValue(c.interlacing);
        FrameDataType& frame = frames.CreateFrame(0);
        frame.SetBuffer(0, Bytes(c.size));
        EXPECT_EQ(FrameCoversPixels(frame), c.covers) << c.name;
    }

    FrameContainerDataType planes;
    Describe(planes, 3, Interlacing::Planes);
    FrameDataType& frame = planes.CreateFrame(0);
    for (unsigned int plane = 0; plane < 3; ++plane) frame.SetBuffer(plane, Bytes(12));
    EXPECT_TRUE(FrameCoversPixels(frame));
    frame.SetBuffer(2, Bytes(8));
    EXPECT_FALSE(FrameCoversPixels(frame));
}

TEST(PixelFramesTest, CopiesShareBuffersAndDescribeThemselves) {
    FrameContainerDataType copy;
    const std::uint8_t* pixels = nullptr;
    {
        FrameContainerDataType source;
        Describe(source, 1, Interlacing::Planes);
        source.CreateFrame(0).SetBuffer(0, Bytes(12));
        source.CreateFrame(4).SetBuffer(0, Bytes(12, 'x'));
        pixels = source.GetFrame(4)->GetBuffer(0);

        copy = source;
    }
    ASSERT_EQ(copy.GetFrameCount(), 5u);
    const FrameDataType& frame = *copy.GetFrame(4);
    EXPECT_EQ(frame.GetBuffer(0), pixels);
    EXPECT_EQ(frame.GetIndex(), 4u);
    EXPECT_EQ(&frame.GetDescription(), &copy);
    EXPECT_TRUE(FrameCoversPixels(frame));
}
