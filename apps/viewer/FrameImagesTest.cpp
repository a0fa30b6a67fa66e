#include "apps/viewer/FrameImages.h"

#include <gtest/gtest.h>

#include "loading/LoadImage.h"
#include "processing/chain/ConfigureImageProcessor.h"
#include "testing/TestSupport.h"

namespace Viewer {
namespace {

using namespace Testing;

// A panoramic image of a known device, dark on its left and bright on its right, stored in several ways.
constexpr char imageWriter[] = R"(
import os, sys, numpy, pydicom
os.chdir(sys.argv[1])
y, x = numpy.mgrid[0:256, 0:512]
picture = (600 + 5 * x + 200 * numpy.sin(y / 9)).astype('int16')
for name, pixels, attributes in (
        ('plain', picture, {}),
        ('inverted', 4095 - picture, dict(PhotometricInterpretation='MONOCHROME1')),
        ('windowed', 4095 - picture, dict(PhotometricInterpretation='MONOCHROME1', WindowCenter=2200.5, WindowWidth=2801)),
        ('signed', picture - 2048, dict(PixelRepresentation=1, WindowCenter=[-100, 300], WindowWidth=[3000, 500])),
        ('rescaled', 4095 - picture, dict(RescaleSlope=-3, RescaleIntercept=20000, RescaleType='US'))):
    ds = pydicom.Dataset()
    ds.SOPClassUID, ds.Modality, ds.ManufacturerModelName = '1.2.840.10008.5.1.4.1.1.1.1.1', 'PX', 'Pano V4'
    ds.SOPInstanceUID, ds.StudyInstanceUID, ds.SeriesInstanceUID, ds.PatientID = '1.1', '1.2', '1.3', '1'
    ds.Rows, ds.Columns, ds.SamplesPerPixel, ds.PhotometricInterpretation = 256, 512, 1, 'MONOCHROME2'
    ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.PixelRepresentation = 16, 12, 11, 0
    ds.PixelData = pixels.tobytes()
    for keyword, value in attributes.items(): setattr(ds, keyword, value)
    ds.file_meta = pydicom.dataset.FileMetaDataset()
    ds.is_little_endian, ds.is_implicit_VR = True, True
    ds.save_as(name, write_like_original=False)
)";

class FrameImagesTest : public testing::Test {
  protected:
    FrameImagesTest() { RunPython(imageWriter, {m_folder.Path()}); }

    // Gives the window that the page starts with.
    WindowLevel Load(const std::string& name) {
        ImageInfos infos;
        EXPECT_TRUE(m_images.Load(m_folder.File(name), 0, infos));
        return ToWindowLevel(infos.windowing.windows.at(0));
    }

    BDImage ProcessAsTheWorkbench(const std::string& name) {
        BDImage image, greys;
        DataModule::PatientDataSet dataSet;
        ImageProcessorEx processor(GetBufferTools());
        EXPECT_TRUE(LoadImageFile(m_folder.File(name), image, 0, 0, true, nullptr, &dataSet) &&
                    ReprocessImage(dataSet, image, processor, nullptr, "", 0));
        const BDBuffer2D& processed = *processor.GetProcessedImage();
        EXPECT_TRUE(greys.Create(processed.width, processed.height, 1, 8) &&
                    ApplyValueLut(processed, greys, {}, GetWholeRange({}, processed.bits)));
        return greys;
    }

    TempFolder m_folder;
    FrameImages m_images;
};

TEST_F(FrameImagesTest, WithoutAWindowTheProcessedImageComesUpAsInTheWorkbench) {
    for (const std::string name : {"plain", "inverted", "rescaled"}) {
        const WindowLevel window = Load(name);
        ASSERT_TRUE(m_images.ShowsProcessed()) << name;
        EXPECT_TRUE(m_images.Render(window).IsEqual(ProcessAsTheWorkbench(name), 1)) << name;
    }
}

TEST_F(FrameImagesTest, TheWindowOfTheFileCutsNothingOffBeforeTheProcessing) {
    const BDImage whole = ProcessAsTheWorkbench("plain");
    for (const auto& [name, center] : {std::pair("windowed", 2048), std::pair("signed", 0)}) {
        Load(name);
        EXPECT_TRUE(m_images.Render({center, 4096}).IsEqual(whole, 1)) << name;
        BDImage saved;
        ASSERT_TRUE(m_images.Save(m_folder.File("saved.tif")) && saved.Load(m_folder.File("saved.tif")));
        EXPECT_TRUE(saved.IsEqual(whole, 1)) << name;
    }
}

TEST_F(FrameImagesTest, AStepThatFailsLeavesTheRawImageAlone) {
    RunTool("dcmodify -nb -m BitsStored=7 -m HighBit=6 " + Quote(m_folder.File("plain")));
    const WindowLevel window = Load("plain");
    EXPECT_FALSE(m_images.HasProcessed());
    EXPECT_TRUE(m_images.Render(window).IsValid());
}

TEST_F(FrameImagesTest, RawAndProcessedAnswerAWindowAlikeAndAreSavedAsPositives) {
    const auto left = [](const BDImage& image) { return image.GetRow(0, 128)[150]; };
    const auto right = [](const BDImage& image) { return image.GetRow(0, 128)[360]; };
    for (const std::string name : {"plain", "windowed", "rescaled"}) {
        const WindowLevel window = Load(name);
        for (const bool processed : {true, false}) {
            SCOPED_TRACE(name + (processed ? " processed" : " raw"));
            m_images.ShowProcessed(processed);
            BDImage saved;
            ASSERT_TRUE(m_images.Save(m_folder.File("saved.tif")) && saved.Load(m_folder.File("saved.tif")));
            EXPECT_LT(left(saved), right(saved));

            const BDImage first = m_images.Render(window);
            const BDImage higher = m_images.Render({window.center + 200, window.width});
            EXPECT_LT(left(first), right(first));
            EXPECT_EQ(left(higher) > left(first), name == "windowed");
        }
    }
}

}  // namespace
}  // namespace Viewer
