#pragma once

// Runs something over a pair of images, for a list of regions that the run may look at.

#include <vector>

#include "imaging/bdcodec/BDBuffer.h"

class AlgorithmRoiProcessorBase {
  public:
    // The images are borrowed.
    AlgorithmRoiProcessorBase(const BDBuffer2D& input, BDBuffer2D& output, std::vector<BDRect> regions)
        : m_regions(std::move(regions)), m_input(input), m_output(output) {}
    virtual ~AlgorithmRoiProcessorBase() = default;

    // False, and nothing done, without pixels on both sides.
    bool Run() { return m_input.IsValid() && m_output.IsValid() && ProcessBuffers(m_input, m_output); }

  protected:
    virtual bool ProcessBuffers(const BDBuffer2D& input, BDBuffer2D& output) = 0;

    const std::vector<BDRect> m_regions;

  private:
    const BDBuffer2D& m_input;
    BDBuffer2D& m_output;
};
