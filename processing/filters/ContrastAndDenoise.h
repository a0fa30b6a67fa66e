#pragma once

#include "processing/algorithms/Algorithm.h"

// Strengthens detail of one size: adds the difference between a narrow and a wide blur, times a factor. A
// frame as wide as the wide blur reaches stays as it is.
class Algorithm_ContrastEnhancementFilterEx : public AlgorithmFilter {
  public:
    // Widths of the blurs in hundredths of a pixel.
    Algorithm_ContrastEnhancementFilterEx(const BufferTools* tools, unsigned narrowSigma, unsigned wideSigma,
                                          float factor)
        : AlgorithmFilter(tools), m_narrowSigma(narrowSigma), m_wideSigma(wideSigma), m_factor(factor) {}
    bool Process(BDBuffer2D& output) override;

  private:
    const unsigned m_narrowSigma;
    const unsigned m_wideSigma;
    const float m_factor;
};

// Removes specks; see DenoiseImage. Steered by an InfosDenoisingFilter, with a strength of 0 to 3.
class Algorithm_DenoisingFilter : public AlgorithmFilter {
  public:
    Algorithm_DenoisingFilter(const BufferTools* tools, int strength);
    bool Process(BDBuffer2D& output) override;
    bool SetInfos(const InfosBase& infos) override;
};
