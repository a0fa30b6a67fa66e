#include "tools/filetools/DicomFileUpdateHelper.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "datamodel/core/rows/ImageDataRow.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using testing::ElementsAre;

TEST(DicomFileUpdateHelper, ChangesOnlyWhatIsSet) {
    const Testing::TempFolder folder;
    const std::string source = folder.File("source"), copy = folder.File("copy");
    Testing::MakeRichDicomFile(source);
    DicomFileCompressionHelper helper;
    helper.GetImageRow().ImageComments.SetText("Größer");
    EXPECT_FALSE(helper.Update(source, source));
    ASSERT_TRUE(helper.Update(source, copy));
    EXPECT_THAT(Testing::ListDicomDifferences(source, copy), ElementsAre("00204000"));

    // Neither the comment nor the marks of a lossy copy stay for the next one.
    ASSERT_TRUE(helper.Compress(source, copy, true));
    EXPECT_THAT(Testing::ListDicomDifferences(source, copy), testing::IsSupersetOf({"00080018", "00282114"}));
    ASSERT_TRUE(helper.Decompress(source, copy));
    EXPECT_THAT(Testing::ListDicomDifferences(source, copy), testing::IsEmpty());
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
