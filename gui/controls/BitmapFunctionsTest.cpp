#include "gui/controls/BitmapFunctions.h"

#include <wx/dcmemory.h>

#include "imaging/bdcodec/BDBuffer.h"
#include "testing/windows/WindowTest.h"

namespace {

// Rows of grey levels 0 to 9, such as "12/34".
wxImage FromDigits(const std::string& rows) {
    const int width = static_cast<int>(std::min(rows.find('/'), rows.size()));
    wxImage image(width, static_cast<int>(rows.size() + 1) / (width + 1));
    for (int y = 0; y < image.GetHeight(); ++y) {
        for (int x = 0; x < width; ++x) {
            const int level = rows[y * (width + 1) + x] - '0';
            image.SetRGB(x, y, level, level, level);
        }
    }
    return image;
}

std::string Digits(const wxImage& image) {
    std::string rows;
    for (int y = 0; y < image.GetHeight(); ++y) {
        if (y > 0) rows += '/';
        for (int x = 0; x < image.GetWidth(); ++x) rows += static_cast<char>('0' + image.GetRed(x, y));
    }
    return rows;
}

TEST(BufferToImage, ShiftsDeepSamplesAndFollowsTheAlphaPlane) {
    BDImageMemory buffer;
    ASSERT_TRUE(buffer.Create(2, 1, 2, 12) && buffer.Fill(4095));
    buffer.GetRowAs<std::uint16_t>(0, 0)[1] = 16;
    buffer.GetRowAs<std::uint16_t>(1, 0)[0] = 2048;
    wxImage image;
    ASSERT_TRUE(BufferToImage(image, &buffer));
    EXPECT_EQ(std::vector(image.GetData(), image.GetData() + 6),
              std::vector<unsigned char>({255, 255, 255, 1, 1, 1}));
    EXPECT_EQ(image.GetAlpha(0, 0), 128);

    ASSERT_TRUE(buffer.Create(2, 1, 3, 8) && buffer.Fill(7) && BufferToImage(image, &buffer));
    EXPECT_FALSE(image.HasAlpha());
    const unsigned char* storage = image.GetData();
    ASSERT_TRUE(BufferToImage(image, &buffer));
    EXPECT_EQ(image.GetData(), storage);

    const wxImage earlier = image;
    ASSERT_TRUE(buffer.Fill(9) && BufferToImage(image, &buffer));
    EXPECT_EQ(Digits(earlier) + Digits(image), "7799");
}

TEST(BufferToImage, RefusesWhatItCannotShow) {
    wxImage image(1, 1);
    EXPECT_FALSE(BufferToImage(image, nullptr));
    EXPECT_TRUE(image.IsOk());

    // Three bytes for each of these pixels wrap around to a small number.
    std::uint8_t sample = 0;
    BDBuffer2D huge(37838, 37838, 1, 8, 37838, true);
    huge.SetPlane(&sample, 0);
    EXPECT_FALSE(BufferToImage(image, &huge));
    EXPECT_FALSE(image.IsOk());
}

TEST(RotateAndMirror, MoveThePixelsInPlace) {
    const char* turned[] = {"123/456", "41/52/63", "654/321", "36/25/14"};
    const char* mirrored[] = {"123/456", "321/654", "456/123", "654/321"};
    for (int code = -1; code <= 5; ++code) {
        wxImage image = FromDigits("123/456");
        ASSERT_TRUE(RotateImage(image, image, code));
        EXPECT_EQ(Digits(image), turned[code & 3]);
        image = FromDigits("123/456");
        ASSERT_TRUE(MirrorImage(image, image, code));
        EXPECT_EQ(Digits(image), mirrored[code & 3]);
    }
}

using BitmapTest = Testing::WindowTest;

TEST_F(BitmapTest, ABitmapHasThePixelsOfTheImage) {
    BDImageMemory buffer;
    wxBitmap bitmap;
    for (const int components : {1, 2, 3, 4}) {
        ASSERT_TRUE(buffer.Create(5, 3, components, 12));
        for (int plane = 0; plane < components; ++plane)
            for (int i = 0; i < 15; ++i)
                buffer.GetRowAs<std::uint16_t>(plane, i / 5)[i % 5] = 200 * i + 99 * plane;
        wxImage image;
        ASSERT_TRUE(BufferToImage(image, &buffer) && BufferToBitmap(bitmap, &buffer));
        const wxImage shown = bitmap.ConvertToImage();
        EXPECT_EQ(shown.HasAlpha(), buffer.HasAlpha());
        EXPECT_TRUE(std::equal(image.GetData(), image.GetData() + 45, shown.GetData())) << components;
    }
    for (const auto& [width, bits] : {std::pair{40000, 8}, {5, 32}}) {
        ASSERT_TRUE(buffer.Create(width, 1, 1, bits));
        EXPECT_FALSE(BufferToBitmap(bitmap, &buffer));
        EXPECT_FALSE(bitmap.IsOk());
    }
}

TEST_F(BitmapTest, CopiesAreCutOnBothSides) {
    const wxBitmap source(FromDigits("123/456"));
    wxBitmap part;
    ASSERT_TRUE(CopyBitmapRect(source, {-1, 1, 3, 2}, part));
    EXPECT_EQ(Digits(part.ConvertToImage()), "045/000");
    EXPECT_FALSE(CopyBitmapRect(source, {3, 0, 2, 2}, part));
    EXPECT_FALSE(part.IsOk());

    wxBitmap target(FromDigits("999/999"));
    const wxBitmap shared = target;
    ASSERT_TRUE(DrawBitmapAt(source, target, {-1, 1}));
    EXPECT_EQ(Digits(target.ConvertToImage()), "999/239");
    EXPECT_EQ(Digits(shared.ConvertToImage()), "999/999");
    EXPECT_FALSE(DrawBitmapAt(source, target, {0, -2}));
}

TEST_F(BitmapTest, ASavedPartPutsBackTransparentPixelsToo) {
    wxImage image = FromDigits("000");
    image.InitAlpha();
    image.SetAlpha(0, 0, 0);
    image.SetAlpha(1, 0, 128);
    wxBitmap bitmap(image), saved;
    ASSERT_TRUE(CopyBitmapRect(bitmap, {0, 0, 2, 1}, saved));
    ASSERT_TRUE(DrawBitmapAt(wxBitmap(FromDigits("999")), bitmap, {0, 0}));
    ASSERT_TRUE(DrawBitmapAt(saved, bitmap, {0, 0}));
    image = bitmap.ConvertToImage();
    EXPECT_EQ(Digits(image), "009");
    EXPECT_EQ(std::vector(image.GetAlpha(), image.GetAlpha() + 3), std::vector<unsigned char>({0, 128, 255}));
}

TEST_F(BitmapTest, RectanglesHaveAFillOrAnOutlineOrBoth) {
    wxBitmap bitmap(FromDigits("000000000/000000000/000000000"));
    {
        wxMemoryDC dc(bitmap);
        DrawRectangleFilledNoBorder(dc, {0, 0, 3, 3}, {1, 1, 1});
        DrawRectangleFilled(dc, {3, 0, 3, 3}, wxNullColour, {2, 2, 2}, 1);
        DrawRectangleFilled(dc, {6, 0, 3, 3}, {4, 4, 4}, {3, 3, 3}, 1);
    }
    EXPECT_EQ(Digits(bitmap.ConvertToImage()), "111222333/111202343/111222333");
}

}  // namespace
