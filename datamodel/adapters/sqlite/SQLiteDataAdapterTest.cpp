#include "datamodel/adapters/sqlite/SQLiteDataAdapter.h"

#include <gtest/gtest.h>

#include "datamodel/adapters/sqlite/CatalogueRows.h"
#include "datamodel/adapters/sqlite/CatalogueSchema.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/factory/AdapterFactory.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {
namespace {

InstanceDataRow& AddInstance(PatientDataSet& dataSet, const char* lastName, SOPClass::Enum sopClass) {
    const auto rows = NewInstanceWithParents(dataSet, SOPClassValue(sopClass));
    rows->patient->PatientID.SetText("P1");
    rows->patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText(lastName);
    rows->patient->PatientsName.GetComponent(PersonNameComponent::GivenName).SetText("Zoë");
    rows->patient->PatientsSex.FromString("F");
    rows->patient->PatientsBirthDate.SetDateTimeText("19850102");
    rows->study->StudyInstanceUID.SetValue("1.2.3");
    rows->study->StudyID.SetText("S_1");
    rows->series->SeriesNumber.SetValue(7);
    rows->equipment->StationName.SetText("Room 2");
    rows->instance->SOPInstanceUID.SetValue("1.2.4");
    rows->instance->SourceFile.SetValue("/images/1.dcm");
    DataCollection<InstanceDataRow*> instances;
    EXPECT_TRUE(AddRowsToPatientDataSet(dataSet, *rows, 0, instances));
    return *instances.First();
}

class Catalogue : public testing::Test {
  protected:
    Catalogue() { EXPECT_TRUE(CreateCatalogue(path)); }

    bool Register(InstanceDataRow& row) const { return SQLiteDataAdapter("").UpdateFile(row, path, 0, {}); }
    std::string Ask(const std::string& sql) const {
        return Testing::RunTool("sqlite3 " + Testing::Quote(path) + " " + Testing::Quote(sql));
    }

    const Testing::TempFolder folder;
    const std::string path = folder.File("catalogue.db");
};

TEST_F(Catalogue, KeepsWhatIsRegistered) {
    PatientDataSet source;
    auto& image = dynamic_cast<ImageDataRow&>(
        AddInstance(source, "100% O'Neil", SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation));
    image.ImagePixel.Rows.SetValue(600);
    InstanceDataRow& state =
        AddInstance(source, "100 O'Neil", SOPClass::GrayscaleSoftcopyPresentationStateStorageSOPClass);
    state.CustomData.Item("text").SetBytes("<a/>");
    state.CustomData.Item("zero").SetBytes({"a\0b", 3});
    EXPECT_TRUE(Register(AddInstance(source, "Adams", SOPClass::CTImageStorage)));
    EXPECT_TRUE(Register(image));
    EXPECT_TRUE(Register(state));

    const std::string joined =
        " FROM Patient JOIN Study ON PatientFK = PatientPK JOIN Series ON StudyFK = StudyPK "
        "JOIN Equipment e ON e.SeriesFK = SeriesPK JOIN Instance i ON i.SeriesFK = SeriesPK ";
    EXPECT_EQ(Ask("SELECT LastName, Series.Number, StationName, i.Type, PixelRows" + joined +
                  "LEFT JOIN Image ON InstanceFK = InstancePK ORDER BY InstancePK"),
              "Adams|7|Room 2|1|0\n100% O'Neil|7|Room 2|1|600\n100 O'Neil|7|Room 2|2|\n");
    EXPECT_EQ(Ask("SELECT LastName, CustomDataKey, hex(CustomDataValue)" + joined +
                  "JOIN PresentationState ON InstanceFK = InstancePK ORDER BY CustomDataKey"),
              "100 O'Neil|text|3C612F3E\n100 O'Neil|zero|610062\n");
    EXPECT_EQ(Ask("PRAGMA integrity_check; PRAGMA foreign_key_check;"), "ok\n");

    const auto adapter = CreateDataAdapter(DataAdapterType::SQLite, path);
    adapter->SetFilter({.kind = CatalogueSelection::LastName, .lastName = "100% O'"});
    PatientDataSet found;
    DataCollection<InstanceDataRow*> instances;
    ASSERT_TRUE(adapter->Fill(found, instances, {}));
    ASSERT_EQ(instances.GetCount(), 1u);
    const InstanceDataRow& row = *instances.First();
    EXPECT_EQ(row.GetRowType(), DataRowType::IoImage);
    EXPECT_EQ(row.SourceFile.GetValue(), "/images/1.dcm");
    EXPECT_TRUE(row.InstanceNumber.IsEmpty());
    EXPECT_EQ(GetSeriesOfInstance(&row)->SeriesNumber.GetValue(), 7);
    EXPECT_EQ(GetStudyOfInstance(&row)->StudyInstanceUID.GetValue(), "1.2.3");
    EXPECT_TRUE(GetStudyOfInstance(&row)->StudyDate.IsEmpty());
    const PatientDataRow& patient = *GetPatientOfInstance(&row);
    EXPECT_EQ(patient.PatientsName.ToDisplayString(), "100% O'Neil^Zoë");
    EXPECT_TRUE(patient.PatientsSex.HasValue(Sex::Female));
    EXPECT_EQ(patient.PatientsBirthDate.Format(DateTimeKind::Date), "19850102");
    EXPECT_FALSE(patient.PatientsBirthDate.HasTime());
}

TEST_F(Catalogue, SelectsPatients) {
    using S = CatalogueSelection;
    const auto count = [this](DataFilter filter) {
        SQLiteDataAdapter adapter(path);
        adapter.SetFilter(std::move(filter));
        PatientDataSet dataSet;
        DataCollection<InstanceDataRow*> instances;
        const bool isFilled = adapter.Fill(dataSet, instances, {});
        EXPECT_EQ(isFilled, !instances.IsEmpty());
        return instances.GetCount();
    };
    EXPECT_EQ(count({}), 0u);
    PatientDataSet source;
    for (const char* name : {"Adams", "Adamson"})
        EXPECT_TRUE(Register(AddInstance(source, name, SOPClass::CTImageStorage)));
    const std::pair<DataFilter, std::size_t> cases[] = {
        {{.kind = S::All}, 2},
        {{.kind = 1}, 0},
        {{.kind = S::LastName, .lastName = "Ad"}, 1},
        {{.kind = S::LastName, .lastName = "%"}, 0},
        {{.kind = S::Name, .firstName = "Zo", .lastName = "adams"}, 1},
        {{.kind = S::Name, .firstName = "X", .lastName = "Adams"}, 0},
        {{.kind = S::BirthDate, .birthDate = "198501"}, 1},
        {{.kind = S::StudyID, .studyId = "S_"}, 1},
        {{.kind = S::StudyID, .studyId = "__"}, 0},
        {{.kind = 6}, 0},
    };
    for (const auto& [filter, expected] : cases) EXPECT_EQ(count(filter), expected) << filter.kind;
}

TEST_F(Catalogue, RegistersAllOrNothing) {
    PatientDataSet source;
    InstanceDataRow& image = AddInstance(source, "Adams", SOPClass::CTImageStorage);
    dynamic_cast<ImageDataRow&>(image).ImageComments.SetText(std::string(300000, 'x'));
    {
        const Testing::FullDisk full(100000);
        EXPECT_FALSE(Register(image));
    }
    EXPECT_EQ(Ask("PRAGMA integrity_check; SELECT count(*) FROM Patient;"), "ok\n0\n");
    EXPECT_NE(SQLite::LastErrorText(), "");

    // Other instances are only half known to the catalogue.
    EXPECT_FALSE(Register(AddInstance(source, "Adams", SOPClass::EncapsulatedPDFStorage)));
    EXPECT_EQ(Ask("SELECT count(*) FROM Instance;"), "1\n");

    PatientDataSet other;
    EXPECT_FALSE(Register(*other.NewInstanceRow(SOPClassValue(SOPClass::CTImageStorage))));
    EXPECT_FALSE(SQLiteDataAdapter("").UpdateFile(image, folder.File("missing.db"), 0, {}));
    Testing::WriteBytes(folder.File("text"), "no catalogue, but a file of some length");
    EXPECT_FALSE(SQLiteDataAdapter("").UpdateFile(image, folder.File("text"), 0, {}));
    EXPECT_EQ(folder.Names(), (std::vector<std::string>{"catalogue.db", "text"}));
}

TEST_F(Catalogue, SurvivesDamagedFiles) {
    PatientDataSet source;
    ASSERT_TRUE(Register(AddInstance(source, "Adams", SOPClass::CTImageStorage)));
    const std::string whole = Testing::ReadBytes(path);
    const auto fill = [this](const std::string& bytes) {
        Testing::WriteBytes(path, bytes);
        PatientDataSet dataSet;
        DataCollection<InstanceDataRow*> instances;
        return SQLiteDataAdapter(path).Fill(dataSet, instances, {});
    };
    for (std::size_t i = 0; i < whole.size(); i += 499) {
        // The last pages are not needed.
        EXPECT_TRUE(i > whole.size() / 2 || !fill(whole.substr(0, i))) << i;
        std::string altered = whole;
        altered[i] = static_cast<char>(~altered[i]);
        fill(altered);
    }
    EXPECT_TRUE(fill(whole));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
