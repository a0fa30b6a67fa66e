#include "gui/dicomcontrols/ListSelector.h"

#include <algorithm>

namespace DicomControls {
namespace {

bool MovesFocus(const wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    return event.IsKeyInCategory(WXK_CATEGORY_PAGING | WXK_CATEGORY_JUMP) || key == WXK_UP ||
           key == WXK_DOWN || key == WXK_NUMPAD_UP || key == WXK_NUMPAD_DOWN;
}

}  // namespace

ListSelector::ListSelector(wxListView& list) : m_list(list) {
    if (list.HasFlag(wxLC_SINGLE_SEL)) return;
    wxWindow& rows = *list.GetTargetWindow();
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_RIGHT_DOWN})
        rows.Bind(type, &ListSelector::OnPress, this);
    rows.Bind(wxEVT_CHAR, &ListSelector::OnChar, this);
}

// The toolkit goes on afterwards. It selects the row of a plain click, and has no range to make when the row
// has the focus already.
void ListSelector::OnPress(wxMouseEvent& event) {
    event.Skip();
    int flags = 0;
    const long row = m_list.HitTest(event.GetPosition(), flags);
    const bool left = !event.RightDown();
    if (row < 0 || (left && event.ControlDown())) return ForgetRange();
    if (left && event.ShiftDown()) return SelectOnly(GetRangeStart(), row);
    ForgetRange();
    if (!m_list.IsSelected(row)) DeselectOutside(row, row);
}

void ListSelector::OnChar(wxKeyEvent& event) {
    if (!MovesFocus(event) || (event.ControlDown() && !event.ShiftDown())) return event.Skip();
    const long start = event.ShiftDown() ? GetRangeStart() : -1;
    // With Ctrl alone the toolkit only moves the focus.
    wxKeyEvent move(event);
    move.SetShiftDown(false);
    move.SetControlDown(true);
    m_list.GetTargetWindow()->ProcessWindowEvent(move);
    if (const long row = m_list.GetFocusedItem(); row >= 0) SelectOnly(start, row);
}

long ListSelector::GetRangeStart() const {
    const long focused = m_list.GetFocusedItem();
    return focused >= 0 && focused == m_rangeEnd ? m_rangeStart : focused;
}

void ListSelector::DeselectOutside(long first, long last) {
    for (long row = m_list.GetFirstSelected(); row >= 0; row = m_list.GetNextSelected(row)) {
        if (row < first || row > last) m_list.Select(row, false);
    }
}

// Without a start the range is its end alone.
void ListSelector::SelectOnly(long start, long end) {
    m_rangeStart = start < 0 ? end : start;
    m_rangeEnd = end;
    const long first = std::min(m_rangeStart, end), last = std::max(m_rangeStart, end);
    DeselectOutside(first, last);
    m_list.SetItemState(end, wxLIST_STATE_FOCUSED, wxLIST_STATE_FOCUSED);
    for (long row = first; row <= last && row < m_list.GetItemCount(); ++row) m_list.Select(row);
}

}  // namespace DicomControls
