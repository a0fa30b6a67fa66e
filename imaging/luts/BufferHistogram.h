#pragma once

// From an image straight to the picture of its histogram, for callers that keep no histogram of their own.
// Flags are those of HistogramDrawing.h; their three lowest bits choose the channels.

#include "imaging/luts/HistogramDrawing.h"

inline constexpr unsigned kHistogramAllChannels = 0x07;

// Makes the output a histogram of so many bits and channels, and counts those that the mask names. A grey
// source feeds every channel. False, with an empty output, unless the source has 1 or 3 components.
bool ComputeChannelHistograms(const BufferTools* tools, const BDBuffer2D& source, unsigned channelMask,
                              int bits, int channels, BDHistogram& output);

// The target has three components; it is left alone on failure.
bool DrawBufferHistogram(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& target,
                         unsigned flags, int background, int gridValue);
// On middle grey, with a lighter grid.
bool DrawBufferHistogramImage(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& target,
                              unsigned flags);
