#pragma once

// A small relational store in memory: tables of rows and the relations between them. What a file, a
// directory, a catalogue or an XML document holds is read into a data set and written from one.
// A data set and its rows are used by one thread at a time.

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "datamodel/core/DataRelation.h"
#include "datamodel/core/DataTable.h"

namespace BrelmontDental::DataModule {

// Decides whether two rows stand for the same thing.
class DataSetComparer {
  public:
    virtual ~DataSetComparer() = default;
    virtual bool Matches(const DataRow& model, const DataRow& candidate) const = 0;
    // Shortens searches: rows that match have the same key, and a row without one matches nothing. The empty
    // key says nothing. Any other must be the row's from when it is added, with this comparer set, for good.
    virtual std::optional<std::string> GetKey(const DataRow&) const { return ""; }
};

class DataSet {
  public:
    struct Kind {
        enum Enum : int {
            Patient = 1,
            DicomServers = 2,
            FileRepositories = 3,
            ImplantLibrary = 5,
            Transfer = 6
        };
    };

    explicit DataSet(Kind::Enum kind) : m_kind(kind) {}
    virtual ~DataSet();
    DataSet(const DataSet&) = delete;
    DataSet& operator=(const DataSet&) = delete;

    Kind::Enum GetKind() const { return m_kind; }

    // While an adapter fills the set, the rows that are added count as loaded.
    bool IsFilling() const { return m_filling; }
    void SetFilling(bool filling) { m_filling = filling; }

    // False for null, which leaves the set without a comparer.
    bool SetComparer(std::unique_ptr<DataSetComparer> comparer);
    const DataSetComparer* GetComparer() const { return m_comparer.get(); }

    // Deletes tables, relations and comparer; the set is of no use afterwards.
    virtual void Clear();
    // Deletes every row; tables, relations and comparer stay.
    void ClearRows();
    void DeletePendingRows();

    // Removes the row and everything below it. False, and nothing changed, when the set does not hold it.
    bool RemoveRowCascade(DataRow* row);
    // The same, then deletes the removed and all other pending rows. The pointer is null afterwards unless
    // its row still stands in a table.
    template <class Row>
    bool RemoveRowAndPurge(Row*& row) {
        const bool removed = RemoveRowCascade(row);
        if (row && !row->GetTable()) row = nullptr;
        DeletePendingRows();
        return removed;
    }

  protected:
    template <class Table>
    Table* AddTable(std::string name) {
        auto table = std::make_unique<Table>(*this, std::move(name));
        Table* const added = table.get();
        m_tables.push_back(std::move(table));
        return added;
    }
    DataRelation* AddRelation(DataTable* parents, DataTable* children, DataRelation::Kind kind);

    // Takes a pending row in and links it below its parent. A row that cannot be linked counts as removed.
    // False without a table.
    bool AddChild(DataTable* table, DataRelation* relation, DataRow* parent, DataRow* child);

  private:
    friend class DataTable;
    void UnlinkRow(const DataRow* row);
    void UnlinkTable(const DataTable& table);

    const Kind::Enum m_kind;
    bool m_filling = false;
    std::vector<std::unique_ptr<DataTable>> m_tables;
    std::vector<std::unique_ptr<DataRelation>> m_relations;
    std::unique_ptr<DataSetComparer> m_comparer;
};

// Rows that are added in its lifetime count as loaded.
class FillingScope {
  public:
    explicit FillingScope(DataSet& dataSet) : m_dataSet(dataSet), m_before(dataSet.IsFilling()) {
        dataSet.SetFilling(true);
    }
    ~FillingScope() { m_dataSet.SetFilling(m_before); }
    FillingScope(const FillingScope&) = delete;
    FillingScope& operator=(const FillingScope&) = delete;

  private:
    DataSet& m_dataSet;
    const bool m_before;
};

}  // namespace BrelmontDental::DataModule
