#pragma once

// How the stored values of an image become grey levels. LoadImageFile gives signed pixels as unsigned ones,
// moved up by the offset; a value v of such an image means slope * (v - offset) + intercept, and a window
// tells which of these meanings lie between black and white.

#include <vector>

#include "imaging/bdcodec/BDBuffer.h"

namespace BrelmontDental::DataModule {
class ImagePixelDataType;
}
namespace DataModule = BrelmontDental::DataModule;

// Numbers within the range of int, but not always whole.
struct ImageWindow {
    double center = 0;
    double width = 0;
};

struct ImageWindowingInfos {
    double slope = 1;
    double intercept = 0;
    // An image without windows has one that covers everything, unless its depth is not known.
    std::vector<ImageWindow> windows;
    int offset = 0;
    bool invert = false;  // the smallest value is white
};

// Where a small slope brings the values so close together that whole numbers cannot describe a window, the
// rescale is left out and the windows are given in stored values.
ImageWindowingInfos GetWindowing(const DataModule::ImagePixelDataType& pixel);
// The window that covers everything: stored values come out as they are.
ImageWindow GetWholeRange(const ImageWindowingInfos& windowing, int bits);
// Applying the window would change nothing.
bool ShowsStoredValues(const ImageWindowingInfos& windowing, const ImageWindow& window, int bits);

// Maps samples to grey levels. The destination has the size of the source, may have another depth, and may be
// the source itself.
bool ApplyValueLut(const BDBuffer2D& source, const BDBuffer2D& destination,
                   const ImageWindowingInfos& windowing, const ImageWindow& window);
