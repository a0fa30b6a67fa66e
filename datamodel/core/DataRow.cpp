#include "datamodel/core/DataRow.h"

#include <atomic>

#include "datamodel/core/DataTable.h"

namespace BrelmontDental::DataModule {

namespace {

std::uint64_t NextNumber() {
    static std::atomic<std::uint64_t> last{0};
    return ++last;
}

}  // namespace

DataRow::DataRow() : m_number(NextNumber()) {}

DataRow::~DataRow() = default;

void DataRow::Clear(bool) { m_extension.reset(); }

void DataRow::CopyFrom(const DataRow&) {}

bool DataRow::AcceptChanges() {
    switch (m_state) {
        case DataRowState::Added:
        case DataRowState::Modified:
            m_state = DataRowState::Loaded;
            return true;
        case DataRowState::Deleted:
        case DataRowState::Removed:
            m_state = DataRowState::Removed;
            return true;
        default:
            return false;
    }
}

DataSet* GetOwningDataSet(const DataRow* row) {
    return row && row->GetTable() ? row->GetTable()->GetDataSet() : nullptr;
}

}  // namespace BrelmontDental::DataModule
