#include "imaging/bdcodec/BDImageCodec.h"

#include <gtest/gtest.h>

#include "imaging/bdcodec/TestImages.h"
#include "testing/TestSupport.h"

namespace {

using Testing::Quote;
using Testing::RunPython;
using Testing::RunTool;

// The samples as other programs see them: interleaved bytes.
std::string GetSamplesByOthers(const std::string& path, const Testing::TempFolder& folder, int components) {
    const std::string raw = folder.File("raw");
    if (path.ends_with(".dcm")) {
        RunPython("import pydicom, sys; pydicom.dcmread(sys.argv[1]).pixel_array.tofile(sys.argv[2])",
                  {path, raw});
    } else {
        RunTool("MAGICK_THREAD_LIMIT=1 convert " + Quote(path) + " -depth 8 " +
                (components == 1 ? "gray:" : "rgb:") + Quote(raw));
    }
    return Testing::ReadBytes(raw);
}

std::string GetSamples(const BDBuffer2D& image) {
    std::string samples;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            for (int i = 0; i < image.components; ++i) samples += static_cast<char>(image.GetRow(i, y)[x]);
        }
    }
    return samples;
}

// Programs round 16 bits to 8 differently.
bool IsClose(const std::string& first, const std::string& second) {
    return std::equal(first.begin(), first.end(), second.begin(), second.end(),
                      [](std::uint8_t a, std::uint8_t b) { return std::abs(a - b) <= 1; });
}

TEST(BDImageCodec, WritesFilesForOtherReaders) {
    const Testing::TempFolder folder;
    for (const int components : {1, 3}) {
        BDImage image;
        MakeTestImage(image, 37, 35, components, 8);
        for (const std::string extension : {"tif", "png", "bmp", "ppm", "jp2", "j2k", "jls", "dcm"}) {
            SCOPED_TRACE(extension + " " + std::to_string(components));
            const std::string path = folder.File("image." + extension);
            ASSERT_TRUE(image.Save(path));
            if (extension != "jls") {
                EXPECT_EQ(GetSamplesByOthers(path, folder, components), GetSamples(image));
            }

            BDImage loaded;
            ASSERT_TRUE(loaded.Load(path, nullptr, nullptr, BDImageByContent));
            EXPECT_TRUE(loaded.HasSameFormat(image) && loaded.IsEqual(image));
            BDBuffer2DInfo info;
            EXPECT_TRUE(info.Read(path));
            EXPECT_TRUE(info.width == 37 && info.height == 35);
        }
    }
}

TEST(BDImageCodec, ReadsFilesOfOtherWriters) {
    const Testing::TempFolder folder;
    BDImage image;
    MakeTestImage(image, 37, 35, 3, 8);
    const std::string source = folder.File("source.ppm");
    ASSERT_TRUE(image.Save(source));
    constexpr struct {
        const char* options;
        const char* name;
        int components;
    } files[] = {
        {"", "a.bmp", 3},
        {"", "bmp3:b.bmp", 3},
        {"-colors 200 -type palette", "bmp3:c.bmp", 3},
        {"-colors 12 -type palette", "bmp3:d.bmp", 3},
        {"-colors 200 -type palette -compress RLE", "bmp3:e.bmp", 3},
        {"-colorspace gray -colors 256 -type palette", "bmp3:f.bmp", 3},
        {"", "a.png", 3},
        {"-colors 9", "png8:b.png", 3},
        {"-interlace PNG", "c.png", 3},
        {"-colorspace gray -depth 16", "d.png", 1},
        {"", "a.tif", 3},
        {"-compress zip", "b.tif", 3},
        {"-compress lzw -interlace plane", "c.tif", 3},
        {"-endian MSB -compress none", "d.tif", 3},
        {"-colors 30 -type palette", "e.tif", 3},
        {"-colorspace gray -define quantum:polarity=min-is-white", "f.tif", 1},
        {"-matte", "g.tif", 3},
        {"", "a.jp2", 3},
        {"-sampling-factor 4:2:2", "a.jpg", 3},
        {"-interlace JPEG -colorspace gray", "b.jpg", 1},
        {"-compress none", "a.ppm", 3},
        {"-colorspace gray -compress none", "a.pgm", 1},
        {"-monochrome", "a.pbm", 1},
        {"-monochrome -compress none", "b.pbm", 1},
        {"", "a.pam", 3},
    };
    for (const auto& file : files) {
        const std::string name = file.name;
        const std::size_t colon = name.find(':');
        SCOPED_TRACE(name + " " + file.options);
        const std::string path = folder.File(name.substr(colon + 1));
        RunTool("MAGICK_THREAD_LIMIT=1 convert " + Quote(source) + " " + file.options + " " +
                Quote(colon == std::string::npos ? path : name.substr(0, colon + 1) + path));
        BDImage loaded;
        if (!loaded.Load(path)) {
            ADD_FAILURE();
            continue;
        }
        EXPECT_EQ(loaded.components, file.components);
        EXPECT_TRUE(IsClose(GetSamples(loaded), GetSamplesByOthers(path, folder, loaded.components)));
    }
}

TEST(BDImageCodec, IsFoundByNameAndByContent) {
    const Testing::TempFolder folder;
    constexpr struct {
        const char* name;
        int id;
    } names[] = {{"a.JPG", BDImageCodec::Jpeg},        {"b.jpe", BDImageCodec::Jpeg},
                 {"c.QVT", BDImageCodec::Dicom},       {"d.tar.gz", BDImageCodec::Unknown},
                 {"dir.jpg/e", BDImageCodec::Unknown}, {"", BDImageCodec::Unknown}};
    for (const auto& [name, id] : names) EXPECT_EQ(BDImageCodec::GetIdByExtension(name), id) << name;
    const struct {
        std::string bytes;
        int id;
    } contents[] = {{"\xFF\xD8\xFF\xF7", BDImageCodec::JpegLS},
                    {"\xFF\xD8\xFF\xE0", BDImageCodec::Jpeg},
                    {std::string(128, '\0') + "DICM", BDImageCodec::Dicom},
                    {std::string(128, '\0') + "DIC", BDImageCodec::Unknown},
                    {"II\x2A" + std::string(125, '\0') + "DICM", BDImageCodec::Tiff},
                    {"", BDImageCodec::Unknown}};
    const std::string path = folder.File("file");
    for (const auto& [bytes, id] : contents) {
        Testing::WriteBytes(path, bytes);
        EXPECT_EQ(BDImageCodec::GetIdByContent(path), id);
    }
    EXPECT_EQ(BDImageCodec::GetExtensionCountById(BDImageCodec::Dicom), 11u);
    EXPECT_EQ(BDImageCodec::GetExtensionById(BDImageCodec::Dicom, 11), "");
    EXPECT_EQ(BDImageCodec::GetCapabilitiesById(99), 0u);

    BDImage image(4, 4, 1, 8, false);
    ASSERT_TRUE(image.Allocate() && image.Fill(-3));
    EXPECT_FALSE(image.Save(folder.File("signed.tif")));
    EXPECT_TRUE(image.Save(folder.File("signed.tif"), nullptr, nullptr, BDImageAllowSigned));
}

TEST(BDImageCodec, JpegKeepsThePrecisionOrWrites8Bits) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("image.jpg");
    for (const int bits : {10, 12, 16}) {
        BDImage image;
        MakeTestImage(image, 40, 40, 1, bits);
        BDBuffer2DInfo info;
        ASSERT_TRUE(image.Save(path) && info.Read(path));
        EXPECT_EQ(info.bits, bits == 16 ? 16 : 12);
        BDImage loaded;
        ASSERT_TRUE(image.Save(path, nullptr, nullptr, BDImageSave8Bits) && loaded.Load(path));
        EXPECT_EQ(loaded.bits, 8);
        EXPECT_NEAR(loaded.GetRow(0, 20)[20], image.GetRowAs<std::uint16_t>(0, 20)[20] >> (bits - 8), 12);
    }
}

TEST(BDImageCodec, TiffKeepsOrStretchesSamples) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("image.tif");
    BDImage image, loaded;
    MakeTestImage(image, 9, 9, 1, 12);
    const int sample = image.GetRowAs<std::uint16_t>(0, 7)[6];
    ASSERT_TRUE(image.Save(path) && loaded.Load(path));
    EXPECT_EQ(loaded.GetRowAs<std::uint16_t>(0, 7)[6], sample);
    ASSERT_TRUE(image.Save(path, nullptr, nullptr, BDImageScaleToContainer) && loaded.Load(path));
    EXPECT_EQ(loaded.GetRowAs<std::uint16_t>(0, 7)[6], sample << 4);
    ASSERT_TRUE(image.Save(path, nullptr, nullptr, BDImageSave8Bits) && loaded.Load(path));
    EXPECT_EQ(loaded.GetRow(0, 7)[6], sample >> 4);
}

std::string MakeBmp(int width, int height, int bits, int compression, const std::string& afterHeader,
                    const std::string& pixels) {
    const auto number = [](unsigned value) {
        return std::string{char(value), char(value >> 8), char(value >> 16), char(value >> 24)};
    };
    return "BM" + number(0) + number(0) + number(54 + afterHeader.size()) + number(40) + number(width) +
           number(height) + std::string{1, 0, char(bits), 0} + number(compression) + std::string(20, '\0') +
           afterHeader + pixels;
}

TEST(BDImageCodec, ReadsEveryKindOfBmp) {
    const Testing::TempFolder folder;
    std::string ramp;
    for (int i = 0; i < 256; ++i) ramp += std::string{char(i), char(i), char(i), '\0'};
    const std::string masks565("\0\xF8\0\0\xE0\x07\0\0\x1F\0\0\0", 12);
    const std::string masksEmpty("\xFF\xFF\xFF\0\0\0\0\0\xFF\0\0\0", 12);
    const struct {
        const char* name;
        std::string file;
        std::string samples;  // empty when the file must be refused
    } files[] = {
        {"black and white, white first",
         MakeBmp(4, 1, 1, 0, {'\xFF', '\xFF', '\xFF', 0, 0, 0, 0, 0}, {'\x50', 0, 0, 0}),
         {'\xFF', 0, '\xFF', 0}},
        {"5 bits for a colour", MakeBmp(1, 1, 16, 0, "", {'\xFF', '\x7F', 0, 0}), "\xF8\xF8\xF8"},
        {"masks", MakeBmp(1, 1, 16, 3, masks565, {'\xFF', '\xFF', 0, 0}), "\xF8\xFC\xF8"},
        {"a wide and an empty mask",
         MakeBmp(1, 1, 32, 3, masksEmpty, {'\x12', '\x34', '\x56', 0}),
         {'\x56', 0, '\x12'}},
        {"runs", MakeBmp(4, 2, 8, 1, ramp, {3, 5, 0, 0, 2, 7, 0, 1}), {7, 7, 0, 0, 5, 5, 5, 0}},
        {"runs that leave the image", MakeBmp(2, 1, 8, 1, ramp, {9, 5, 0, 2, 9, 9, 9, 8, 0, 1}), {5, 5}},
        {"runs without an end", MakeBmp(4, 1, 8, 1, ramp, {4, 5}), ""},
        {"rows from the top", MakeBmp(1, -2, 8, 0, ramp, {1, 0, 0, 0, 2, 0, 0, 0}), {1, 2}},
        {"a missing row", MakeBmp(1, 2, 8, 0, ramp, {1, 0, 0, 0}), ""},
        {"too high", MakeBmp(1, INT32_MIN, 8, 0, ramp, {1, 0, 0, 0}), ""},
    };
    const std::string path = folder.File("image.bmp");
    for (const auto& file : files) {
        Testing::WriteBytes(path, file.file);
        BDImage image;
        EXPECT_EQ(image.Load(path), !file.samples.empty()) << file.name;
        EXPECT_EQ(GetSamples(image), file.samples) << file.name;
    }
}

TEST(BDImageCodec, TellsRowsAndStops) {
    const Testing::TempFolder folder;
    BDImage image;
    MakeTestImage(image, 9, 40, 1, 8);
    // Counts the calls; the last row number that it may hear is the first entry.
    const BDImageProgressCallback count = [](const BDBuffer2D&, int rows, void* user) {
        auto& [last, calls] = *static_cast<std::pair<int, int>*>(user);
        ++calls;
        return rows < last;
    };
    for (const std::string extension : {"jpg", "tif", "png", "bmp", "dcm", "jp2", "jls", "pgm"}) {
        SCOPED_TRACE(extension);
        const std::string path = folder.File("image." + extension);
        std::pair<int, int> all(41, 0), few(7, 0);
        EXPECT_TRUE(image.Save(path, count, &all));
        EXPECT_GE(all.second, 40);
        EXPECT_FALSE(image.Save(path, count, &few));
        BDImage loaded;
        few.second = 0;
        EXPECT_FALSE(loaded.Load(path, count, &few));
        EXPECT_FALSE(loaded.IsValid());
        EXPECT_LT(few.second, 10);
        // What stood there before the save that was stopped is still whole.
        EXPECT_TRUE(loaded.Load(path));
    }
}

TEST(BDImageCodec, MakesThumbnailsOfBmp) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("image.bmp");
    constexpr int sizes[][4] = {
        {1000, 800, 125, 100}, {240, 100, 120, 50}, {50, 40, 50, 40}, {500, 2, 125, 1}};
    for (const auto& [width, height, smallWidth, smallHeight] : sizes) {
        BDImage image, thumbnail;
        MakeTestImage(image, width, height, 1, 8);
        ASSERT_TRUE(image.Save(path) && thumbnail.Load(path, nullptr, nullptr, BDImageThumbnail));
        EXPECT_TRUE(thumbnail.width == smallWidth && thumbnail.height == smallHeight) << width;
    }
}

// One file for each way in which a DICOM file can hold a picture; prints what the picture must be.
constexpr char makeDicomFiles[] = R"(
import subprocess, sys
import numpy, pydicom
from pydicom.dataset import Dataset
folder, source = sys.argv[1:]
stored = numpy.arange(-2048, 2048, 3, 'i2')[:35 * 37].reshape(35, 37)

def save(name, pixels, **attributes):
    d = pydicom.dcmread(source)
    d.BitsAllocated = 8 * pixels.itemsize
    for key, value in attributes.items(): setattr(d, key, value)
    d.HighBit = d.BitsStored - 1
    d.PixelData = pixels.tobytes() + bytes(pixels.nbytes % 2)
    d.save_as(f'{folder}/{name}.dcm', write_like_original=False)

save('signed', stored, BitsStored=12, PixelRepresentation=1)
icon = Dataset()
icon.Rows, icon.Columns, icon.BitsAllocated, icon.BitsStored, icon.HighBit, icon.PixelRepresentation = 2, 3, 8, 8, 7, 0
icon.SamplesPerPixel, icon.PhotometricInterpretation, icon.PixelData = 1, 'MONOCHROME2', b'icon12'
save('inverted', stored + 2048, BitsStored=12, PhotometricInterpretation='MONOCHROME1', IconImageSequence=[icon])
save('wide', ((stored + 2048) >> 4) | 0x100, BitsStored=8)
subprocess.run(['dcmcjpeg', '+fs', '1', f'{folder}/signed.dcm', f'{folder}/jpeg.dcm'], check=True)
subprocess.run(['gdcmconv', '--j2k', f'{folder}/inverted.dcm', f'{folder}/jpeg2000.dcm'], check=True)
subprocess.run(['dcmconv', '+te', '+e', f'{folder}/wide.dcm', f'{folder}/undefined.dcm'], check=True)
for name, option in ('implicit', '+ti'), ('big', '+tb'), ('bare', '-F'):
    subprocess.run(['dcmconv', option, source, f'{folder}/{name}.dcm'], check=True)
(stored + 2048).astype('u2').tofile(f'{folder}/pixels')
)";

TEST(BDImageCodec, ReadsDicomPictures) {
    const Testing::TempFolder folder;
    BDImage source;
    MakeTestImage(source, 37, 35, 1, 8);
    ASSERT_TRUE(source.Save(folder.File("source.dcm")));
    RunPython(makeDicomFiles, {folder.Path(), folder.File("source.dcm")});
    std::string pixels = Testing::ReadBytes(folder.File("pixels"));
    BDImage expected(37, 35, 1, 12);
    expected.Allocate(1);
    std::copy(pixels.begin(), pixels.end(), expected.GetRow(0, 0));
    BDImage small(37, 35, 1, 8);
    small.Allocate();
    BDImage inverted;
    expected.CloneTo(inverted);
    for (int y = 0; y < 35; ++y) {
        for (int x = 0; x < 37; ++x) {
            const std::uint16_t sample = expected.GetRowAs<std::uint16_t>(0, y)[x];
            small.GetRow(0, y)[x] = static_cast<std::uint8_t>(sample >> 4);
            inverted.GetRowAs<std::uint16_t>(0, y)[x] = 4095 - sample;
        }
    }
    const std::pair<const char*, const BDImage*> files[] = {
        {"signed", &expected},   {"jpeg", &expected}, {"inverted", &inverted},
        {"jpeg2000", &inverted}, {"wide", &small},    {"undefined", &small},
        {"implicit", &source},   {"big", &source},    {"bare", &source}};
    for (const auto& [name, image] : files) {
        BDImage loaded;
        EXPECT_TRUE(loaded.Load(folder.File(name + std::string(".dcm")))) << name;
        EXPECT_TRUE(loaded.HasSameFormat(*image) && loaded.IsEqual(*image)) << name;
    }
    BDImage icon;
    EXPECT_TRUE(icon.Load(folder.File("inverted.dcm"), nullptr, nullptr, BDImageThumbnail));
    EXPECT_EQ(GetSamples(icon), "icon12");
    EXPECT_FALSE(icon.Load(folder.File("wide.dcm"), nullptr, nullptr, BDImageThumbnail));

    // Cut at any place, the file gives no picture.
    const std::string whole = Testing::ReadBytes(folder.File("jpeg.dcm"));
    for (std::size_t size = 1; size + 20 < whole.size(); size += 97) {
        Testing::WriteBytes(folder.File("cut.dcm"), whole.substr(0, size));
        EXPECT_FALSE(icon.Load(folder.File("cut.dcm"))) << size;
    }
}

}  // namespace
