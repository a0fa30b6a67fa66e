#pragma once

// The items of a thumbnail grid, and what the mouse does to their selection. Knows no window: an item is
// named by its position, and "none" is -1.

#include <wx/kbdstate.h>

#include <memory>
#include <vector>

#include "apps/browser/ThumbnailItem.h"

namespace Browser {

class wxThumbnailsItems {
  public:
    static constexpr int none = -1;

    virtual ~wxThumbnailsItems() = default;

    int GetItemCount() const { return static_cast<int>(m_items.size()); }
    // Null outside the items.
    wxThumbnailItem* GetItem(int index) const;

    // At the end.
    virtual void Insert(std::unique_ptr<wxThumbnailItem> item);
    virtual void Clear();
    // By ascending order number. Selection and current item keep their positions.
    virtual void SortByOrder();

    // In the order in which the items were selected.
    const std::vector<int>& GetSelection() const { return m_selection; }
    bool IsSelected(int index) const;
    // Also forgets the current and the hovered item.
    void ClearSelection();

    // Where a range selected with Shift starts.
    int GetCurrent() const { return m_current; }
    int GetHovered() const { return m_hovered; }

    // These take the item under the pointer and tell whether there is a change to show. A press on a selected
    // item may leave the decision to the release.
    bool Press(int hit, const wxKeyboardState& keys);
    bool Release(int hit, const wxKeyboardState& keys);
    bool Hover(int hit);

  private:
    void SelectOnly(int index);

    std::vector<std::unique_ptr<wxThumbnailItem>> m_items;
    std::vector<int> m_selection;
    int m_current = none;
    int m_hovered = none;
    bool m_pressSettled = false;
};

}  // namespace Browser
