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
