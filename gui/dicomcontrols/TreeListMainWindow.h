#pragma once

// The rows of a tree-list control: it owns them, and knows which are selected and where they lie.
// TreeListPainter draws them and TreeListInput answers mouse and keys. Only these and wxTreeListCtrl, whose
// header tells the contracts, use this class.

#include <wx/scrolwin.h>

#include <memory>
#include <span>
#include <vector>

#include "gui/dicomcontrols/TreeListCtrl.h"
#include "gui/dicomcontrols/TreeListItem.h"

namespace DicomControls {

class CellEditor;
class TreeListInput;

class wxTreeListMainWindow : public wxScrolledCanvas {
  public:
    using Item = wxTreeListItem;
    static constexpr int mainColumn = wxTreeListCtrl::GetMainColumn();

    // The parts of a cell in the unscrolled window, from left to right; those that it lacks are empty.
    struct CellParts {
        wxRect whole;
        wxRect button;
        wxRect image;
        wxRect checkBox;
        // All the rest, with the margins of the text
        wxRect textArea;
    };
    // As the titles have
    static constexpr int textMargin = 5;

    struct Hit {
        Item* item = nullptr;
        int flags = 0;
        int column = -1;
    };

    wxTreeListMainWindow(wxTreeListCtrl& owner, long style, const wxValidator& validator);
    ~wxTreeListMainWindow() override;

    wxTreeListCtrl& GetOwner() const { return m_owner; }
    const wxTreeListHeaderWindow& GetHeader() const { return *m_owner.GetHeaderWindow(); }
    bool HasStyle(long style) const { return (m_owner.GetWindowStyleFlag() & style) != 0; }
    bool HasButtons() const { return HasStyle(wxTR_HAS_BUTTONS | wxTR_TWIST_BUTTONS); }
    bool IsHiddenRoot(const Item* item) const { return item == GetRoot() && HasStyle(wxTR_HIDE_ROOT); }
    bool IsSpanning(const Item& item) const;

    // An event from the owner, in the current column.
    wxTreeEvent MakeEvent(wxEventType type, Item* item) const;
    // False when a handler vetoed it.
    bool Send(wxTreeEvent&& event) const;

    // Without a parent it becomes the root.
    Item* Add(Item* parent, std::unique_ptr<Item> item);
    void Delete(Item& item);
    Item* GetRoot() const { return m_root.get(); }
    // The root, or its first child when it is hidden.
    Item* GetFirstRow() const { return m_root && IsHiddenRoot(GetRoot()) ? m_root->GetChild(0) : GetRoot(); }
    std::size_t GetCount() const { return m_count; }
    std::size_t GetDeletionCount() const { return m_deletionCount; }

    wxString GetText(Item& item, int column) const;
    // As the cell shows it, before it is fitted into the width.
    wxString GetShownText(Item& item, int column) const;
    wxFont GetItemFont(const Item& item) const;
    // -1 for none, and for one that the list does not have.
    int GetImage(const Item& item, int column) const;
    wxImageList* GetImages() const { return m_images; }
    wxImageList* GetButtonImages() const { return m_buttonImages; }
    void SetImageLists(wxImageList* images, wxImageList* buttonImages);
    void KeepWhileUsed(std::unique_ptr<wxImageList> images);
    bool SetFont(const wxFont& font) override;

    void Expand(Item& item);
    void ExpandAll(Item& item);
    void Collapse(Item& item);
    void Toggle(Item& item);

    Item* GetCurrent() const { return m_current; }
    void SetCurrent(Item* item);
    int GetCurrentColumn() const { return m_currentColumn; }
    void SetCurrentColumn(int column) { m_currentColumn = column; }
    void Select(Item& item, Item* rangeEnd, bool unselectOthers);
    // Selects as a click or an arrow key does with these wxMOD_ keys held, and scrolls to the row.
    void Choose(Item& item, int modifiers);
    void EnsureVisible(Item& item);
    Item* Find(Item* start, const wxString& text, int mode);

    void EditLabel(Item& item, int column);

    // Rows, sizes or widths have changed; they are laid out once, when they are next needed.
    void Invalidate();
    // Those that reach into the band of the unscrolled window.
    std::span<Item* const> GetRowsBetween(int top, int bottom);
    // Of the middle of the button and of the line that joins the rows of this level.
    int GetLevelX(int level) const;
    CellParts GetCellParts(const Item& item, int column) const;
    // In the client area; empty for a row that is not shown.
    wxRect GetCellRect(const Item& item, int column);
    Hit HitTestRows(const wxPoint& clientPoint);

    void ScrollWindow(int dx, int dy, const wxRect* rect = nullptr) override;
    void OnInternalIdle() override;

  protected:
    wxSize DoGetVirtualSize() const override;

  private:
    void SendDeletions(Item& item);
    void SelectRange(const Item& one, const Item& other);
    void OnEditorClosed(const wxString* changedText);
    wxRect GetEditorRect(Item& item, int column);

    void MeasureSizes();
    int GetRowHeight(const Item& item) const;
    void PlaceRows();
    void UpdateLayout();
    void ShiftTitles(int dx);
    int GetTextWidth(Item& item, int column) const;

    wxTreeListCtrl& m_owner;
    std::unique_ptr<Item> m_root;
    std::size_t m_count = 0;
    std::size_t m_deletionCount = 0;
    Item* m_current = nullptr;
    int m_currentColumn = -1;
    // Where a selection with Shift began
    Item* m_anchor = nullptr;

    // The open editor, a child window, and its cell
    CellEditor* m_editor = nullptr;
    Item* m_editItem = nullptr;
    int m_editColumn = -1;

    wxImageList* m_images = nullptr;
    wxImageList* m_buttonImages = nullptr;
    std::vector<std::unique_ptr<wxImageList>> m_ownedImages;
    wxSize m_imageSize;
    wxSize m_buttonSize;
    int m_indent = 0;
    int m_lineHeight = 0;

    // The rows that are not below a collapsed one, from the top
    std::vector<Item*> m_rows;
    int m_rowsBottom = 0;
    bool m_rowsAreStale = true;
    bool m_scrollRangeIsStale = true;
    // How far the header has followed the rows sideways
    int m_titlesShift = 0;

    std::unique_ptr<TreeListInput> m_input;
};

}  // namespace DicomControls
