#pragma once

// A tree whose rows have several columns, below a header with their titles.
//
//     auto* tree = new DicomControls::wxTreeListCtrl(parent);
//     tree->AddColumn({.text = "Name"});
//     tree->AddColumn({.text = "Value", .width = 200});
//     const wxTreeItemId row = tree->AppendItem(tree->AddRoot("All"), "Colour");
//     tree->SetItemText(row, 1, "red");
//
// It sends the toolkit's tree events (wxEVT_TREE_SEL_CHANGED, ...), whose integer is the current column, and
// for the header wxEVT_LIST_COL_CLICK and wxEVT_LIST_COL_RIGHT_CLICK. All points are in the client area of
// this control. A null item or a column that does not exist changes nothing and gives empty answers.
//
// The toolkit has a class of the same name, so never open the namespace in a header.

#include <wx/containr.h>
#include <wx/control.h>
#include <wx/treebase.h>
#include <wx/validate.h>

#include <cstddef>
#include <memory>
#include <vector>

#include "gui/dicomcontrols/TreeListColumn.h"

class wxImageList;

namespace DicomControls {

class wxTreeListHeaderWindow;
class wxTreeListMainWindow;

class wxTreeListCtrl : public wxNavigationEnabled<wxControl> {
  public:
    // Styles besides the toolkit's wxTR_... ones
    static constexpr long ParentRowsSpan = 0x0002;  // a row with children has one text across all columns
    static constexpr long VirtualTexts = 0x4000;    // OnGetItemText gives the texts
    static constexpr long ColumnLines = 0x8000;

    // Besides the toolkit's wxTREE_HITTEST_... flags: in a cell of another column than the main one
    static constexpr int HitOnCell = 0x2000;

    enum FindMode : int {
        FindExpanded = 0x01,  // not below a collapsed row
        FindVisible = 0x02,   // in the window as it is scrolled
        FindSiblings = 0x04,
        FindPrefix = 0x10,
        FindIgnoringCase = 0x20,
    };

    // Of no use before Create.
    wxTreeListCtrl() = default;
    explicit wxTreeListCtrl(wxWindow* parent, wxWindowID id = wxID_ANY,
                            const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                            long style = wxTR_HAS_BUTTONS | wxTR_LINES_AT_ROOT,
                            const wxValidator& validator = wxDefaultValidator,
                            const wxString& name = "treelistctrl");
    bool Create(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, long style,
                const wxValidator& validator = wxDefaultValidator, const wxString& name = "treelistctrl");
    ~wxTreeListCtrl() override;

    void AddColumn(const wxTreeListColumnInfo& column);
    int GetColumnCount() const;
    wxString GetColumnText(int column) const;
    int GetColumnWidth(int column) const;
    void SetColumnWidth(int column, int width);
    // The one with the buttons and lines.
    static constexpr int GetMainColumn() { return 0; }

    // Null when there is a root already, or no column yet.
    wxTreeItemId AddRoot(const wxString& text, int image = -1, int selectedImage = -1,
                         std::unique_ptr<wxTreeItemData> data = nullptr);
    wxTreeItemId AppendItem(const wxTreeItemId& parent, const wxString& text, int image = -1,
                            int selectedImage = -1, std::unique_ptr<wxTreeItemData> data = nullptr);
    // With all below it.
    void Delete(const wxTreeItemId& item);
    void DeleteRoot();
    // Grows with every deletion: identifiers that were taken at another value may be dangling.
    std::size_t GetDeletionCount() const;
    // In the order of OnCompareItems.
    void SortChildren(const wxTreeItemId& item);

    wxTreeItemId GetRootItem() const;
    // The row that the keys start from.
    wxTreeItemId GetCurrentItem() const;
    wxTreeItemId GetItemParent(const wxTreeItemId& item) const;
    wxTreeItemId GetFirstChild(const wxTreeItemId& item, wxTreeItemIdValue& cookie) const;
    wxTreeItemId GetNextChild(const wxTreeItemId& item, wxTreeItemIdValue& cookie) const;
    wxTreeItemId GetLastChild(const wxTreeItemId& item) const;
    wxTreeItemId GetNextSibling(const wxTreeItemId& item) const;
    wxTreeItemId GetPrevSibling(const wxTreeItemId& item) const;
    // The number of its ancestors.
    int GetItemLevel(const wxTreeItemId& item) const;
    // All rows but the root.
    std::size_t GetCount() const;
    std::size_t GetChildrenCount(const wxTreeItemId& item, bool recursively = true) const;

    // The whole text, also where the cell shows only a part of it.
    wxString GetItemText(const wxTreeItemId& item, int column = GetMainColumn()) const;
    void SetItemText(const wxTreeItemId& item, int column, const wxString& text);
    // Only the main column has an image for each state.
    int GetItemImage(const wxTreeItemId& item, int column,
                     wxTreeItemIcon which = wxTreeItemIcon_Normal) const;
    void SetItemImage(const wxTreeItemId& item, int column, int image,
                      wxTreeItemIcon which = wxTreeItemIcon_Normal);
    wxTreeItemData* GetItemData(const wxTreeItemId& item) const;
    void SetItemData(const wxTreeItemId& item, std::unique_ptr<wxTreeItemData> data);
    // A child of this control that belongs to the row from now on and is destroyed with it, or when the row
    // gets another. It is hidden: showing and placing it is up to the caller.
    void SetItemWindow(const wxTreeItemId& item, wxWindow* window);
    wxWindow* GetItemWindow(const wxTreeItemId& item) const;
    wxFont GetItemFont(const wxTreeItemId& item) const;
    void SetItemFont(const wxTreeItemId& item, const wxFont& font);
    void SetItemBold(const wxTreeItemId& item, bool bold = true);
    // A null colour stands for that of the window.
    void SetItemColours(const wxTreeItemId& item, const wxColour& text, const wxColour& background);
    // Shows the button of a row whose children are added when it is expanded.
    void SetItemHasChildren(const wxTreeItemId& item, bool has = true);
    // Gives the cell a check box, which a click in the current row flips.
    void SetCheckCell(const wxTreeItemId& item, int column, bool checked);
    bool IsCellChecked(const wxTreeItemId& item, int column) const;

    // The lists stay the caller's. Buttons are in the order of wxTreeItemIcon.
    void SetImageList(wxImageList* images);
    wxImageList* GetImageList() const;
    void SetButtonsImageList(wxImageList* images);
    // The same with lists that the control keeps until they are replaced.
    void AssignImageList(std::unique_ptr<wxImageList> images);
    void AssignButtonsImageList(std::unique_ptr<wxImageList> images);

    void Expand(const wxTreeItemId& item);
    void ExpandAll(const wxTreeItemId& item);
    void Collapse(const wxTreeItemId& item);
    void Toggle(const wxTreeItemId& item);
    bool IsExpanded(const wxTreeItemId& item) const;

    // Selects all from the item to the range end, or without one flips the item, and makes it the current
    // row.
    void SelectItem(const wxTreeItemId& item, const wxTreeItemId& rangeEnd = {}, bool unselectOthers = true);
    // From top to bottom.
    std::vector<wxTreeItemId> GetSelections() const;
    void EnsureVisible(const wxTreeItemId& item);

    // The column is -1 beyond the last one.
    wxTreeItemId HitTest(const wxPoint& point, int& flags, int& column);
    // Empty below a collapsed row.
    wxRect GetCellRect(const wxTreeItemId& item, int column);
    // What a cell needs beside its text: indentation, image, check box and margins.
    int GetCellPadding(const wxTreeItemId& item, int column) const;
    // By the text of the main column, beginning after the start and going round once.
    wxTreeItemId FindItem(const wxTreeItemId& start, const wxString& text, int mode = 0);

    // Opens the column's editor over the cell. wxEVT_TREE_BEGIN_LABEL_EDIT may veto that, and
    // wxEVT_TREE_END_LABEL_EDIT, which comes only for a changed text, the change.
    void EditLabel(const wxTreeItemId& item, int column);

    virtual int OnCompareItems(const wxTreeItemId& first, const wxTreeItemId& second);
    virtual wxString OnGetItemText(const wxTreeItemId& item, int column) const;

    bool SetFont(const wxFont& font) override;
    void SetFocus() override;

    wxTreeListHeaderWindow* GetHeaderWindow() const { return m_header; }
    wxTreeListMainWindow* GetMainWindow() const { return m_main; }

  protected:
    wxSize DoGetBestSize() const override;

  private:
    void LayOutWindows();

    wxTreeListHeaderWindow* m_header = nullptr;
    wxTreeListMainWindow* m_main = nullptr;
};

}  // namespace DicomControls
