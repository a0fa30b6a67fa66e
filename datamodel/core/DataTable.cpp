#include "datamodel/core/DataTable.h"

#include <utility>

#include "datamodel/core/DataSet.h"

namespace BrelmontDental::DataModule {

DataTable::DataTable(DataSet& dataSet, std::string name) : m_dataSet(dataSet), m_name(std::move(name)) {}

DataTable::~DataTable() = default;

DataRow* DataTable::Attach(std::unique_ptr<DataRow> row) {
    if (!row) return nullptr;
    row->m_state = DataRowState::New;
    return m_pending.emplace(row->GetNumber(), std::move(row)).first->second.get();
}

bool DataTable::AddRow(DataRow* row, bool fromLoad) {
    if (!row || row->m_state != DataRowState::New) return false;
    auto pending = m_pending.extract(row->GetNumber());
    if (!pending) return false;
    m_rows.insert(std::move(pending));
    row->m_table = this;
    row->m_state = fromLoad ? DataRowState::Loaded : DataRowState::Added;
    return true;
}

bool DataTable::RemoveRow(DataRow* row) {
    if (!Contains(row)) return false;
    m_dataSet.UnlinkRow(row);
    m_pending.insert(m_rows.extract(row->GetNumber()));
    row->m_table = nullptr;
    row->m_state = DataRowState::Removed;
    return true;
}

DataRow* DataTable::FindRow(std::uint64_t number) const {
    const auto row = m_rows.find(number);
    return row == m_rows.end() ? nullptr : row->second.get();
}

void DataTable::Clear() {
    m_dataSet.UnlinkTable(*this);
    m_rows.clear();
    m_pending.clear();
}

}  // namespace BrelmontDental::DataModule
