#pragma once

// A row of the tree-list control, to which its wxTreeItemId points. It owns the rows below it.

#include <wx/colour.h>
#include <wx/font.h>
#include <wx/treebase.h>
#include <wx/weakref.h>
#include <wx/window.h>

#include <array>
#include <cstddef>
#include <functional>
#include <memory>
#include <vector>

namespace DicomControls {

class wxTreeListItem {
  public:
    struct Cell {
        wxString text;
        // Not for the main column
        int image = -1;
        bool hasCheckBox = false;
        bool checked = false;
    };

    ~wxTreeListItem() { AttachWindow(nullptr); }

    static wxTreeListItem* FromId(const wxTreeItemId& id) { return static_cast<wxTreeListItem*>(id.GetID()); }

    wxTreeListItem* AppendChild(std::unique_ptr<wxTreeListItem> child);
    std::unique_ptr<wxTreeListItem> TakeChild(wxTreeListItem& child);
    void SortChildren(const std::function<bool(wxTreeListItem*, wxTreeListItem*)>& isBefore);

    // All these are null where there is none.
    wxTreeListItem* GetParent() const { return m_parent; }
    wxTreeListItem* GetChild(std::size_t index) const;
    wxTreeListItem* GetLastChild() const { return GetChild(m_children.size() - 1); }
    wxTreeListItem* GetNextSibling() const { return m_parent ? m_parent->GetChild(m_index + 1) : nullptr; }
    wxTreeListItem* GetPreviousSibling() const {
        return m_parent ? m_parent->GetChild(m_index - 1) : nullptr;
    }
    // From top to bottom, as if all rows were expanded.
    wxTreeListItem* GetNext() const { return m_children.empty() ? GetNextOutside() : GetChild(0); }
    // The first row after all that lie below this one.
    wxTreeListItem* GetNextOutside() const;
    // These two pass over what is collapsed.
    wxTreeListItem* GetNextShown() const { return expanded ? GetNext() : GetNextOutside(); }
    wxTreeListItem* GetPreviousShown() const;

    std::size_t GetChildCount() const { return m_children.size(); }
    std::size_t CountDescendants() const;
    int GetLevel() const { return m_level; }
    // Also true for the row itself.
    bool LiesIn(const wxTreeListItem& ancestor) const;
    bool IsBelowCollapsedRow() const;
    bool HasButton() const { return hasPlus || !m_children.empty(); }

    // An empty one for a column in which nothing was set.
    const Cell& GetCell(int column) const;
    Cell& EditCell(int column);
    // That of the main column in the present state.
    int GetCurrentImage() const;

    // Hides it, and destroys the one before.
    void AttachWindow(wxWindow* window);
    wxWindow* GetWindow() const { return m_window; }

    std::unique_ptr<wxTreeItemData> data;
    std::array<int, wxTreeItemIcon_Max> images{-1, -1, -1, -1};
    // Null for those of the window
    wxFont font;
    wxColour textColour;
    wxColour backgroundColour;
    // In the unscrolled window; of no meaning below a collapsed row
    int y = 0;
    int height = 0;
    bool expanded = false;
    bool selected = false;
    bool hasPlus = false;
    bool bold = false;

  private:
    void NumberChildren(std::size_t first);

    wxTreeListItem* m_parent = nullptr;
    std::size_t m_index = 0;
    int m_level = 0;
    // Its parent window may destroy it first.
    wxWeakRef<wxWindow> m_window;
    std::vector<Cell> m_cells;
    std::vector<std::unique_ptr<wxTreeListItem>> m_children;
};

}  // namespace DicomControls
