#pragma once

// What stands out of its surroundings in a panoramic image, on planes of 8-bit samples. The results are other
// planes than the sources, and as large.

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// The mean of the nine samples around each one without four extreme ones, which takes noise away. The
// outermost samples are copied.
bool TrimmedMean(const BDBuffer2D& source, const BDBuffer2D& destination);

// How far each sample stands above the darkest of the 5 x 5 around it. The outermost samples are copied.
bool PeakResidue(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination);
