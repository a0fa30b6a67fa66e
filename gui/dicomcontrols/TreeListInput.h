#pragma once

// What mouse and keys do in the rows of a tree-list control.

#include <wx/timer.h>

#include <chrono>

#include "gui/dicomcontrols/TreeListMainWindow.h"

namespace DicomControls {

// Opens the editor of the current cell, once a click has turned out not to be the first half of a double
// click.
class wxTreeListRenameTimer : public wxTimer {
  public:
    explicit wxTreeListRenameTimer(wxTreeListMainWindow& window) : m_window(window) {}
    void Notify() override;

  private:
    wxTreeListMainWindow& m_window;
};

class TreeListInput : public wxEvtHandler {
  public:
    explicit TreeListInput(wxTreeListMainWindow& window);
    ~TreeListInput() override;

    bool IsDragging() const { return m_isDragging; }

  private:
    using Item = wxTreeListItem;
    using Hit = wxTreeListMainWindow::Hit;
    using Clock = std::chrono::steady_clock;

    // What the release of the left button is still to do.
    enum class Press { None, OnSelectedRow, OnCurrentRow };

    void OnKeyDown(wxKeyEvent& event);
    void OnCharacter(wxKeyEvent& event);
    Item* GetStartRow();
    bool HandleKey(Item& current, const wxKeyEvent& event);
    Item* GetRowAbove(const Item& current) const;
    void MoveTo(Item* row, int modifiers);
    void TypeAhead(Item& current, wxUniChar character);

    void OnMouse(wxMouseEvent& event);
    bool HandleButton(const wxMouseEvent& event, const Hit& hit);
    void OnLeftDown(const Hit& hit, int modifiers);
    void OnLeftUp(const Hit& hit, int modifiers);
    void OnDoubleClick(const wxMouseEvent& event, const Hit& hit);
    bool UseCell(const Hit& hit);
    void OnDragMotion(const wxMouseEvent& event);
    void EndDrag(const wxPoint& point);
    wxTreeEvent MakeMouseEvent(wxEventType type, Item* item, const wxPoint& point) const;

    wxTreeListMainWindow& m_window;

    wxString m_typed;
    Clock::time_point m_lastTyped;

    Press m_press = Press::None;
    wxTreeListRenameTimer m_renameTimer;
    int m_dragMotions = 0;
    Clock::time_point m_firstDragMotion;
    bool m_isDragging = false;
};

}  // namespace DicomControls
