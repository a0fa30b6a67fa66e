#include "imaging/luts/BDLut.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "imaging/luts/LutFillers.h"
#include "testing/TestSupport.h"

namespace {

const BufferTools* const kTools = GetBufferTools();

int At(const BDLut& lut, int index, int channel = 0) {
    int value = -1;
    lut.GetValue(index, value, channel);
    return value;
}

TEST(BDLut, HasEightToSixteenBits) {
    BDLut lut;
    const int refused[][3] = {{7, 8, 1}, {8, 17, 1}, {8, 8, 0}, {8, 8, 5}};
    for (const auto& [in, out, channels] : refused) {
        lut.Create(8, 8, 1);
        EXPECT_FALSE(lut.Create(in, out, channels));
        EXPECT_FALSE(lut.IsValid());
    }
    const int identities[][4] = {
        {8, 8, 77, 77}, {8, 16, 255, 65280}, {12, 8, 4095, 255}, {16, 16, 65535, 65535}};
    for (const auto& [in, out, index, value] : identities) {
        ASSERT_TRUE(lut.Create(in, out, 4, true));
        EXPECT_EQ(At(lut, index, 3), value) << in << " to " << out;
        EXPECT_EQ(lut.GetInputBits(), in);
        ASSERT_TRUE(lut.FillInverse());
        EXPECT_EQ(At(lut, 0, 3), (1 << out) - 1);
    }
}

TEST(BDLut, LimitsValuesAndRefusesRanges) {
    BDLut lut;
    ASSERT_TRUE(lut.Create(8, 8, 2));
    EXPECT_TRUE(lut.SetValue(1, 300, 0));
    EXPECT_TRUE(lut.SetValue(2, -5, 0));
    EXPECT_EQ(At(lut, 1), 255);
    EXPECT_EQ(At(lut, 2), 0);
    EXPECT_FALSE(lut.SetChannelValues(250, 7, 1, 0));
    EXPECT_FALSE(lut.SetChannelValues(-1, 1, 1, 0));
    EXPECT_FALSE(lut.SetValue(0, 1, 2));
    EXPECT_TRUE(lut.FillSpan(100, 163, 1));
    EXPECT_THAT((std::array{At(lut, 100, 1), At(lut, 101, 1), At(lut, 163, 1), At(lut, 164, 1)}),
                testing::ElementsAre(0, 4, 252, 255));
}

TEST(BDLut, BrightnessAndContrastTurnAroundTheMiddle) {
    struct Case {
        int brightness, contrast, curvature;
        int first, middle, last;  // entries 0, 128 and 255
    };
    const Case cases[] = {
        {0, 0, 0, 0, 128, 255},     {77, -128, 0, 128, 128, 128}, {0, 127, 0, 0, 192, 255},
        {127, 0, 0, 127, 255, 255}, {-128, 0, 0, 0, 1, 128},      {0, 0, -128, 255, 255, 255},
        {0, 0, 64, 0, 26, 255},     {0, 0, -64, 0, 229, 255},
    };
    BDLut lut;
    ASSERT_TRUE(lut.Create(8, 8, 1));
    for (const Case& c : cases) {
        ASSERT_TRUE(lut.FillBrightnessContrast(c.brightness, c.contrast, c.curvature, 0));
        EXPECT_THAT((std::array{At(lut, 0), At(lut, 128), At(lut, 255)}),
                    testing::ElementsAre(c.first, c.middle, c.last))
            << c.brightness << ' ' << c.contrast << ' ' << c.curvature;
    }
}

TEST(BDLut, CompressesItsCurveIntoARange) {
    BDLut lut;
    ASSERT_TRUE(lut.Create(8, 8, 1, true));
    EXPECT_TRUE(lut.CompressToRange(100, 150, 0));
    EXPECT_THAT((std::array{At(lut, 99), At(lut, 100), At(lut, 125), At(lut, 150), At(lut, 151)}),
                testing::ElementsAre(0, 0, 127, 255, 255));
    ASSERT_TRUE(lut.Create(8, 12, 1, true));
    EXPECT_FALSE(lut.CompressToRange(100, 150, 0));
    EXPECT_EQ(At(lut, 99), 99 * 16);
}

// A window narrower than one value runs far out of what an int can hold.
TEST(BDLut, NarrowWindowsStayWhiteAboveAndBlackBelow) {
    BDLut lut;
    ASSERT_TRUE(lut.Create(16, 16, 1));
    ASSERT_TRUE(lut.Fill(BDLutWindowCenterWindowWidthFiller(100, 1, 16), 0));
    EXPECT_THAT((std::array{At(lut, 0), At(lut, 98), At(lut, 101), At(lut, 65535)}),
                testing::ElementsAre(0, 0, 65535, 65535));

    struct NotANumber : BDLut::Filler {
        float Compute(float) const override { return std::nanf(""); }
    };
    EXPECT_TRUE(lut.Fill(NotANumber(), 0));
    EXPECT_EQ(At(lut, 500), 0);
}

TEST(BDLut, GammaFillersMixTwoPowers) {
    BDLut lut;
    ASSERT_TRUE(lut.Create(8, 8, 1));
    const float cases[][4] = {{2, 9, 1, 64}, {9, 2, 0, 64}, {1, 2, 0.5f, 96}, {1, 5, 1, 128}};
    for (const auto& [gamma1, gamma2, weight, middle] : cases) {
        ASSERT_TRUE(FillGammaLut(lut, gamma1, gamma2, weight, 0));
        EXPECT_EQ(At(lut, 128), middle) << gamma1 << ' ' << gamma2 << ' ' << weight;
    }
}

TEST(BDLut, SensorCurveRisesToFullScale) {
    QVT7PreProcessingLutFiller2 curve;
    curve.inputExtent = 4096;
    curve.outputExtent = 4096;
    curve.exponent = 0.5f;
    curve.low = 100;
    curve.high = 3000;
    curve.knee = 500;
    EXPECT_EQ(curve.Compute(0), 0);
    EXPECT_EQ(curve.Compute(100 / 4095.f), 0);
    EXPECT_NEAR(curve.Compute(3000 / 4095.f), 3595 / 4095.f, 1e-6);
    EXPECT_NEAR(curve.Compute(825 / 4095.f), 1798 / 4095.f, 1e-6);  // half the rise at a quarter of the way
    EXPECT_EQ(curve.Compute(1), 1);
}

TEST(ApplyLut, FitsDepthsAndIgnoresBitsAboveThem) {
    BDImageMemory source, bytes, words;
    ASSERT_TRUE(source.Create(3, 1, 1, 12) && bytes.Create(4, 1, 3, 8) && words.Create(3, 1, 1, 12));
    const std::uint16_t samples[] = {5, 4095, 0xF7FF};  // the last one with the sign bits of a negative value
    std::memcpy(source.plane[0], samples, sizeof samples);
    bytes.Fill(9);

    BDLut lut;
    ASSERT_TRUE(lut.Create(12, 8, 1));
    for (int i = 0; i < 4096; ++i) lut.SetValue(i, i % 251, 0);
    EXPECT_TRUE(ApplyLut(kTools, source, bytes, lut));
    for (int plane = 0; plane < 3; ++plane) {
        EXPECT_THAT(std::vector(bytes.GetRow(plane, 0), bytes.GetRow(plane, 0) + 4),
                    testing::ElementsAre(5, 4095 % 251, 0x7FF % 251, 9));
    }
    // Tables deeper than the images, in place.
    ASSERT_TRUE(lut.Create(16, 16, 1, true));
    EXPECT_TRUE(ApplyLut(kTools, source, source, lut));
    EXPECT_THAT(std::vector(source.GetRowAs<std::uint16_t>(0, 0), source.GetRowAs<std::uint16_t>(0, 0) + 3),
                testing::ElementsAre(5, 4095, 0x7FF));
    EXPECT_FALSE(ApplyLut(kTools, bytes, source, lut)) << "the destination is smaller";
    EXPECT_FALSE(ApplyLut(kTools, source, words, BDLut()));
}

// dcmj2pnm shows the same file through the same window. The stored samples come from the file as they are:
// negative ones with their signs, moved by half the range as the loader does.
TEST(ApplyLut, ShowsWindowsLikeDcmtk) {
    const std::string script = R"(
import sys, numpy, pydicom
from pydicom.dataset import Dataset, FileDataset, FileMetaDataset
folder, signed, kind = sys.argv[1], int(sys.argv[2]), sys.argv[3]
low = -2048 if signed else 0
pixels = (numpy.arange(64 * 64) + low).astype('<i2' if signed else '<u2')
meta = FileMetaDataset()
meta.MediaStorageSOPClassUID = '1.2.840.10008.5.1.4.1.1.7'
meta.MediaStorageSOPInstanceUID = '1.2.3'
meta.TransferSyntaxUID = '1.2.840.10008.1.2.1'
ds = FileDataset(folder + '/in.dcm', {}, file_meta=meta, preamble=bytes(128))
ds.is_little_endian, ds.is_implicit_VR = True, False
ds.SOPClassUID, ds.SOPInstanceUID = meta.MediaStorageSOPClassUID, meta.MediaStorageSOPInstanceUID
ds.Rows = ds.Columns = 64
ds.SamplesPerPixel, ds.BitsAllocated, ds.BitsStored, ds.HighBit = 1, 16, 12, 11
ds.PixelRepresentation, ds.PhotometricInterpretation = signed, kind
ds.RescaleSlope, ds.RescaleIntercept = '2', '-1000'
ds.PixelData = pixels.tobytes()
ds.save_as(folder + '/in.dcm')
open(folder + '/in.raw', 'wb').write(pixels.tobytes())
)";
    struct Case {
        bool isSigned, invert;
        int center, width;
    };
    const Case cases[] = {{false, false, 1000, 3000},
                          {false, true, 3000, 500},
                          {true, false, -1000, 4000},
                          {true, true, 40, 400}};
    for (const Case& c : cases) {
        const Testing::TempFolder folder;
        Testing::RunPython(script,
                           {folder.Path(), c.isSigned ? "1" : "0", c.invert ? "MONOCHROME1" : "MONOCHROME2"});
        Testing::RunTool("dcmj2pnm +Ww " + std::to_string(c.center) + " " + std::to_string(c.width) +
                         " +op " + Testing::Quote(folder.File("in.dcm")) + " " +
                         Testing::Quote(folder.File("out.pgm")));
        std::string raw = Testing::ReadBytes(folder.File("in.raw"));
        const std::string expected = Testing::ReadBytes(folder.File("out.pgm"));
        ASSERT_EQ(raw.size(), 2 * 64 * 64u);
        ASSERT_GE(expected.size(), 64 * 64u);

        BDBuffer2D source(64, 64, 1, 12, 128, true);
        source.SetPlane(raw.data(), 0);
        const int offset = c.isSigned ? 2048 : 0;
        kTools->XorC16u(source.GetRowAs<std::uint16_t>(0, 0), source.GetRowAs<std::uint16_t>(0, 0),
                        static_cast<std::uint16_t>(offset), 64, 64, 128, 128);
        BDImageMemory shown;
        BDLut lut;
        ASSERT_TRUE(shown.Create(64, 64, 1, 8, 1) && lut.Create(12, 8, 1));
        lut.Fill(BDLutModalityLutAndWindowCenterWindowWidthFiller(2, -1000, c.center, c.width, offset, 12,
                                                                  c.invert),
                 0);
        ASSERT_TRUE(ApplyLut(kTools, source, shown, lut));
        int largest = 0;
        for (int i = 0; i < 64 * 64; ++i) {
            const auto theirs = static_cast<std::uint8_t>(expected[expected.size() - 64 * 64 + i]);
            largest = std::max(largest, std::abs(shown.plane[0][i] - theirs));
        }
        EXPECT_LE(largest, 1) << c.center << ' ' << c.width;
    }
}

}  // namespace
