#pragma once

// What the LUT algorithms share that read their window, and often a prepared picture, from the image itself.

#include "processing/algorithms/AlgorithmLut.h"

class ImageDrivenLut : public AlgorithmLut {
  public:
    using AlgorithmLut::AlgorithmLut;

    // Where Init prepared a picture, that one takes the place of the input.
    bool SetInput(const BDBuffer2D& input) override;
    // The table follows at once.
    bool SetParameter(int value, int value2, unsigned channel) override;
};

// General radiographs: a straight ramp over the samples that occur.
class Algorithm_DXFilter : public ImageDrivenLut {
  public:
    using ImageDrivenLut::ImageDrivenLut;

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;
};
