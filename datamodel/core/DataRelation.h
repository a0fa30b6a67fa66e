#pragma once

// Links the rows of a parent table with those of a child table. Only added rows can be linked, and a row
// that leaves its table loses its links, so a link never outlives its rows.

#include <unordered_map>

#include "datamodel/core/DataCollection.h"
#include "datamodel/core/DataTable.h"

namespace BrelmontDental::DataModule {

class DataRelation {
  public:
    // A child has one parent at most. A parent has any number of children, or one.
    enum class Kind { OneToMany, OneToOne };

    DataRelation(DataTable& parents, DataTable& children, Kind kind)
        : m_parents(parents), m_children(children), m_kind(kind) {}

    const DataTable& GetParentTable() const { return m_parents; }
    const DataTable& GetChildTable() const { return m_children; }

    // False, and nothing changed, when a row is not of its table or the link would be one too many.
    bool Link(DataRow* parent, DataRow* child);
    // These are false when there was nothing to drop.
    bool UnlinkParent(const DataRow* parent);
    bool UnlinkChild(const DataRow* child);
    void Clear();

    const DataCollection<DataRow*>& Children(const DataRow* parent) const;
    // Null when there is none.
    DataRow* GetParent(const DataRow* child) const;

    // Replaces what the collection holds. False for a row that is not in the parent table.
    template <class Row>
    bool GetChildren(const DataRow* parent, DataCollection<Row*>& children) const {
        children.Clear();
        if (!m_parents.Contains(parent)) return false;
        for (DataRow* child : Children(parent)) children.Insert(static_cast<Row*>(child));
        return true;
    }

  private:
    const DataTable& m_parents;
    const DataTable& m_children;
    const Kind m_kind;
    std::unordered_map<const DataRow*, DataCollection<DataRow*>> m_childrenOf;
    std::unordered_map<const DataRow*, DataRow*> m_parentOf;
};

}  // namespace BrelmontDental::DataModule
