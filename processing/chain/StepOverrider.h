#pragma once

// A parameter of a processing step that an image sets for itself.

#include <string>

struct StepOverrider {
    int step = 0;
    std::string parameter;  // a name of ParameterId
    std::string value;
};
