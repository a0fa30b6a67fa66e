#include "loading/LoadImage.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "testing/TestSupport.h"

namespace {

using Testing::Quote;
using Testing::RunPython;
using Testing::RunTool;

// Makes one file for each kind of pixels, and beside it a file with the samples of every frame that are to be
// loaded: 16 bits each, interleaved, signed ones moved up.
constexpr const char* makeSources = R"py(
import os, sys
import numpy as np
from pydicom.dataset import Dataset, FileMetaDataset
from pydicom.uid import ExplicitVRLittleEndian, generate_uid

os.chdir(sys.argv[1])
rows, columns = 33, 35
y, x = np.mgrid[0:rows, 0:columns]
ramp = (x * 37 + y * 101 + x * y)
for name, allocated, stored, signed, samples, frames in [
        ('gray8', 8, 8, 0, 1, 1), ('gray12', 16, 12, 0, 1, 1), ('signed12', 16, 12, 1, 1, 1),
        ('gray8in16', 16, 8, 0, 1, 1), ('rgb', 8, 8, 0, 3, 1), ('rgb3', 8, 8, 0, 3, 3)]:
    pixels = np.stack([ramp * (1 + s) + 50 * f for f in range(frames) for s in range(samples)], -1)
    pixels = pixels.reshape(rows, columns, frames, samples).transpose(2, 0, 1, 3) % 2 ** stored
    if signed:
        pixels -= 2 ** (stored - 1)
    ds = Dataset()
    ds.file_meta = FileMetaDataset()
    ds.file_meta.TransferSyntaxUID = ExplicitVRLittleEndian
    ds.file_meta.MediaStorageSOPClassUID = ds.SOPClassUID = '1.2.840.10008.5.1.4.1.1.7'
    ds.file_meta.MediaStorageSOPInstanceUID = ds.SOPInstanceUID = generate_uid()
    ds.StudyInstanceUID, ds.SeriesInstanceUID = generate_uid(), generate_uid()
    ds.is_little_endian, ds.is_implicit_VR = True, False
    ds.Rows, ds.Columns, ds.SamplesPerPixel, ds.NumberOfFrames = rows, columns, samples, frames
    ds.PhotometricInterpretation = 'RGB' if samples == 3 else 'MONOCHROME2'
    if samples == 3:
        ds.PlanarConfiguration = 0
    ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.PixelRepresentation = allocated, stored, stored - 1, signed
    ds.PixelData = pixels.astype('<i2' if allocated == 16 else 'u1').tobytes()
    ds.save_as(name + '.dcm', write_like_original=False)
    assert (ds.pixel_array == pixels.reshape(ds.pixel_array.shape)).all()
    (pixels + signed * 2 ** (stored - 1)).astype('<u2').tofile(name)
)py";

std::string GetSamples(const BDBuffer2D& image) {
    std::string samples;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            for (int i = 0; i < image.components; ++i) {
                const int value = image.GetBytesPerSample() == 1 ? image.GetRow(i, y)[x]
                                                                 : image.GetRowAs<std::uint16_t>(i, y)[x];
                samples += static_cast<char>(value);
                samples += static_cast<char>(value >> 8);
            }
    return samples;
}

TEST(LoadImage, GivesTheSamePixelsForEveryEncoding) {
    const Testing::TempFolder folder;
    RunPython(makeSources, {folder.Path()});
    constexpr struct {
        const char* name;
        int frames;
        bool fitsRle;
    } sources[] = {{"gray8", 1, true},      {"gray12", 1, false}, {"signed12", 1, false},
                   {"gray8in16", 1, false}, {"rgb", 1, true},     {"rgb3", 3, true}};
    const std::string encoders[] = {"cp",       "dcmconv +ti",    "dcmconv +tb", "dcmcjpeg +e1",
                                    "dcmcjpls", "gdcmconv --j2k", "dcmcrle"};
    const std::string encoded = folder.File("encoded.dcm");
    for (const auto& source : sources) {
        const std::string expected = Testing::ReadBytes(folder.File(source.name));
        for (const std::string& encoder : encoders) {
            if (encoder == "dcmcrle" && !source.fitsRle) continue;
            SCOPED_TRACE(encoder + " " + source.name);
            RunTool(encoder + " " + Quote(folder.File(source.name) + std::string(".dcm")) + " " +
                    Quote(encoded));
            std::string samples;
            for (int frame = 0; frame < source.frames; ++frame) {
                BDImage image;
                EXPECT_TRUE(LoadImageFile(encoded, image, frame, 0, false));
                samples += GetSamples(image);
            }
            EXPECT_TRUE(samples == expected);
            BDImage image;
            EXPECT_FALSE(LoadImageFile(encoded, image, source.frames)) << "no such frame";
            EXPECT_FALSE(image.IsValid());
        }
    }
}

// Every sample file whose pixels pydicom can read. We refuse samples of 1 and 32 bits, run lengths of more
// than 8, and plain YBR.
TEST(LoadImage, GivesThePixelsOfFilesOfOthers) {
    const Testing::TempFolder folder;
    const std::string files = RunPython(R"py(
import os, sys, warnings
import pydicom
warnings.simplefilter('ignore')
count = 0
for place, folders, names in os.walk(sys.argv[1]):
    for name in sorted(names):
        path = os.path.join(place, name)
        try:
            ds = pydicom.dcmread(path)
            pixels = ds.pixel_array
        except Exception:
            continue
        allocated = ds.BitsAllocated
        is_rle = ds.file_meta.TransferSyntaxUID == pydicom.uid.RLELossless
        if allocated not in (8, 16) or (is_rle and allocated > 8) or 'YBR' in ds.PhotometricInterpretation:
            print('refused', path)
            continue
        count += 1
        (pixels.astype('i4') + ds.PixelRepresentation * 2 ** (ds.BitsStored - 1)).astype('<u2').tofile(
            os.path.join(sys.argv[2], str(count)))
        print(count, path)
)py",
                                        {Testing::SampleFolder() + "/test_files", folder.Path()});
    std::istringstream lines(files);
    std::string expected;
    std::string path;
    int count = 0;
    for (; lines >> expected && std::getline(lines >> std::ws, path); ++count) {
        SCOPED_TRACE(path);
        BDImage image;
        ImageInfos infos;
        std::string samples;
        ReadImageInfos(path, 0, infos);
        for (int frame = 0; frame < infos.frameCount; ++frame) {
            EXPECT_EQ(LoadImageFile(path, image, frame, 0, false), expected != "refused");
            samples += GetSamples(image);
        }
        EXPECT_TRUE(expected == "refused" || samples == Testing::ReadBytes(folder.File(expected)));
    }
    EXPECT_GT(count, 50);
}

// The file's window 1 as another program shows it.
TEST(LoadImage, ShowsWindowsAsOthersDo) {
    const Testing::TempFolder folder;
    RunPython(makeSources, {folder.Path()});
    constexpr struct {
        const char* name;
        const char* colors;
        const char* rescale;
        const char* window;
    } cases[] = {
        {"gray8", "MONOCHROME2", "1\\0", "100\\91"},
        {"gray8", "MONOCHROME1", "1\\0", "100\\91"},
        {"gray12", "MONOCHROME2", "1\\-1024", "40.5\\400"},
        {"gray12", "MONOCHROME1", "2\\-1000", "900\\3000"},
        {"signed12", "MONOCHROME2", "1\\-1024", "-900\\1500"},
        {"signed12", "MONOCHROME1", "0.5\\3", "40\\700"},
    };
    for (const auto& [name, colors, rescale, window] : cases) {
        SCOPED_TRACE(std::string(name) + " " + colors);
        const std::string path = folder.File("window.dcm");
        const std::string grays = RunPython(R"py(
import subprocess, sys
import pydicom
source, path, colors, rescale, window = sys.argv[1:]
ds = pydicom.dcmread(source)
ds.PhotometricInterpretation = colors
ds.RescaleSlope, ds.RescaleIntercept = rescale.split('\\')
center, width = window.split('\\')
ds.WindowCenter, ds.WindowWidth = ['10', center], ['20', width]
ds.save_as(path)
pgm = subprocess.run(['dcmj2pnm', '+Ww', center, width, '+op', path], stdout=subprocess.PIPE, check=True).stdout
print(pgm[-ds.Rows * ds.Columns:].hex())
)py",
                                            {folder.File(name) + ".dcm", path, colors, rescale, window});

        BDImage image;
        BDImage display;
        ImageInfos infos;
        ASSERT_TRUE(LoadImageFile(path, image, 0, 1, false, &infos));
        ASSERT_TRUE(display.Create(image.width, image.height, 1, 8));
        ASSERT_EQ(infos.windowing.windows.size(), 2u);
        EXPECT_TRUE(ApplyValueLut(image, display, infos.windowing, infos.windowing.windows[1]));
        int largestError = 0;
        for (int i = 0; i < image.width * image.height; ++i) {
            const int expected = std::stoi(grays.substr(2 * i, 2), nullptr, 16);
            const int shown = display.GetRow(0, i / image.width)[i % image.width];
            largestError = std::max(largestError, std::abs(shown - expected));
        }
        EXPECT_LE(largestError, 1);

        // The same at the depth of the file.
        ASSERT_TRUE(LoadImageFile(path, image, 0, 1));
        const int shift = image.bits - 8;
        const int first = image.bits > 8 ? *image.GetRowAs<std::uint16_t>(0, 0) : *image.GetRow(0, 0);
        EXPECT_NEAR(first >> shift, *display.GetRow(0, 0), 1);
    }
}

// Cut and altered files give a picture or a failure, and nothing else happens.
TEST(LoadImage, SurvivesDamagedFiles) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("damaged.dcm");
    const std::string samples = Testing::SampleFolder() + "/test_files/";
    for (const char* name : {"MR_small_jp2klossless.dcm", "MR_small_jpeg_ls_lossless.dcm", "SC_rgb_rle.dcm",
                             "SC_rgb_small_odd_jpeg.dcm", "SC_rgb_jpeg_gdcm.dcm", "SC_rgb_small_odd.dcm"}) {
        const std::string bytes = Testing::ReadBytes(samples + name);
        constexpr std::size_t steps = 60;
        for (std::size_t i = 0; i < steps; ++i) {
            const std::size_t place = bytes.size() * i / steps;
            std::string altered = bytes;
            altered[place] = static_cast<char>(~altered[place]);
            for (const std::string& damaged : {bytes.substr(0, place), altered}) {
                Testing::WriteBytes(path, damaged);
                BDImage image;
                ImageInfos infos;
                const bool loaded = LoadImageFile(path, image, 0, 0, true, &infos);
                EXPECT_EQ(image.IsValid(), loaded);
            }
        }
    }
}

}  // namespace
