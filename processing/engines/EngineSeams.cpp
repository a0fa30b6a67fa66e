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
