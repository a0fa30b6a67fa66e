#pragma once

// Logarithmic stretches. Film and eye answer to the logarithm of the light; these tables undo that of the
// sensor, so that bone and soft tissue get their share of the range. They work on the first plane of images
// of 8 or 16 bits a sample; the destination has the same format and may be the source. Samples above the
// depth of the image count as its largest value.

#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// From the darkest sample to the brightest, without an end to the slope near white. Even images become black.
bool CephLogTransform(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination);

// An entry for every sample value of the image: the range of its samples below white, stretched, with a
// bounded slope. Empty for images without samples.
std::vector<float> CephLogTable(const BDBuffer2D& image);
// Applies it.
bool CephLogStretch(const BDBuffer2D& source, const BDBuffer2D& destination);
