// Pellin and Ulvane against other toolkits: what one packs, the others unpack, and nothing else changes.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/Process.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"

namespace {

using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Functions that the scripts below share.
constexpr const char* common = R"(
import os, subprocess, sys, warnings
import numpy, pydicom
warnings.simplefilter('ignore')
pellin, ulvane, folder = sys.argv[1:4]
os.chdir(folder)

def run(*command): return subprocess.run(command, capture_output=True).returncode == 0

# A picture that uses the whole range. Samples are signed where the format says so.
def make_image(path, allocated, stored, signed=0, samples=1, planar=0):
    d = pydicom.dcmread(pydicom.data.get_testdata_file('SC_rgb_small_odd.dcm'))
    y, x, c = numpy.mgrid[0:45, 0:37, 0:samples]
    values = (x * 97 + y * 61 + c * 7000 + x * y % 13) * (1 << stored) // 32768 % (1 << stored)
    values[0, :2, 0] = 0, (1 << stored) - 1
    if signed: values -= 1 << (stored - 1)
    if planar: values = numpy.moveaxis(values, 2, 0)
    d.Rows, d.Columns, d.BitsAllocated, d.BitsStored, d.HighBit = 45, 37, allocated, stored, stored - 1
    d.PixelRepresentation, d.SamplesPerPixel, d.PlanarConfiguration = signed, samples, planar
    if samples == 1:
        d.PhotometricInterpretation = 'MONOCHROME2'
        del d.PlanarConfiguration
    d.PixelData = values.astype(f'<i{allocated // 8}').tobytes() + b'\0' * (values.size * allocated // 8 % 2)
    d['PixelData'].VR = 'OW'
    d.ImageType = ['ORIGINAL', 'PRIMARY', '']
    d.save_as(path)
    return d

def pixels(path): return pydicom.dcmread(path).pixel_array.astype(int)
)";

std::string RunScript(const std::string& script, const std::string& folder) {
    return Testing::RunPython(common + script,
                              {Testing::ProgramPath("Pellin"), Testing::ProgramPath("Ulvane"), folder});
}

TEST(Compression, ChangesNothingButThePixels) {
    const Testing::TempFolder folder;
    const std::string source = folder.File("Süß 歯.dcm");
    Testing::MakeRichDicomFile(source);
    const Platform::CapturedRun packed = Platform::RunAndCapture(Testing::ProgramPath("Pellin"), {source});
    const std::string compressed = source + ".compressed.lossless.dcm";
    EXPECT_EQ(packed.output, "Compression lossless of '" + source + "' to '" + compressed + "'...\nOk\n");
    EXPECT_THAT(Testing::ListDicomDifferences(source, compressed), UnorderedElementsAre("7fe00010"));

    const Platform::CapturedRun unpacked =
        Platform::RunAndCapture(Testing::ProgramPath("Ulvane"), {compressed});
    const std::string plain = compressed + ".decompressed.dcm";
    EXPECT_EQ(unpacked.output, "Decompression of '" + compressed + "' to '" + plain + "'...\nOk\n");
    EXPECT_THAT(Testing::ListDicomDifferences(source, plain), IsEmpty());
}

TEST(Compression, IsLosslessForOtherReaders) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
formats = [(8, 6), (8, 8), (8, 8, 1), (16, 8), (16, 10), (16, 12), (16, 12, 1), (16, 16), (16, 16, 1), (8, 8, 0, 3),
           (8, 8, 0, 3, 1), (16, 16, 0, 3)]
for format in formats:
    source = make_image('source', *format)
    if not run(pellin, 'source', 'packed') or not run('dcmdjpeg', 'packed', 'plain'):
        print(format, 'failed')
    elif (pixels('plain') != pixels('source')).any():
        print(format, 'differs')

# An overlay of the old kind stands in the bits above the image.
source = make_image('source', 16, 12)
source.PixelData = (numpy.frombuffer(source.PixelData, '<u2') | numpy.arange(45 * 37) % 2 << 15).astype('<u2').tobytes()
source.save_as('source')
print(run(pellin, 'source', 'packed'), run(ulvane, 'packed', 'plain'),
      pydicom.dcmread('plain').PixelData == source.PixelData)
)",
                        folder.Path()),
              "True True True\n");
}

TEST(Compression, MarksLossyCopies) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
for format in [(8, 8), (8, 8, 0, 3), (16, 12), (16, 14)]:
    source = make_image('source', *format)
    if not run(pellin, 'source', '-LOSSY', 'packed'):
        print(format, 'refused')
        continue
    d = pydicom.dcmread('packed')
    run('dcmdjpeg', 'packed', 'plain')
    error = abs(pixels('plain') - pixels('source')).mean() / (1 << format[1])
    complaints = [set(subprocess.run(['dciodvfy', path], capture_output=True, text=True).stderr.split('\n'))
                  for path in ('source', 'packed')]
    print(format, d.file_meta.TransferSyntaxUID[-3:], d.PhotometricInterpretation, list(d.ImageType),
          d.LossyImageCompression, d.LossyImageCompressionMethod, d.SOPInstanceUID != source.SOPInstanceUID,
          d.file_meta.MediaStorageSOPInstanceUID == d.SOPInstanceUID, error < 0.05 or error)
    for line in complaints[1] - complaints[0]:
        if 'example root' not in line: print(line)

# In a palette neighbours need not look alike.
source = make_image('source', 8, 8)
source.PhotometricInterpretation = 'PALETTE COLOR'
source.save_as('source')
print('palette', run(pellin, '-lossy', 'source', 'new'), os.path.exists('new'))
)",
                        folder.Path()),
              R"((8, 8) .50 MONOCHROME2 ['DERIVED', 'PRIMARY', ''] 01 ISO_10918_1 True True True
(8, 8, 0, 3) .50 YBR_FULL_422 ['DERIVED', 'PRIMARY', ''] 01 ISO_10918_1 True True True
(16, 12) .51 MONOCHROME2 ['DERIVED', 'PRIMARY', ''] 01 ISO_10918_1 True True True
(16, 14) refused
palette False False
)");
}

TEST(Compression, IsUndoneForEveryWriter) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
tools = {'lossless': 'dcmcjpeg +e1', 'any predictor': 'dcmcjpeg +el +sv 6', 'fragments': 'dcmcjpeg +e1 +fs 1',
         'baseline': 'dcmcjpeg +eb', 'JPEG-LS': 'dcmcjpls', 'JPEG 2000': 'gdcmconv --j2k', 'RLE': 'dcmcrle'}
for format in [(16, 12), (8, 8), (8, 8, 0, 3)]:
    make_image('source', *format)
    for name, tool in tools.items():
        if format[0] == 16 and name in ('baseline', 'RLE'): continue
        if not run(*tool.split(), 'source', 'packed') or not run(ulvane, 'packed', 'plain'):
            print(format, name, 'failed')
            continue
        error = abs(pixels('plain') - pixels('source')).mean()
        if error > (5 if name == 'baseline' else 0): print(format, name, error)
)",
                        folder.Path()),
              "");
}

// Files of some makers name another transfer syntax than their pixels have.
TEST(Compression, BelievesThePixels) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
d = make_image('source', 16, 12)
run('dcmcjpeg', '+e1', 'source', 'packed')
packed = open('packed', 'rb').read()
open('packed as plain', 'wb').write(packed.replace(b'1.2.840.10008.1.2.4.70', b'1.2.840.10008.1.2.1\0\0\0', 1))
start = packed.index(b'\xe0\x7f\x10\0OB')
element = b'\xe0\x7f\x10\0OW\0\0' + len(d.PixelData).to_bytes(4, 'little') + d.PixelData
open('plain as packed', 'wb').write(packed[:start] + element)
for name in 'packed as plain', 'plain as packed':
    print(run(pellin, name, 'a'), run('dcmdjpeg', 'a', 'b'), (pixels('b') == pixels('source')).all(),
          run(ulvane, name, 'c'), (pixels('c') == pixels('source')).all())
)",
                        folder.Path()),
              "True True True True True\nTrue True True True True\n");
}

TEST(Compression, InventsNoPixels) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
d = make_image('source', 16, 12)
run('dcmcjpeg', '+e1', 'source', 'packed')
for size in 1000, 0:
    d.PixelData = d.PixelData[:size]
    d.save_as(f'short {size}')
d = pydicom.dcmread('packed')
d.PixelData = pydicom.encaps.encapsulate([bytes(4000)])
d.save_as('zeros')
for name in 'short 1000', 'short 0', 'zeros':
    for command in [pellin], [pellin, '-lossy'], [ulvane]:
        if run(*command, name, 'copy') or os.path.exists('copy'): print(name, command)
)",
                        folder.Path()),
              "");
}

TEST(Compression, DropsNoFrames) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
d = make_image('source', 8, 8)
frame = d.PixelData[:45 * 37]
d.PixelData, d.NumberOfFrames = frame * 3 + b'\0', 3
d.save_as('source')
for tool in 'dcmconv', 'dcmcjpeg +e1', 'dcmcjpeg +e1 +fs 1', 'dcmcjpls', 'dcmcrle', 'gdcmconv --j2k':
    run(*tool.split(), 'source', 'packed')
    for count in 1, 2, 3:
        run('dcmodify', '-nb', '-m', f'NumberOfFrames={count}', 'packed')
        for command in [pellin, '-lossy'], [pellin] if tool == 'dcmconv' else [ulvane]:
            if run(*command, 'packed', 'copy') != (count == 3): print(tool, count, command)

d.PixelData, d.NumberOfFrames = frame + frame[:-2], 1
d.save_as('padded')
d.PixelData, d.Rows, d.Columns = b'a\0', 1, 1
d.save_as('dot')
print(run(pellin, 'padded', 'copy'), run(pellin, 'dot', 'copy'))
)",
                        folder.Path()),
              "True True\n");
}

TEST(Compression, NeedsNoSoundMetaGroup) {
    const Testing::TempFolder folder;
    EXPECT_EQ(RunScript(R"(
make_image('source', 16, 12)
for encoding in '+ti', '+te', '+tb': run('dcmconv', '-F', encoding, 'source', 'bare' + encoding)
run('dcmcjpeg', '+e1', 'source', 'packed')
def head(data): return 144 + int.from_bytes(data[140:144], 'little')
packed, plain = open('packed', 'rb').read(), open('source', 'rb').read()
open('stale', 'wb').write(packed[:head(packed)] + plain[132:head(plain)] + packed[head(packed):])
for name in 'bare+ti', 'bare+te', 'bare+tb', 'stale':
    if not (run(pellin, name, 'a') and run('dcmdjpeg', 'a', 'b') and (pixels('b') == pixels('source')).all() and
            run(ulvane, name, 'c') and (pixels('c') == pixels('source')).all()): print(name)
)",
                        folder.Path()),
              "");
}

// Packs and unpacks every sample, and compares it with what another toolkit makes of the original.
TEST(Compression, KeepsEverySample) {
    const Testing::TempFolder folder;
    EXPECT_EQ(
        RunScript(R"(
def differences(first, second):
    tags = {tag for tag in first.keys() | second.keys() if tag.element != 0 and tag != 0x7FE00010}
    return ' '.join(sorted('%08x' % tag for tag in tags if first.get(tag) != second.get(tag)))

def reference(path, d):
    syntax = d.file_meta.TransferSyntaxUID
    if not syntax.is_compressed or syntax.is_deflated: return pixels(path)
    is_jpeg = syntax.startswith('1.2.840.10008.1.2.4.') and syntax[20:] < '8'
    done = is_jpeg and run('dcmdjpeg', path, 'reference') or run('gdcmconv', '--raw', path, 'reference')
    return pixels('reference') if done else None

for path in sorted(pydicom.data.get_testdata_files()):
    name = os.path.basename(path)
    if 'dicomdirtests' in path: continue
    try: d = pydicom.dcmread(path)
    except Exception: continue
    if 'PixelData' not in d or 'Rows' not in d: continue
    if not run(pellin, path, 'packed'):
        print(name, 'refused')
        continue
    run(ulvane, 'packed', 'plain')
    expected = reference(path, d)
    result = [differences(d, pydicom.dcmread('plain'))]
    if expected is None: result += ['no reference']
    elif expected.shape != pixels('plain').shape or (expected != pixels('plain')).any(): result += ['pixels']
    if any(result): print(name, *result)
)",
                  folder.Path()),
        // Refused are damaged files, pixels of 1 and of 32 bits, RLE of 16 bits and native YCbCr. Decoded
        // colours are RGB by pixel. Two files lie about their pixels, and the other toolkits believe them.
        R"(ExplVR_BigEnd.dcm 00280006
GDCMJ2K_TextGBR.dcm 00280004
J2K_pixelrep_mismatch.dcm  pixels
JPEG2000-embedded-sequence-delimiter.dcm refused
MR_small_RLE.dcm refused
MR_truncated.dcm refused
SC_rgb_dcmtk_+eb+cy+n1.dcm 00280004
SC_rgb_dcmtk_+eb+cy+n2.dcm 00280004
SC_rgb_dcmtk_+eb+cy+np.dcm 00280004
SC_rgb_dcmtk_+eb+cy+s2.dcm 00280004
SC_rgb_dcmtk_+eb+cy+s4.dcm 00280004
SC_rgb_jpeg_dcmtk.dcm 00280004
SC_rgb_jpeg_lossy_gdcm.dcm  pixels
SC_rgb_rle_16bit.dcm refused
SC_rgb_rle_16bit_2frame.dcm refused
SC_rgb_rle_32bit.dcm refused
SC_rgb_rle_32bit_2frame.dcm refused
SC_rgb_small_odd_jpeg.dcm 00280004
SC_ybr_full_422_uncompressed.dcm refused
badVR.dcm refused
liver_1frame.dcm refused
liver_expb_1frame.dcm refused
rtdose.dcm refused
rtdose_1frame.dcm refused
rtdose_expb.dcm refused
rtdose_expb_1frame.dcm refused
rtdose_rle.dcm refused
rtdose_rle_1frame.dcm refused
)");
}

}  // namespace
