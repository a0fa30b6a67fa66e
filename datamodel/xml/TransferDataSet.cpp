#include "datamodel/xml/TransferDataSet.h"

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"

namespace BrelmontDental::DataModule {
namespace {

template <class Row>
Row* GetParent(const TransferDataRow* transfer, DataRelation* TransferDataSet::TransferSchema::*relation) {
    const auto* const dataSet = static_cast<const TransferDataSet*>(GetTransferDataSet(transfer));
    return dataSet ? static_cast<Row*>((dataSet->GetTransferSchema().*relation)->GetParent(transfer))
                   : nullptr;
}

bool GetChildren(const DataRelation* relation, const DataRow* parent,
                 DataCollection<TransferDataRow*>& transfers) {
    transfers.Clear();
    return relation && relation->GetChildren(parent, transfers);
}

bool IsToBeDone(const TransferDataRow& transfer) {
    return !transfer.Status.IsEmpty() && TransferStatus::GetPhase(transfer.Status.GetValue()) == 1;
}

}  // namespace

TransferDataSet::TransferDataSet() : CorePatientDataSet(Kind::Transfer) {
    constexpr auto oneToMany = DataRelation::Kind::OneToMany;
    TransferSchema& schema = m_transferSchema;
    schema.destinations = AddTable<DataTableInterface<DestinationDataRow>>("Destinations");
    schema.transfers = AddTable<DataTableInterface<TransferDataRow>>("Transfers");
    schema.instanceTransfers = AddRelation(GetSchema().instances, schema.transfers, oneToMany);
    schema.seriesTransfers = AddRelation(GetSchema().series, schema.transfers, oneToMany);
    schema.destinationTransfers = AddRelation(schema.destinations, schema.transfers, oneToMany);
}

void TransferDataSet::Clear() {
    m_transferSchema = {};
    CorePatientDataSet::Clear();
}

DestinationDataRow* TransferDataSet::NewDestination(int type) {
    if (!m_transferSchema.destinations) return nullptr;
    std::unique_ptr<DestinationDataRow> row;
    if (type == DestinationDataRow::DicomServer)
        row = std::make_unique<DicomServerDataRow>();
    else if (type == DestinationDataRow::FileRepository)
        row = std::make_unique<FileRepositoryDataRow>();
    else
        row = std::make_unique<DestinationDataRow>(type);
    return m_transferSchema.destinations->AttachNew(std::move(row));
}

TransferDataRow* TransferDataSet::NewTransfer() {
    return m_transferSchema.transfers ? m_transferSchema.transfers->NewRow() : nullptr;
}

DestinationDataRow* TransferDataSet::FindDestination(const DestinationDataRow& model) const {
    if (!m_transferSchema.destinations || !GetComparer()) return nullptr;
    for (DataRow* row : *m_transferSchema.destinations)
        if (GetComparer()->Matches(model, *row)) return static_cast<DestinationDataRow*>(row);
    return nullptr;
}

bool TransferDataSet::AddDestination(DestinationDataRow* destination, bool findExisting) {
    if (!destination || !m_transferSchema.destinations) return false;
    if (findExisting && FindDestination(*destination)) return false;
    if (!m_transferSchema.destinations->AddRow(destination, IsFilling())) return false;
    DestinationAdded.Raise({destination});
    return true;
}

bool TransferDataSet::AddInstanceTransfer(InstanceDataRow* instance, DestinationDataRow* destination,
                                          TransferDataRow* transfer) {
    return AddLinkedTransfer(m_transferSchema.instanceTransfers, instance, destination, transfer);
}

bool TransferDataSet::AddSeriesTransfer(SeriesDataRow* series, DestinationDataRow* destination,
                                        TransferDataRow* transfer) {
    return AddLinkedTransfer(m_transferSchema.seriesTransfers, series, destination, transfer);
}

bool TransferDataSet::AddLinkedTransfer(DataRelation* relation, DataRow* parent,
                                        DestinationDataRow* destination, TransferDataRow* transfer) {
    if (!relation || !transfer) return false;
    if (IsToBeDone(*transfer) && FindTransfer(relation, parent, destination)) return false;
    if (!AddChild(m_transferSchema.transfers, relation, parent, transfer)) return false;
    if (!m_transferSchema.destinationTransfers->Link(destination, transfer)) {
        m_transferSchema.transfers->RemoveRow(transfer);
        return false;
    }
    TransferAdded.Raise({transfer});
    return true;
}

bool TransferDataSet::AddTransfer(PatientDataRow* patient, StudyDataRow* study, SeriesDataRow* newSeries,
                                  EquipmentDataRow* equipment,
                                  const DataCollection<InstanceDataRow*>& instances,
                                  TransferDataRow* transfer, DestinationDataRow* newDestination) {
    SeriesDataRow* const series =
        DataAdapterModule::FindOrAddSeries(*this, patient, study, newSeries, equipment);
    if (!series) return false;
    DestinationDataRow* destination = FindDestination(*newDestination);
    if (!destination && !AddDestination(destination = newDestination, false)) return false;

    InstanceDataRow* instance = nullptr;
    for (InstanceDataRow* newInstance : instances) {
        instance = FindInstance(series, *newInstance);
        if (!instance && !AddInstance(series, instance = newInstance, false)) return false;
    }
    return instances.GetCount() == 1 ? AddInstanceTransfer(instance, destination, transfer)
                                     : AddSeriesTransfer(series, destination, transfer);
}

std::size_t TransferDataSet::CountTransfers(TransferStatus::Enum status) const {
    DataCollection<TransferDataRow*> transfers;
    GetTransfers(transfers, status);
    return transfers.GetCount();
}

bool TransferDataSet::GetTransfers(DataCollection<TransferDataRow*>& transfers,
                                   TransferStatus::Enum status) const {
    transfers.Clear();
    if (!m_transferSchema.transfers) return false;
    for (DataRow* row : *m_transferSchema.transfers) {
        auto* const transfer = static_cast<TransferDataRow*>(row);
        if (status == TransferStatus::Unknown || transfer->Status.HasValue(status))
            transfers.Insert(transfer);
    }
    return true;
}

bool TransferDataSet::GetTransfersOfInstance(const InstanceDataRow* instance,
                                             DataCollection<TransferDataRow*>& transfers) const {
    return GetChildren(m_transferSchema.instanceTransfers, instance, transfers);
}

bool TransferDataSet::GetTransfersOfSeries(const SeriesDataRow* series,
                                           DataCollection<TransferDataRow*>& transfers) const {
    return GetChildren(m_transferSchema.seriesTransfers, series, transfers);
}

bool TransferDataSet::GetTransfersOfDestination(const DestinationDataRow* destination,
                                                DataCollection<TransferDataRow*>& transfers) const {
    return GetChildren(m_transferSchema.destinationTransfers, destination, transfers);
}

TransferDataRow* TransferDataSet::FindInstanceTransfer(const InstanceDataRow* instance,
                                                       const DestinationDataRow* destination) const {
    return FindTransfer(m_transferSchema.instanceTransfers, instance, destination);
}

TransferDataRow* TransferDataSet::FindSeriesTransfer(const SeriesDataRow* series,
                                                     const DestinationDataRow* destination) const {
    return FindTransfer(m_transferSchema.seriesTransfers, series, destination);
}

TransferDataRow* TransferDataSet::FindTransfer(const DataRelation* relation, const DataRow* parent,
                                               const DestinationDataRow* destination) const {
    if (!relation || !destination) return nullptr;
    for (DataRow* transfer : relation->Children(parent))
        if (m_transferSchema.destinationTransfers->GetParent(transfer) == destination)
            return static_cast<TransferDataRow*>(transfer);
    return nullptr;
}

InstanceDataRow* GetInstanceOfTransfer(const TransferDataRow* transfer) {
    return GetParent<InstanceDataRow>(transfer, &TransferDataSet::TransferSchema::instanceTransfers);
}

SeriesDataRow* GetSeriesOfTransfer(const TransferDataRow* transfer) {
    return GetParent<SeriesDataRow>(transfer, &TransferDataSet::TransferSchema::seriesTransfers);
}

DestinationDataRow* GetDestinationOfTransfer(const TransferDataRow* transfer) {
    return GetParent<DestinationDataRow>(transfer, &TransferDataSet::TransferSchema::destinationTransfers);
}

bool IsSeriesTransfer(const TransferDataRow* transfer) { return GetSeriesOfTransfer(transfer) != nullptr; }

}  // namespace BrelmontDental::DataModule
