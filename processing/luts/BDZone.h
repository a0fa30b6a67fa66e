#pragma once

// Histograms of a part of an image. The corners of a radiograph, where the beam never fell, must not weigh in
// its tone: each corner may be cut off by a triangle whose legs lie along the edges of the image.

#include "imaging/buffertools/BufferTools.h"
#include "imaging/luts/BDHistogram.h"

// The legs of each corner's triangle, in pixels; nothing is cut where one of them is 0.
struct CornerCuts {
    BDSize topLeft;
    BDSize topRight;
    BDSize bottomLeft;
    BDSize bottomRight;
};

struct ImageMargins {
    int top = 0;
    int left = 0;
    int bottom = 0;
    int right = 0;

    // What the margins leave of an image.
    BDRect GetInside(const BDBuffer2DInfo& image) const;
};

// Counts a rectangle of the image, or the whole image for an empty one, into a histogram created for the
// image. False when the rectangle misses the image.
bool ComputeZoneHistogram(const BufferTools* tools, const BDBuffer2D& image, const CornerCuts& cuts,
                          const BDRect& rect, BDHistogram& histogram);

// The same for one channel and with slightly larger triangles; all other channels become 0, and the last
// row and column of the rectangle are not counted. An empty rectangle is refused, and so is a histogram of
// another depth than the image.
bool ComputeCornerCutHistogram(const BDBuffer2D& image, const CornerCuts& cuts, const BDRect& rect,
                               BDHistogram& histogram, int channel);
