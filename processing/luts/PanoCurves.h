#pragma once

// Windows and tables of the panoramic jobs. The window of an image comes first; most jobs find a tone curve
// on the way and leave a prepared picture in the temporary image, for which the table is then meant. Curve
// and window belong to one channel of one image: the algorithm keeps them and hands them back.

#include "imaging/luts/BDLut.h"
#include "processing/algorithms/InfosPano.h"
#include "processing/luts/PanoGamma.h"

// Jobs are LUT-job indices, PANOLINEAR to CRPANOHIGH_ENHANCED; anything else is refused. Tuning and
// parameters are those of the job's parameter set; jobs without one take an empty tuning and null.
// Processed becomes true when the temporary image holds the prepared picture, and otherwise stays. Only a CR
// job needs an input that is not the temporary image itself.
bool ComputePanoWindow(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                       const BDBuffer2D& tempImage, int channel, const PanoTuning& tuning,
                       const PanoLutParameters* parameters, int& low, int& high, PanoCurve& curve,
                       bool& processed);

bool ComputePanoLut(int lutJobIndex, int low, int high, const PanoCurve& curve,
                    const PanoLutParameters* parameters, BDLut& table, int channel);

// Darkens the middle tones of a finished picture of a linear job; the others stay as they are.
bool ApplyLinearPanoLut(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& image);
