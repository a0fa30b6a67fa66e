#pragma once

// What the algorithms ask of the outside processing engines. Without an engine every answer is null or
// false, and the suite's own algorithms do the work.

#include <memory>
#include <string>

#include "processing/algorithms/Algorithm.h"

// The algorithm that an engine offers for a LUT job, if any. The fallback is what the engine shows when it
// is missing itself.
std::unique_ptr<AlgorithmSingleInputEx> CreateRadiologistAlgorithm(int algorithmId, const BufferTools* tools);
std::unique_ptr<AlgorithmSingleInputEx> CreateEngineAlgorithm(int algorithmId, const BufferTools* tools,
                                                              bool allowFallback);

// The packed settings word of the external intra-oral processing.
bool IsTaviskVersionSupported(const std::string& version);
bool GetTaviskDefaultWord(int& word);
bool GetTaviskDecoderVersion(int& word);
bool ParseTaviskSettingsWord(const std::string& settings, int& word);
