#pragma once

// Corrections of raw images before any change of tone.

#include "imaging/bdcodec/BDBuffer.h"

// Removes specks from the first plane of an image of 8 or 16 bits: the samples inside every square of
// 2 * radius + 1 are limited to the range of the samples on its border. False when the radius does not lie
// between 0 and half the width; the destination must be another buffer of the same format.
bool LocalMinMaxRange(const BDBuffer2D& source, const BDBuffer2D& destination, int radius);
