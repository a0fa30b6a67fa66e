#include "datamodel/core/DataRelation.h"

namespace BrelmontDental::DataModule {

bool DataRelation::Link(DataRow* parent, DataRow* child) {
    if (!m_parents.Contains(parent) || !m_children.Contains(child)) return false;
    if (m_kind == Kind::OneToOne && !Children(parent).IsEmpty()) return false;
    if (!m_parentOf.emplace(child, parent).second) return false;
    return m_childrenOf[parent].Insert(child);
}

bool DataRelation::UnlinkParent(const DataRow* parent) {
    const auto children = m_childrenOf.find(parent);
    if (children == m_childrenOf.end()) return false;
    for (const DataRow* child : children->second) m_parentOf.erase(child);
    m_childrenOf.erase(children);
    return true;
}

bool DataRelation::UnlinkChild(const DataRow* child) {
    const auto parent = m_parentOf.find(child);
    if (parent == m_parentOf.end()) return false;
    const auto children = m_childrenOf.find(parent->second);
    children->second.Remove(child);
    if (children->second.IsEmpty()) m_childrenOf.erase(children);
    m_parentOf.erase(parent);
    return true;
}

void DataRelation::Clear() {
    m_childrenOf.clear();
    m_parentOf.clear();
}

const DataCollection<DataRow*>& DataRelation::Children(const DataRow* parent) const {
    static const DataCollection<DataRow*> none;
    const auto children = m_childrenOf.find(parent);
    return children == m_childrenOf.end() ? none : children->second;
}

DataRow* DataRelation::GetParent(const DataRow* child) const {
    const auto parent = m_parentOf.find(child);
    return parent == m_parentOf.end() ? nullptr : parent->second;
}

}  // namespace BrelmontDental::DataModule
