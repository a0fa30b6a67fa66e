#pragma once

// A list with columns that sorts itself when a title is clicked, and lets that event travel on afterwards.
// Each row is an object that knows its texts, its icon and its order; the list owns them. It works with and
// without wxLC_VIRTUAL.
//
// Adding rows does not sort: call SortByColumn(-1, 0) when all are in. Sorting keeps equal rows in their
// order and the same rows selected, and sends no selection events.

#include <wx/imaglist.h>
#include <wx/listctrl.h>

#include <memory>
#include <vector>

#include "gui/dicomcontrols/ListSelector.h"

namespace DicomControls {

// A row has data columns, of which the list shows a choice in an order of its own: the display columns.
class wxSortableListCtrlItemData {
  public:
    virtual ~wxSortableListCtrlItemData() = default;

    // Of display columns.
    virtual int GetColumnCount() const = 0;
    virtual int MapColumn(int displayColumn) const { return displayColumn; }
    // False leaves the column out.
    virtual bool GetColumnInfo(int dataColumn, wxString& title, int& format, int& width) const;
    virtual wxString GetText(int /*dataColumn*/) const { return {}; }
    virtual int GetImage() const { return -1; }
    // Only virtual lists ask for these two.
    virtual int GetColumnImage(int /*dataColumn*/) const { return -1; }
    virtual wxItemAttr* GetAttr(long /*row*/) { return nullptr; }
    // -1, 0 or 1; by the texts unless overridden.
    virtual int Compare(const wxSortableListCtrlItemData& other, int dataColumn) const;
};

class wxSortableListCtrl : public wxListView {
  public:
    // The first image that is added gets the index FirstOwnImage.
    enum Image : int { AscendingImage, DescendingImage, FirstOwnImage };

    // Always a report, whatever view the style names.
    explicit wxSortableListCtrl(wxWindow* parent, wxWindowID id = wxID_ANY,
                                const wxPoint& position = wxDefaultPosition,
                                const wxSize& size = wxDefaultSize, long style = wxLC_REPORT);
    ~wxSortableListCtrl() override;

    int GetImageCount() const { return m_images.GetImageCount(); }
    // Images of 16 x 16 pixels. The index, or -1 for an image that is not valid.
    int AddImage(const wxImage& image, const wxColour& maskColour);
    int AddXpm(const char* const* xpm, const wxColour& maskColour);

    // A list that has columns only takes the titles. Gives the number of columns.
    int InsertColumns(const wxSortableListCtrlItemData& prototype);

    using wxListView::InsertItem;
    using wxListView::SetItem;
    // At the end. False for null.
    bool InsertItem(std::unique_ptr<wxSortableListCtrlItemData> data, long& index);
    // Shows the texts and the image anew.
    bool SetItem(long index, const wxSortableListCtrlItemData& data);
    // Null outside the rows.
    wxSortableListCtrlItemData* GetItemDataObject(long index) const;
    bool DeleteItem(long index);
    bool DeleteAllItems();

    // A positive direction ascends. Column -1 and direction 0 stand for the present ones, at first column 0
    // ascending.
    void SortByColumn(int column, int direction);
    // As a click on the title; -1 stands for the present column.
    void ToggleSort(int column);

  protected:
    wxString OnGetItemText(long row, long column) const override;
    int OnGetItemImage(long row) const override;
    int OnGetItemColumnImage(long row, long column) const override;
    wxItemAttr* OnGetItemAttr(long row) const override;

  private:
    bool HasColumn(int column) const { return column >= 0 && column < GetColumnCount(); }
    void Sort();
    std::vector<long> GetSortedOrder() const;
    void MoveRows(const std::vector<long>& order);

    int m_sortDirection = 1;
    int m_sortColumn = -1;
    wxImageList m_images;
    ListSelector m_selector{*this};
    // In the order of the rows only in a virtual list; otherwise each row points to its own.
    std::vector<std::unique_ptr<wxSortableListCtrlItemData>> m_rows;
};

}  // namespace DicomControls
