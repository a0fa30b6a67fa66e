#include "datamodel/xml/TransferDataSet.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSetComparer.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule {
namespace {

class TransferDataSetTest : public testing::Test {
  protected:
    // Adds a transfer of new rows with these UIDs.
    TransferDataRow* Add(const std::vector<std::string>& instanceUids, DestinationDataRow* destination) {
        PatientDataRow* const patient = queue.NewPatientRow();
        patient->PatientID.SetText("1");
        patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("A");
        patient->PatientsName.GetComponent(PersonNameComponent::GivenName).SetText("B");
        StudyDataRow* const study = queue.NewStudyRow();
        study->StudyInstanceUID.SetValue("1.1");
        SeriesDataRow* const series = queue.NewSeriesRow({});
        series->SeriesInstanceUID.SetValue("1.2");
        DataCollection<InstanceDataRow*> instances;
        for (const std::string& uid : instanceUids) {
            InstanceDataRow* const instance = queue.NewInstanceRow({});
            instance->SOPInstanceUID.SetValue(uid);
            instances.Insert(instance);
        }
        TransferDataRow* const transfer = queue.NewTransfer();
        const bool added = queue.AddTransfer(patient, study, series, queue.NewEquipmentRow({}), instances,
                                             transfer, destination);
        return added ? transfer : nullptr;
    }

    TransferDataSet queue;
    DestinationDataRow* server = queue.NewDestination(DestinationDataRow::DicomServer);
};

TEST_F(TransferDataSetTest, OneInstanceGoesByItselfAndSeveralAsTheirSeries) {
    int events = 0;
    queue.TransferAdded.Subscribe([&events](const auto&) { ++events; });
    const TransferDataRow* const single = Add({"1.2.1"}, server);
    EXPECT_TRUE(GetInstanceOfTransfer(single));
    EXPECT_FALSE(IsSeriesTransfer(single));
    EXPECT_EQ(GetDestinationOfTransfer(single), server);
    const TransferDataRow* const series =
        Add({"1.2.2", "1.2.3"}, queue.NewDestination(DestinationDataRow::FileRepository));
    EXPECT_FALSE(GetInstanceOfTransfer(series));
    EXPECT_TRUE(IsSeriesTransfer(series));
    EXPECT_EQ(events, 2);
    EXPECT_EQ(queue.CountTransfers(), 2u);
    EXPECT_EQ(queue.CountTransfers(TransferStatus::Error), 0u);

    DataCollection<TransferDataRow*> transfers;
    EXPECT_TRUE(queue.GetTransfersOfDestination(server, transfers));
    EXPECT_EQ(transfers.GetCount(), 1u);
    const InstanceDataRow stranger;
    EXPECT_FALSE(queue.GetTransfersOfInstance(&stranger, transfers));
    EXPECT_TRUE(transfers.IsEmpty());
}

TEST_F(TransferDataSetTest, KnownRowsAreUsedAgain) {
    ASSERT_TRUE(queue.SetComparer(std::make_unique<BasicPatientDataSetComparer>(false)));
    ASSERT_TRUE(Add({"1.2.1"}, server));
    ASSERT_TRUE(Add({"1.2.1", "1.2.2"}, queue.NewDestination(DestinationDataRow::DicomServer)));
    DataCollection<PatientDataRow*> patients;
    DataCollection<InstanceDataRow*> instances;
    EXPECT_TRUE(queue.GetAllPatients(patients) && queue.GetAllInstances(instances));
    EXPECT_EQ(patients.GetCount(), 1u);
    EXPECT_EQ(instances.GetCount(), 2u);
}

TEST_F(TransferDataSetTest, NothingIsRequestedTwice) {
    InstanceDataRow* const instance = GetInstanceOfTransfer(Add({"1.2.1"}, server));
    TransferDataRow* const transfer = queue.NewTransfer();
    for (const auto status : {TransferStatus::New, TransferStatus::InProgress, TransferStatus::Suspended}) {
        transfer->Status.SetValue(status);
        EXPECT_FALSE(queue.AddInstanceTransfer(instance, server, transfer));
    }
    transfer->Status.SetValue(TransferStatus::Success);
    EXPECT_TRUE(queue.AddInstanceTransfer(instance, server, transfer));

    // Without a destination nothing is left behind.
    EXPECT_FALSE(queue.AddInstanceTransfer(instance, nullptr, queue.NewTransfer()));
    EXPECT_EQ(queue.CountTransfers(), 2u);
}

TEST_F(TransferDataSetTest, IsOfNoUseAfterClear) {
    queue.Clear();
    EXPECT_FALSE(queue.NewTransfer() || queue.NewDestination(1) || queue.AddDestination(nullptr, false));
    EXPECT_EQ(queue.CountTransfers(), 0u);
}

}  // namespace
}  // namespace BrelmontDental::DataModule
