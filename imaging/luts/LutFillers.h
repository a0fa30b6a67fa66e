#pragma once

// Tone curves for BDLut::Fill. Results outside 0 .. 1 are allowed: the table limits them.

#include "imaging/luts/BDLut.h"

// slope * x + offset
class BDLutLinearFiller : public BDLut::Filler {
  public:
    BDLutLinearFiller(float slope, float offset) : m_slope(slope), m_offset(offset) {}
    void SetLine(float slope, float offset) {
        m_slope = slope;
        m_offset = offset;
    }
    float Compute(float x) const override;

  protected:
    float m_slope;
    float m_offset;
};

// The line through two points. Points closer than minDx in x count as minDx apart, left to right.
class BDLutLinearFillerEx : public BDLutLinearFiller {
  public:
    BDLutLinearFillerEx(float x0, float y0, float x1, float y1, float minDx) : BDLutLinearFiller(1, 0) {
        SetPoints(x0, y0, x1, y1, minDx);
    }
    void SetPoints(float x0, float y0, float x1, float y1, float minDx);
};

// DICOM's linear window, centre and width in stored values of an image of the given depth.
class BDLutWindowCenterWindowWidthFiller : public BDLutLinearFillerEx {
  public:
    BDLutWindowCenterWindowWidthFiller(double center, double width, int bits);
};

// The window over rescaled values: slope * (stored - valueOffset) + intercept. Inverted for images whose
// smallest value is white.
class BDLutModalityLutAndWindowCenterWindowWidthFiller : public BDLutWindowCenterWindowWidthFiller {
  public:
    BDLutModalityLutAndWindowCenterWindowWidthFiller(double rescaleSlope, double rescaleIntercept,
                                                     double center, double width, int valueOffset, int bits,
                                                     bool invert);
};

// weight * x^gamma1 + (1 - weight) * x^gamma2
class BDLutGammaFiller : public BDLut::Filler {
  public:
    BDLutGammaFiller(float gamma1, float gamma2, float weight)
        : m_gamma1(gamma1), m_gamma2(gamma2), m_weight(weight), m_complement(1 - weight) {}
    float Compute(float x) const override;

  private:
    float m_gamma1;
    float m_gamma2;
    float m_weight;
    float m_complement;
};

// x^gamma
class BDLutGamma2Filler : public BDLut::Filler {
  public:
    explicit BDLutGamma2Filler(float gamma) : m_gamma(gamma) {}
    float Compute(float x) const override;

  private:
    float m_gamma;
};

// The curve of an intra-oral sensor: black up to low, a power rise up to high, then a quarter of a sine up
// to full scale. Extents are numbers of values; low, high are input values, knee is the output that the
// sine gains.
struct QVT7PreProcessingLutFiller2 : BDLut::Filler {
    float inputExtent = 0;
    float outputExtent = 0;
    float exponent = 1;
    float low = 0;
    float high = 0;
    float knee = 0;

    float Compute(float x) const override;
};

bool FillGammaLut(BDLut& table, float gamma1, float gamma2, float weight, int channel);
bool FillGamma2Lut(BDLut& table, float gamma, int channel);
