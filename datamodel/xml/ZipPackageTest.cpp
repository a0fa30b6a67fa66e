#include "datamodel/xml/ZipPackage.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/xml/HostileText.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::ZipModule {
namespace {

constexpr auto plate = SOPClass::ComputedRadiographyImageStorage;
constexpr auto presentation = SOPClass::GrayscaleSoftcopyPresentationStateStorageSOPClass;

class ZipPackage : public testing::Test {
  protected:
    InstanceDataRow* NewInstance(SOPClass::Enum sopClass, const char* uid, bool hasEquipment = true) {
        PatientDataRow* const patient = dataSet.NewPatientRow();
        patient->PatientID.SetText(hostileText);
        StudyDataRow* const study = dataSet.NewStudyRow();
        study->StudyInstanceUID.SetValue("1.2");
        SeriesDataRow* const series = dataSet.NewSeriesRow(sopClass);
        InstanceDataRow* const instance = dataSet.NewInstanceRow(sopClass);
        instance->SOPInstanceUID.SetValue(uid);
        EXPECT_TRUE(dataSet.AddPatient(patient, false) && dataSet.AddStudy(patient, study, false) &&
                    dataSet.AddSeries(study, series, false) && dataSet.AddInstance(series, instance, false));
        EXPECT_TRUE(!hasEquipment || dataSet.AddEquipment(series, dataSet.NewEquipmentRow(sopClass)));
        return instance;
    }
    bool Write(InstanceDataRow* row) { return adapter.UpdateFile(*row, path, 0, {}); }
    // The instance of the package; null when it cannot be read.
    InstanceDataRow* Read(FillRequest request = {}) {
        DataCollection<InstanceDataRow*> instances;
        return adapter.Fill(dataSet, instances, request) ? instances.First() : nullptr;
    }
    std::string EntryNames() { return Testing::RunTool("unzip -Z1 " + Testing::Quote(path) + " | xargs"); }

    Testing::TempFolder folder;
    const std::string path = folder.File("package.zip");
    ZipDataAdapter adapter{path};
    PatientDataSet dataSet;
};

TEST_F(ZipPackage, DescribesAnImageWithItsPatient) {
    auto* const image = dynamic_cast<CrImageDataRow*>(NewInstance(plate, "1.2.3"));
    ASSERT_TRUE(image);
    image->ImageComments.SetText(hostileText);
    image->ImagePixel.Rows.SetValue(7);
    ASSERT_TRUE(Write(image));
    Testing::RunTool("unzip -tq " + Testing::Quote(path));
    EXPECT_EQ(EntryNames(), "equipment.xml instance.xml patient.xml series.xml study.xml\n");
    Testing::RunTool("unzip -p " + Testing::Quote(path) + " instance.xml | xmllint --noout -");

    // Packed again by another program
    Testing::RunTool("cd " + Testing::Quote(folder.Path()) +
                     " && unzip -q package.zip && rm package.zip && zip -q9 package.zip *.xml");
    const auto* const read = dynamic_cast<const CrImageDataRow*>(Read());
    ASSERT_TRUE(read);
    EXPECT_EQ(read->SOPInstanceUID.GetValue(), "1.2.3");
    EXPECT_EQ(read->ImageComments.GetText(), hostileTextRead);
    EXPECT_TRUE(read->ImagePixel.Rows.HasValue(7));
    EXPECT_EQ(GetPatientOfInstance(read)->PatientID.GetText(), hostileTextRead);
    EXPECT_EQ(GetStudyOfInstance(read)->StudyInstanceUID.GetValue(), "1.2");

    FillRequest request;
    request.sopClass = SOPClass::SecondaryCaptureImageStorage;
    const InstanceDataRow* const forced = Read(request);
    ASSERT_TRUE(forced);
    EXPECT_EQ(forced->GetRowType(), DataRowType::ScImage);
}

TEST_F(ZipPackage, PresentationStatesBringTheirCustomData) {
    const std::string bytes("\0\xFF", 2);
    InstanceDataRow* const state = NewInstance(presentation, "1.2.3");
    state->CustomData.Item("MESH").SetBytes(bytes);
    ASSERT_TRUE(Write(state));
    const InstanceDataRow* const read = Read();
    ASSERT_TRUE(read);
    EXPECT_EQ(read->CustomData.GetCount(), 1u);
    EXPECT_EQ(read->CustomData.GetAt("MESH").ToByteString(), bytes);

    // What the next one has must not come from this one.
    ASSERT_TRUE(Write(NewInstance(presentation, "1.2.4")));
    EXPECT_EQ(EntryNames().find("MESH"), std::string::npos);

    const std::string before = Testing::ReadBytes(path);
    for (const std::string& key : {std::string("study.xml"), std::string(256, 'k'), std::string()}) {
        InstanceDataRow* const refused = NewInstance(presentation, "1.2.5");
        refused->CustomData.Item(key).SetBytes(bytes);
        EXPECT_FALSE(Write(refused)) << key;
    }
    EXPECT_EQ(Testing::ReadBytes(path), before);
}

TEST_F(ZipPackage, KeepsOtherEntriesOfTheSameInstanceOnly) {
    InstanceDataRow* const image = NewInstance(plate, "1.2.3");
    ASSERT_TRUE(Write(image));
    Testing::RunTool("cd " + Testing::Quote(folder.Path()) + " && echo 1 > note && zip -q package.zip note");
    ASSERT_TRUE(Read());
    ASSERT_TRUE(Write(image));
    EXPECT_NE(EntryNames().find("note"), std::string::npos);
    ASSERT_TRUE(Write(NewInstance(plate, "1.2.4")));
    EXPECT_EQ(EntryNames().find("note"), std::string::npos);
}

TEST_F(ZipPackage, FailsWithoutTouchingAnything) {
    EXPECT_FALSE(Read());
    EXPECT_FALSE(Write(NewInstance(plate, "1.2.3", false)));
    EXPECT_TRUE(folder.Names().empty());

    InstanceDataRow* const image = NewInstance(plate, "1.2.3");
    ASSERT_TRUE(Write(image));
    const std::string before = Testing::ReadBytes(path);
    {
        Testing::FullDisk disk(1000);
        EXPECT_FALSE(Write(image));
    }
    EXPECT_EQ(Testing::ReadBytes(path), before);
    Testing::RunTool("cd " + Testing::Quote(folder.Path()) +
                     " && echo '<vornex><study/></vornex>' > patient.xml && zip -q package.zip patient.xml");
    EXPECT_FALSE(Read());
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::ZipModule
