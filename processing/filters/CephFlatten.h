#pragma once

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// Evens out the slow changes of light in a radiograph and brings out its fine detail. Works on the first
// plane of an image of 8 or 16 bits a sample; the destination has the same format and may be the source.
// Differences are kept on a scale of their own, from 0 to the given maximum with the offset for none.
// False for an image below 5 samples a side, and for one below 25 whose sides do not shrink by one factor.
bool CephOptimEnhance(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      int offset, int maximum);
