#include "datamodel/xml/TransferXml.h"

#include <gtest/gtest.h>

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/xml/HostileText.h"
#include "datamodel/xml/TransferDocument.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlServicesModule {
namespace {

// A queue with a series of two instances and a destination.
class TransferXml : public testing::Test {
  protected:
    TransferXml() {
        PatientDataRow* const patient = queue.NewPatientRow();
        patient->PatientID.SetText(hostileText);
        patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText(hostileText);
        StudyDataRow* const study = queue.NewStudyRow();
        study->StudyInstanceUID.SetValue("1.2");
        series = queue.NewSeriesRow({});
        EXPECT_TRUE(queue.AddPatient(patient, false) && queue.AddStudy(patient, study, false) &&
                    queue.AddSeries(study, series, false) &&
                    queue.AddEquipment(series, queue.NewEquipmentRow({})));
        for (const char* uid : {"1.2.3", "1.2.4"}) {
            instance = queue.NewInstanceRow({});
            instance->SOPInstanceUID.SetValue(uid);
            instance->SourceFile.SetValue(hostileText);
            EXPECT_TRUE(queue.AddInstance(series, instance, false));
        }
    }

    DestinationDataRow* AddDestination(int type) {
        DestinationDataRow* const destination = queue.NewDestination(type);
        EXPECT_TRUE(queue.AddDestination(destination, false));
        return destination;
    }
    TransferDataRow* NewTransfer(const std::string& path) {
        TransferDataRow* const transfer = queue.NewTransfer();
        transfer->FileName.SetValue(path);
        transfer->Message.SetText(hostileText);
        return transfer;
    }

    Testing::TempFolder folder;
    const std::string path = folder.File("request.xml");
    TransferDataSet queue;
    SeriesDataRow* series = nullptr;
    InstanceDataRow* instance = nullptr;
    TransferSimpleXmlDataAdapter writer{""};
};

TEST_F(TransferXml, RequestsComeBackWhole) {
    auto* const server = static_cast<DicomServerDataRow*>(AddDestination(DestinationDataRow::DicomServer));
    server->CalledHostName.SetText(hostileText);
    server->Enabled.SetValue(true);
    server->CalledPortNumber.SetValue(104);
    ASSERT_TRUE(queue.AddInstanceTransfer(instance, server, NewTransfer(path)));
    ASSERT_TRUE(writer.Update(queue));
    Testing::RunTool("xmllint --noout " + Testing::Quote(path));

    TransferDataSet read;
    ASSERT_TRUE(TransferSimpleXmlDataAdapter(path).FillDataSet(read));
    DataCollection<TransferDataRow*> transfers;
    ASSERT_TRUE(read.GetTransfers(transfers));
    const TransferDataRow* const transfer = transfers.First();
    ASSERT_EQ(transfers.GetCount(), 1u);
    EXPECT_EQ(transfer->GetState(), DataRowState::Loaded);
    EXPECT_EQ(transfer->FileName.GetValue(), path);
    EXPECT_EQ(transfer->Message.GetText(), hostileTextRead);
    EXPECT_TRUE(transfer->Status.HasValue(TransferStatus::New));
    const InstanceDataRow* const readInstance = GetInstanceOfTransfer(transfer);
    ASSERT_TRUE(readInstance);
    EXPECT_EQ(readInstance->SOPInstanceUID.GetValue(), "1.2.4");
    EXPECT_EQ(readInstance->SourceFile.GetValue(), hostilePathRead);
    const PatientDataRow* const patient = GetPatientOfInstance(readInstance);
    EXPECT_EQ(patient->PatientID.GetText(), hostileTextRead);
    EXPECT_EQ(patient->PatientsName.GetRepresentationItem(PersonNameComponent::FamilyName).GetText(),
              hostileTextRead);
    const auto* const destination = dynamic_cast<DicomServerDataRow*>(GetDestinationOfTransfer(transfer));
    ASSERT_TRUE(destination);
    EXPECT_EQ(destination->CalledHostName.GetText(), hostileTextRead);
    EXPECT_TRUE(destination->Enabled.HasValue(true));
    EXPECT_TRUE(destination->CalledPortNumber.HasValue(104));
}

TEST_F(TransferXml, SeriesGoWithAllTheirInstances) {
    DestinationDataRow* const repository = AddDestination(DestinationDataRow::FileRepository);
    ASSERT_TRUE(queue.AddSeriesTransfer(series, repository, NewTransfer(path)));
    ASSERT_TRUE(writer.Update(queue));
    EXPECT_NE(Testing::ReadBytes(path).find("<!--File Copy Request-->"), std::string::npos);

    TransferDataSet read;
    ASSERT_TRUE(TransferSimpleXmlDataAdapter(path).FillDataSet(read));
    DataCollection<TransferDataRow*> transfers;
    read.GetTransfers(transfers);
    EXPECT_TRUE(IsSeriesTransfer(transfers.First()));
    DataCollection<InstanceDataRow*> instances;
    ASSERT_TRUE(read.GetInstances(GetSeriesOfTransfer(transfers.First()), instances));
    EXPECT_EQ(instances.GetCount(), 2u);
}

TEST_F(TransferXml, ChangesGoToTheFileOfEachRequest) {
    DestinationDataRow* const destination = AddDestination(DestinationDataRow::DicomServer);
    TransferDataRow* const transfer = NewTransfer(path);
    ASSERT_TRUE(queue.AddInstanceTransfer(instance, destination, transfer));
    ASSERT_TRUE(writer.Update(queue));
    EXPECT_FALSE(writer.Update(queue));
    EXPECT_EQ(writer.GetError().code, DataAdapterError::NothingToUpdate);

    // On a full disk the request stays as it was, and so does the row.
    const std::string before = Testing::ReadBytes(path);
    transfer->Status.SetValue(TransferStatus::Success);
    transfer->SetState(DataRowState::Modified);
    {
        Testing::FullDisk disk(100);
        EXPECT_FALSE(writer.Update(queue));
    }
    EXPECT_EQ(Testing::ReadBytes(path), before);
    EXPECT_EQ(transfer->GetState(), DataRowState::Modified);
    EXPECT_TRUE(writer.Update(queue));
    EXPECT_NE(Testing::ReadBytes(path).find("value=\"Success\""), std::string::npos);

    transfer->SetState(DataRowState::Deleted);
    EXPECT_TRUE(writer.Update(queue));
    EXPECT_TRUE(folder.Names().empty());
    transfer->SetState(DataRowState::Deleted);
    EXPECT_FALSE(writer.Update(queue));
}

TEST_F(TransferXml, SaysWhyARequestCannotBeKept) {
    const struct {
        std::string path;
        int code;
        const char* message;
    } cases[] = {
        {"", 3, ""},
        {folder.File("missing/request.xml"), 77,
         "Can't initialize Store operation: request repository not accessible"},
    };
    for (const auto& test : cases) {
        DestinationDataRow* const destination = AddDestination(DestinationDataRow::DicomServer);
        TransferDataRow* const transfer = NewTransfer(test.path);
        ASSERT_TRUE(queue.AddInstanceTransfer(instance, destination, transfer));
        EXPECT_FALSE(writer.Update(queue));
        EXPECT_EQ(writer.GetError().code, test.code);
        EXPECT_EQ(writer.GetError().message, test.message);
        transfer->SetState(DataRowState::Loaded);
    }
    EXPECT_FALSE(TransferSimpleXmlDataAdapter(folder.Path()).FillDataSet(queue));
}

TEST_F(TransferXml, RefusesDocumentsThatContradictThemselves) {
    DestinationDataRow* const destination = AddDestination(DestinationDataRow::FileRepository);
    ASSERT_TRUE(queue.AddInstanceTransfer(instance, destination, NewTransfer(path)));
    ASSERT_TRUE(writer.Update(queue));
    const std::string text = Testing::ReadBytes(path);
    const struct {
        const char* from;
        const char* to;
    } cases[] = {{"\"filecopy\"", "\"dicomstore\""}, {"\"filecopy\"", "\"dicomservers\""}, {"</vornex>", ""}};
    for (const auto& test : cases) {
        std::string changed = text;
        changed.replace(changed.find(test.from), std::string(test.from).size(), test.to);
        Testing::WriteBytes(path, changed);
        TransferDataSet read;
        EXPECT_FALSE(TransferSimpleXmlDataAdapter(path).FillDataSet(read)) << test.to;
        EXPECT_EQ(read.CountTransfers(), 0u);
    }
}

TEST_F(TransferXml, SurvivesDamagedRequests) {
    ASSERT_TRUE(
        queue.AddSeriesTransfer(series, AddDestination(DestinationDataRow::DicomServer), NewTransfer(path)));
    ASSERT_TRUE(writer.Update(queue));
    const std::string whole = Testing::ReadBytes(path);
    TransferSimpleXmlDataAdapter reader(path);
    for (std::size_t i = 0; i + 10 < whole.size(); i += 7) {
        TransferDataSet read;
        Testing::WriteBytes(path, whole.substr(0, i));
        EXPECT_FALSE(reader.FillDataSet(read)) << i;
        for (const char replacement : {'"', '<', '\xE9', '\0'}) {
            std::string damaged = whole;
            damaged[i] = replacement;
            Testing::WriteBytes(path, damaged);
            reader.FillDataSet(read);
        }
    }
}

TEST_F(TransferXml, ReplacesOnlyTheTransfer) {
    const VornexTiXmlDocument document("<vornex><transfer old='1'/><patient/></vornex>");
    TransferDataRow transfer;
    ASSERT_TRUE(ReplaceXmlTransfer(transfer, document.GetRoot()));
    EXPECT_FALSE(document.GetRoot().NextChild().HasAttribute("old"));
    EXPECT_TRUE(document.GetRoot().NextChild().HasChildren());
    EXPECT_TRUE(document.GetRoot().FirstChild("patient"));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlServicesModule
