#pragma once

// What the lists of patients and of instances share: each line stands for a row of a data set, and takes its
// texts and its icon from it once, when it is made.

#include <wx/intl.h>

#include <initializer_list>
#include <memory>
#include <span>
#include <vector>

#include "datamodel/core/DataCollection.h"
#include "gui/dicomcontrols/RowIcons.h"
#include "gui/dicomcontrols/SortableList.h"

namespace DicomControls {

namespace DataModule = BrelmontDental::DataModule;

struct ListColumn {
    // Not yet translated
    const char* title;
    int width;
};

template <class DataRow>
class DataRowItemData : public wxSortableListCtrlItemData {
  public:
    using Row = DataRow;

    // Null for the prototype, which only describes the columns.
    Row* GetRow() const { return m_row; }

    bool GetColumnInfo(int dataColumn, wxString& title, int& format, int& width) const override {
        wxSortableListCtrlItemData::GetColumnInfo(dataColumn, title, format, width);
        if (HasColumn(dataColumn)) {
            title = wxGetTranslation(m_columns[dataColumn].title);
            width = m_columns[dataColumn].width;
        }
        return true;
    }
    wxString GetText(int dataColumn) const override {
        return HasColumn(dataColumn) ? m_texts[dataColumn] : wxString();
    }
    int GetImage() const override { return m_image; }

  protected:
    DataRowItemData(Row* row, std::span<const ListColumn> columns)
        : m_texts(columns.size()), m_row(row), m_columns(columns) {}

    std::vector<wxString> m_texts;
    int m_image = -1;

  private:
    bool HasColumn(int dataColumn) const { return dataColumn >= 0 && dataColumn < std::ssize(m_columns); }

    Row* m_row;
    std::span<const ListColumn> m_columns;
};

template <class ItemData>
class DataRowList : public wxSortableListCtrl {
  public:
    using Row = typename ItemData::Row;
    using wxSortableListCtrl::wxSortableListCtrl;

    // Null outside the rows.
    Row* GetItemRow(long index) const {
        const auto* const data = dynamic_cast<const ItemData*>(GetItemDataObject(index));
        return data ? data->GetRow() : nullptr;
    }

    // In the order of the list.
    std::vector<const Row*> GetSelectedRows() const {
        std::vector<const Row*> rows;
        for (long item = GetFirstSelected(); item >= 0; item = GetNextSelected(item)) {
            if (const Row* row = GetItemRow(item)) rows.push_back(row);
        }
        return rows;
    }

  protected:
    virtual std::unique_ptr<ItemData> CreateItemData(Row* row) const = 0;

    void AddIconsAndColumns(std::initializer_list<const char* const*> icons) {
        for (const char* const* icon : icons) AddXpm(icon, RowIcons::GetMaskColour());
        if (const auto prototype = CreateItemData(nullptr)) InsertColumns(*prototype);
    }

    bool AddRow(Row* row, bool selectFirst) {
        long index = 0;
        const bool added = row && InsertItem(CreateItemData(row), index);
        constexpr int states = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
        if (selectFirst && GetItemCount() > 0 && GetFirstSelected() < 0) SetItemState(0, states, states);
        return added;
    }
};

}  // namespace DicomControls
