#include "gui/dicomcontrols/SortableList.h"

#include <wx/image.h>

#include <algorithm>
#include <numeric>
#include <utility>

#include "gui/dicomcontrols/RowIcons.h"
#include "gui/dicomcontrols/TextFit.h"

namespace DicomControls {
namespace {

using ItemData = wxSortableListCtrlItemData;

constexpr int titleMargins = 16;

wxString GetShownText(const ItemData& data, int displayColumn) {
    return ToSingleLine(data.GetText(data.MapColumn(displayColumn)).Left(longestDrawnText));
}

int CompareRows(const ItemData* a, const ItemData* b, int displayColumn) {
    if (!a || !b) return (a != nullptr) - (b != nullptr);
    return a->Compare(*b, b->MapColumn(displayColumn));
}

int wxCALLBACK ComparePlaces(wxIntPtr a, wxIntPtr b, wxIntPtr) { return (a > b) - (a < b); }

}  // namespace

bool ItemData::GetColumnInfo(int, wxString& title, int& format, int& width) const {
    title.clear();
    format = wxLIST_FORMAT_LEFT;
    width = -1;
    return true;
}

int ItemData::Compare(const ItemData& other, int dataColumn) const {
    return std::clamp(GetText(dataColumn).Cmp(other.GetText(dataColumn)), -1, 1);
}

wxSortableListCtrl::wxSortableListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position,
                                       const wxSize& size, long style)
    : wxListView(parent, id, position, size, (style & ~wxLC_MASK_TYPE) | wxLC_REPORT, wxDefaultValidator,
                 "listCtrl"),
      m_images(RowIcons::size, RowIcons::size) {
    AddXpm(RowIcons::ascending, RowIcons::GetMaskColour());
    AddXpm(RowIcons::descending, RowIcons::GetMaskColour());
    SetImageList(&m_images, wxIMAGE_LIST_SMALL);
    Bind(wxEVT_LIST_COL_CLICK, [this](wxListEvent& event) {
        // A click beside the last title has no column, which is no reason to turn the order round.
        if (HasColumn(event.GetColumn())) ToggleSort(event.GetColumn());
        event.Skip();
    });
    // The toolkit paints the titles before it scrolls sideways, so they would stay a step behind their
    // columns.
    GetTargetWindow()->Bind(wxEVT_PAINT, [this, paintedAt = 0](wxPaintEvent& event) mutable {
        event.Skip();
        const int left = GetViewStart().x;
        if (std::exchange(paintedAt, left) != left) CallAfter([this] { Refresh(); });
    });
}

wxSortableListCtrl::~wxSortableListCtrl() {
    // Whoever listens may be half destroyed.
    const wxEventBlocker quiet(this);
    DeleteAllItems();
    SetImageList(nullptr, wxIMAGE_LIST_SMALL);
}

int wxSortableListCtrl::AddImage(const wxImage& image, const wxColour& maskColour) {
    return image.IsOk() ? m_images.Add(wxBitmap(image), maskColour) : -1;
}

int wxSortableListCtrl::AddXpm(const char* const* xpm, const wxColour& maskColour) {
    return xpm ? AddImage(wxImage(xpm), maskColour) : -1;
}

int wxSortableListCtrl::InsertColumns(const ItemData& prototype) {
    const bool onlyRenames = GetColumnCount() > 0;
    for (int column = 0; column < prototype.GetColumnCount(); ++column) {
        wxString title;
        int format = wxLIST_FORMAT_LEFT;
        int width = -1;
        if (!prototype.GetColumnInfo(prototype.MapColumn(column), title, format, width)) continue;
        if (!onlyRenames) {
            // Fonts and translations differ, and a title must have room for the arrow beside it.
            const int titleWidth = GetTextExtent(title).x + RowIcons::size + FromDIP(titleMargins);
            AppendColumn(title, static_cast<wxListColumnFormat>(format),
                         width > 0 ? std::max(FromDIP(width), titleWidth) : width);
        } else if (wxListItem heading; HasColumn(column) && GetColumn(column, heading)) {
            heading.SetText(title);
            SetColumn(column, heading);
        }
    }
    return GetColumnCount();
}

bool wxSortableListCtrl::InsertItem(std::unique_ptr<ItemData> data, long& index) {
    if (!data) return false;
    if (IsVirtual()) {
        index = static_cast<long>(m_rows.size());
        m_rows.push_back(std::move(data));
        SetItemCount(index + 1);
    } else {
        wxListItem row;
        row.SetId(GetItemCount());
        row.SetData(data.get());
        index = InsertItem(row);
        if (index < 0) return false;
        m_rows.push_back(std::move(data));
    }
    return SetItem(index, *m_rows.back());
}

bool wxSortableListCtrl::SetItem(long index, const ItemData& data) {
    if (index < 0 || index >= GetItemCount()) return false;
    if (IsVirtual()) {
        RefreshItem(index);
        return true;
    }
    SetItemImage(index, data.GetImage());
    for (int column = 0; column < std::min(data.GetColumnCount(), GetColumnCount()); ++column)
        SetItem(index, column, GetShownText(data, column));
    return true;
}

ItemData* wxSortableListCtrl::GetItemDataObject(long index) const {
    if (index < 0 || index >= (IsVirtual() ? std::ssize(m_rows) : GetItemCount())) return nullptr;
    return IsVirtual() ? m_rows[index].get() : reinterpret_cast<ItemData*>(GetItemData(index));
}

bool wxSortableListCtrl::DeleteItem(long index) {
    const ItemData* const data = GetItemDataObject(index);
    if (index < 0 || index >= GetItemCount() || !wxListView::DeleteItem(index)) return false;
    m_selector.ForgetRange();
    std::erase_if(m_rows, [&](const auto& row) { return row.get() == data; });
    return true;
}

bool wxSortableListCtrl::DeleteAllItems() {
    const bool deleted = wxListView::DeleteAllItems();
    m_selector.ForgetRange();
    m_rows.clear();
    return deleted;
}

void wxSortableListCtrl::SortByColumn(int column, int direction) {
    m_sortColumn = HasColumn(column) ? column : std::max(m_sortColumn, 0);
    if (direction != 0) m_sortDirection = direction > 0 ? 1 : -1;
    Sort();
}

void wxSortableListCtrl::ToggleSort(int column) {
    if (column == -1)
        column = m_sortColumn;
    else if (!HasColumn(column))
        return;
    m_sortDirection = column == m_sortColumn ? -m_sortDirection : 1;
    m_sortColumn = column;
    Sort();
}

void wxSortableListCtrl::Sort() {
    const int arrow = m_sortDirection > 0 ? AscendingImage : DescendingImage;
    for (int column = 0; column < GetColumnCount(); ++column)
        SetColumnImage(column, column == m_sortColumn ? arrow : -1);
    if (!HasColumn(m_sortColumn)) return;

    // The toolkit drops the selection when it sorts, and would tell the lists that depend on this one.
    const wxEventBlocker quiet(this);
    const std::vector<long> order = GetSortedOrder();
    constexpr int keptStates = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
    std::vector<int> states;
    for (const long row : order) states.push_back(GetItemState(row, keptStates));
    MoveRows(order);
    m_selector.ForgetRange();
    for (long row = 0; row < std::ssize(order); ++row) {
        if (states[row] != GetItemState(row, keptStates)) SetItemState(row, states[row], keptStates);
    }
    Refresh();
}

// The present indices of the rows, in the order to come.
std::vector<long> wxSortableListCtrl::GetSortedOrder() const {
    std::vector<const ItemData*> rows;
    for (long row = 0; row < GetItemCount(); ++row) rows.push_back(GetItemDataObject(row));
    std::vector<long> order(rows.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](long a, long b) {
        return CompareRows(rows[a], rows[b], m_sortColumn) * m_sortDirection < 0;
    });
    return order;
}

void wxSortableListCtrl::MoveRows(const std::vector<long>& order) {
    if (IsVirtual()) {
        std::vector<std::unique_ptr<ItemData>> sorted;
        for (const long row : order)
            sorted.push_back(row < std::ssize(m_rows) ? std::move(m_rows[row]) : nullptr);
        m_rows = std::move(sorted);
        return;
    }
    // The toolkit sorts by what the rows hold, which for a moment is their new place.
    std::vector<wxUIntPtr> held;
    for (const long row : order) {
        const wxUIntPtr place = held.size();
        held.push_back(GetItemData(row));
        SetItemPtrData(row, place);
    }
    SortItems(ComparePlaces, 0);
    for (long place = 0; place < std::ssize(held); ++place) SetItemPtrData(place, held[place]);
}

wxString wxSortableListCtrl::OnGetItemText(long row, long column) const {
    const ItemData* const data = GetItemDataObject(row);
    return data ? GetShownText(*data, column) : wxString();
}

int wxSortableListCtrl::OnGetItemImage(long row) const {
    const ItemData* const data = GetItemDataObject(row);
    return data ? data->GetImage() : -1;
}

// The toolkit asks here for the first column too.
int wxSortableListCtrl::OnGetItemColumnImage(long row, long column) const {
    const ItemData* const data = GetItemDataObject(row);
    const int image = data ? data->GetColumnImage(data->MapColumn(column)) : -1;
    return image < 0 && column == 0 ? OnGetItemImage(row) : image;
}

wxItemAttr* wxSortableListCtrl::OnGetItemAttr(long row) const {
    ItemData* const data = GetItemDataObject(row);
    return data ? data->GetAttr(row) : nullptr;
}

}  // namespace DicomControls
