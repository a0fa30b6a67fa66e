#pragma once

// Pixels as a screen takes them: 8 bits for each sample, rows from the top. False for buffers without pixels
// and with samples above 16 bits.

#include <cstddef>

#include "imaging/bdcodec/BDBuffer.h"

// R, G and B for each pixel; grey three times. Alpha is left out.
bool ConvertBufferToRgb24(const BDBuffer2D& buffer, void* destination, std::ptrdiff_t destinationStride);
// For buffers of one component.
bool ConvertBufferToGray8(const BDBuffer2D& buffer, void* destination, std::ptrdiff_t destinationStride);
