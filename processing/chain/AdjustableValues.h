#pragma once

// The one number by which a user steers an algorithm: its strength, its look, the shift of its LUT job.

#include <optional>

#include "processing/algorithms/AlgorithmIds.h"

struct AdjustableValue {
    ParameterId::Enum parameter;
    int minimum;
    int maximum;
};

// Nothing for an algorithm that has no such number on images of this device family.
std::optional<AdjustableValue> FindAdjustableValue(int deviceFamily, int algorithmId);
