#pragma once

// The pixel kernels for whole images: each function does every plane of a buffer and chooses the kernel by
// the size of a sample (8 or 16 bits; anything else is refused). All are false without tools, for a size
// that is not positive and where a plane is missing.

#include <cstddef>
#include <span>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// The values in turn, for one plane after the other: gives values[index] and moves the index on, from the
// end back to 0. Without values 0.
int NextCyclicValue(std::span<const int> values, std::size_t& index);

// Sets every sample. The value is first shifted right (a negative shift: left), then limited to the type.
bool SetBufferValue(const BufferTools* tools, const BDBuffer2D& buffer, int value, int shift = 0);
// One value for each plane, starting again at the first when there are more planes.
bool SetBufferValues(const BufferTools* tools, const BDBuffer2D& buffer, std::span<const int> values,
                     int shift = 0);

// Statistics of one plane.
bool GetChannelMean(const BufferTools* tools, const BDBuffer2D& buffer, float& mean, int channel);
bool GetChannelMin(const BufferTools* tools, const BDBuffer2D& buffer, int& minimum, int channel);
bool GetChannelMax(const BufferTools* tools, const BDBuffer2D& buffer, int& maximum, int channel);
// For 8 and 16 bits alike.
bool GetChannelMinMax8(const BufferTools* tools, const BDBuffer2D& buffer, int& minimum, int& maximum,
                       int channel);

// The first plane of the source into that of a destination of the same depth and at least its size.
bool CopyFirstChannel(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination);

// The largest (smallest) sample over all planes of the input, in every plane of the output.
bool ReduceChannelsMax(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output);
bool ReduceChannelsMin(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output);
// Sample by sample the larger or the smaller of two images. The output may be one of them.
bool CombinePlanes(const BufferTools* tools, const BDBuffer2D& a, const BDBuffer2D& b,
                   const BDBuffer2D& output, bool useMax);

// Resamples into a destination of another size, or copies into one of the same. Samples must be equally wide;
// planes that the source lacks stay as they are. Interpolation as for BufferTools::Resize8u.
bool ConvertBuffer2D(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                     int interpolation);

// BufferTools::Morphology with its code and the side of the square; not in place.
bool MorphologyPlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      int code, int size);
bool BoxMeanPlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                   int size);

// Masks have 8-bit samples and at least the size of the image; their planes serve the image's in turn. At
// 255 the first operand shows, at 0 the second. A mask is never the destination.
// Without a mask the destination gets the value everywhere.
bool BlendWithColorThroughMask(const BufferTools* tools, const BDBuffer2D& source, int value, int shift,
                               const BDBuffer2D* mask, const BDBuffer2D& destination);
// Without a mask the output is a copy of the second image.
bool BlendThroughMask(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                      const BDBuffer2D* mask, const BDBuffer2D& output);
// The source inside the mask and the source's mean (of its first plane) outside.
bool FillOutsideMask(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& target,
                     const BDBuffer2D* mask);
