#include "gui/dicomcontrols/TreeListHeader.h"

#include <wx/imaglist.h>
#include <wx/listbase.h>
#include <wx/settings.h>
#include <wx/utils.h>

#include <algorithm>

#include "gui/dicomcontrols/TreeListCtrl.h"

namespace DicomControls {
namespace {

// A column that was dragged to nothing could not be grasped again.
constexpr int narrowestDraggedColumn = 8;

}  // namespace

wxTreeListHeaderWindow::wxTreeListHeaderWindow(wxTreeListCtrl& owner)
    : wxHeaderCtrl(&owner, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, "wxtreelistctrlcolumntitles"),
      m_owner(owner) {
    SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE));
    SetCanFocus(false);

    const auto resize = [this](wxHeaderCtrlEvent& event) {
        m_owner.SetColumnWidth(event.GetColumn(), event.GetWidth());
    };
    Bind(wxEVT_HEADER_RESIZING, resize);
    Bind(wxEVT_HEADER_END_RESIZE, resize);
    Bind(wxEVT_HEADER_CLICK,
         [this](wxHeaderCtrlEvent& event) { SendListEvent(wxEVT_LIST_COL_CLICK, event.GetColumn()); });
    Bind(wxEVT_HEADER_RIGHT_CLICK,
         [this](wxHeaderCtrlEvent& event) { SendListEvent(wxEVT_LIST_COL_RIGHT_CLICK, event.GetColumn()); });
}

void wxTreeListHeaderWindow::AddColumn(const wxTreeListColumnInfo& column) {
    m_columns.push_back(column);
    m_columns.back().width = std::max(column.width, 0);
    wxHeaderColumnSimple& title =
        m_titles.emplace_back(column.text, column.width, static_cast<wxAlignment>(column.alignment));
    title.SetFlags(wxCOL_RESIZABLE | (column.shown ? 0 : wxCOL_HIDDEN));
    title.SetMinWidth(narrowestDraggedColumn);
    SetColumnCount(m_columns.size());
}

void wxTreeListHeaderWindow::SetColumnWidth(int column, int width) {
    m_columns[column].width = std::max(width, 0);
    Refresh();
}

int wxTreeListHeaderWindow::GetLeftEdge(int column) const {
    int x = 0;
    for (int i = 0; i < column; ++i) x += m_columns[i].shown ? m_columns[i].width : 0;
    return x;
}

int wxTreeListHeaderWindow::FindColumn(int x) const {
    for (int column = 0; x >= 0 && column < GetCount(); ++column) {
        if (x < GetLeftEdge(column + 1)) return column;
    }
    return -1;
}

const wxHeaderColumn& wxTreeListHeaderWindow::GetColumn(unsigned int column) const {
    const wxTreeListColumnInfo& info = m_columns[column];
    wxHeaderColumnSimple& title = m_titles[column];
    title.SetWidth(info.width);
    const wxImageList* images = m_owner.GetImageList();
    const bool hasImage = images && info.image >= 0 && info.image < images->GetImageCount();
    title.SetBitmap(hasImage ? images->GetBitmap(info.image) : wxBitmap());
    return title;
}

void wxTreeListHeaderWindow::SendListEvent(wxEventType type, int column) {
    wxListEvent event(type, m_owner.GetId());
    event.SetEventObject(&m_owner);
    event.SetColumn(column);
    event.SetPoint(m_owner.ScreenToClient(wxGetMousePosition()));
    m_owner.ProcessWindowEvent(event);
}

}  // namespace DicomControls
