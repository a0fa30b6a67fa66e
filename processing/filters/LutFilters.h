#pragma once

// The tone jobs that look the same for every device: the negative and the false colours, and the steps of
// brightness, contrast and gamma.

#include "processing/filters/ColourFilters.h"

// The window squeezes the curve; samples outside it show 0 and full scale.
class Algorithm_LutFilter : public AlgorithmLut {
  public:
    // One of the identifiers from NEGATIVE to COLOR2.
    Algorithm_LutFilter(const BufferTools* tools, int algorithmId)
        : AlgorithmLut(tools), m_algorithmId(algorithmId) {}

    bool ProducesColor() const override;
    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;

  private:
    const int m_algorithmId;
};

// Works through the composite filter, without a table of its own.
template <class Infos>
class ToneStep : public AdjustmentStep<AlgorithmLutWithStrength, Infos, -128, 127> {
  public:
    using AdjustmentStep<AlgorithmLutWithStrength, Infos, -128, 127>::AdjustmentStep;

    bool GetValueRange(const BDBuffer2D&, int&, int&, unsigned) override { return true; }
    bool FillLutChannel(int, int, BDLut&, unsigned) override { return true; }
};

using Algorithm_BrightnessFilterEx = ToneStep<InfosBrightnessEx>;
using Algorithm_ContrastFilterEx = ToneStep<InfosContrastEx>;
using Algorithm_GammaFilterEx = ToneStep<InfosGammaEx>;
