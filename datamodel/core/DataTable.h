#pragma once

// A table owns its rows. A new row is pending until AddRow takes it in, so that a reader can fill it first
// and a row that nobody wanted simply goes with DeletePendingRows.

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "datamodel/core/DataCollection.h"
#include "datamodel/core/DataRow.h"

namespace BrelmontDental::DataModule {

class DataTable {
    using Rows = std::map<std::uint64_t, std::unique_ptr<DataRow>>;

  public:
    DataTable(DataSet& dataSet, std::string name);
    virtual ~DataTable();
    DataTable(const DataTable&) = delete;
    DataTable& operator=(const DataTable&) = delete;

    const std::string& GetName() const { return m_name; }
    DataSet* GetDataSet() const { return &m_dataSet; }

    // Adds a pending row: Loaded when it comes from the store, else Added. False for a row that is not
    // pending here, and for one that was removed.
    bool AddRow(DataRow* row, bool fromLoad);
    // Drops the row's links and makes it pending again; it goes with the next DeletePendingRows.
    bool RemoveRow(DataRow* row);
    bool Contains(const DataRow* row) const { return row && row->GetTable() == this; }
    // The added row with that running number, or null.
    DataRow* FindRow(std::uint64_t number) const;

    std::size_t GetRowCount(bool pending = false) const { return (pending ? m_pending : m_rows).size(); }
    // The added rows
    auto begin() const { return RowIterator(m_rows.begin()); }
    auto end() const { return RowIterator(m_rows.end()); }
    // Replaces what the collection holds.
    template <class Row>
    void GetRows(DataCollection<Row*>& rows) const {
        rows.Clear();
        for (DataRow* row : *this) rows.Insert(static_cast<Row*>(row));
    }

    void DeletePendingRows() { m_pending.clear(); }
    // Deletes every row, with its links.
    void Clear();

  protected:
    // Takes the row in as pending; null passes through.
    DataRow* Attach(std::unique_ptr<DataRow> row);

  private:
    DataSet& m_dataSet;
    const std::string m_name;
    Rows m_pending;
    Rows m_rows;
};

template <class Row>
class DataTableInterface : public DataTable {
  public:
    using DataTable::DataTable;

    Row* NewRow() { return AttachNew(std::make_unique<Row>()); }
    Row* AttachNew(std::unique_ptr<Row> row) { return static_cast<Row*>(Attach(std::move(row))); }
};

}  // namespace BrelmontDental::DataModule
