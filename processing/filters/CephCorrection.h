#pragma once

// Corrections of raw images before any change of tone. They work on the first plane of an image of 8 or 16
// bits a sample; the destination is another buffer of the same format.

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// Removes specks: the samples inside every square of 2 * radius + 1 are limited to the range of the samples
// on its border. False when the radius does not lie between 0 and half the width.
bool LocalMinMaxRange(const BDBuffer2D& source, const BDBuffer2D& destination, int radius);

// Takes specks, the loss of light towards the corners and the distortion of the lens out of an image of the
// first cephalometric generation. False for images narrower than 6 pixels.
bool CephV1Correction(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination);
