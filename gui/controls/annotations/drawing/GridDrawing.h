#pragma once

// Draws a grid's ticks and labels, and the curve of a curved one.

#include "gui/controls/annotations/GraphicAxes.h"

class DrawingInfos;
class wxDC;

namespace Controls {

void DrawGrid(wxDC& dc, const GraphicObjectGrid& grid, const DrawingInfos& infos);
void DrawGrid(wxDC& dc, const GraphicObjectGridOrient& grid, const DrawingInfos& infos);
void DrawGrid(wxDC& dc, const GraphicObjectGridCurved& grid, const DrawingInfos& infos);

}  // namespace Controls
