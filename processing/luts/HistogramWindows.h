#pragma once

// Windows between two points of a histogram, and the ramps that stretch an image to them.

#include <algorithm>

#include "imaging/luts/BDLut.h"
#include "processing/luts/BDZone.h"

// The last entry of a table made for the image, and the last bin of its histogram.
inline int GetLastEntry(const BDBuffer2DInfo& image) { return (1 << std::max(image.bits, 8)) - 1; }

// Median over an odd number of bins; bins beyond the ends count as 0. The histograms have the same size.
bool HistogramMedianSmooth(const BDHistogram& source, BDHistogram& destination, int window, int channel);

// 0 below low, a ramp up to the maximum at high, the maximum from there to end - 1.
bool FillClippedRamp(BDLut& table, int low, int high, int end, int maximum, int channel);

// The bins where the share of the samples inside the margins passes the fractions (0 to 1). Where it never
// does, the output keeps the caller's value.
bool FindAutoWindowBins(const BufferTools* tools, const BDBuffer2D& image, const ImageMargins& margins,
                        float lowFraction, float highFraction, int& low, int& high, int channel);
// Stretches a channel of an image between those bins; the destination may be the image itself.
bool ApplyAutoWindow(const BufferTools* tools, const BDBuffer2D& image, const BDBuffer2D& destination,
                     const ImageMargins& margins, float lowFraction, float highFraction, int channel);
