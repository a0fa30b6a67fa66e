#include "gui/controls/annotations/drawing/GridDrawing.h"

#include <algorithm>
#include <span>

#include "gui/controls/annotations/drawing/DrawingStyle.h"

namespace Controls {
namespace {

// More than can be told apart on any screen or sheet; each of them takes long.
constexpr std::size_t kMaxLabels = 2000;

void DrawLabels(wxDC& dc, const std::vector<GridLabel>& labels) {
    for (const GridLabel& label : std::span(labels).first(std::min(labels.size(), kMaxLabels))) {
        const wxString text = wxString::FromAscii(std::to_string(label.value).c_str());
        const wxSize size = dc.GetTextExtent(text);
        PaintText(dc, text,
                  {label.anchor.x - (label.endsAtAnchor ? size.x : size.x / 2),
                   label.anchor.y + (label.lowered ? size.y : 0)});
    }
}

// Selects the font of the labels, on which it depends what can be seen of the grid.
GridLayout Prepare(wxDC& dc, const auto& grid, const DrawingInfos& infos) {
    dc.SetFont(MakeFont(DeviceFontSize(grid.GetFontSize(), infos), grid.GetFontFamily()));
    dc.SetTextForeground(DrawingColour(grid, infos));
    return LayOutGrid(grid, infos, AreaOfVisibleLabels(dc));
}

void Draw(wxDC& dc, const GridLayout& layout, const wxPen& pen) {
    {
        const SubPixelScale scale(dc, layout.precision);
        dc.SetPen(pen);
        for (const auto& [from, to] : layout.ticks) dc.DrawLine(from.x, from.y, to.x, to.y);
        DrawLines(dc, layout.curve);
    }
    DrawLabels(dc, layout.labels);
}

void DrawStraightGrid(wxDC& dc, const auto& grid, const DrawingInfos& infos) {
    Draw(dc, Prepare(dc, grid, infos), wxPen(DrawingColour(grid, infos), ScaledPenWidth(1, infos)));
}

}  // namespace

void DrawGrid(wxDC& dc, const GraphicObjectGrid& grid, const DrawingInfos& infos) {
    DrawStraightGrid(dc, grid, infos);
}

void DrawGrid(wxDC& dc, const GraphicObjectGridOrient& grid, const DrawingInfos& infos) {
    DrawStraightGrid(dc, grid, infos);
}

void DrawGrid(wxDC& dc, const GraphicObjectGridCurved& grid, const DrawingInfos& infos) {
    const wxDCFontChanger keepFont(dc, dc.GetFont());
    const GridLayout layout = Prepare(dc, grid, infos);
    double length = PathLength(layout.curve);
    for (const auto& [from, to] : layout.ticks) length += PathLength({from, to});
    Draw(dc, layout, MakePen(grid, infos, length, layout.precision));
}

}  // namespace Controls
