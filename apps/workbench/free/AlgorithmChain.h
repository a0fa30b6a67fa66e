#pragma once

// The chain that a user puts together by hand. Unlike the steps of an image processor it keeps its algorithms
// from run to run, each with the parameters that the user gave it, and takes them in any order: the picture
// may change its shape and gain colours on the way.

#include <memory>
#include <vector>

#include "apps/workbench/ImageOrientation.h"
#include "processing/chain/AlgorithmChainer.h"

class TrioFilter;

// An algorithm with its default parameters, and with what it needs to run outside the steps of a processor.
class ChainAlgorithm {
  public:
    explicit ChainAlgorithm(int algorithmId);
    ~ChainAlgorithm();

    int GetId() const { return m_id; }
    // Null when there is no such algorithm.
    AlgorithmSingleInputEx* Get() const { return m_algorithm.get(); }

    // The output is created anew, in the format that this algorithm makes of the input.
    bool Run(const BDBuffer2D& input, BDImage& output) const;

  private:
    const int m_id;
    std::unique_ptr<TrioFilter> m_composite;  // of an adjustment, which works only through one
    const std::unique_ptr<AlgorithmSingleInputEx> m_algorithm;
};

class AlgorithmChainerBaseEx {
  public:
    using Outcome = AlgorithmChainerEx2::Outcome;

    // The algorithm is borrowed; false for null.
    bool Add(const ChainAlgorithm* algorithm);
    std::size_t Count() const { return m_algorithms.size(); }

    // Fails without algorithms. A run that fails leaves the destination as it was.
    Outcome Run(const BDBuffer2D& source, BDImage& destination) const;
    // What the mirrors and turns of the chain add up to.
    ImageOrientation GetOrientation() const;

  private:
    std::vector<const ChainAlgorithm*> m_algorithms;
};
