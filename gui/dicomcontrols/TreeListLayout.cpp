// The part of wxTreeListMainWindow that knows where rows and cells lie.

#include <wx/imaglist.h>
#include <wx/renderer.h>

#include <algorithm>

#include "gui/dicomcontrols/TreeListHeader.h"
#include "gui/dicomcontrols/TreeListMainWindow.h"

namespace DicomControls {
namespace {

constexpr int edge = 2;
constexpr int lineSpacing = 4;
constexpr int leastIndent = 16;
constexpr int rootLineWidth = 5;
constexpr int drawnButtonSize = 9;
constexpr int buttonGap = 4;

int AddLeading(int height) { return height + (height < 30 ? 2 : height / 10); }

int DivideUp(int value, int unit) { return (value + unit - 1) / unit; }

}  // namespace

void wxTreeListMainWindow::MeasureSizes() {
    m_imageSize = m_images ? m_images->GetSize() : wxSize(0, 0);
    m_buttonSize = !HasButtons()    ? wxSize(0, 0)
                   : m_buttonImages ? m_buttonImages->GetSize()
                                    : wxSize(drawnButtonSize, drawnButtonSize);
    m_indent = std::max(leastIndent, m_buttonSize.x + (m_buttonImages ? 2 : 5));
    m_lineHeight = AddLeading(std::max({GetCharHeight(), m_imageSize.y, m_buttonSize.y}) + lineSpacing);
    Invalidate();
}

int wxTreeListMainWindow::GetRowHeight(const Item& item) const {
    if (!HasStyle(wxTR_HAS_VARIABLE_ROW_HEIGHT)) return m_lineHeight;
    const wxFont font = GetItemFont(item);
    int textHeight = 0;
    GetTextExtent("Hg", nullptr, &textHeight, nullptr, nullptr, &font);
    return AddLeading(std::max(textHeight, GetImage(item, mainColumn) >= 0 ? m_imageSize.y : 0));
}

void wxTreeListMainWindow::Invalidate() {
    m_scrollRangeIsStale = true;
    if (m_rowsAreStale) return;
    m_rowsAreStale = true;
    Refresh();
}

void wxTreeListMainWindow::PlaceRows() {
    if (!m_rowsAreStale) return;
    m_rowsAreStale = false;
    m_rows.clear();
    m_rowsBottom = edge;
    for (Item* row = GetFirstRow(); row; row = row->GetNextShown()) {
        row->y = m_rowsBottom;
        row->height = GetRowHeight(*row);
        m_rowsBottom += row->height;
        m_rows.push_back(row);
    }
}

// Scroll bars must not come and go during painting, which therefore only places the rows.
void wxTreeListMainWindow::UpdateLayout() {
    PlaceRows();
    if (!m_scrollRangeIsStale) return;
    m_scrollRangeIsStale = false;
    SetScrollRate(leastIndent, m_lineHeight);
    SetVirtualSize(GetHeader().GetTotalWidth(), m_rowsBottom);
}

// The toolkit's answer is at least as wide as the window was before the vertical scroll bar came, which
// brings a horizontal one too.
wxSize wxTreeListMainWindow::DoGetVirtualSize() const { return m_virtualSize; }

void wxTreeListMainWindow::OnInternalIdle() {
    wxScrolledCanvas::OnInternalIdle();
    UpdateLayout();
    // Once all columns fit into the window, the toolkit moves the rows back without scrolling.
    ShiftTitles(CalcScrolledPosition(wxPoint()).x - m_titlesShift);
}

void wxTreeListMainWindow::ScrollWindow(int dx, int dy, const wxRect* rect) {
    wxScrolledCanvas::ScrollWindow(dx, dy, rect);
    ShiftTitles(dx);
}

void wxTreeListMainWindow::ShiftTitles(int dx) {
    if (dx == 0) return;
    m_titlesShift += dx;
    m_owner.GetHeaderWindow()->ScrollWindow(dx, 0);
    m_owner.GetHeaderWindow()->Refresh();
}

std::span<wxTreeListItem* const> wxTreeListMainWindow::GetRowsBetween(int top, int bottom) {
    PlaceRows();
    const auto first = std::partition_point(m_rows.begin(), m_rows.end(),
                                            [&](const Item* row) { return row->y + row->height <= top; });
    return {first,
            std::partition_point(first, m_rows.end(), [&](const Item* row) { return row->y <= bottom; })};
}

int wxTreeListMainWindow::GetLevelX(int level) const {
    const int width = HasButtons() ? m_buttonSize.x : m_indent;
    return edge + (HasStyle(wxTR_LINES_AT_ROOT) ? rootLineWidth : 0) + width - width / 2 +
           m_indent * (HasStyle(wxTR_HIDE_ROOT) ? level - 1 : level);
}

wxTreeListMainWindow::CellParts wxTreeListMainWindow::GetCellParts(const Item& item, int column) const {
    const int left = GetHeader().GetLeftEdge(column);
    const bool spans = column == mainColumn && IsSpanning(item);
    const int right = spans ? GetHeader().GetTotalWidth() : GetHeader().GetLeftEdge(column + 1);
    const auto place = [&](int x, const wxSize& size) {
        return wxRect({x, item.y + (item.height - size.y) / 2}, size);
    };

    CellParts parts;
    parts.whole = {left, item.y, right - left, item.height};
    int x = left;
    if (column == mainColumn) {
        x += GetLevelX(item.GetLevel());
        if (HasButtons() && item.HasButton()) parts.button = place(x - m_buttonSize.x / 2, m_buttonSize);
        x += m_buttonSize.x / 2 + buttonGap;
    }
    if (GetImage(item, column) >= 0) {
        parts.image = place(column == mainColumn ? x : x + edge, m_imageSize);
        x = parts.image.GetRight() + 1;
    }
    if (item.GetCell(column).hasCheckBox) {
        auto* const window = const_cast<wxTreeListMainWindow*>(this);
        parts.checkBox = place(x + edge, wxRendererNative::Get().GetCheckBoxSize(window));
        x = parts.checkBox.GetRight() + 1;
    }
    parts.textArea = {x, item.y, std::max(right - x, 0), item.height};
    return parts;
}

wxRect wxTreeListMainWindow::GetCellRect(const Item& item, int column) {
    if (item.IsBelowCollapsedRow() || IsHiddenRoot(&item)) return {};
    UpdateLayout();
    const wxRect cell = GetCellParts(item, column).whole;
    return {CalcScrolledPosition(cell.GetPosition()), cell.GetSize()};
}

int wxTreeListMainWindow::GetTextWidth(Item& item, int column) const {
    const wxFont font = GetItemFont(item);
    int width = 0;
    GetTextExtent(GetShownText(item, column), &width, nullptr, nullptr, nullptr, &font);
    return width + 2 * textMargin;
}

wxRect wxTreeListMainWindow::GetEditorRect(Item& item, int column) {
    UpdateLayout();
    const CellParts parts = GetCellParts(item, column);
    wxRect rect = parts.whole;
    if (column == mainColumn) {
        rect.x = parts.textArea.x;
        const int rowWidth = m_imageSize.x + GetTextWidth(item, column) + edge;
        rect.width = std::max(std::min(rowWidth, GetHeader().GetTotalWidth() - rect.x), 0);
    }
    return {CalcScrolledPosition(rect.GetPosition() + wxPoint(0, 1)), rect.GetSize()};
}

wxTreeListMainWindow::Hit wxTreeListMainWindow::HitTestRows(const wxPoint& clientPoint) {
    UpdateLayout();
    const wxSize size = GetClientSize();
    const int outside = (clientPoint.x < 0 ? wxTREE_HITTEST_TOLEFT : 0) |
                        (clientPoint.x >= size.x ? wxTREE_HITTEST_TORIGHT : 0) |
                        (clientPoint.y < 0 ? wxTREE_HITTEST_ABOVE : 0) |
                        (clientPoint.y >= size.y ? wxTREE_HITTEST_BELOW : 0);
    if (outside) return {.flags = outside};

    const wxPoint point = CalcUnscrolledPosition(clientPoint);
    const auto rows = GetRowsBetween(point.y, point.y);
    if (rows.empty()) return {.flags = wxTREE_HITTEST_NOWHERE};

    Item& item = *rows.front();
    int column = GetHeader().FindColumn(point.x);
    if (column > mainColumn && IsSpanning(item)) column = mainColumn;
    const int half =
        point.y < item.y + item.height / 2 ? wxTREE_HITTEST_ONITEMUPPERPART : wxTREE_HITTEST_ONITEMLOWERPART;
    const auto hit = [&](int part) { return Hit{&item, part | half, column}; };
    if (column < 0) return hit(wxTREE_HITTEST_ONITEMRIGHT);
    if (column != mainColumn) return hit(wxTreeListCtrl::HitOnCell);

    const CellParts parts = GetCellParts(item, column);
    const auto isOn = [&](const wxRect& part, int slack) {
        return !part.IsEmpty() && point.x >= part.x - slack && point.x <= part.GetRight() + slack;
    };
    if (isOn(parts.image, 0)) return hit(wxTREE_HITTEST_ONITEMICON);
    if (isOn(parts.button, buttonGap)) return hit(wxTREE_HITTEST_ONITEMBUTTON);
    if (isOn(parts.checkBox, edge)) return hit(wxTREE_HITTEST_ONITEMLABEL);
    if (point.x < parts.textArea.x) return hit(wxTREE_HITTEST_ONITEMINDENT);
    return hit(point.x < parts.textArea.x + GetTextWidth(item, column) ? wxTREE_HITTEST_ONITEMLABEL
                                                                       : wxTREE_HITTEST_ONITEMRIGHT);
}

void wxTreeListMainWindow::EnsureVisible(Item& item) {
    for (Item* parent = item.GetParent(); parent; parent = parent->GetParent()) Expand(*parent);
    const wxRect cell = GetCellRect(item, mainColumn);
    if (cell.height == 0) return;

    const int windowHeight = GetClientSize().y;
    const int asTopRow = item.y / m_lineHeight;
    if (cell.y < 0)
        Scroll(-1, asTopRow);
    else if (cell.GetBottom() >= windowHeight)
        Scroll(-1, std::min(asTopRow, DivideUp(item.y + item.height - windowHeight, m_lineHeight)));
}

}  // namespace DicomControls
