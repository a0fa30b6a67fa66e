#include "imaging/bdcodec/tiff/TiffWrapper.h"

#include <gtest/gtest.h>
#include <tiffio.h>

#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/BDImageFrontEnds.h"
#include "imaging/bdcodec/TestImages.h"
#include "testing/TestSupport.h"

namespace {

void SetFormat(TIFF* tiff, int width, int height, int components, int bits) {
    TIFFSetField(tiff, TIFFTAG_IMAGEWIDTH, width);
    TIFFSetField(tiff, TIFFTAG_IMAGELENGTH, height);
    TIFFSetField(tiff, TIFFTAG_BITSPERSAMPLE, bits);
    TIFFSetField(tiff, TIFFTAG_SAMPLESPERPIXEL, components);
    TIFFSetField(tiff, TIFFTAG_PHOTOMETRIC, components == 1 ? PHOTOMETRIC_MINISBLACK : PHOTOMETRIC_RGB);
    TIFFSetField(tiff, TIFFTAG_ROWSPERSTRIP, height);
}

struct Directory {
    int type = -1;  // NewSubfileType; -1 without
    int page = -1;  // PageNumber
    int pages = 0;
    std::uint8_t sample = 0;
};

// A file with one pixel in each directory.
void WriteDirectories(const std::string& path, const std::vector<Directory>& directories) {
    TIFF* tiff = TIFFOpen(path.c_str(), "wl");
    for (const Directory& directory : directories) {
        SetFormat(tiff, 1, 1, 1, 8);
        if (directory.type >= 0) TIFFSetField(tiff, TIFFTAG_SUBFILETYPE, directory.type);
        if (directory.page >= 0) TIFFSetField(tiff, TIFFTAG_PAGENUMBER, directory.page, directory.pages);
        std::uint8_t sample = directory.sample;
        TIFFWriteScanline(tiff, &sample, 0, 0);
        TIFFWriteDirectory(tiff);
    }
    TIFFClose(tiff);
}

TEST(TiffWrapper, FindsThePages) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("pages.tif");
    const struct {
        std::vector<Directory> directories;
        std::string samples;  // of the pages that are found
    } files[] = {
        {{{.type = 1, .sample = 1}, {.type = 2, .sample = 2}, {.type = 2, .sample = 3}}, {2, 3}},
        {{{.sample = 1}, {.sample = 2}}, {1}},
        {{{.page = 0, .pages = 2, .sample = 1},
          {.type = 1, .page = 0, .pages = 2, .sample = 2},
          {.page = 1, .pages = 2, .sample = 3}},
         {1, 3}},
    };
    for (const auto& file : files) {
        WriteDirectories(path, file.directories);
        std::string samples;
        BDMemoryRowSink sink;
        BDDecoderTiff decoder(&sink);
        for (; decoder.DecodeFile(path); ++decoder.frameIndex) {
            samples.append(sink.pixels.begin(), sink.pixels.end());
            EXPECT_EQ(decoder.GetPageCount(), static_cast<int>(file.samples.size()));
            EXPECT_EQ(decoder.GetPageNumber(), decoder.frameIndex);
        }
        EXPECT_EQ(samples, file.samples);
    }
}

TEST(TiffWrapper, KnowsTheOldMarkOfPages) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("old.tif");
    WriteDirectories(path, {{.type = 2, .sample = 1}, {.type = 2, .sample = 2}});
    // NewSubfileType 2 becomes SubfileType 1.
    std::string file = Testing::ReadBytes(path);
    const std::string entry("\xFE\0\4\0\1\0\0\0\2\0\0\0", 12), oldEntry("\xFF\0\3\0\1\0\0\0\1\0\0\0", 12);
    for (std::size_t i; (i = file.find(entry)) != std::string::npos;) file.replace(i, entry.size(), oldEntry);
    BDDecoderTiff decoder;
    ASSERT_TRUE(decoder.DecodeMemory(file.data(), file.size(), true));
    EXPECT_EQ(decoder.GetPageCount(), 2);
}

TEST(TiffWrapper, KeepsAnyBytesOfTheDescription) {
    BDImage image;
    MakeTestImage(image, 9, 8, 1, 8);
    const std::string texts[] = {"", "a", "plain", std::string("\5TAB\0\0x", 7), std::string("a\0\0", 3)};
    for (const std::string& text : texts) {
        BDImageRowSource source(image);
        BDEncoderTiff encoder(image, source);
        encoder.comment = text;
        std::vector<std::uint8_t> stream;
        ASSERT_TRUE(encoder.EncodeToMemory(stream));
        BDDecoderTiff decoder;
        ASSERT_TRUE(decoder.DecodeMemory(stream.data(), stream.size(), true));
        EXPECT_EQ(decoder.GetComment(0), text.c_str());
        const bool isBinary = text.find('\0') != std::string::npos;
        EXPECT_EQ(decoder.GetComment(1), isBinary ? text : text.empty() ? "" : text + '\0');
    }
}

TEST(TiffWrapper, UnpacksSixBits) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("six.tif");
    TIFF* tiff = TIFFOpen(path.c_str(), "wl");
    SetFormat(tiff, 5, 1, 1, 6);
    std::uint8_t packed[] = {0b00000100, 0b00100000, 0b11000100, 0b11111100};
    TIFFWriteScanline(tiff, packed, 0, 0);
    TIFFClose(tiff);
    BDMemoryRowSink sink;
    ASSERT_TRUE(BDDecoderTiff(&sink).DecodeFile(path));
    EXPECT_EQ(sink.pixels, (std::vector<std::uint8_t>{4, 8, 12, 16, 252}));

    std::uint16_t palette[64];
    for (int i = 0; i < 64; ++i) palette[i] = static_cast<std::uint16_t>((100 + i) << 8);
    tiff = TIFFOpen(path.c_str(), "wl");
    SetFormat(tiff, 5, 1, 1, 6);
    TIFFSetField(tiff, TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_PALETTE);
    TIFFSetField(tiff, TIFFTAG_COLORMAP, palette, palette, palette);
    TIFFWriteScanline(tiff, packed, 0, 0);
    TIFFClose(tiff);
    BDMemoryRowSink colours;
    ASSERT_TRUE(BDDecoderTiff(&colours).DecodeFile(path));
    EXPECT_EQ(colours.pixels, (std::vector<std::uint8_t>{101, 102, 103, 104, 163}));
}

// The maker's programs put blue first into their JPEG streams. Their block of data gives them away.
TEST(TiffWrapper, ReadsJpegInsideOfTiff) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("jpeg.tif");
    BDImage image;
    MakeTestImage(image, 20, 10, 3, 8);
    BDImageRowSource source(image);
    BDEncoderJpeg encoder(image, source);
    encoder.lossless = true;
    std::vector<std::uint8_t> stream;
    ASSERT_TRUE(encoder.EncodeToMemory(stream));
    BDBuffer2D exchanged;
    ASSERT_TRUE(image.SelectPlanes(exchanged, 2, 1, 0, BDBuffer2D::NoPlane));

    const auto load = [&](const char* description, int height) {
        TIFF* tiff = TIFFOpen(path.c_str(), "wl");
        SetFormat(tiff, 20, height, 3, 8);
        TIFFSetField(tiff, TIFFTAG_COMPRESSION, COMPRESSION_JPEG);
        TIFFSetField(tiff, TIFFTAG_IMAGEDESCRIPTION, description);
        TIFFWriteRawStrip(tiff, 0, stream.data(), static_cast<tmsize_t>(stream.size()));
        TIFFClose(tiff);
        BDImage result;
        BDImageRowSink sink(result);
        BDDecoderTiff(&sink).DecodeFile(path);
        return result;
    };
    EXPECT_TRUE(load("A photo", 10).IsEqual(image));
    EXPECT_TRUE(load("\5TAB", 10).IsEqual(exchanged));
    EXPECT_FALSE(load("A photo", 11).IsValid());
}

}  // namespace
