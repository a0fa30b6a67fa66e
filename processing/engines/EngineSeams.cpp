#include "processing/engines/EngineSeams.h"

std::unique_ptr<AlgorithmSingleInputEx> CreateRadiologistAlgorithm(int, const BufferTools*) {
    return nullptr;
}
std::unique_ptr<AlgorithmSingleInputEx> CreateEngineAlgorithm(int, const BufferTools*, bool) {
    return nullptr;
}
bool IsTaviskVersionSupported(const std::string&) { return false; }
bool GetTaviskDefaultWord(int&) { return false; }
bool GetTaviskDecoderVersion(int&) { return false; }
bool ParseTaviskSettingsWord(const std::string&, int&) { return false; }

bool IsRadiologistAlgorithmAvailable(int) { return false; }
bool IsEngineLutJobSupported(int) { return false; }
bool GetEngineParameterRange(int, int&, int&) { return false; }
bool IsEngineAlgorithm(const AlgorithmSingleInputEx*) { return false; }
bool GetEngineLook(const AlgorithmSingleInputEx*, int&, int&, int&) { return false; }

bool HasTaviskProcessing() { return false; }
bool CheckTaviskExtensionCode(int) { return false; }
bool CheckTaviskVersion(const std::string&) { return false; }
bool CheckTaviskSettingsText(const std::string&) { return false; }
bool SetCrioV2Enhance(AlgorithmSingleInputEx*, bool) { return false; }
