#pragma once

// Which steps an image of each device family gets, which algorithms they offer, and which LUT job it comes
// up with.

#include <vector>

#include "imaging/bdcodec/BDBuffer.h"

class StepManager;

struct StepAlgorithm {
    int stepId;
    int algorithmId;

    bool operator==(const StepAlgorithm&) const = default;
};

struct ChainOptions {
    bool noDefaults = false;     // only geometry and colours, and no custom settings
    bool processingBox = false;  // the image is one for the external intra-oral processing
    bool useEngine = false;      // offer the engine's job where the engine is installed
};

struct ChainConfiguration {
    std::vector<StepAlgorithm> pairs;  // a run with the same identifier is one step
    std::vector<StepAlgorithm> defaultSelections;
    std::vector<int> exclusiveSteps;
    std::vector<int> keptTreatmentSteps;
};

ChainConfiguration ProgramDefaultConfiguration(int deviceFamily, const BDPixelType& pixels,
                                               const ChainOptions& options);

// Adds the steps to a manager that has its input. All algorithms start disabled.
void BuildSteps(const ChainConfiguration& configuration, StepManager& manager);
