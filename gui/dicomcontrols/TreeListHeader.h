#pragma once

// The titles of a tree-list control, and the keeper of its columns.

#include <wx/headerctrl.h>

#include <vector>

#include "gui/dicomcontrols/TreeListColumn.h"

namespace DicomControls {

class wxTreeListCtrl;

class wxTreeListHeaderWindow : public wxHeaderCtrl {
  public:
    explicit wxTreeListHeaderWindow(wxTreeListCtrl& owner);

    void AddColumn(const wxTreeListColumnInfo& column);
    void SetColumnWidth(int column, int width);

    int GetCount() const { return static_cast<int>(m_columns.size()); }
    bool HasColumn(int column) const { return column >= 0 && column < GetCount(); }
    const wxTreeListColumnInfo& GetInfo(int column) const { return m_columns[column]; }

    // Hidden columns take no room. The column count gives the end of the last one.
    int GetLeftEdge(int column) const;
    int GetTotalWidth() const { return GetLeftEdge(GetCount()); }
    // -1 outside all columns.
    int FindColumn(int x) const;

  private:
    const wxHeaderColumn& GetColumn(unsigned int column) const override;
    void SendListEvent(wxEventType type, int column);

    wxTreeListCtrl& m_owner;
    std::vector<wxTreeListColumnInfo> m_columns;
    // The same in the toolkit's form, made when it asks
    mutable std::vector<wxHeaderColumnSimple> m_titles;
};

}  // namespace DicomControls
