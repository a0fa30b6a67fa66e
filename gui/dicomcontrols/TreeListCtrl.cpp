#include "gui/dicomcontrols/TreeListCtrl.h"

#include <wx/imaglist.h>

#include <algorithm>

#include "gui/dicomcontrols/TreeListHeader.h"
#include "gui/dicomcontrols/TreeListMainWindow.h"

namespace DicomControls {
namespace {

using Item = wxTreeListItem;

// The row, unless the column does not exist.
Item* GetRowWithColumn(const wxTreeListCtrl& tree, const wxTreeItemId& id, int column) {
    return tree.GetHeaderWindow()->HasColumn(column) ? Item::FromId(id) : nullptr;
}

template <class Change>
void ChangeRow(wxTreeListCtrl& tree, const wxTreeItemId& id, int column, Change change) {
    Item* const row = GetRowWithColumn(tree, id, column);
    if (!row) return;
    change(*row);
    tree.GetMainWindow()->Invalidate();
}

wxTreeItemId AddRow(wxTreeListCtrl& tree, Item* parent, const wxString& text, int image, int selectedImage,
                    std::unique_ptr<wxTreeItemData> data) {
    auto row = std::make_unique<Item>();
    row->EditCell(tree.GetColumnCount() - 1);
    row->EditCell(tree.GetMainColumn()).text = text;
    row->images[wxTreeItemIcon_Normal] = image;
    row->images[wxTreeItemIcon_Selected] = selectedImage;
    const wxTreeItemId id = tree.GetMainWindow()->Add(parent, std::move(row));
    tree.SetItemData(id, std::move(data));
    return id;
}

}  // namespace

wxTreeListCtrl::wxTreeListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                               long style, const wxValidator& validator, const wxString& name) {
    Create(parent, id, position, size, style, validator, name);
}

bool wxTreeListCtrl::Create(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                            long style, const wxValidator& validator, const wxString& name) {
    if (!wxControl::Create(parent, id, position, size, style & ~(wxHSCROLL | wxVSCROLL), validator, name))
        return false;
    m_header = new wxTreeListHeaderWindow(*this);
    m_main = new wxTreeListMainWindow(*this, style, validator);
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        LayOutWindows();
        event.Skip();
    });
    SetInitialSize(size);
    LayOutWindows();
    return true;
}

// The rows' window uses this object and the header to its end.
wxTreeListCtrl::~wxTreeListCtrl() {
    if (m_main) m_main->Destroy();
}

void wxTreeListCtrl::LayOutWindows() {
    const wxSize client = GetClientSize();
    int textHeight = 0;
    int descent = 0;
    m_header->GetTextExtent("Hg", nullptr, &textHeight, &descent);
    const int headerHeight = std::max(textHeight + descent + 6, m_header->GetBestSize().y);
    m_header->SetSize(0, 0, client.x, headerHeight);
    m_main->SetSize(0, headerHeight + 1, client.x, std::max(client.y - headerHeight - 1, 0));
}

wxSize wxTreeListCtrl::DoGetBestSize() const { return FromDIP(wxSize(200, 200)); }

bool wxTreeListCtrl::SetFont(const wxFont& font) {
    const bool changed = wxControl::SetFont(font);
    if (!m_main) return changed;
    m_header->SetFont(font);
    m_main->SetFont(font);
    LayOutWindows();
    return changed;
}

void wxTreeListCtrl::SetFocus() { m_main->SetFocus(); }

void wxTreeListCtrl::AddColumn(const wxTreeListColumnInfo& column) {
    m_header->AddColumn(column);
    m_main->Invalidate();
}

int wxTreeListCtrl::GetColumnCount() const { return m_header->GetCount(); }

wxString wxTreeListCtrl::GetColumnText(int column) const {
    return m_header->HasColumn(column) ? m_header->GetInfo(column).text : wxString();
}

int wxTreeListCtrl::GetColumnWidth(int column) const {
    return m_header->HasColumn(column) ? m_header->GetInfo(column).width : 0;
}

void wxTreeListCtrl::SetColumnWidth(int column, int width) {
    if (!m_header->HasColumn(column) || width == GetColumnWidth(column)) return;
    m_header->SetColumnWidth(column, width);
    m_main->Invalidate();
}

wxTreeItemId wxTreeListCtrl::AddRoot(const wxString& text, int image, int selectedImage,
                                     std::unique_ptr<wxTreeItemData> data) {
    if (m_main->GetRoot() || GetColumnCount() == 0) return {};
    return AddRow(*this, nullptr, text, image, selectedImage, std::move(data));
}

wxTreeItemId wxTreeListCtrl::AppendItem(const wxTreeItemId& parent, const wxString& text, int image,
                                        int selectedImage, std::unique_ptr<wxTreeItemData> data) {
    if (!parent) return {};
    return AddRow(*this, Item::FromId(parent), text, image, selectedImage, std::move(data));
}

void wxTreeListCtrl::Delete(const wxTreeItemId& item) {
    if (item) m_main->Delete(*Item::FromId(item));
}

void wxTreeListCtrl::DeleteRoot() { Delete(GetRootItem()); }

std::size_t wxTreeListCtrl::GetDeletionCount() const { return m_main->GetDeletionCount(); }

void wxTreeListCtrl::SortChildren(const wxTreeItemId& item) {
    ChangeRow(*this, item, GetMainColumn(), [&](Item& row) {
        row.SortChildren([&](Item* first, Item* second) { return OnCompareItems(first, second) < 0; });
    });
}

int wxTreeListCtrl::OnCompareItems(const wxTreeItemId& first, const wxTreeItemId& second) {
    return GetItemText(first).Cmp(GetItemText(second));
}

wxString wxTreeListCtrl::OnGetItemText(const wxTreeItemId&, int) const { return {}; }

wxTreeItemId wxTreeListCtrl::GetRootItem() const { return m_main->GetRoot(); }

wxTreeItemId wxTreeListCtrl::GetCurrentItem() const { return m_main->GetCurrent(); }

wxTreeItemId wxTreeListCtrl::GetItemParent(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->GetParent() : nullptr;
}

wxTreeItemId wxTreeListCtrl::GetFirstChild(const wxTreeItemId& item, wxTreeItemIdValue& cookie) const {
    cookie = nullptr;
    return GetNextChild(item, cookie);
}

wxTreeItemId wxTreeListCtrl::GetNextChild(const wxTreeItemId& item, wxTreeItemIdValue& cookie) const {
    const wxUIntPtr index = wxPtrToUInt(cookie);
    cookie = wxUIntToPtr(index + 1);
    return item ? Item::FromId(item)->GetChild(index) : nullptr;
}

wxTreeItemId wxTreeListCtrl::GetLastChild(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->GetLastChild() : nullptr;
}

wxTreeItemId wxTreeListCtrl::GetNextSibling(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->GetNextSibling() : nullptr;
}

wxTreeItemId wxTreeListCtrl::GetPrevSibling(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->GetPreviousSibling() : nullptr;
}

int wxTreeListCtrl::GetItemLevel(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->GetLevel() : 0;
}

std::size_t wxTreeListCtrl::GetCount() const { return m_main->GetCount(); }

std::size_t wxTreeListCtrl::GetChildrenCount(const wxTreeItemId& item, bool recursively) const {
    if (!item) return 0;
    return recursively ? Item::FromId(item)->CountDescendants() : Item::FromId(item)->GetChildCount();
}

wxString wxTreeListCtrl::GetItemText(const wxTreeItemId& item, int column) const {
    Item* const row = GetRowWithColumn(*this, item, column);
    return row ? m_main->GetText(*row, column) : wxString();
}

void wxTreeListCtrl::SetItemText(const wxTreeItemId& item, int column, const wxString& text) {
    ChangeRow(*this, item, column, [&](Item& row) { row.EditCell(column).text = text; });
}

int wxTreeListCtrl::GetItemImage(const wxTreeItemId& item, int column, wxTreeItemIcon which) const {
    const Item* const row = GetRowWithColumn(*this, item, column);
    if (!row) return -1;
    return column == GetMainColumn() ? row->images.at(which) : row->GetCell(column).image;
}

void wxTreeListCtrl::SetItemImage(const wxTreeItemId& item, int column, int image, wxTreeItemIcon which) {
    ChangeRow(*this, item, column, [&](Item& row) {
        (column == GetMainColumn() ? row.images.at(which) : row.EditCell(column).image) = image;
    });
}

wxTreeItemData* wxTreeListCtrl::GetItemData(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->data.get() : nullptr;
}

void wxTreeListCtrl::SetItemData(const wxTreeItemId& item, std::unique_ptr<wxTreeItemData> data) {
    if (data) data->SetId(item);
    if (item) Item::FromId(item)->data = std::move(data);
}

void wxTreeListCtrl::SetItemWindow(const wxTreeItemId& item, wxWindow* window) {
    if (item) Item::FromId(item)->AttachWindow(window);
}

wxWindow* wxTreeListCtrl::GetItemWindow(const wxTreeItemId& item) const {
    return item ? Item::FromId(item)->GetWindow() : nullptr;
}

wxFont wxTreeListCtrl::GetItemFont(const wxTreeItemId& item) const {
    return item ? m_main->GetItemFont(*Item::FromId(item)) : wxFont();
}

void wxTreeListCtrl::SetItemFont(const wxTreeItemId& item, const wxFont& font) {
    ChangeRow(*this, item, GetMainColumn(), [&](Item& row) { row.font = font; });
}

void wxTreeListCtrl::SetItemBold(const wxTreeItemId& item, bool bold) {
    ChangeRow(*this, item, GetMainColumn(), [&](Item& row) { row.bold = bold; });
}

void wxTreeListCtrl::SetItemColours(const wxTreeItemId& item, const wxColour& text,
                                    const wxColour& background) {
    ChangeRow(*this, item, GetMainColumn(), [&](Item& row) {
        row.textColour = text;
        row.backgroundColour = background;
    });
}

void wxTreeListCtrl::SetItemHasChildren(const wxTreeItemId& item, bool has) {
    ChangeRow(*this, item, GetMainColumn(), [&](Item& row) { row.hasPlus = has; });
}

void wxTreeListCtrl::SetCheckCell(const wxTreeItemId& item, int column, bool checked) {
    ChangeRow(*this, item, column, [&](Item& row) {
        row.EditCell(column).hasCheckBox = true;
        row.EditCell(column).checked = checked;
    });
}

bool wxTreeListCtrl::IsCellChecked(const wxTreeItemId& item, int column) const {
    return item && Item::FromId(item)->GetCell(column).checked;
}

void wxTreeListCtrl::SetImageList(wxImageList* images) {
    m_main->SetImageLists(images, m_main->GetButtonImages());
    m_header->Refresh();
}

wxImageList* wxTreeListCtrl::GetImageList() const { return m_main->GetImages(); }

void wxTreeListCtrl::SetButtonsImageList(wxImageList* images) {
    m_main->SetImageLists(GetImageList(), images);
}

void wxTreeListCtrl::AssignImageList(std::unique_ptr<wxImageList> images) {
    SetImageList(images.get());
    m_main->KeepWhileUsed(std::move(images));
}

void wxTreeListCtrl::AssignButtonsImageList(std::unique_ptr<wxImageList> images) {
    SetButtonsImageList(images.get());
    m_main->KeepWhileUsed(std::move(images));
}

void wxTreeListCtrl::Expand(const wxTreeItemId& item) {
    if (item) m_main->Expand(*Item::FromId(item));
}

void wxTreeListCtrl::ExpandAll(const wxTreeItemId& item) {
    if (item) m_main->ExpandAll(*Item::FromId(item));
}

void wxTreeListCtrl::Collapse(const wxTreeItemId& item) {
    if (item) m_main->Collapse(*Item::FromId(item));
}

void wxTreeListCtrl::Toggle(const wxTreeItemId& item) {
    if (item) m_main->Toggle(*Item::FromId(item));
}

bool wxTreeListCtrl::IsExpanded(const wxTreeItemId& item) const {
    return item && Item::FromId(item)->expanded;
}

void wxTreeListCtrl::SelectItem(const wxTreeItemId& item, const wxTreeItemId& rangeEnd, bool unselectOthers) {
    if (item) m_main->Select(*Item::FromId(item), Item::FromId(rangeEnd), unselectOthers);
}

std::vector<wxTreeItemId> wxTreeListCtrl::GetSelections() const {
    std::vector<wxTreeItemId> selections;
    for (Item* row = m_main->GetRoot(); row; row = row->GetNext()) {
        if (row->selected) selections.emplace_back(row);
    }
    return selections;
}

void wxTreeListCtrl::EnsureVisible(const wxTreeItemId& item) {
    if (item) m_main->EnsureVisible(*Item::FromId(item));
}

wxTreeItemId wxTreeListCtrl::HitTest(const wxPoint& point, int& flags, int& column) {
    const wxTreeListMainWindow::Hit hit = m_main->HitTestRows(point - m_main->GetPosition());
    flags = hit.flags;
    column = hit.column;
    return hit.item;
}

wxRect wxTreeListCtrl::GetCellRect(const wxTreeItemId& item, int column) {
    const Item* const row = GetRowWithColumn(*this, item, column);
    wxRect cell = row ? m_main->GetCellRect(*row, column) : wxRect();
    cell.Offset(m_main->GetPosition());
    return cell;
}

int wxTreeListCtrl::GetCellPadding(const wxTreeItemId& item, int column) const {
    const Item* const row = GetRowWithColumn(*this, item, column);
    if (!row) return 0;
    const wxTreeListMainWindow::CellParts parts = m_main->GetCellParts(*row, column);
    return parts.textArea.x - parts.whole.x + 2 * wxTreeListMainWindow::textMargin;
}

wxTreeItemId wxTreeListCtrl::FindItem(const wxTreeItemId& start, const wxString& text, int mode) {
    return m_main->Find(Item::FromId(start), text, mode);
}

void wxTreeListCtrl::EditLabel(const wxTreeItemId& item, int column) {
    if (Item* const row = GetRowWithColumn(*this, item, column)) m_main->EditLabel(*row, column);
}

}  // namespace DicomControls
