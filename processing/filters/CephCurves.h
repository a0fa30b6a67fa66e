#pragma once

// What the cephalometric jobs read from the histogram of a channel, and the tone curves that follow from it.
// Images are views of one channel, of 8 or 16 bits a sample; tables have one channel. All functions are false
// when a histogram or a table cannot be made; outputs are then left alone.

#include <optional>
#include <span>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/luts/BDHistogram.h"
#include "imaging/luts/BDLut.h"

// Counts the samples that lie at least the border away from every edge; an image that has none leaves an
// empty histogram.
bool CephCountInside(const BufferTools* tools, const BDBuffer2D& image, int border, BDHistogram& histogram);

// Whether three tenths of the samples are brighter than three quarters of the way from the darkest
// thousandth to the brightest sample.
bool CephBrightTest(const BufferTools* tools, const BDBuffer2D& image, bool& bright);

// The samples between which the tone curve of a bright image rises: without the darkest hundredth and the
// brightest ten-thousandth, black, and a frame of 100 pixels.
bool CephPercentileWindow(const BufferTools* tools, const BDBuffer2D& image, int& low, int& high);
// The window that shows a finished picture.
bool CephFinalWindow(const BufferTools* tools, const BDBuffer2D& image, int& low, int& high);
bool CephMinMaxWindow(const BufferTools* tools, const BDBuffer2D& image, int& low, int& high);

// The curve of a bright image, steep at both ends of low .. high. Stretched it runs from 0 to full scale;
// otherwise from low to high, which all samples beyond become.
bool CephToneCurveLut(BDLut& table, int low, int high, bool stretch);

// An S: from 0 to firstValue at the sample first, over the middle of both values at the knee to lastValue at
// the sample last, and on to full scale.
struct CephSCurve {
    int first = 0;
    int last = 0;
    int firstValue = 0;
    int lastValue = 0;
    double exponent = 1;
    int kneePercent = 50;  // of the way from first to last

    void Fill(std::span<int> table) const;
};

// How a job reads the classes of a picture: air, soft tissue and bone.
struct CephClassSettings {
    int s100 = 0;  // percent that the dark end of the curve is darkened
    int s200 = 0;  // percent that the bright end is brightened
    int program = 0;
    bool submentoVertex = false;
    std::optional<double> exponent;  // without one that of the program
};

// Finds the curve for the first channel of a histogram.
bool CephHistogramClasses(const BDHistogram& histogram, const CephClassSettings& settings, CephSCurve& curve);

// The curve as a table, smoothed.
bool CephSCurveLut(const CephSCurve& curve, BDLut& table);

// Each value becomes the mean of the window values before it, negative ones left out; at the start the sum of
// the few there are is divided by the whole window all the same.
void MovingAverage(std::span<int> values, int window);
