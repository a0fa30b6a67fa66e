#pragma once

#include <functional>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// Writes the filtered plane into the destination, which is no smaller than the source.
using PlaneFilter8 = std::function<bool(const BDBuffer2D& source, const BDBuffer2D& destination)>;

// Runs a filter that knows only samples of 8 bits on a plane of up to 16 bits. Deeper samples are rounded to
// 8 bits on the way in, and the result has steps of that size.
bool FilterAt8Bits(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                   const PlaneFilter8& filter);
