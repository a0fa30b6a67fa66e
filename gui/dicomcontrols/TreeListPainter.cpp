#include "gui/dicomcontrols/TreeListPainter.h"

#include <wx/dc.h>
#include <wx/imaglist.h>
#include <wx/renderer.h>
#include <wx/settings.h>

#include "gui/controls/BitmapFunctions.h"
#include "gui/dicomcontrols/TextFit.h"
#include "gui/dicomcontrols/TreeListHeader.h"

namespace DicomControls {
namespace {

constexpr int mainColumn = wxTreeListMainWindow::mainColumn;

wxColour SystemColour(wxSystemColour index) { return wxSystemSettings::GetColour(index); }

}  // namespace

TreeListPainter::TreeListPainter(wxTreeListMainWindow& window, wxDC& dc, bool isDragging)
    : m_window(window), m_dc(dc), m_dragged(isDragging ? window.GetCurrent() : nullptr) {}

void TreeListPainter::Paint(const wxRect& clientArea) {
    DrawRectangleFilledNoBorder(m_dc, clientArea, m_window.GetBackgroundColour());
    m_window.PrepareDC(m_dc);
    m_area = {m_window.CalcUnscrolledPosition(clientArea.GetPosition()), clientArea.GetSize()};
    for (Item* row : m_window.GetRowsBetween(m_area.y, m_area.GetBottom())) PaintRow(*row);
}

wxColour TreeListPainter::GetHighlight(const Item& item) const {
    if (&item == m_dragged) return SystemColour(wxSYS_COLOUR_HIGHLIGHT);
    if (!item.selected) return {};
    return SystemColour(m_window.HasFocus() && !m_dragged ? wxSYS_COLOUR_HIGHLIGHT : wxSYS_COLOUR_BTNSHADOW);
}

wxColour TreeListPainter::GetTextColour(const Item& item) const {
    const wxColour highlight = GetHighlight(item);
    if (highlight == SystemColour(wxSYS_COLOUR_HIGHLIGHT)) return SystemColour(wxSYS_COLOUR_HIGHLIGHTTEXT);
    return item.textColour.IsOk() ? item.textColour : m_window.GetForegroundColour();
}

void TreeListPainter::Fill(wxRect rect, const wxColour& colour) {
    if (m_window.HasStyle(wxTR_ROW_LINES)) ++rect.y, --rect.height;
    if (colour.IsOk() && rect.Intersects(m_area))
        DrawRectangleFilledNoBorder(m_dc, rect.Intersect(m_area), colour);
}

void TreeListPainter::PaintRow(Item& item) {
    const wxTreeListHeaderWindow& header = m_window.GetHeader();
    const wxRect row(0, item.y, header.GetTotalWidth(), item.height);
    const wxColour highlight = GetHighlight(item);
    const bool fillsRow = m_window.HasStyle(wxTR_FULL_ROW_HIGHLIGHT);
    Fill(row, fillsRow && highlight.IsOk() ? highlight : item.backgroundColour);

    m_dc.SetFont(m_window.GetItemFont(item));
    m_dc.SetTextForeground(GetTextColour(item));
    const int columnCount = m_window.IsSpanning(item) ? 1 : header.GetCount();
    for (int column = 0; column < columnCount; ++column) {
        const CellParts parts = m_window.GetCellParts(item, column);
        if (!parts.whole.Intersects(m_area)) continue;
        const wxDCClipper clipper(m_dc, parts.whole * m_area);
        if (!fillsRow) Fill(parts.textArea, highlight);
        PaintCell(item, column, parts);
    }

    // With Ctrl the keys move the current row away from the selection.
    const bool isLoneCurrent = &item == m_window.GetCurrent() && !item.selected && m_window.HasFocus();
    if (&item == m_dragged)
        DrawRectangleOutline(m_dc, row, *wxBLACK, 1);
    else if (isLoneCurrent)
        DrawRectangleOutline(m_dc, row, SystemColour(wxSYS_COLOUR_HIGHLIGHT), 1);
}

void TreeListPainter::PaintCell(Item& item, int column, const CellParts& parts) {
    if (column == mainColumn && !m_window.HasStyle(wxTR_NO_LINES)) PaintLines(item, parts);
    if (!parts.button.IsEmpty()) PaintButton(item, parts.button);
    if (!parts.image.IsEmpty()) {
        m_window.GetImages()->Draw(m_window.GetImage(item, column), m_dc, parts.image.x, parts.image.y,
                                   wxIMAGELIST_DRAW_TRANSPARENT);
    }
    if (!parts.checkBox.IsEmpty()) {
        wxRendererNative::Get().DrawCheckBox(
            &m_window, m_dc, parts.checkBox,
            item.GetCell(column).checked ? wxCONTROL_CHECKED : wxCONTROL_NONE);
    }
    PaintText(item, column, parts.textArea);
    if (m_window.HasStyle(wxTreeListCtrl::ColumnLines) && !item.selected) {
        const bool isOnWhite = m_window.GetBackgroundColour() == *wxWHITE;
        DrawRectangleFilledNoBorder(m_dc, {parts.whole.GetRight(), item.y, 1, item.height},
                                    isOnWhite ? SystemColour(wxSYS_COLOUR_3DLIGHT) : *wxWHITE);
    }
}

void TreeListPainter::PaintText(Item& item, int column, const wxRect& textArea) {
    const int room = textArea.width - 2 * wxTreeListMainWindow::textMargin;
    int width = 0;
    int height = 0;
    const wxString text = EllipsizeText(m_dc, m_window.GetShownText(item, column), room, width, height, true);
    if (text.empty()) return;

    const int alignment =
        column == mainColumn ? wxALIGN_LEFT : m_window.GetHeader().GetInfo(column).alignment;
    const int shift = (alignment & wxALIGN_RIGHT)               ? room - width
                      : (alignment & wxALIGN_CENTER_HORIZONTAL) ? (room - width) / 2
                                                                : 0;
    m_dc.DrawText(text, textArea.x + wxTreeListMainWindow::textMargin + shift,
                  textArea.y + (textArea.height - height) / 2);
}

// Each row draws its own stretch of the lines, so that none is longer than a row.
void TreeListPainter::PaintLines(const Item& item, const CellParts& parts) {
    const auto isTopLevel = [&](const Item& row) {
        return !row.GetParent() || m_window.IsHiddenRoot(row.GetParent());
    };
    const auto hasLines = [&](const Item& row) {
        return !isTopLevel(row) || m_window.HasStyle(wxTR_LINES_AT_ROOT);
    };

    for (const Item* above = item.GetParent(); above; above = above->GetParent()) {
        if (above->GetNextSibling() && hasLines(*above))
            PaintDots({m_window.GetLevelX(above->GetLevel()), item.y, 1, item.height});
    }
    if (!hasLines(item)) return;

    // The buttons of the theme are transparent, so the lines stop short of them.
    const int gap = parts.button.IsEmpty() ? 0 : parts.button.height / 2 + 2;
    const int x = m_window.GetLevelX(item.GetLevel());
    const int middle = item.y + item.height / 2;
    const int contentX = parts.image.IsEmpty() ? parts.textArea.x : parts.image.x;
    if (item.GetPreviousSibling() || !isTopLevel(item)) PaintDots({x, item.y, 1, middle - gap - item.y});
    if (item.GetNextSibling()) PaintDots({x, middle + gap, 1, item.y + item.height - middle - gap});
    PaintDots({x + gap, middle, contentX - x - gap, 1});
}

// Every other pixel as on a chessboard, so that the stretches join.
void TreeListPainter::PaintDots(const wxRect& line) {
    const wxRect visible = line * m_area;
    const wxDCPenChanger pen(m_dc, *wxTRANSPARENT_PEN);
    const wxDCBrushChanger brush(m_dc, SystemColour(wxSYS_COLOUR_GRAYTEXT));
    for (int y = visible.y; y <= visible.GetBottom(); ++y) {
        for (int x = visible.x + (visible.x + y) % 2; x <= visible.GetRight(); x += 2)
            m_dc.DrawRectangle(x, y, 1, 1);
    }
}

void TreeListPainter::PaintButton(const Item& item, const wxRect& button) {
    wxImageList* const images = m_window.GetButtonImages();
    if (!images) {
        wxRendererNative::Get().DrawTreeItemButton(&m_window, m_dc, button,
                                                   item.expanded ? wxCONTROL_EXPANDED : wxCONTROL_NONE);
        return;
    }
    const int image =
        (item.expanded ? wxTreeItemIcon_Expanded : wxTreeItemIcon_Normal) + (item.selected ? 1 : 0);
    if (image < images->GetImageCount())
        images->Draw(image, m_dc, button.x, button.y, wxIMAGELIST_DRAW_TRANSPARENT);
}

}  // namespace DicomControls
