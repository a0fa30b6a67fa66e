#pragma once

// Draws a histogram into an image of 8 or 16 bits a sample: bars that rise from the lower edge, each plane
// showing its own channel.

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"
#include "imaging/luts/BDHistogram.h"
#include "imaging/luts/BDLut.h"

enum HistogramDrawingFlags : unsigned {
    kHistogramLimitScale = 0x08,  // a few very high bars are cut so that the others can be seen
    kHistogramGreyRamp = 0x10,    // bars in the grey of their bin, else in the largest sample value
    kHistogramBackground = 0x20,  // fill the image with the background value first
    kHistogramGrid = 0x40,        // four vertical lines
};

bool DrawHistogramBackground(const BufferTools* tools, const BDBuffer2D& image, unsigned flags,
                             int background, int gridValue);
bool DrawHistogramBars(const BufferTools* tools, const BDBuffer2D& image, unsigned flags,
                       const BDHistogram& histogram);
// The background, then the bars.
bool DrawHistogramLayers(const BufferTools* tools, const BDBuffer2D& image, unsigned flags,
                         const BDHistogram& histogram, int background, int gridValue);
// The same on a light ground: three quarters of the largest sample value, with a grid of half of it.
bool DrawHistogramImage(const BufferTools* tools, const BDHistogram& histogram, const BDBuffer2D& image,
                        unsigned flags);

// The table as a curve over an image of 8 bits a sample: its entries from left to right, its values upwards.
bool DrawLutCurve(const BufferTools* tools, const BDLut& lut, const BDBuffer2D& image);
