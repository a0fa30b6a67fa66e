#include "apps/workbench/InformationText.h"

#include "apps/workbench/WorkbenchTesting.h"
#include "loading/LoadImage.h"

namespace {

std::string TextOf(const std::string& statements) {
    const Testing::TempFolder folder;
    Testing::MakeRadiograph(folder.File("a.dcm"), statements);
    DataModule::PatientDataSet dataSet;
    EXPECT_TRUE(LoadDataSetFromFile(dataSet, folder.File("a.dcm"), true));
    return BuildInformationText(dataSet).value_or("none").utf8_string();
}

TEST(InformationText, TellsWhatTheFileKnowsInThePeoplesUnits) {
    EXPECT_EQ(TextOf(R"(
ds.SpecificCharacterSet, ds.PatientName, ds.ImageComments = 'ISO_IR 100', 'M\xfcller^J\xf6rg', '100 %s'
ds.AcquisitionDate, ds.AcquisitionTime = '20260105', '101500'
ds.KVP, ds.ExposureTime, ds.XRayTubeCurrent, ds.ImageAndFluoroscopyAreaDoseProduct = 70, 125, 7, 0.015
ds.PrimaryAnatomicStructureSequence = [pydicom.Dataset(), pydicom.Dataset()]
for tooth, code, name in zip(ds.PrimaryAnatomicStructureSequence, ('T-54210', 'T-54220'), ('18', '17')):
    tooth.CodeValue, tooth.CodingSchemeDesignator, tooth.CodeMeaning = code, 'SRT', name
)"),
              "Name: Müller\nFirst name: Jörg\nAcquisition date & time: 2026/01/05 - 10:15:00\n"
              "Comments: 100 %s\nExposure parameters: 70 KV - 0.125 sec - 7 mA - Dose=1.5 mGy.cm.cm\n"
              "Tooth numbers: 'T-54210' (18 [SRT]) \\ 'T-54220' (17 [SRT])\n");
}

TEST(InformationText, LeavesOutWhatItDoesNotKnow) {
    EXPECT_EQ(TextOf("ds.KVP, ds.ExposureTime = 70, 125"),
              "Name: Doe\nFirst name: Jane\nAcquisition date & time: \nComments: \nExposure parameters: \n");
    EXPECT_FALSE(BuildInformationText(DataModule::PatientDataSet()));
}

TEST(InformationText, DropsZerosAfterThePointOnly) {
    for (const auto& [value, text] :
         {std::pair{1.5, "1.5"}, {2, "2"}, {12.25, "12.25"}, {100, "100"}, {0.004, "0"}}) {
        EXPECT_EQ(FormatDecimal(value), text);
    }
}

}  // namespace
