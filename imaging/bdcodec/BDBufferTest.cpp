#include "imaging/bdcodec/BDBuffer.h"

#include <gtest/gtest.h>

#include "imaging/bdcodec/BDRowConverters.h"
#include "imaging/bdcodec/TestImages.h"

namespace {

TEST(BDBuffer, ChecksSizesFromOutside) {
    EXPECT_EQ(CheckedImageBytes(5, 3, 3, 2, 4), 12u * 3 * 3);
    EXPECT_EQ(CheckedImageBytes(INT32_MAX, 1, 1, 1), std::size_t{INT32_MAX});
    constexpr std::int64_t refused[][5] = {
        {INT32_MAX, 1, 1, 1, 2}, {65536, 32768, 1, 1, 1}, {1LL << 62, 4, 1, 1, 1}, {0, 1, 1, 1, 1},
        {1, -1, 1, 1, 1},        {1, 1, 1, 0, 1},         {1, 1, 1, 1, 3},         {1, 1, 1, 1, 0}};
    for (const auto& [width, height, components, bytes, alignment] : refused) {
        EXPECT_EQ(CheckedImageBytes(width, height, components, bytes, alignment), 0u);
    }
}

TEST(BDBuffer, KnowsTheRangeOfSamples) {
    constexpr struct {
        int bits;
        bool isUnsigned;
        int container, minimum, maximum;
    } types[] = {{1, true, 8, 0, 1},
                 {8, false, 8, -128, 127},
                 {12, true, 16, 0, 4095},
                 {16, false, 16, -32768, 32767},
                 {24, true, 32, 0, 0xFFFFFF},
                 {32, true, 32, 0, INT32_MAX},
                 {32, false, 32, INT32_MIN, INT32_MAX}};
    for (const auto& type : types) {
        const BDPixelType pixel{1, type.bits, type.isUnsigned};
        EXPECT_EQ(pixel.GetContainerBits(), type.container) << type.bits;
        EXPECT_EQ(pixel.GetMinValue(), type.minimum) << type.bits;
        EXPECT_EQ(pixel.GetMaxValue(), type.maximum) << type.bits;
    }
    EXPECT_EQ(ShiftValue(-5, 1), -2);
    EXPECT_EQ(ShiftValue(-5, -2), -20);
    EXPECT_EQ(BitsForSignedValue(-256), 9);
}

TEST(BDBuffer, AllocatesAlignedRowsOrNothing) {
    BDImageMemory image(5, 3, 3, 12);
    ASSERT_TRUE(image.Allocate());
    EXPECT_EQ(image.stride, 32);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(reinterpret_cast<std::uintptr_t>(image.plane[i]) % 32, 0u);
    const BDBuffer2D before = image;
    EXPECT_FALSE(image.Allocate(3));
    EXPECT_EQ(image.plane, before.plane);
    EXPECT_TRUE(image.Create(image, 1));
    EXPECT_EQ(image.stride, 10);
    for (const auto& format :
         {BDBuffer2DInfo(5, 5, 0, 8), BDBuffer2DInfo(5, 5, 5, 8), BDBuffer2DInfo(5, -5, 1, 8),
          BDBuffer2DInfo(70000, 70000, 1, 8), BDBuffer2DInfo(5, 5, 1, 0)}) {
        EXPECT_FALSE(image.Create(format));
        EXPECT_FALSE(image.IsValid());
    }
}

TEST(BDBuffer, SelectsPlanes) {
    BDImageMemory image(4, 4, 3, 8);
    ASSERT_TRUE(image.Allocate());
    BDBuffer2D view;
    ASSERT_TRUE(image.SelectPlanes(view, 2, 0, 4, 4));
    EXPECT_TRUE(view.components == 2 && view.plane[0] == image.plane[2] && view.plane[1] == image.plane[0]);
    EXPECT_EQ(view.GetAlphaIndex(), 1);
    ASSERT_TRUE(view.GetColorPlanes(view, true));
    EXPECT_TRUE(view.components == 3 && view.plane[2] == image.plane[2]);
    EXPECT_FALSE(image.GetAlphaPlane(view));
}

TEST(BDBuffer, FillsCopiesAndCompares) {
    BDImageMemory image(5, 4, 1, 16), other;
    ASSERT_TRUE(image.Allocate() && image.Fill(70000));
    EXPECT_EQ(image.GetRowAs<std::uint16_t>(0, 3)[4], 65535);
    ASSERT_TRUE(image.Fill(10) && image.CloneTo(other) && image.IsEqual(other));
    other.GetRowAs<std::uint16_t>(0, 2)[2] = 12;
    EXPECT_FALSE(image.IsEqual(other));
    EXPECT_TRUE(image.IsEqual(other, 2));
    EXPECT_FALSE(image.IsEqual(other, 1));

    BDImageMemory larger(6, 5, 2, 16), deeper(5, 4, 1, 12);
    ASSERT_TRUE(larger.Allocate() && larger.Fill(1) && deeper.Allocate());
    EXPECT_TRUE(image.CopyTo(larger));
    EXPECT_EQ(larger.GetRowAs<std::uint16_t>(0, 3)[4], 10);
    EXPECT_EQ(larger.GetRowAs<std::uint16_t>(0, 3)[5], 1);
    EXPECT_FALSE(larger.CopyTo(image));
    EXPECT_FALSE(image.CopyTo(deeper));

    // A part of an image may take the place of the whole.
    BDBuffer2D part;
    ASSERT_TRUE(other.GetSubBuffer(part, 2, 2, 2, 1) && part.CloneTo(other));
    EXPECT_TRUE(other.width == 2 && other.GetRowAs<std::uint16_t>(0, 0)[0] == 12);
}

TEST(BDBuffer, ExtractsRectangles) {
    BDImage image;
    MakeTestImage(image, 6, 5, 3, 8);
    BDImageMemory part, mask;
    ASSERT_TRUE(image.ExtractRect(part, BDRect(4, -1, 4, 3), 200));
    ASSERT_TRUE(image.CreateOverlapMask(mask, BDRect(4, -1, 4, 3)));
    for (int y = 0; y < 3; ++y) {
        for (int x = 0; x < 4; ++x) {
            const bool covered = x < 2 && y > 0;
            EXPECT_EQ(part.GetRow(2, y)[x], covered ? image.GetRow(2, y - 1)[x + 4] : 200);
            EXPECT_EQ(mask.GetRow(0, y)[x], covered ? 255 : 0);
        }
    }
    ASSERT_TRUE(image.ExtractRect(part, BDRect(10, 10, 2, 2), 9));
    EXPECT_EQ(part.GetRow(0, 1)[1], 9);
    EXPECT_FALSE(image.ExtractRect(part, BDRect(0, 0, 0, 2), 9));
    EXPECT_FALSE(part.IsValid());
}

TEST(BDRect, ClipsAndAligns) {
    BDRect rect(0, 0, 10, 10);
    EXPECT_FALSE(rect.Intersect(BDRect(20, 20, 5, 5)));
    EXPECT_EQ(rect, BDRect(20, 20, 0, 0));
    rect = BDRect(0, 0, 10, 10);
    EXPECT_TRUE(rect.Intersect(BDRect(9, 9, 5, 5)));
    EXPECT_EQ(rect, BDRect(9, 9, 1, 1));
    rect = BDRect(3, 5, 10, 2);
    EXPECT_TRUE(rect.AlignToGrid(8, 8));
    EXPECT_EQ(rect, BDRect(0, 0, 16, 8));
    EXPECT_TRUE(rect.ClipTo(BDRect(-5, 2, 10, 100)));
    EXPECT_EQ(rect, BDRect(0, 2, 5, 6));
    EXPECT_FALSE(rect.ClipTo(BDRect(5, 0, 10, 100)));
    EXPECT_EQ(rect, BDRect());
    EXPECT_TRUE(BDRect(2, 2, 3, 3).IsInside(BDRect(0, 0, 10, 10)));
    EXPECT_FALSE(BDRect(0, 0, 10, 10).IsInside(BDRect(2, 2, 3, 3)));
    rect = BDRect(2, 2, 3, 3);
    rect.Inflate(1, 0, 0, -1);
    EXPECT_EQ(rect, BDRect(1, 2, 4, 2));
    rect.Inflate(0, -2, 0, 0);
    EXPECT_EQ(rect, BDRect());
}

TEST(BDRowConverters, ChangesPrecisionOnTheWay) {
    BDImage image;
    MakeTestImage(image, 7, 3, 3, 12);
    std::array<std::uint8_t, 2 * 21> bytes{};
    ASSERT_TRUE(BDInterlacer(image, 4).Interlace(1, bytes.data(), 21, 2));
    std::array<std::uint16_t, 21> words{};
    ASSERT_TRUE(BDInterlacer(image, -4).Interlace(2, words.data(), 0, 1));
    for (int i = 0; i < 21; ++i) {
        const int sample = image.GetRowAs<std::uint16_t>(i % 3, 2)[i / 3];
        EXPECT_EQ(bytes[21 + i], sample >> 4);
        EXPECT_EQ(words[i], sample << 4);
    }
    BDBuffer2D two;
    ASSERT_TRUE(image.SelectPlanes(two, 0, 1, 4, 4));
    EXPECT_FALSE(BDInterlacer(two, 0).Interlace(0, words.data(), 0, 1));
}

}  // namespace
