#pragma once

// Draws the rows of a tree-list control. An object lasts for one paint event.

#include <wx/pen.h>

#include "gui/dicomcontrols/TreeListMainWindow.h"

namespace DicomControls {

class TreeListPainter {
  public:
    // During a drag the current row is the one that is dragged.
    TreeListPainter(wxTreeListMainWindow& window, wxDC& dc, bool isDragging);

    void Paint(const wxRect& clientArea);

  private:
    using Item = wxTreeListItem;
    using CellParts = wxTreeListMainWindow::CellParts;

    // Null for a row that is not highlighted.
    wxColour GetHighlight(const Item& item) const;
    wxColour GetTextColour(const Item& item) const;
    void Fill(wxRect rect, const wxColour& colour);
    void PaintRow(Item& item);
    void PaintCell(Item& item, int column, const CellParts& parts);
    void PaintText(Item& item, int column, const wxRect& textArea);
    void PaintLines(const Item& item, const CellParts& parts);
    void PaintDots(const wxRect& line);
    void PaintButton(const Item& item, const wxRect& button);

    wxTreeListMainWindow& m_window;
    wxDC& m_dc;
    const Item* m_dragged;
    // What is to be painted, in the unscrolled window
    wxRect m_area;
};

}  // namespace DicomControls
