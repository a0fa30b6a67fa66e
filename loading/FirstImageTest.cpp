#include "loading/FirstImage.h"

#include <gtest/gtest.h>

#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"
#include "loading/RawTag.h"
#include "testing/TestSupport.h"

namespace {

using namespace BrelmontDental::DataModule;

bool Write(const std::string& path, InstanceDataRow& row) {
    return DataAdapterModule::DicomCodecModule::DicomFileDataAdapter(path).WriteFile(
        row, TransferSyntax::ExplicitVRLittleEndian);
}

TEST(FirstImage, IsTheIconOfAFile) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("image.dcm");
    NewInstance rows(SOPClass::MultiFrameGrayscaleByteSecondaryCaptureImageStorage);
    SetPixels(rows.instance.ImagePixel, 16, 12);
    ASSERT_TRUE(Write(path, rows.instance));
    BDImage image(5, 5, 1, 8);
    ASSERT_TRUE(image.Allocate());
    EXPECT_FALSE(LoadFirstImage(path, image));
    EXPECT_FALSE(image.IsValid());
    ASSERT_TRUE(LoadIconOrFirstFrame(path, image));
    EXPECT_EQ(image.bits, 12);

    SetPixels(rows.instance.IconImage, 8, 8);
    ASSERT_TRUE(Write(path, rows.instance));
    ASSERT_TRUE(LoadFirstImage(path, image));
    EXPECT_EQ(image.bits, 8);
    ASSERT_TRUE(LoadIconOrFirstFrame(path, image));
    EXPECT_EQ(image.bits, 8);

    NewInstance<RawDataDataRow> rawData(SOPClass::RawDataStorage);
    SetPixels(rawData.instance.IconImage, 8, 8);
    ASSERT_TRUE(Write(path, rawData.instance));
    EXPECT_TRUE(LoadFirstImage(path, image));
    EXPECT_TRUE(LoadIconOrFirstFrame(path, image));
}

TEST(RawTag, IsFoundWhereverItStands) {
    const std::string path = Testing::SampleFolder() + "/test_files/CT_small.dcm";
    EXPECT_EQ(ReadRawTagText(path, 0x0010, 0x0020), "1CT1");
    EXPECT_EQ(ReadRawTagText(path, 0x0010, 0x0021), "");
}

}  // namespace
