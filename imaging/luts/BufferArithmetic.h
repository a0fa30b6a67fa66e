#pragma once

// Arithmetic on whole images of 8 or 16 bits a sample, plane by plane. The images must have the same sample
// type, and each must fit into the output.

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// first - second + offset, limited to the container. An image minus itself is 0, whatever the offset.
bool SubtractBuffers(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                     const BDBuffer2D& output, int offset);
// Every sample XOR the value, which must lie in the range of the sample type; its largest value makes the
// negative.
bool XorBufferValues(const BufferTools* tools, const BDBuffer2D& image, const BDBuffer2D& output, int value);
// (first + second) / 2, rounded down.
bool AverageBuffers(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                    const BDBuffer2D& output);
