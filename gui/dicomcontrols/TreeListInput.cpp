#include "gui/dicomcontrols/TreeListInput.h"

#include <utility>

#include "gui/dicomcontrols/TreeListHeader.h"

namespace DicomControls {
namespace {

constexpr std::chrono::milliseconds typeAheadPause{500};
constexpr std::chrono::milliseconds dragDelay{250};
constexpr int motionsBeforeDrag = 3;
constexpr int renameDelayMilliseconds = 250;

}  // namespace

void wxTreeListRenameTimer::Notify() {
    m_window.GetOwner().EditLabel(m_window.GetCurrent(), m_window.GetCurrentColumn());
}

TreeListInput::TreeListInput(wxTreeListMainWindow& window) : m_window(window), m_renameTimer(window) {
    window.Bind(wxEVT_KEY_DOWN, &TreeListInput::OnKeyDown, this);
    window.Bind(wxEVT_CHAR, &TreeListInput::OnCharacter, this);
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP, wxEVT_LEFT_DCLICK, wxEVT_RIGHT_DOWN,
                             wxEVT_RIGHT_UP, wxEVT_RIGHT_DCLICK, wxEVT_MIDDLE_DOWN, wxEVT_MIDDLE_UP,
                             wxEVT_MIDDLE_DCLICK, wxEVT_MOTION, wxEVT_MOUSEWHEEL}) {
        window.Bind(type, &TreeListInput::OnMouse, this);
    }
    window.Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) {
        if (m_isDragging) EndDrag(wxDefaultPosition);
    });
}

TreeListInput::~TreeListInput() {
    if (m_window.HasCapture()) m_window.ReleaseMouse();
}

wxTreeListItem* TreeListInput::GetStartRow() {
    if (!m_window.GetCurrent()) m_window.SetCurrent(m_window.GetFirstRow());
    return m_window.GetCurrent();
}

void TreeListInput::OnKeyDown(wxKeyEvent& event) {
    wxTreeEvent keyDown = m_window.MakeEvent(wxEVT_TREE_KEY_DOWN, m_window.GetCurrent());
    keyDown.SetKeyEvent(event);
    if (m_window.GetOwner().ProcessWindowEvent(keyDown)) return;

    Item* const current = GetStartRow();
    if (!current || event.AltDown() || !HandleKey(*current, event)) event.Skip();
}

bool TreeListInput::HandleKey(Item& current, const wxKeyEvent& event) {
    const int modifiers = event.GetModifiers();
    switch (event.GetKeyCode()) {
        case WXK_RETURN:
        case WXK_NUMPAD_ENTER:
            m_window.Send(m_window.MakeEvent(wxEVT_TREE_ITEM_ACTIVATED, &current));
            return true;
        case WXK_SPACE:
            m_window.Select(current, nullptr, false);
            return true;
        case WXK_HOME:
        case WXK_NUMPAD_HOME:
            MoveTo(m_window.GetFirstRow(), modifiers);
            return true;
        case WXK_END:
        case WXK_NUMPAD_END:
            MoveTo(m_window.GetRoot()->GetLastChild(), modifiers);
            return true;
        case WXK_UP:
        case WXK_NUMPAD_UP:
            MoveTo(current.GetPreviousShown(), modifiers);
            return true;
        case WXK_DOWN:
        case WXK_NUMPAD_DOWN:
            MoveTo(current.GetNextShown(), modifiers);
            return true;
        case WXK_BACK:
            MoveTo(GetRowAbove(current), modifiers);
            return true;
        case WXK_LEFT:
        case WXK_NUMPAD_LEFT:
            if (current.expanded)
                m_window.Collapse(current);
            else
                MoveTo(GetRowAbove(current), modifiers);
            return true;
        case WXK_RIGHT:
        case WXK_NUMPAD_RIGHT:
            if (current.expanded)
                MoveTo(current.GetChild(0), modifiers);
            else
                m_window.Expand(current);
            return true;
        default:
            return false;
    }
}

// Signs are taken as characters, since each keyboard has them on other keys.
void TreeListInput::OnCharacter(wxKeyEvent& event) {
    Item* const current = GetStartRow();
    const int key = event.GetKeyCode();
    const wxChar character = event.GetUnicodeKey();
    if (!current || event.HasModifiers()) return event.Skip();

    if (key == '+' || key == WXK_NUMPAD_ADD) {
        m_window.Expand(*current);
    } else if (key == '-' || key == WXK_NUMPAD_SUBTRACT) {
        m_window.Collapse(*current);
    } else if (key == '*' || key == WXK_NUMPAD_MULTIPLY) {
        if (current->expanded)
            m_window.Collapse(*current);
        else
            m_window.ExpandAll(*current);
    } else if (character > ' ' && character != WXK_DELETE) {
        TypeAhead(*current, character);
    } else {
        event.Skip();
    }
}

wxTreeListItem* TreeListInput::GetRowAbove(const Item& current) const {
    return m_window.IsHiddenRoot(current.GetParent()) ? current.GetPreviousSibling() : current.GetParent();
}

void TreeListInput::MoveTo(Item* row, int modifiers) {
    if (!row || m_window.IsHiddenRoot(row)) return;
    m_renameTimer.Stop();
    if (modifiers & wxMOD_CONTROL) {
        m_window.SetCurrent(row);
        m_window.EnsureVisible(*row);
    } else {
        m_window.Choose(*row, modifiers);
    }
}

void TreeListInput::TypeAhead(Item& current, wxUniChar character) {
    const Clock::time_point now = Clock::now();
    if (now - std::exchange(m_lastTyped, now) > typeAheadPause) m_typed.clear();
    m_typed += character;

    // A new text leaves the current row; a longer one may still fit it.
    Item* const start = m_typed.length() > 1 ? current.GetPreviousShown() : &current;
    constexpr int mode =
        wxTreeListCtrl::FindExpanded | wxTreeListCtrl::FindPrefix | wxTreeListCtrl::FindIgnoringCase;
    Item* found = m_window.Find(start, m_typed, mode);
    while (!found && m_typed.RemoveLast().length() >= 2) found = m_window.Find(start, m_typed, mode);
    // Shift was only for the character.
    MoveTo(found, wxMOD_NONE);
}

void TreeListInput::OnMouse(wxMouseEvent& event) {
    if (event.Dragging() && (event.LeftIsDown() || event.RightIsDown())) return OnDragMotion(event);
    m_dragMotions = 0;
    if (m_isDragging) return EndDrag(event.GetPosition());

    // An open editor stores its text when it loses the focus, so the row is looked for afterwards.
    if (event.LeftDown() || event.RightDown()) m_window.SetFocus();
    if (event.IsButton() && HandleButton(event, m_window.HitTestRows(event.GetPosition()))) return;

    wxTreeListCtrl& owner = m_window.GetOwner();
    wxMouseEvent forOwner(event);
    forOwner.SetEventObject(&owner);
    forOwner.SetId(owner.GetId());
    forOwner.SetPosition(event.GetPosition() + m_window.GetPosition());
    event.Skip(!owner.ProcessWindowEvent(forOwner));
}

bool TreeListInput::HandleButton(const wxMouseEvent& event, const Hit& hit) {
    if (!event.LeftUp() || !hit.item) {
        m_press = Press::None;
        m_renameTimer.Stop();
    }
    if (!hit.item) return false;
    m_window.SetCurrentColumn(hit.column);

    if (event.LeftDown()) {
        OnLeftDown(hit, event.GetModifiers());
    } else if (event.LeftUp()) {
        OnLeftUp(hit, event.GetModifiers());
    } else if (event.LeftDClick()) {
        OnDoubleClick(event, hit);
    } else if (event.RightDown()) {
        // A context menu acts on the selection, which should hold the row that it was asked for.
        if (!hit.item->selected) m_window.Choose(*hit.item, wxMOD_NONE);
    } else if (event.RightUp()) {
        m_window.Send(MakeMouseEvent(wxEVT_TREE_ITEM_RIGHT_CLICK, hit.item, event.GetPosition()));
    } else {
        return false;
    }
    return true;
}

// A press on a selected row leaves the selection to the release, because all of it may be about to be
// dragged.
void TreeListInput::OnLeftDown(const Hit& hit, int modifiers) {
    Item& item = *hit.item;
    if ((hit.flags & (wxTREE_HITTEST_ONITEMBUTTON | wxTREE_HITTEST_ONITEMICON)) && item.HasButton() &&
        m_window.HasButtons()) {
        m_window.Toggle(item);
    } else if (!item.selected) {
        m_window.Choose(item, modifiers);
    } else {
        m_press = &item == m_window.GetCurrent() ? Press::OnCurrentRow : Press::OnSelectedRow;
    }
}

void TreeListInput::OnLeftUp(const Hit& hit, int modifiers) {
    const Press press = std::exchange(m_press, Press::None);
    if (press == Press::None) return;
    const bool isPlainClickOnCurrent =
        press == Press::OnCurrentRow && hit.item == m_window.GetCurrent() && modifiers == wxMOD_NONE;
    if (!isPlainClickOnCurrent || !UseCell(hit)) m_window.Choose(*hit.item, modifiers);
}

// Flips the check box or has the editor opened; false for a cell that has neither.
bool TreeListInput::UseCell(const Hit& hit) {
    if (hit.column < 0) return false;
    const bool isEditable = m_window.GetHeader().GetInfo(hit.column).editable;
    const bool isOnText = hit.flags & (wxTREE_HITTEST_ONITEMLABEL | wxTreeListCtrl::HitOnCell);
    if (isEditable && (!isOnText || m_window.IsSpanning(*hit.item))) return false;
    if (const wxTreeListItem::Cell& cell = hit.item->GetCell(hit.column); cell.hasCheckBox) {
        m_window.GetOwner().SetCheckCell(hit.item, hit.column, !cell.checked);
        return true;
    }
    return isEditable && m_renameTimer.StartOnce(renameDelayMilliseconds);
}

void TreeListInput::OnDoubleClick(const wxMouseEvent& event, const Hit& hit) {
    const std::size_t deletions = m_window.GetDeletionCount();
    wxTreeEvent activated = MakeMouseEvent(wxEVT_TREE_ITEM_ACTIVATED, hit.item, event.GetPosition());
    if (!m_window.GetOwner().ProcessWindowEvent(activated) && deletions == m_window.GetDeletionCount())
        m_window.Toggle(*hit.item);
}

void TreeListInput::OnDragMotion(const wxMouseEvent& event) {
    if (m_isDragging) return;
    if (++m_dragMotions == 1) m_firstDragMotion = Clock::now();
    if (m_dragMotions < motionsBeforeDrag || Clock::now() - m_firstDragMotion < dragDelay) return;
    Item* const item = m_window.HitTestRows(event.GetPosition()).item;
    if (!item) return;

    m_isDragging = true;
    m_press = Press::None;
    m_window.CaptureMouse();
    m_window.SetCurrent(item);
    const wxEventType type = event.LeftIsDown() ? wxEVT_TREE_BEGIN_DRAG : wxEVT_TREE_BEGIN_RDRAG;
    m_window.Send(MakeMouseEvent(type, item, event.GetPosition()));
}

void TreeListInput::EndDrag(const wxPoint& point) {
    m_isDragging = false;
    if (m_window.HasCapture()) m_window.ReleaseMouse();
    m_window.Refresh();
    m_window.Send(MakeMouseEvent(wxEVT_TREE_END_DRAG, m_window.HitTestRows(point).item, point));
}

wxTreeEvent TreeListInput::MakeMouseEvent(wxEventType type, Item* item, const wxPoint& point) const {
    wxTreeEvent event = m_window.MakeEvent(type, item);
    event.SetPoint(point + m_window.GetPosition());
    return event;
}

}  // namespace DicomControls
