#include "loading/ImageInfos.h"

#include <gtest/gtest.h>

#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"
#include "loading/LoadImage.h"
#include "testing/TestSupport.h"

namespace {

using namespace BrelmontDental::DataModule;

TEST(ImageInfos, DescribeTheFirstImageOfAFile) {
    const std::string path = Testing::SampleFolder() + "/test_files/CT_small.dcm";
    ImageInfos infos;
    ASSERT_TRUE(ReadImageInfos(path, 0, infos));
    EXPECT_EQ(infos.columns, 128);
    EXPECT_EQ(infos.rows, 128);
    EXPECT_EQ(infos.samplesPerPixel, 1);
    EXPECT_EQ(infos.bitsStored, 16);
    EXPECT_EQ(infos.frameCount, 1);
    EXPECT_EQ(infos.kind, ImageKind::Volume);
    EXPECT_EQ(infos.deviceFamily, DeviceFamily::KNOWN_CT);
    EXPECT_EQ(infos.path, path);
    EXPECT_EQ(infos.patientName, "CompressedSamples CT1");
    EXPECT_EQ(infos.patientId, "1CT1");
    EXPECT_EQ(infos.studyDateTimeText, "2004-01-19 @ 07:27:30");
    EXPECT_EQ(infos.studyDate, "20040119");
    EXPECT_FLOAT_EQ(infos.pixelSpacingX, 0.661468f);
    EXPECT_EQ(infos.imagerPixelSpacingX, 0);
    EXPECT_EQ(infos.windowing.intercept, -1024);
    EXPECT_EQ(infos.windowing.offset, 32768);

    EXPECT_FALSE(ReadImageInfos(Testing::SampleFolder() + "/test_files/README.txt", 0, infos));
    EXPECT_EQ(infos.patientName, "unknown");
    EXPECT_EQ(infos.columns, 0);
}

TEST(ImageInfos, HaveAWindowInAnyCase) {
    constexpr struct {
        int bits;
        PixelRepresentation::Enum representation;
        double slope;
        double intercept;
        double center;
        double width;
    } cases[] = {
        {12, PixelRepresentation::Unsigned, 1, 0, 2048, 4096},
        {16, PixelRepresentation::Signed, 1, 0, 0, 65536},
        {12, PixelRepresentation::Unsigned, 1, -1024, 1024, 4096},
        {8, PixelRepresentation::Unsigned, -2, 0, -254.5, 511},
    };
    for (const auto& test : cases) {
        ImagePixelDataType pixel;
        pixel.PhotometricInterpretation.SetValue(PhotometricInterpretation::Monochrome2);
        pixel.BitsStored.SetValue(test.bits);
        pixel.PixelRepresentation.SetValue(test.representation);
        pixel.ModalityLUT.Rescale.RescaleSlope.SetValue(test.slope);
        pixel.ModalityLUT.Rescale.RescaleIntercept.SetValue(test.intercept);
        pixel.VOILUT.Windows.Item(0).Center.SetValue(1e300);  // without a width
        const ImageWindowingInfos windowing = GetWindowing(pixel);
        ASSERT_EQ(windowing.windows.size(), 1u);
        EXPECT_EQ(windowing.windows[0].center, test.center);
        EXPECT_EQ(windowing.windows[0].width, test.width);
    }
}

TEST(ImageInfos, TellWhatKindOfImageItIs) {
    NewInstance<XRay3DCraniofacialImageDataRow> volume(SOPClass::XRay3DCraniofacialImageStorage);
    const auto kind = [&volume] { return GetImageKind(&volume.instance); };
    volume.instance.ImageType.FromString("DERIVED\\PRIMARY\\CORONAL");
    EXPECT_EQ(kind(), ImageKind::Volume);
    volume.instance.SOPInstanceUID.ResetToDefault();
    EXPECT_EQ(kind(), ImageKind::CrossSections);
    volume.equipment.ManufacturersModelName.SetText("Pano V6");
    EXPECT_EQ(kind(), ImageKind::ThinSlices);

    NewInstance<RawDataDataRow> model(SOPClass::RawDataStorage);
    model.instance.SOPInstanceUID.ResetToDefault();
    EXPECT_EQ(GetImageKind(&model.instance), ImageKind::None);
    model.instance.CustomData.Item("MESH_TREE_DESCRIPTION");
    EXPECT_EQ(GetImageKind(&model.instance), ImageKind::Model);

    NewInstance<InstanceDataRow> document(SOPClass::EncapsulatedPDFStorage);
    EXPECT_EQ(GetImageKind(&document.instance), ImageKind::Report);
    EXPECT_EQ(GetImageKind(nullptr), ImageKind::None);
}

}  // namespace
