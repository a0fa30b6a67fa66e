#include "datamodel/core/rows/XmlStoreRows.h"

#include <gtest/gtest.h>

namespace BrelmontDental::DataModule {
namespace {

TEST(XmlStoreRows, NewRowsHaveAnIdentifierOfTheirOwn) {
    TransferDataRow transfer;
    const std::string guid = transfer.Guid.GetValue();
    EXPECT_FALSE(transfer.Guid.IsEmpty());
    EXPECT_NE(guid, TransferDataRow().Guid.GetValue());
    EXPECT_TRUE(transfer.Status.HasValue(TransferStatus::New));
    EXPECT_TRUE(transfer.SubmissionDate.HasDate());

    transfer.Clear(false);
    EXPECT_TRUE(transfer.Guid.IsEmpty());
    EXPECT_EQ(transfer.Guid.GetValue(), guid);
    EXPECT_TRUE(transfer.Status.IsEmpty());
    EXPECT_EQ(transfer.Status.GetValue(), 0);

    ImplantModelDataRow model;
    EXPECT_TRUE(model.Id.GetValue().starts_with(GetUidRoot() + ".1002."));
    EXPECT_TRUE(model.IsSystem.HasValue(false));
    model.Clear(true);
    EXPECT_TRUE(model.Id.IsEmpty());
    EXPECT_EQ(model.Id.GetValue(), "");
}

TEST(XmlStoreRows, DestinationsShowWhereTheyAre) {
    DicomServerDataRow server;
    server.UserName.SetText("PACS");
    server.CalledAeTitle.SetValue("STORE");
    server.CalledHostName.SetText("server1");
    server.CalledPortNumber.SetValue(104);
    FileRepositoryDataRow repository;
    repository.UserName.SetText("Archive");
    repository.Location.SetValue("/images");

    const DestinationDataRow* const destinations[] = {&server, &repository};
    EXPECT_EQ(destinations[0]->ToDisplayString(), "PACS ('STORE' on 'server1' / 104)");
    EXPECT_EQ(destinations[0]->DestinationType, DestinationDataRow::DicomServer);
    EXPECT_EQ(destinations[1]->ToDisplayString(), "Archive ('/images')");
    EXPECT_EQ(destinations[1]->DestinationType, DestinationDataRow::FileRepository);
}

}  // namespace
}  // namespace BrelmontDental::DataModule
