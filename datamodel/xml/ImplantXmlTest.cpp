#include "datamodel/xml/ImplantXml.h"

#include <gtest/gtest.h>

#include "datamodel/xml/HostileText.h"
#include "datamodel/xml/ImplantLibraryDataSet.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule {
namespace {

std::string Library(const std::string& content, const std::string& attributes = "") {
    return "<vornex type='implantlibrary' version='1.0' " + attributes + ">" + content + "</vornex>";
}

std::string Brand(const std::string& implants) {
    return "<manufacturer id='m'><brand id='b' r='300' g='x'>" + implants + "</brand></manufacturer>";
}

std::vector<ImplantModelDataRow*> Models(const ImplantLibraryDataSet& library) {
    std::vector<ImplantModelDataRow*> all;
    DataCollection<ImplantManufacturerDataRow*> manufacturers;
    library.GetManufacturers(manufacturers);
    for (const auto* manufacturer : manufacturers) {
        DataCollection<ImplantBrandDataRow*> brands;
        library.GetBrandsOfManufacturer(manufacturer, brands);
        for (const auto* brand : brands) {
            DataCollection<ImplantModelDataRow*> models;
            library.GetModelsOfBrand(brand, models);
            all.insert(all.end(), models.begin(), models.end());
        }
    }
    return all;
}

class ImplantXml : public testing::Test {
  protected:
    bool Fill(const std::string& source) { return ImplantXmlDataAdapter(source).FillDataSet(library); }

    Testing::TempFolder folder;
    const std::string path = folder.File("library.xml");
    ImplantXmlDataAdapter store{path};
    ImplantLibraryDataSet library;
};

TEST_F(ImplantXml, ReadsWhatIsThereAndFillsInTheRest) {
    ASSERT_TRUE(
        Fill(Library(Brand("<!--x--><implant id='1' upperdiameter='3,75' lenght='-1' status='old'/>"))));
    const std::vector<ImplantModelDataRow*> models = Models(library);
    ASSERT_EQ(models.size(), 1u);
    const ImplantModelDataRow& model = *models[0];
    EXPECT_TRUE(model.UpperDiameter.HasValue(3.75));
    EXPECT_TRUE(model.LowerDiameter.IsEmpty() && model.Length.IsEmpty());
    EXPECT_TRUE(model.ScaleX.HasValue(0));
    EXPECT_EQ(model.Version.GetText() + model.Status.GetText(), "0old");
    EXPECT_TRUE(model.IsSystem.HasValue(false));
    const ImplantBrandDataRow* const brand = library.GetBrandOfModel(&model);
    EXPECT_TRUE(brand->Red.HasValue(44));
    EXPECT_TRUE(brand->Green.IsEmpty());
}

TEST_F(ImplantXml, TakesLibrariesOnly) {
    const std::string content = Brand("<implant id='1'/>");
    const struct {
        std::string text;
        std::size_t models;
    } cases[] = {
        {"<implantfile version='7'>" + content + "</implantfile>", 1},
        {Library(content + Brand("<implant id='2'/>")), 2},
        {Library("<manufacturer><brand><implant name='a'/><implant name='b'/></brand></manufacturer>"), 2},
        {Library(Brand("<implant id='1'/><implant id='1'/>")), 0},
        {"<vornex type='implantlibrary' version='1.1'>" + content + "</vornex>", 0},
        {"<vornex type='ImplantLibrary' version='1.0'>" + content + "</vornex>", 0},
        {path, 0},
    };
    for (const auto& test : cases) {
        library.ClearRows();
        EXPECT_EQ(Fill(test.text), test.models > 0) << test.text;
        EXPECT_EQ(Models(library).size(), test.models) << test.text;
    }
}

TEST_F(ImplantXml, TheUsersModelsComeBack) {
    ASSERT_TRUE(
        Fill(Library(Brand("<implant id='1'/><implant name='no identifier'/><implant name='other'/>"))));
    ImplantModelDataRow* const model = Models(library)[0];
    model->Name.SetText(hostileText);
    model->Length.SetValue(11.5);
    ASSERT_TRUE(store.Update(library));
    Testing::RunTool("xmllint --noout " + Testing::Quote(path));
    library.ClearRows();
    ASSERT_TRUE(store.FillDataSet(library));
    const std::vector<ImplantModelDataRow*> models = Models(library);
    ASSERT_EQ(models.size(), 3u);
    EXPECT_EQ(models[0]->Name.GetText(), hostileTextRead);
    EXPECT_TRUE(models[0]->Length.HasValue(11.5));
    EXPECT_TRUE(models[1]->Id.IsEmpty());
    EXPECT_TRUE(library.GetBrandOfModel(models[1])->Red.HasValue(44));

    const std::string before = Testing::ReadBytes(path);
    Testing::FullDisk disk(100);
    EXPECT_FALSE(store.Update(library));
    EXPECT_EQ(Testing::ReadBytes(path), before);
}

TEST_F(ImplantXml, TheSystemsModelsStayWhereTheyAre) {
    const std::string system = Library(Brand("<implant id='1'/>"), "issystem='1'");
    Testing::WriteBytes(path, system);
    ASSERT_TRUE(store.FillDataSet(library));
    ImplantModelDataRow* const model = Models(library)[0];
    EXPECT_TRUE(model->IsSystem.HasValue(true));
    EXPECT_FALSE(store.Update(library));
    EXPECT_FALSE(store.UpdateRow(*model));
    EXPECT_EQ(Testing::ReadBytes(path), system);

    ImplantXmlDataAdapter own(folder.File("own.xml"));
    ASSERT_TRUE(own.Update(library));
    EXPECT_EQ(Testing::ReadBytes(folder.File("own.xml")).find("manufacturer"), std::string::npos);
}

TEST_F(ImplantXml, SavesOneModelAmongTheOthers) {
    ASSERT_TRUE(Fill(Library(Brand("<implant id='1'/><implant id='2'/>"))));
    const std::vector<ImplantModelDataRow*> models = Models(library);
    models[1]->Name.SetText("changed");
    for (ImplantModelDataRow* model : {models[0], models[1], models[1]}) ASSERT_TRUE(store.UpdateRow(*model));
    ImplantLibraryDataSet saved;
    ASSERT_TRUE(store.FillDataSet(saved));
    ASSERT_EQ(Models(saved).size(), 2u);
    EXPECT_EQ(Models(saved)[1]->Name.GetText(), "changed");

    // Where there is something else, nothing is replaced.
    Testing::WriteBytes(path, "precious");
    EXPECT_FALSE(store.UpdateRow(*models[0]));
    EXPECT_EQ(Testing::ReadBytes(path), "precious");
}

// Without identifiers the name counts, and the size for blank names.
TEST(ImplantLibraryDataSet, RefusesWhatItHas) {
    const struct {
        const char* name;
        double length;
        bool isAdded;
    } cases[] = {{"a", 1, true}, {"a", 2, false},    {"", 2, true},
                 {"", 2, false}, {nullptr, 1, true}, {nullptr, 1, true}};
    ImplantLibraryDataSet library;
    ImplantManufacturerDataRow* const manufacturer = library.NewManufacturer();
    ImplantBrandDataRow* const brand = library.NewBrand();
    ASSERT_TRUE(library.AddManufacturer(manufacturer) && library.AddBrand(manufacturer, brand));
    for (const auto& test : cases) {
        ImplantModelDataRow* const model = library.NewModel();
        model->Id.Clear();
        if (test.name) model->Name.SetText(test.name);
        for (auto* size : {&model->UpperDiameter, &model->LowerDiameter, &model->Length})
            size->SetValue(test.length);
        EXPECT_EQ(library.AddModel(brand, model), test.isAdded);
    }
    EXPECT_FALSE(library.AddModel(nullptr, library.NewModel()));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule
