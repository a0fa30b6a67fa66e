#pragma once

// The base of every row of the data model. A row is made by a table, which owns it from then on; its state
// tells the storage adapters what to insert, update or delete.

#include <cstdint>
#include <memory>

#include "datamodel/core/DataRowType.h"

namespace BrelmontDental::DataModule {

class DataSet;
class DataTable;

struct DataRowState {
    enum Enum : int {
        Unattached = -1,  // not yet taken by a table
        New = 0,          // made by a table, not yet added to it
        Added = 1,        // added by the program: the store does not have it
        Removed = 2,      // taken out of its table again
        Loaded = 3,       // as the store has it
        Modified = 4,     // set by whoever edits a loaded row
        Deleted = 5,      // set by whoever wants the row deleted from the store
    };
};

// Anything that a program wants to keep with a row.
class DataRowExtension {
  public:
    virtual ~DataRowExtension() = default;
};

class DataRow {
  public:
    DataRow();
    virtual ~DataRow();
    DataRow(const DataRow&) = delete;
    DataRow& operator=(const DataRow&) = delete;

    // Puts every attribute of the row's own class back to its default; when deep also those of its bases,
    // and drops the extension.
    virtual void Clear(bool deep);
    // Takes over the attributes of the deepest class that both rows share.
    virtual void CopyFrom(const DataRow& source);

    virtual DataRowType::Enum GetRowType() const { return DataRowType::None; }
    DataRowKind::Enum GetKind() const { return GetDataRowKind(GetRowType()); }
    bool IsKind(DataRowKind::Enum kind) const { return GetKind() == kind; }

    DataRowState::Enum GetState() const { return m_state; }
    void SetState(DataRowState::Enum state) { m_state = state; }
    // The store now has what the row says. False when there was nothing to accept.
    bool AcceptChanges();

    // The table that holds the row among its added rows; null for a pending or removed row.
    DataTable* GetTable() const { return m_table; }
    // Rises with every row that the process makes; the order of rows everywhere.
    std::uint64_t GetNumber() const { return m_number; }

    DataRowExtension* GetExtension() const { return m_extension.get(); }
    void SetExtension(std::unique_ptr<DataRowExtension> extension) { m_extension = std::move(extension); }

  private:
    friend class DataTable;

    const std::uint64_t m_number;
    DataTable* m_table = nullptr;
    DataRowState::Enum m_state = DataRowState::Unattached;
    std::unique_ptr<DataRowExtension> m_extension;
};

// The data set whose table holds the row; null for null and for a pending or removed row.
DataSet* GetOwningDataSet(const DataRow* row);

}  // namespace BrelmontDental::DataModule
