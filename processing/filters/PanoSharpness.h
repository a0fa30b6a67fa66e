#pragma once

#include "processing/algorithms/Algorithm.h"

// Leaves of a panoramic image what stands out of its surroundings, in steps of 8 bits. Only the first plane
// is filtered, the others are copied.
class Algorithm_EnhancePANOFilter : public AlgorithmFilter {
  public:
    using AlgorithmFilter::AlgorithmFilter;
    bool Process(BDBuffer2D& output) override;
};
