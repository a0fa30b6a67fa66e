#include "apps/browser/ThumbnailLayout.h"

#include <algorithm>

namespace Browser {

ThumbnailLayout::ThumbnailLayout(const ThumbnailMetrics& metrics, int width,
                                 const std::vector<int>& labelLines)
    : m_metrics(metrics),
      m_pitch(metrics.box + metrics.spacing),
      m_items(static_cast<int>(labelLines.size())),
      m_columns(std::max((width - metrics.spacing.x) / m_pitch.x, 1)),
      m_linesAbove{0} {
    for (int first = 0; first < m_items; first += m_columns) {
        const auto row = labelLines.begin() + first;
        m_linesAbove.push_back(m_linesAbove.back() +
                               *std::max_element(row, row + std::min(m_columns, m_items - first)));
    }
}

wxSize ThumbnailLayout::GetSize() const { return {m_columns * m_pitch.x, GetRowTop(GetRowCount())}; }

wxSize ThumbnailLayout::GetMinSize() const {
    return m_pitch + m_metrics.spacing + wxSize(0, GetRowsLabelHeight(0, 1));
}

int ThumbnailLayout::GetRowsLabelHeight(int firstRow, int count) const {
    const auto linesAbove = [this](int row) { return m_linesAbove[std::clamp(row, 0, GetRowCount())]; };
    return (linesAbove(firstRow + count) - linesAbove(firstRow)) * m_metrics.lineHeight;
}

int ThumbnailLayout::GetRowTop(int row) const { return GetRowsLabelHeight(0, row) + row * m_pitch.y; }

wxRect ThumbnailLayout::GetItemRect(int index) const {
    const int row = index / m_columns;
    return {wxPoint(index % m_columns * m_pitch.x, GetRowTop(row)) + m_metrics.spacing / 2,
            m_pitch + wxSize(0, GetRowsLabelHeight(row, 1))};
}

int ThumbnailLayout::HitTest(const wxPoint& point) const {
    int row = 0;
    while (row < GetRowCount() && point.y > GetRowTop(row + 1)) ++row;
    const int index = row * m_columns + std::clamp(point.x / m_pitch.x, 0, m_columns - 1);
    return index < m_items ? index : -1;
}

}  // namespace Browser
