#pragma once

// The panoramic LUT jobs. Init finds the tone curve, for most jobs on a sharpened picture that then takes the
// place of the input; Process applies it and marks the patient's sides. Both see the image with its marks.

#include <array>

#include "processing/algorithms/InfosPano.h"
#include "processing/filters/ImageDrivenLut.h"
#include "processing/luts/PanoGamma.h"

class Algorithm_PANOFilter : public ImageDrivenLut {
  public:
    // The jobs PANOLINEAR to CRPANOHIGH_ENHANCED; those from PANOV2 to PANOV8 have a parameter set.
    Algorithm_PANOFilter(const BufferTools* tools, int lutJobIndex);

    bool Init(const BDBuffer2D& input) override;
    // False for an image without room for its marks.
    bool Process(BDBuffer2D& output) override;
    // Takes the set of any generation.
    bool SetInfos(const InfosBase& infos) override { return TakeInfos<InfosPANOV2>(infos); }

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;

  private:
    std::array<PanoCurve, BDBuffer2D::MaxPlanes> m_curves;  // for each channel
};
