#include "datamodel/core/DataSet.h"

namespace BrelmontDental::DataModule {

DataSet::~DataSet() = default;

bool DataSet::SetComparer(std::unique_ptr<DataSetComparer> comparer) {
    m_comparer = std::move(comparer);
    return m_comparer != nullptr;
}

void DataSet::Clear() {
    m_relations.clear();
    m_tables.clear();
    m_comparer.reset();
}

void DataSet::ClearRows() {
    for (const auto& relation : m_relations) relation->Clear();
    for (const auto& table : m_tables) table->Clear();
}

void DataSet::DeletePendingRows() {
    for (const auto& table : m_tables) table->DeletePendingRows();
}

bool DataSet::RemoveRowCascade(DataRow* row) {
    if (GetOwningDataSet(row) != this) return false;
    for (const auto& relation : m_relations) {
        const DataCollection<DataRow*> children = relation->Children(row);
        for (DataRow* child : children) RemoveRowCascade(child);
    }
    return row->GetTable()->RemoveRow(row);
}

DataRelation* DataSet::AddRelation(DataTable* parents, DataTable* children, DataRelation::Kind kind) {
    return m_relations.emplace_back(std::make_unique<DataRelation>(*parents, *children, kind)).get();
}

bool DataSet::AddChild(DataTable* table, DataRelation* relation, DataRow* parent, DataRow* child) {
    if (!table || !table->AddRow(child, IsFilling())) return false;
    if (relation->Link(parent, child)) return true;
    table->RemoveRow(child);
    return false;
}

void DataSet::UnlinkRow(const DataRow* row) {
    for (const auto& relation : m_relations) {
        relation->UnlinkParent(row);
        relation->UnlinkChild(row);
    }
}

void DataSet::UnlinkTable(const DataTable& table) {
    for (const auto& relation : m_relations) {
        if (&relation->GetParentTable() == &table || &relation->GetChildTable() == &table) relation->Clear();
    }
}

}  // namespace BrelmontDental::DataModule
