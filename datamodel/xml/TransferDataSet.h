#pragma once

// The transfer queue in memory: patients with their images, the destinations, and the transfers of an
// instance or of a whole series to a destination.
//
//     TransferDataRow* transfer = queue.NewTransfer();
//     if (!queue.AddInstanceTransfer(instance, destination, transfer)) ...  // it is under way already

#include <cstddef>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/XmlStoreRows.h"

namespace BrelmontDental::DataModule {

class TransferDataSet : public CorePatientDataSet {
  public:
    TransferDataSet();
    void Clear() override;

    // Pending rows; null after Clear. The type is one of DestinationDataRow::Type.
    DestinationDataRow* NewDestination(int type);
    TransferDataRow* NewTransfer();

    // The first one that the comparer takes for the same; null without a comparer.
    DestinationDataRow* FindDestination(const DestinationDataRow& model) const;
    // With findExisting it refuses a destination that is there already.
    bool AddDestination(DestinationDataRow* destination, bool findExisting);

    // These refuse a transfer that is still to be done while there is one of the same data to the same
    // destination, whatever became of that.
    bool AddInstanceTransfer(InstanceDataRow* instance, DestinationDataRow* destination,
                             TransferDataRow* transfer);
    bool AddSeriesTransfer(SeriesDataRow* series, DestinationDataRow* destination, TransferDataRow* transfer);

    // What a request says, all in pending rows: they go in unless the data set has the same already. One
    // instance is transferred by itself, several or none as their series.
    bool AddTransfer(PatientDataRow* patient, StudyDataRow* study, SeriesDataRow* series,
                     EquipmentDataRow* equipment, const DataCollection<InstanceDataRow*>& instances,
                     TransferDataRow* transfer, DestinationDataRow* destination);

    // Those with a status, or all for TransferStatus::Unknown. The collections are emptied first.
    std::size_t CountTransfers(TransferStatus::Enum status = TransferStatus::Unknown) const;
    bool GetTransfers(DataCollection<TransferDataRow*>& transfers,
                      TransferStatus::Enum status = TransferStatus::Unknown) const;
    // False for a row that is not in the data set.
    bool GetTransfersOfInstance(const InstanceDataRow* instance,
                                DataCollection<TransferDataRow*>& transfers) const;
    bool GetTransfersOfSeries(const SeriesDataRow* series, DataCollection<TransferDataRow*>& transfers) const;
    bool GetTransfersOfDestination(const DestinationDataRow* destination,
                                   DataCollection<TransferDataRow*>& transfers) const;
    // Null when there is none.
    TransferDataRow* FindInstanceTransfer(const InstanceDataRow* instance,
                                          const DestinationDataRow* destination) const;
    TransferDataRow* FindSeriesTransfer(const SeriesDataRow* series,
                                        const DestinationDataRow* destination) const;

    DataEvent<DataRowEventArgs<DestinationDataRow>> DestinationAdded;
    DataEvent<DataRowEventArgs<TransferDataRow>> TransferAdded;

    // Tables and relations; all null after Clear.
    struct TransferSchema {
        DataTableInterface<DestinationDataRow>* destinations = nullptr;
        DataTableInterface<TransferDataRow>* transfers = nullptr;
        DataRelation* instanceTransfers = nullptr;
        DataRelation* seriesTransfers = nullptr;
        DataRelation* destinationTransfers = nullptr;
    };
    const TransferSchema& GetTransferSchema() const { return m_transferSchema; }

  private:
    bool AddLinkedTransfer(DataRelation* relation, DataRow* parent, DestinationDataRow* destination,
                           TransferDataRow* transfer);
    TransferDataRow* FindTransfer(const DataRelation* relation, const DataRow* parent,
                                  const DestinationDataRow* destination) const;

    TransferSchema m_transferSchema;
};

// What a transfer in a queue belongs to. A transfer has an instance or a series, not both; null stands for
// what it does not have.
InstanceDataRow* GetInstanceOfTransfer(const TransferDataRow* transfer);
SeriesDataRow* GetSeriesOfTransfer(const TransferDataRow* transfer);
DestinationDataRow* GetDestinationOfTransfer(const TransferDataRow* transfer);
bool IsSeriesTransfer(const TransferDataRow* transfer);

}  // namespace BrelmontDental::DataModule
