#include "datamodel/adapters/DataTransformer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>
#include <sstream>

#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataTransformerModule {
namespace {

// Makes one file for each kind of pixels, re-encodes it with other toolkits, and takes the results apart: a
// line for each file with its attributes, its frames in files of their own, and the samples that they must
// give.
constexpr char makeFiles[] = R"(
import os, subprocess, sys
import numpy, pydicom
from pydicom.dataset import FileDataset, FileMetaDataset
from pydicom.encaps import generate_pixel_data_frame
from pydicom.uid import ExplicitVRLittleEndian, generate_uid

folder = sys.argv[1]
kinds = { # allocated, stored, signed, samples, frames, rows, columns
    'grey8': (8, 8, 0, 1, 1, 37, 41), 'grey12': (16, 12, 0, 1, 1, 50, 33), 'signed12': (16, 12, 1, 1, 1, 34, 47),
    'grey8in16': (16, 8, 0, 1, 1, 35, 36), 'grey10': (16, 10, 0, 1, 2, 33, 40), 'grey16': (16, 16, 0, 1, 1, 40, 35),
    'rgb': (8, 8, 0, 3, 1, 39, 45), 'rgbframes': (8, 8, 0, 3, 3, 36, 34),
    'rgbplanes': (8, 8, 0, 3, 1, 35, 38)}
tools = {
    'native': None, 'jpeg': ['dcmcjpeg', '+e1'], 'jpeg14': ['dcmcjpeg', '+el'], 'fragments': ['dcmcjpeg', '+e1', '+fs', '1'],
    'jpegls': ['dcmcjpls'], 'jpeg2000': ['gdcmconv', '--j2k'], 'gdcmjpeg': ['gdcmconv', '--jpeg'], 'rle': ['dcmcrle']}

for kind, (allocated, stored, signed, samples, frames, rows, columns) in kinds.items():
    shape = (frames, rows, columns, samples)
    y, x, c = numpy.indices(shape)[1:]
    noise = numpy.random.default_rng(5).integers(0, 9, shape)
    values = (x * 7 + y * 11 + c * 40 + numpy.indices(shape)[0] * 50 + noise) * (1 << stored) // 1000 % (1 << stored)
    values[:, 0, :2] = 0
    values[:, 0, 2:4] = (1 << stored) - 1
    if signed: values -= 1 << (stored - 1)
    if kind == 'rgbplanes': values = values.transpose(0, 3, 1, 2)
    pixels = values.astype(('i' if signed else 'u') + str(allocated // 8)).tobytes()
    open(f'{folder}/{kind}.pixels', 'wb').write(pixels)
    meta = FileMetaDataset()
    meta.TransferSyntaxUID = ExplicitVRLittleEndian
    meta.MediaStorageSOPClassUID = '1.2.840.10008.5.1.4.1.1.7'
    meta.MediaStorageSOPInstanceUID = generate_uid()
    data = FileDataset(None, {}, file_meta=meta, preamble=bytes(128))
    data.is_little_endian, data.is_implicit_VR = True, False
    data.SOPClassUID, data.SOPInstanceUID = meta.MediaStorageSOPClassUID, meta.MediaStorageSOPInstanceUID
    data.StudyInstanceUID, data.SeriesInstanceUID, data.Modality = generate_uid(), generate_uid(), 'OT'
    data.PatientID = data.PatientName = data.StudyID = data.SeriesNumber = data.InstanceNumber = '1'
    data.SamplesPerPixel, data.PhotometricInterpretation = samples, 'RGB' if samples == 3 else 'MONOCHROME2'
    if samples == 3: data.PlanarConfiguration = int(kind == 'rgbplanes')
    if frames > 1: data.NumberOfFrames = frames
    data.Rows, data.Columns, data.BitsAllocated, data.BitsStored = rows, columns, allocated, stored
    data.HighBit, data.PixelRepresentation = stored - 1, signed
    data.PixelData = pixels + bytes(len(pixels) % 2)
    data['PixelData'].VR = 'OW'
    data.save_as(f'{folder}/{kind}.native', write_like_original=False)

    for name, tool in tools.items():
        path = f'{folder}/{kind}.{name}'
        if name == 'rle' and allocated == 16: continue
        if tool: subprocess.run(tool + [f'{folder}/{kind}.native', path], check=True, capture_output=True)
        d = pydicom.dcmread(path)
        size = allocated // 8 * samples * rows * columns
        parts = list(generate_pixel_data_frame(d.PixelData, frames)) if tool else \
            [d.PixelData[i * size:(i + 1) * size] for i in range(frames)]
        assert len(parts) == frames
        for i, part in enumerate(parts): open(f'{path}.{i}', 'wb').write(part)
        print(kind, name, d.file_meta.TransferSyntaxUID, rows, columns, allocated, stored, signed, samples, frames,
              d.PhotometricInterpretation, d.get('PlanarConfiguration', 0))
)";

struct EncodedFile {
    std::string kind, encoding;
    int transferSyntax = 0;
    ImagePixelDataType pixel;
};

EncodedFile LoadEncodedFile(const std::string& line, const Testing::TempFolder& folder) {
    EncodedFile file;
    std::istringstream in(line);
    std::string uid, colors;
    int rows, columns, allocated, stored, isSigned, samples, frames, planar;
    in >> file.kind >> file.encoding >> uid >> rows >> columns >> allocated >> stored >> isSigned >>
        samples >> frames >> colors >> planar;
    file.transferSyntax = TransferSyntax::FromUID(uid);
    ImagePixelDataType& pixel = file.pixel;
    pixel.Rows.SetValue(rows);
    pixel.Columns.SetValue(columns);
    pixel.BitsAllocated.SetValue(allocated);
    pixel.BitsStored.SetValue(stored);
    pixel.SamplesPerPixel.SetValue(samples);
    pixel.PixelRepresentation.SetValue(static_cast<PixelRepresentation::Enum>(isSigned));
    pixel.PlanarConfiguration.SetValue(static_cast<PlanarConfiguration::Enum>(planar));
    pixel.PhotometricInterpretation.SetValue(PhotometricInterpretation::FromCode(colors));
    EXPECT_TRUE(pixel.DescribeFrames());
    const int fragments = file.encoding == "native" && planar == 1 ? samples : 1;
    for (int i = 0; i < frames; ++i) {
        PointerDataType bytes;
        bytes.SetBytes(
            Testing::ReadBytes(folder.File(file.kind + "." + file.encoding + "." + std::to_string(i))));
        const std::size_t size = bytes.GetSize() / fragments;
        FrameDataType& frame = pixel.Frames.CreateFrame(i);
        for (int k = 0; k < fragments; ++k) frame.SetBuffer(k, bytes.GetPart(k * size, size));
    }
    return file;
}

std::string GetPixels(const ImagePixelDataType& pixel) {
    std::string pixels;
    for (unsigned int i = 0; i < pixel.Frames.GetFrameCount(); ++i) {
        PointerDataType frame;
        const auto encoder = CreateDataTransformerEncoder(pixel, TransferSyntax::ExplicitVRLittleEndian);
        EXPECT_TRUE(encoder->EncodeFrame(*pixel.Frames.GetFrame(i), frame));
        pixels += frame.ToByteString();
    }
    return pixels;
}

// Puts streams of ours into DICOM files and has other toolkits decode these. The colours are labelled as a
// writer labels them. Prints what comes out wrong.
constexpr char checkStreams[] = R"(
import subprocess, sys
import numpy, pydicom
from pydicom.encaps import encapsulate

folder = sys.argv[1]
for line in open(f'{folder}/streams'):
    kind, uid, tool, colors, tolerance = line.split()
    d = pydicom.dcmread(f'{folder}/{kind}.native')
    frames = int(d.get('NumberOfFrames', 1))
    d.PixelData = encapsulate([open(f'{folder}/{kind}.{uid}.{i}', 'rb').read() for i in range(frames)])
    d['PixelData'].VR, d['PixelData'].is_undefined_length = 'OB', True
    d.file_meta.TransferSyntaxUID = uid
    if d.SamplesPerPixel == 3: d.PhotometricInterpretation = colors
    path = f'{folder}/{kind}.{uid}'
    d.save_as(path)
    run = subprocess.run(tool.split(',') + [path, path + '.out'], capture_output=True, text=True)
    if run.returncode != 0:
        print(line, run.stdout, run.stderr)
        continue
    result = pydicom.dcmread(path + '.out')
    pixels = numpy.frombuffer(open(f'{folder}/{kind}.pixels', 'rb').read(), f'i{d.BitsAllocated // 8}' if
                              d.PixelRepresentation else f'u{d.BitsAllocated // 8}').astype(int)
    found = numpy.frombuffer(result.PixelData, f'u{result.BitsAllocated // 8}')[:pixels.size].astype(int)
    sign = d.PixelRepresentation << (d.BitsStored - 1)
    if sign: found = ((found & (2 * sign - 1)) ^ sign) - sign
    difference = abs(found - pixels).max()
    if difference > float(tolerance) * (1 << d.BitsStored): print(line, difference, pixels[:9], found[:9])
)";

class DataTransformer : public testing::Test {
  protected:
    static void SetUpTestSuite() {
        folder = std::make_unique<Testing::TempFolder>();
        files = Testing::RunPython(makeFiles, {folder->Path()});
    }
    static void TearDownTestSuite() { folder.reset(); }

    static inline std::unique_ptr<Testing::TempFolder> folder;
    static inline std::string files;
};

TEST_F(DataTransformer, GivesThePixelsOfEveryEncoding) {
    std::istringstream lines(files);
    int count = 0;
    for (std::string line; std::getline(lines, line); ++count) {
        SCOPED_TRACE(line);
        for (const int layout : {Interlacing::Planes, Interlacing::Pixels, Interlacing::ReversedPixels}) {
            for (const int alignment : {1, -16}) {
                EncodedFile file = LoadEncodedFile(line, *folder);
                const bool isGrey = file.pixel.SamplesPerPixel.GetValue() == 1;
                if (isGrey && layout != Interlacing::Planes) continue;
                const auto decoder = CreateDataTransformerDecoder(file.transferSyntax, alignment, layout);
                ASSERT_TRUE(decoder);
                ASSERT_TRUE(decoder->Decode(file.pixel));
                // Other toolkits may have changed the order of the samples.
                file.pixel.PlanarConfiguration.SetValue(
                    file.kind == "rgbplanes" ? PlanarConfiguration::ByPlane : PlanarConfiguration::ByPixel);
                EXPECT_EQ(GetPixels(file.pixel), Testing::ReadBytes(folder->File(file.kind + ".pixels")))
                    << "layout " << layout << ", alignment " << alignment;
            }
        }
    }
    EXPECT_GT(count, 50);
}

TEST_F(DataTransformer, WritesStreamsForOtherReaders) {
    static constexpr struct {
        int transferSyntax;
        const char* tool;
        const char* colors;
        const char* tolerance;
    } encodings[] = {
        {TransferSyntax::JPEGLosslessNonHierarchical_Process14, "dcmdjpeg", "RGB", "0"},
        {TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14, "gdcmconv,--raw", "RGB",
         "0"},
        {TransferSyntax::JPEG2000ImageCompressionLosslessOnly, "gdcmconv,--raw", "YBR_RCT", "0"},
        {TransferSyntax::JPEGExtended_Process2_4, "dcmdjpeg", "YBR_FULL_422", "0.1"},
    };
    std::string list;
    std::istringstream lines(files);
    for (std::string line; std::getline(lines, line);) {
        EncodedFile file = LoadEncodedFile(line, *folder);
        if (file.encoding != "native" || file.kind == "rgbplanes") continue;
        SCOPED_TRACE(line);
        for (const auto& encoding : encodings) {
            const auto encoder = CreateDataTransformerEncoder(file.pixel, encoding.transferSyntax);
            const std::string uid = TransferSyntax::ToUID(encoding.transferSyntax);
            bool done = true;
            for (unsigned int i = 0; i < file.pixel.Frames.GetFrameCount(); ++i) {
                PointerDataType stream;
                done = encoder->EncodeFrame(*file.pixel.Frames.GetFrame(i), stream) && done;
                Testing::WriteBytes(folder->File(file.kind + "." + uid + "." + std::to_string(i)),
                                    stream.ToByteString());
            }
            // Negative samples do not survive a lossy encoding.
            const bool isLossy = encoding.transferSyntax == TransferSyntax::JPEGExtended_Process2_4;
            ASSERT_EQ(done, !isLossy || file.kind != "signed12");
            if (!done || (isLossy && file.kind == "grey16")) continue;
            list += file.kind + " " + uid + " " + encoding.tool + " " + encoding.colors + " " +
                    encoding.tolerance + "\n";
        }
    }
    Testing::WriteBytes(folder->File("streams"), list);
    EXPECT_EQ(Testing::RunPython(checkStreams, {folder->Path()}), "");
}

TEST_F(DataTransformer, RefusesDamagedFrames) {
    std::istringstream lines(files);
    for (std::string line; std::getline(lines, line);) {
        EncodedFile file = LoadEncodedFile(line, *folder);
        if (file.encoding == "native" || (file.kind != "grey12" && file.kind != "rgb")) continue;
        SCOPED_TRACE(line);
        const std::string stream = file.pixel.Frames.GetFrame(0)->GetFragment(0).ToByteString();
        const auto decoder = CreateDataTransformerDecoder(file.transferSyntax, 1, Interlacing::Planes);
        const auto decode = [&](const std::string& changed) {
            ImagePixelDataType pixel = file.pixel;
            PointerDataType bytes;
            bytes.SetBytes(changed);
            pixel.Frames.GetFrame(0)->SetBuffer(0, bytes);
            return decoder->Decode(pixel);
        };
        ASSERT_TRUE(decode(stream));
        // The end mark and what fills the last bytes may be missing.
        for (std::size_t size = 1; size + 8 < stream.size(); size += 1 + size / 8) {
            EXPECT_FALSE(decode(stream.substr(0, size))) << size << " of " << stream.size();
        }
        // Other changes may give a picture; the sanitizers watch.
        for (std::size_t i = 0; i < stream.size(); i += 1 + i / 16) {
            std::string changed = stream;
            changed[i] ^= 0x55;
            decode(changed);
        }
        file.pixel.Frames.Rows.SetValue(file.pixel.Rows.GetValue() + 1);
        EXPECT_FALSE(decode(stream));
    }
}

ImagePixelDataType MakePixel(int samples, PhotometricInterpretation::Enum colors, std::string_view bytes) {
    ImagePixelDataType pixel;
    pixel.Rows.SetValue(1);
    pixel.Columns.SetValue(2);
    pixel.BitsAllocated.SetValue(8);
    pixel.BitsStored.SetValue(8);
    pixel.SamplesPerPixel.SetValue(samples);
    pixel.PhotometricInterpretation.SetValue(colors);
    pixel.PlanarConfiguration.SetValue(PlanarConfiguration::ByPixel);
    EXPECT_TRUE(pixel.DescribeFrames());
    PointerDataType frame;
    frame.SetBytes(bytes);
    // A frame that was read alone stands under its own number.
    pixel.Frames.CreateFrame(2).SetBuffer(0, frame);
    return pixel;
}

TEST(DataTransformerDecoder, MakesRgbOfOtherColors) {
    const int native = TransferSyntax::ExplicitVRLittleEndian;
    ImagePixelDataType pixel = MakePixel(3, PhotometricInterpretation::YBR_FULL, "\x80\x80\x80\x80\x80\x80");
    EXPECT_FALSE(CreateDataTransformerDecoder(native, 1, Interlacing::Planes)->Decode(pixel));

    // One plane after another: Y, Cb, Cr
    std::string segments = std::string("\3\0\0\0\x40\0\0\0\x43\0\0\0\x46\0\0\0", 16) + std::string(48, '\0');
    segments += std::string("\1\x50\xA0\1\x80\x60\1\x80\xFF", 9);
    pixel = MakePixel(3, PhotometricInterpretation::YBR_FULL, segments);
    ASSERT_TRUE(
        CreateDataTransformerDecoder(TransferSyntax::RLELossless, 1, Interlacing::Pixels)->Decode(pixel));
    EXPECT_EQ(pixel.Frames.GetFrame(2)->GetFragment(0).ToByteString(), "\x50\x50\x50\xFF\x50\x67");

    pixel = MakePixel(3, PhotometricInterpretation::RGB, "abcABC");
    ASSERT_TRUE(CreateDataTransformerDecoder(native, 1, Interlacing::Planes)->Decode(pixel));
    EXPECT_EQ(pixel.Frames.GetFrame(2)->GetFragment(1).ToByteString(), "bB");
    EXPECT_TRUE(pixel.Frames.Interlacing.HasValue(Interlacing::Planes));
    EXPECT_TRUE(pixel.Frames.RowStride.HasValue(2));
}

TEST(DataTransformerDecoder, DecodesAnImageWithItsIcon) {
    ImageDataRow row;
    EXPECT_FALSE(CreatePixelDataDecoder(row, 1, Interlacing::Planes));
    row.FileMetaInformation.TransferSyntaxUID.SetValue(TransferSyntax::RLELossless);
    const std::string stream =
        std::string("\1\0\0\0\x40\0\0\0", 8) + std::string(56, '\0') + std::string("\1ab", 3);
    row.ImagePixel = MakePixel(1, PhotometricInterpretation::Monochrome2, stream);
    // Icons are not compressed.
    row.IconImage = MakePixel(3, PhotometricInterpretation::RGB, "abcABC");
    ASSERT_TRUE(CreatePixelDataDecoder(row, 1, Interlacing::Planes)->DecodeImage(row));
    EXPECT_EQ(row.ImagePixel.Frames.GetFrame(2)->GetFragment(0).ToByteString(), "ab");
    EXPECT_EQ(row.IconImage.Frames.GetFrame(2)->GetFragment(1).ToByteString(), "bB");

    PointerDataType out;
    const auto encoder = CreateImageEncoder(row, TransferSyntax::ExplicitVRLittleEndian);
    EXPECT_TRUE(encoder->Encode(row, out, 2));
    EXPECT_EQ(out.ToByteString(), "ab");
    EXPECT_FALSE(encoder->Encode(row, out, 0));
}

TEST(DataTransformerFactory, KnowsTheTransferSyntaxes) {
    const ImagePixelDataType pixel;
    std::string encoders, decoders;
    for (int syntax = 0; syntax < 31; ++syntax) {
        if (CreateDataTransformerEncoder(pixel, syntax)) encoders += std::to_string(syntax) + " ";
        if (CreateDataTransformerDecoder(syntax, 1, 0)) decoders += std::to_string(syntax) + " ";
    }
    EXPECT_EQ(encoders, "1 2 4 5 6 12 22 25 26 29 ");
    EXPECT_EQ(decoders, "1 2 4 5 6 12 22 23 24 25 26 28 29 ");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataTransformerModule
