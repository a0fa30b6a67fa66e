#pragma once

// A list of destinations for transfers: DICOM servers, or folders to which files are copied.

#include "datamodel/core/DataEvent.h"
#include "datamodel/core/DataSet.h"
#include "datamodel/core/rows/XmlStoreRows.h"

namespace BrelmontDental::DataModule {

template <class Row, DataSet::Kind::Enum SetKind>
class DestinationDataSet : public DataSet {
  public:
    using Rows = DataCollection<Row*>;

    DestinationDataSet()
        : DataSet(SetKind), m_destinations(AddTable<DataTableInterface<Row>>("Destinations")) {}
    void Clear() override {
        m_destinations = nullptr;
        DataSet::Clear();
    }

    // A pending row; null after Clear.
    Row* NewDestination() { return m_destinations ? m_destinations->NewRow() : nullptr; }
    bool AddDestination(Row* destination) {
        if (!m_destinations || !m_destinations->AddRow(destination, IsFilling())) return false;
        DestinationAdded.Raise({destination});
        return true;
    }
    // Replaces what the collection holds.
    bool GetDestinations(Rows& destinations) const {
        destinations.Clear();
        if (m_destinations) m_destinations->GetRows(destinations);
        return m_destinations != nullptr;
    }

    DataEvent<DataRowEventArgs<Row>> DestinationAdded;

  private:
    DataTableInterface<Row>* m_destinations;
};

using DicomServerDataSet = DestinationDataSet<DicomServerDataRow, DataSet::Kind::DicomServers>;
using FileRepositoryDataSet = DestinationDataSet<FileRepositoryDataRow, DataSet::Kind::FileRepositories>;

}  // namespace BrelmontDental::DataModule
