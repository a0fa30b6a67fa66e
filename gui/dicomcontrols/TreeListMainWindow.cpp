#include "gui/dicomcontrols/TreeListMainWindow.h"

#include <wx/dcclient.h>
#include <wx/imaglist.h>
#include <wx/settings.h>

#include <algorithm>
#include <utility>

#include "gui/dicomcontrols/TextFit.h"
#include "gui/dicomcontrols/TreeListEditors.h"
#include "gui/dicomcontrols/TreeListHeader.h"
#include "gui/dicomcontrols/TreeListInput.h"
#include "gui/dicomcontrols/TreeListPainter.h"

namespace DicomControls {

wxTreeListMainWindow::wxTreeListMainWindow(wxTreeListCtrl& owner, long style, const wxValidator& validator)
    : wxScrolledCanvas(&owner, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                       (style & ~wxBORDER_MASK) | wxBORDER_NONE | wxHSCROLL | wxVSCROLL | wxWANTS_CHARS,
                       "wxtreelistmainwindow"),
      m_owner(owner),
      m_input(std::make_unique<TreeListInput>(*this)) {
    SetValidator(validator);
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetOwnBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
    SetOwnForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT));
    SetFont(wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT));

    Bind(wxEVT_PAINT, [this](wxPaintEvent&) {
        wxPaintDC dc(this);
        TreeListPainter(*this, dc, m_input->IsDragging()).Paint(GetUpdateClientRect());
    });
    // The colour of the selection follows the focus.
    for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS}) {
        Bind(type, [this](wxFocusEvent& event) {
            Refresh();
            event.Skip();
        });
    }
}

wxTreeListMainWindow::~wxTreeListMainWindow() {
    if (m_editor) m_editor->Finish(false);
}

bool wxTreeListMainWindow::IsSpanning(const Item& item) const {
    return HasStyle(wxTreeListCtrl::ParentRowsSpan) && item.GetChildCount() > 0;
}

wxTreeEvent wxTreeListMainWindow::MakeEvent(wxEventType type, Item* item) const {
    wxTreeEvent event(type, m_owner.GetId());
    event.SetEventObject(&m_owner);
    event.SetItem(item);
    event.SetInt(m_currentColumn);
    return event;
}

bool wxTreeListMainWindow::Send(wxTreeEvent&& event) const {
    m_owner.ProcessWindowEvent(event);
    return event.IsAllowed();
}

wxTreeListItem* wxTreeListMainWindow::Add(Item* parent, std::unique_ptr<Item> item) {
    Invalidate();
    if (!parent) {
        m_root = std::move(item);
        m_root->hasPlus = m_root->expanded = HasStyle(wxTR_HIDE_ROOT);
        return GetRoot();
    }
    ++m_count;
    Item* const added = parent->AppendChild(std::move(item));
    if (!m_current && IsHiddenRoot(parent)) m_current = parent->GetChild(0);
    return added;
}

void wxTreeListMainWindow::Delete(Item& item) {
    if (m_editor && m_editItem->LiesIn(item)) m_editor->Finish(false);
    SendDeletions(item);
    for (Item** reference : {&m_current, &m_anchor}) {
        if (*reference && (*reference)->LiesIn(item)) *reference = nullptr;
    }
    ++m_deletionCount;
    m_count -= item.CountDescendants() + (item.GetParent() ? 1 : 0);
    if (item.GetParent())
        item.GetParent()->TakeChild(item);
    else
        m_root.reset();
    Invalidate();
}

void wxTreeListMainWindow::SendDeletions(Item& item) {
    for (Item* child = item.GetChild(0); child; child = child->GetNextSibling()) SendDeletions(*child);
    Send(MakeEvent(wxEVT_TREE_DELETE_ITEM, &item));
}

wxString wxTreeListMainWindow::GetText(Item& item, int column) const {
    return HasStyle(wxTreeListCtrl::VirtualTexts) ? m_owner.OnGetItemText(&item, column)
                                                  : item.GetCell(column).text;
}

wxString wxTreeListMainWindow::GetShownText(Item& item, int column) const {
    // One character more than is ever drawn, so that the text gets its ellipsis.
    return ToSingleLine(GetText(item, column).Left(longestDrawnText + 1));
}

wxFont wxTreeListMainWindow::GetItemFont(const Item& item) const {
    if (item.font.IsOk()) return item.font;
    return item.bold ? GetFont().Bold() : GetFont();
}

int wxTreeListMainWindow::GetImage(const Item& item, int column) const {
    const int image = column == mainColumn ? item.GetCurrentImage() : item.GetCell(column).image;
    return m_images && image >= 0 && image < m_images->GetImageCount() ? image : -1;
}

void wxTreeListMainWindow::SetImageLists(wxImageList* images, wxImageList* buttonImages) {
    m_images = images;
    m_buttonImages = buttonImages;
    std::erase_if(m_ownedImages,
                  [&](const auto& owned) { return owned.get() != images && owned.get() != buttonImages; });
    MeasureSizes();
}

void wxTreeListMainWindow::KeepWhileUsed(std::unique_ptr<wxImageList> images) {
    if (images) m_ownedImages.push_back(std::move(images));
}

bool wxTreeListMainWindow::SetFont(const wxFont& font) {
    const bool changed = wxScrolledCanvas::SetFont(font);
    MeasureSizes();
    return changed;
}

void wxTreeListMainWindow::Expand(Item& item) {
    if (item.expanded || !item.HasButton() || !Send(MakeEvent(wxEVT_TREE_ITEM_EXPANDING, &item))) return;
    item.expanded = true;
    Invalidate();
    Send(MakeEvent(wxEVT_TREE_ITEM_EXPANDED, &item));
}

void wxTreeListMainWindow::ExpandAll(Item& item) {
    Expand(item);
    if (!item.expanded) return;
    for (Item* child = item.GetChild(0); child; child = child->GetNextSibling()) ExpandAll(*child);
}

void wxTreeListMainWindow::Collapse(Item& item) {
    if (!item.expanded || IsHiddenRoot(&item) || !Send(MakeEvent(wxEVT_TREE_ITEM_COLLAPSING, &item))) return;
    item.expanded = false;
    // The keys must not start from a row that nobody sees.
    if (m_current && m_current->LiesIn(item)) m_current = &item;
    Invalidate();
    Send(MakeEvent(wxEVT_TREE_ITEM_COLLAPSED, &item));
}

void wxTreeListMainWindow::Toggle(Item& item) {
    if (item.expanded)
        Collapse(item);
    else
        Expand(item);
}

void wxTreeListMainWindow::SetCurrent(Item* item) {
    m_current = item;
    m_anchor = nullptr;
    Refresh();
}

void wxTreeListMainWindow::Select(Item& item, Item* rangeEnd, bool unselectOthers) {
    const auto send = [&, old = m_current](wxEventType type) {
        wxTreeEvent event = MakeEvent(type, &item);
        event.SetOldItem(old);
        return Send(std::move(event));
    };
    if (!send(wxEVT_TREE_SEL_CHANGING)) return;

    if (unselectOthers || !HasStyle(wxTR_MULTIPLE)) {
        for (Item* row = GetRoot(); row; row = row->GetNext()) row->selected = false;
    }
    if (rangeEnd && rangeEnd != &item)
        SelectRange(item, *rangeEnd);
    else
        item.selected = !item.selected;
    SetCurrent(&item);
    send(wxEVT_TREE_SEL_CHANGED);
}

void wxTreeListMainWindow::SelectRange(const Item& one, const Item& other) {
    int endsPassed = 0;
    for (Item* row = GetRoot(); row && endsPassed < 2; row = row->GetNext()) {
        if (row == &one || row == &other) ++endsPassed;
        if (endsPassed > 0) row->selected = true;
    }
}

void wxTreeListMainWindow::Choose(Item& item, int modifiers) {
    const bool isMultiple = HasStyle(wxTR_MULTIPLE);
    const bool extends = isMultiple && (modifiers & wxMOD_SHIFT);
    const bool toggles = isMultiple && (modifiers & wxMOD_CONTROL);
    Item* const anchor = !extends ? nullptr : m_anchor ? m_anchor : m_current;
    const std::size_t deletions = m_deletionCount;

    // A range that comes back to its anchor would flip it.
    if (anchor == &item && item.selected)
        SetCurrent(&item);
    else
        Select(item, anchor, !extends && !toggles);

    if (deletions == m_deletionCount) m_anchor = anchor;
    if (m_current) EnsureVisible(*m_current);
}

wxTreeListItem* wxTreeListMainWindow::Find(Item* start, const wxString& text, int mode) {
    using Tree = wxTreeListCtrl;
    Item* const parent = start ? start->GetParent() : nullptr;
    Item* const first = (mode & Tree::FindSiblings) && parent ? parent->GetChild(0) : GetFirstRow();
    if (!first) return nullptr;

    const auto getNext = [&](const Item& row) {
        Item* const next = (mode & Tree::FindSiblings) ? row.GetNextSibling() : row.GetNext();
        return next ? next : first;
    };
    const auto matches = [&](Item& row) {
        if ((mode & Tree::FindExpanded) && row.IsBelowCollapsedRow()) return false;
        if (mode & Tree::FindVisible) {
            const wxRect cell = GetCellRect(row, mainColumn);
            if (cell.height == 0 || cell.GetBottom() < 0 || cell.y >= GetClientSize().y) return false;
        }
        const wxString label = GetText(row, mainColumn);
        return text.IsSameAs((mode & Tree::FindPrefix) ? label.Left(text.length()) : label,
                             !(mode & Tree::FindIgnoringCase));
    };

    Item* const begin = start ? getNext(*start) : first;
    Item* row = begin;
    do {
        if (matches(*row)) return row;
        row = getNext(*row);
    } while (row != begin);
    return nullptr;
}

void wxTreeListMainWindow::EditLabel(Item& item, int column) {
    // The text of an open editor belongs to its own cell. Storing it calls handlers, which may delete rows.
    const std::size_t deletions = m_deletionCount;
    if (m_editor) m_editor->Finish(true);
    if (deletions != m_deletionCount || IsSpanning(item)) return;

    wxTreeEvent begin = MakeEvent(wxEVT_TREE_BEGIN_LABEL_EDIT, &item);
    begin.SetInt(column);
    if (!Send(std::move(begin)) || deletions != m_deletionCount) return;

    EnsureVisible(item);
    const wxTreeListColumnInfo& info = GetHeader().GetInfo(column);
    m_editItem = &item;
    m_editColumn = column;
    m_editor = OpenCellEditor(info.editorKind, *this, GetEditorRect(item, column),
                              column == mainColumn ? wxALIGN_LEFT : info.alignment, GetText(item, column),
                              [this](const wxString* changedText) { OnEditorClosed(changedText); });
}

void wxTreeListMainWindow::OnEditorClosed(const wxString* changedText) {
    m_editor = nullptr;
    Item* const item = std::exchange(m_editItem, nullptr);
    if (!changedText) return;

    const int column = m_editColumn;
    const std::size_t deletions = m_deletionCount;
    wxTreeEvent end = MakeEvent(wxEVT_TREE_END_LABEL_EDIT, item);
    end.SetInt(column);
    end.SetLabel(*changedText);
    if (Send(std::move(end)) && deletions == m_deletionCount) m_owner.SetItemText(item, column, *changedText);
}

}  // namespace DicomControls
