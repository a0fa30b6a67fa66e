#include "datamodel/xml/DestinationListXml.h"

#include <gtest/gtest.h>

#include "datamodel/xml/HostileText.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule {
namespace {

class DestinationListXml : public testing::Test {
  protected:
    void AddServer(const char* name) {
        DicomServerDataRow* const server = servers.NewDestination();
        server->UserName.SetText(name);
        ASSERT_TRUE(servers.AddDestination(server));
    }

    Testing::TempFolder folder;
    const std::string path = folder.File("servers.xml");
    DicomServerXmlDataAdapter store{path};
    DicomServerDataSet servers;
};

TEST_F(DestinationListXml, ListsComeBackInTheirOrder) {
    AddServer("first");
    AddServer(hostileText);
    ASSERT_TRUE(store.Update(servers));
    Testing::RunTool("xmllint --noout " + Testing::Quote(path));
    ASSERT_TRUE(store.FillDataSet(servers));
    DicomServerDataSet::Rows rows;
    ASSERT_TRUE(servers.GetDestinations(rows));
    std::vector<std::string> names;
    for (const DicomServerDataRow* row : rows) names.push_back(row->UserName.GetText());
    EXPECT_EQ(names, (std::vector<std::string>{"first", hostileTextRead}));

    // Another kind of list is refused, and the data set is empty then.
    FileRepositoryDataSet repositories;
    ASSERT_TRUE(repositories.AddDestination(repositories.NewDestination()));
    EXPECT_FALSE(FileRepositoryXmlDataAdapter(path).FillDataSet(repositories));
    FileRepositoryDataSet::Rows none;
    ASSERT_TRUE(repositories.GetDestinations(none));
    EXPECT_TRUE(none.IsEmpty());
}

TEST_F(DestinationListXml, AnEmptyListIsAList) {
    ASSERT_TRUE(store.Update(servers));
    EXPECT_TRUE(store.FillDataSet(servers));
    Testing::WriteBytes(path,
                        "<vornex type='dicomservers'><dicomservers><!-- none --> </dicomservers></vornex>");
    EXPECT_TRUE(store.FillDataSet(servers));
    DicomServerDataSet::Rows rows;
    ASSERT_TRUE(servers.GetDestinations(rows));
    EXPECT_TRUE(rows.IsEmpty());
}

TEST_F(DestinationListXml, AFailedUpdateLeavesTheOldList) {
    AddServer("first");
    ASSERT_TRUE(store.Update(servers));
    const std::string before = Testing::ReadBytes(path);
    AddServer("second");
    Testing::FullDisk disk(before.size());
    EXPECT_FALSE(store.Update(servers));
    EXPECT_EQ(Testing::ReadBytes(path), before);
    EXPECT_EQ(folder.Names().size(), 1u);
}

TEST_F(DestinationListXml, SaysWhatIsMissing) {
    const std::string prefix = "Can't open connection: ";
    DicomServerXmlDataAdapter folderAsFile(folder.Path());
    EXPECT_FALSE(folderAsFile.FillDataSet(servers));
    EXPECT_EQ(folderAsFile.GetError().code, 82);
    EXPECT_EQ(folderAsFile.GetError().message, prefix + "database file not accessible");
    DicomServerXmlDataAdapter missingFolder(folder.File("a/b.xml"));
    EXPECT_FALSE(missingFolder.Update(servers));
    EXPECT_EQ(missingFolder.GetError().code, 80);
    EXPECT_EQ(missingFolder.GetError().message, prefix + "database directory not accessible");
    DicomServerXmlDataAdapter nowhere("");
    EXPECT_FALSE(nowhere.Update(servers));
    EXPECT_EQ(nowhere.GetError().code, DataAdapterError::UpdateWithoutConnection);
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule
