#pragma once

// Blurs with a kernel of one row that runs along the rows and then along the columns. Beyond the edges the
// image goes on as in a mirror that repeats the edge sample.

#include "imaging/bdcodec/BDBuffer.h"
#include "processing/filters/ConvolutionKernel.h"

// A bell curve of the given number of taps, its weights a share of 65536 each. Empty without taps.
BDConvolutionKernel CephGaussianKernel(int sigmaHundredths, int taps);

// Every plane of an image of 8 or 16 bits a sample. Sums are divided by the kernel's divisor and rounded
// down, or to the nearest with roundToNearest; each pass rounds. False for negative weights or a divisor
// below 1. The destination is another buffer with the same size of samples and room for the source.
bool CephConvolve2D(const BDBuffer2D& source, const BDBuffer2D& destination,
                    const BDConvolutionKernel& kernel, bool roundToNearest);

// With the kernel of BDConvolutionKernel::CreateGaussian, rounding to the nearest.
bool GaussianBlur(const BDBuffer2D& source, const BDBuffer2D& destination, unsigned sigmaHundredths);
