#include "shell/DataSetSummary.h"

#include <gmock/gmock.h>

#include "shell/TestFiles.h"

using namespace Kestrin;
using namespace testing;

TEST(DataSetSummary, TellsFramesAndDaysAsTheFileHasThem) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("a.dcm");
    DicomDataSet facts;
    MakeRadiograph(path, "d.NumberOfFrames = 1; d.StudyDate = '20230231'; d.PatientBirthDate = '1970'");
    ASSERT_TRUE(facts.Load(path));
    EXPECT_THAT(facts.GetSummary(), HasSubstr("Birth Date: \nStudy Date: February 31, 2023 00:00:00\n"
                                              "Image: 64 width x 48 height x 12 bits x 1 frame\n"));
    facts.numberOfFrames = 3;
    EXPECT_THAT(facts.GetSummary(), HasSubstr(" bits x 3 frames\n"));
}

TEST(DataSetSummary, AReportHasNoImageAndNothingOfTheFileBefore) {
    DicomDataSet facts;
    ASSERT_TRUE(facts.Load(Testing::SampleFolder() + "/test_files/CT_small.dcm"));
    EXPECT_EQ(facts.xRayTubeCurrent, "170000");
    EXPECT_EQ(facts.exposureTime, "1601");
    ASSERT_TRUE(facts.Load(Testing::SampleFolder() + "/test_files/test-SR.dcm"));
    EXPECT_THAT((std::vector{facts.imageColumns, facts.imageRows, facts.bitsStored, facts.numberOfFrames}),
                Each(-1));
    EXPECT_EQ(facts.xRayTubeCurrent + facts.equipmentIdentifier, "");
    EXPECT_THAT(facts.GetSummary(), AllOf(Not(HasSubstr("Image:")), HasSubstr("Modality: 'SR'")));
}

TEST(DataSetSummary, APlateImageWithoutExposureTimeClaimsNone) {
    DicomDataSet facts;
    ASSERT_TRUE(facts.Load(Testing::SampleFolder() + "/charset_files/chrJapMulti.dcm"));
    EXPECT_EQ(facts.exposureTime, "");
}
