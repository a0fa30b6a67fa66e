#pragma once

// What the corners of the image say.

#include "apps/viewer/WindowLevel.h"
#include "loading/ImageInfos.h"

namespace Viewer {

class LumivoCanvas;

// Patient, study and device; the lower left corner is emptied.
void FillCanvasInfoOverlay(LumivoCanvas& canvas, const ImageInfos& infos);

// The lower left corner. Without an image there is no brightness or contrast.
void FillCanvasWindowOverlay(LumivoCanvas& canvas, const WindowLevel& window, const BDBuffer2D& image);

}  // namespace Viewer
