#pragma once

// Enhances an image in frequency bands. Each level takes the band between a narrow and a wide blur,
// stretches it around its own mean, and hands a smaller copy of the image to the next level; the sum of all
// levels, brought to the full range of samples, is the result.

#include <span>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/luts/BDHistogram.h"

struct MultiBandSettings {
    int levels = 0;
    int reduction = 0;  // how much smaller each level is than the one before, in either direction
    int narrowTaps = 0;
    int wideTaps = 0;
    int narrowSigma = 0;  // hundredths of a pixel, like the next
    int wideSigma = 0;
    int histogramBorder = 0;  // pixels along each edge that the histogram leaves out

    // At least one entry for each level, the finest first.
    std::span<const int> clip128;      // half of the band's window, in 1/128 of its standard deviation
    std::span<const int> k100;         // gain in hundredths
    std::span<const double> exponent;  // of the contrast curve; empty means 1 for every level
};

// Processes the first plane of an image of 8 or 16 bits a sample into that of the destination, which has the
// same format and may be the source itself. A histogram created for the source receives the counts of the
// result in its first channel.
// False when a list is too short, when a border is as large as the image, when a blur has more than about a
// thousand taps, and when the image is too small for so many levels: each side needs at least
// reduction^levels samples.
bool CephMultiBand(const BDBuffer2D& source, const BDBuffer2D& destination, const MultiBandSettings& settings,
                   BDHistogram* histogram = nullptr);
