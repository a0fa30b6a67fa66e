#include "apps/browser/ThumbnailItems.h"

#include <algorithm>
#include <utility>

namespace Browser {

wxThumbnailItem* wxThumbnailsItems::GetItem(int index) const {
    return index >= 0 && index < GetItemCount() ? m_items[index].get() : nullptr;
}

void wxThumbnailsItems::Insert(std::unique_ptr<wxThumbnailItem> item) { m_items.push_back(std::move(item)); }

void wxThumbnailsItems::Clear() {
    m_items.clear();
    ClearSelection();
}

void wxThumbnailsItems::SortByOrder() { std::ranges::stable_sort(m_items, {}, &wxThumbnailItem::GetOrder); }

bool wxThumbnailsItems::IsSelected(int index) const {
    return std::ranges::find(m_selection, index) != m_selection.end();
}

void wxThumbnailsItems::ClearSelection() {
    m_selection.clear();
    m_current = m_hovered = none;
}

void wxThumbnailsItems::SelectOnly(int index) {
    ClearSelection();
    if (index != none) m_selection.push_back(index);
}

bool wxThumbnailsItems::Press(int hit, const wxKeyboardState& keys) {
    const int previous = std::exchange(m_current, hit);
    m_pressSettled = true;
    if (keys.ControlDown()) {
        if (hit == none) return false;
        m_pressSettled = !IsSelected(hit);
        if (m_pressSettled) m_selection.push_back(hit);
        return m_pressSettled;
    }
    if (keys.ShiftDown()) {
        if (hit != none) {
            ClearSelection();
            for (int i = std::max(std::min(previous, hit), 0); i <= std::max(previous, hit); ++i)
                m_selection.push_back(i);
        }
        m_current = previous;
        return hit != none;
    }
    if (hit != none && m_selection.size() > 1) {
        m_pressSettled = false;
        return false;
    }
    const std::vector<int> before = m_selection;
    SelectOnly(hit);
    return m_selection != before;
}

bool wxThumbnailsItems::Release(int hit, const wxKeyboardState& keys) {
    const int previous = std::exchange(m_current, hit);
    if (!m_pressSettled && keys.ControlDown()) {
        std::erase(m_selection, hit);
        m_current = none;
    } else if (!m_pressSettled) {
        SelectOnly(hit);
    }
    if (keys.ShiftDown()) m_current = previous;
    return !m_pressSettled;
}

bool wxThumbnailsItems::Hover(int hit) { return std::exchange(m_hovered, hit) != hit; }

}  // namespace Browser
