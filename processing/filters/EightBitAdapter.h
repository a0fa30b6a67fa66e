#pragma once

#include <functional>

#include "imaging/bdcodec/BDBuffer.h"

// Writes a filtered plane into another one of the same size.
using PlaneFilter8 = std::function<bool(const BDBuffer2D& source, const BDBuffer2D& destination)>;

// Runs a filter that knows only samples of 8 bits on a plane of up to 16 bits. Deeper samples are rounded to
// 8 bits, to the nearest or down, and the result has steps of that size.
//
// The filter gets the plane in bands of rows, several at the same time. The reach says how many rows above
// and below may change the result of a row: the bands overlap by it. With a reach that is a multiple of 3
// each band begins at such a row.
bool FilterAt8Bits(const BDBuffer2D& source, const BDBuffer2D& destination, int reach,
                   const PlaneFilter8& filter, bool roundToNearest = true);
