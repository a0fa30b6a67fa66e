#include "gui/dicomcontrols/TreeListItem.h"

#include <algorithm>

namespace DicomControls {

wxTreeListItem* wxTreeListItem::AppendChild(std::unique_ptr<wxTreeListItem> child) {
    child->m_parent = this;
    child->m_index = m_children.size();
    child->m_level = m_level + 1;
    return m_children.emplace_back(std::move(child)).get();
}

std::unique_ptr<wxTreeListItem> wxTreeListItem::TakeChild(wxTreeListItem& child) {
    std::unique_ptr<wxTreeListItem> taken = std::move(m_children[child.m_index]);
    m_children.erase(m_children.begin() + child.m_index);
    NumberChildren(child.m_index);
    return taken;
}

void wxTreeListItem::SortChildren(const std::function<bool(wxTreeListItem*, wxTreeListItem*)>& isBefore) {
    std::stable_sort(m_children.begin(), m_children.end(),
                     [&](const auto& a, const auto& b) { return isBefore(a.get(), b.get()); });
    NumberChildren(0);
}

void wxTreeListItem::NumberChildren(std::size_t first) {
    for (std::size_t i = first; i < m_children.size(); ++i) m_children[i]->m_index = i;
}

wxTreeListItem* wxTreeListItem::GetChild(std::size_t index) const {
    return index < m_children.size() ? m_children[index].get() : nullptr;
}

wxTreeListItem* wxTreeListItem::GetNextOutside() const {
    for (const wxTreeListItem* row = this; row; row = row->m_parent) {
        if (wxTreeListItem* sibling = row->GetNextSibling()) return sibling;
    }
    return nullptr;
}

wxTreeListItem* wxTreeListItem::GetPreviousShown() const {
    wxTreeListItem* row = GetPreviousSibling();
    if (!row) return m_parent;
    while (row->expanded && row->GetLastChild()) row = row->GetLastChild();
    return row;
}

std::size_t wxTreeListItem::CountDescendants() const {
    std::size_t count = m_children.size();
    for (const auto& child : m_children) count += child->CountDescendants();
    return count;
}

bool wxTreeListItem::LiesIn(const wxTreeListItem& ancestor) const {
    return this == &ancestor || (m_parent && m_parent->LiesIn(ancestor));
}

bool wxTreeListItem::IsBelowCollapsedRow() const {
    return m_parent && (!m_parent->expanded || m_parent->IsBelowCollapsedRow());
}

const wxTreeListItem::Cell& wxTreeListItem::GetCell(int column) const {
    static const Cell empty;
    return static_cast<std::size_t>(column) < m_cells.size() ? m_cells[column] : empty;
}

wxTreeListItem::Cell& wxTreeListItem::EditCell(int column) {
    if (static_cast<std::size_t>(column) >= m_cells.size()) m_cells.resize(column + 1);
    return m_cells[column];
}

int wxTreeListItem::GetCurrentImage() const {
    int image = -1;
    if (expanded && selected) image = images[wxTreeItemIcon_SelectedExpanded];
    if (image < 0 && expanded) image = images[wxTreeItemIcon_Expanded];
    if (image < 0 && selected) image = images[wxTreeItemIcon_Selected];
    return image < 0 ? images[wxTreeItemIcon_Normal] : image;
}

void wxTreeListItem::AttachWindow(wxWindow* window) {
    if (m_window && m_window != window) m_window->Destroy();
    m_window = window;
    if (window) window->Hide();
}

}  // namespace DicomControls
