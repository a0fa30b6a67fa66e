#pragma once

// Runs the algorithms of one step, one after the other, from the step's input into its output. Between them
// the picture goes back and forth between the output and one temporary image, so that the last one writes the
// output. Each algorithm is created when its turn comes.

#include <memory>
#include <vector>

#include "processing/algorithms/Algorithm.h"
#include "processing/chain/AlgoInfo.h"

class AlgorithmCreatorInterface {
  public:
    virtual ~AlgorithmCreatorInterface() = default;
    // Null when nothing can be built.
    virtual std::unique_ptr<AlgorithmSingleInputEx> Create(int algorithmId) = 0;
};

// An algorithm that ran, and its entry with the parameters that the run left. Only an algorithm that ran
// alone can process again: the others have read or written the temporary image, which is gone.
struct KeptTreatment {
    AlgoInfo entry;
    std::unique_ptr<AlgorithmSingleInputEx> algorithm;
};

class AlgorithmChainerEx2 {
  public:
    struct Outcome {
        bool succeeded = false;
        int failedIndex = -1;  // of the entry whose algorithm could not be created or failed
        // The pair of the last algorithm that succeeded.
        int value = 0;
        int value2 = 0;
    };

    // Without a creator the algorithms come from CreateAlgorithm.
    explicit AlgorithmChainerEx2(AlgorithmCreatorInterface* creator) : m_creator(creator) {}

    void Add(AlgoInfo entry) { m_entries.push_back(std::move(entry)); }

    // Fails without entries. The output has the format of the input, or three components for a grey input.
    // With a list to keep them in, the algorithms that ran are appended to it.
    Outcome Run(const BDBuffer2D& input, BDBuffer2D& output, std::vector<KeptTreatment>* kept = nullptr);

  private:
    AlgorithmCreatorInterface* const m_creator;
    AlgoInfoList m_entries;
};
