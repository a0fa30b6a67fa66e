#pragma once

// The automatic tone curve of panoramic images,
//
//     weight * x^power + (1 - weight) * x^gamma,
//
// found from the image itself: its histogram is parted into hills, and the curve is bent until the start of
// the darkest hill and the main peak come out as dark as they should.

#include "processing/luts/BDZone.h"
#include "processing/luts/PanoLutParameters.h"

// As it starts, the curve is the identity.
struct PanoCurve {
    float power = 1;
    float gamma = 1;
    float weight = 1;
};

// How a generation of devices looks at its images.
struct PanoAnalysis {
    // Detail is added before the histogram is taken (see PanoEnhance.h).
    bool enhances = false;
    // Left out when the image is stretched,
    ImageMargins margins;
    // and also when the histogram is taken.
    bool countsInsideMargins = true;
};

// Finds the curve for a grey image, which is first stretched between two fractions of its samples (0 to 1).
// The destination, of the same format, receives the image on which the curve was found. Parameters may be
// null; they refine the search and may have the dark end found anew from a first result. The curve keeps its
// values when the search fails.
bool GetGammaLutParameters(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                           const PanoAnalysis& analysis, double lowFraction, double highFraction,
                           const PanoLutParameters* parameters, PanoCurve& curve);
