#pragma once

// Blur, turns, mirrors and relief: filters without a parameter set. The output is another buffer with room
// for the result.

#include "processing/algorithms/Algorithm.h"

class Algorithm_Gaussian : public AlgorithmFilter {
  public:
    // The width of the bell curve in hundredths of a pixel.
    Algorithm_Gaussian(const BufferTools* tools, unsigned sigmaHundredths)
        : AlgorithmFilter(tools), m_sigmaHundredths(sigmaHundredths) {}
    bool Process(BDBuffer2D& output) override;

  private:
    const unsigned m_sigmaHundredths;
};

// Codes as for BufferTools::Rotate8u. A quarter turn exchanges width and height.
class Algorithm_RotateFilter : public AlgorithmFilter {
  public:
    Algorithm_RotateFilter(const BufferTools* tools, int code) : AlgorithmFilter(tools), m_code(code) {}
    bool Process(BDBuffer2D& output) override;

  private:
    const int m_code;
};

// Codes as for BufferTools::Mirror8u.
class Algorithm_FlipFilter : public AlgorithmFilter {
  public:
    Algorithm_FlipFilter(const BufferTools* tools, int code) : AlgorithmFilter(tools), m_code(code) {}
    bool Process(BDBuffer2D& output) override;

  private:
    const int m_code;
};

// Edges as if lit from the lower left, on an even grey.
class Algorithm_EmbossFilter : public AlgorithmFilter {
  public:
    using AlgorithmFilter::AlgorithmFilter;
    bool Process(BDBuffer2D& output) override;
};
