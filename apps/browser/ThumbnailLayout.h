#pragma once

// Where the cells of a thumbnail grid lie: rows of as many columns as fit, each row as high as its longest
// label needs. In pixels from the top left corner of the whole grid.

#include <wx/gdicmn.h>

#include <vector>

namespace Browser {

struct ThumbnailMetrics {
    wxSize box{96, 80};  // for the picture
    wxSize spacing{8, 8};
    int labelMargin = 8;  // a label is that much narrower than the box
    int lineHeight = 16;
};

class ThumbnailLayout {
  public:
    // Takes the number of label lines of each item.
    explicit ThumbnailLayout(const ThumbnailMetrics& metrics = {}, int width = 0,
                             const std::vector<int>& labelLines = {});

    int GetColumnCount() const { return m_columns; }
    int GetRowCount() const { return static_cast<int>(m_linesAbove.size()) - 1; }
    wxSize GetSize() const;
    // Room for the first cell.
    wxSize GetMinSize() const;

    // Rows that are not there count as nothing.
    int GetRowsLabelHeight(int firstRow, int count) const;
    // The picture's box is at its top left, the spacing at its right and bottom.
    wxRect GetItemRect(int index) const;
    // No gaps between cells, and the last column reaches to the right without end. -1 where no item is.
    int HitTest(const wxPoint& point) const;

  private:
    int GetRowTop(int row) const;

    ThumbnailMetrics m_metrics;
    wxSize m_pitch;  // of cells without labels
    int m_items;
    int m_columns;
    std::vector<int> m_linesAbove;  // for each row, and for the end of the grid
};

}  // namespace Browser
