#pragma once

// Draws a scale along one side of a rectangle whose top left corner is the origin of the device context.

#include <wx/colour.h>
#include <wx/font.h>
#include <wx/gdicmn.h>

#include "gui/controls/annotations/GraphicAxes.h"
#include "gui/controls/annotations/RulerTicks.h"

class DrawingInfos;
class wxDC;

namespace Controls {

struct Ruler {
    wxSize bounds;
    RulerPlacement::Enum side = RulerPlacement::Top;
    RulerScale scale;  // its length follows from the two above
    wxFont minorFont = wxFontInfo(8).Family(wxFONTFAMILY_SWISS);
    wxFont majorFont = minorFont.Bold();
    wxColour colour{255, 255, 255};
    int penWidth = 1;
    bool showLabels = true;
    bool showBaseline = false;
    bool showZero = true;
    bool showFirstUnitOnly = false;  // no labels after that of the second major tick
    bool mirrorY = false;            // a vertical scale then counts upward

    void Draw(wxDC& dc) const;
};

// The millimetres of the image along one of its sides.
void DrawRuler(wxDC& dc, const GraphicObjectRuler& annotation, const DrawingInfos& infos);

}  // namespace Controls
