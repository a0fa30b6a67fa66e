#pragma once

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// Removes specks with a median over a square of the given side, at most 15. Black and white samples stay, and
// rank below all others in the median, so that they do not eat into the picture. Where more than half of a
// square is black or white, its darkest other sample takes the place of the median. The frame that no square
// reaches is copied.
//
// In colour images of 8 bits only the luminance changes; deeper ones are copied. Alpha is copied. The images
// have the same format and are different ones.
bool DenoiseImage(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output, int side);
