#pragma once

// What the algorithms and the chain ask of the outside processing engines. Without an engine every answer is
// null or false, and the suite's own algorithms do the work.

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

// What the chain offers, and what it asks of an algorithm that ran. The algorithm may be null or any other.
bool IsRadiologistAlgorithmAvailable(int algorithmId);
bool IsEngineLutJobSupported(int algorithmId);
bool GetEngineParameterRange(int algorithmId, int& minimum, int& maximum);
bool IsEngineAlgorithm(const AlgorithmSingleInputEx* algorithm);
bool GetEngineLook(const AlgorithmSingleInputEx* algorithm, int& program, int& variant, int& kind);

// The same for the external intra-oral processing. The settings are the text of a steps document.
bool HasTaviskProcessing();
bool CheckTaviskExtensionCode(int code);
bool CheckTaviskVersion(const std::string& version);
bool CheckTaviskSettingsText(const std::string& settings);
bool SetCrioV2Enhance(AlgorithmSingleInputEx* algorithm, bool enhance);
