#include "processing/luts/PanoLutParameters.h"

#include <algorithm>
#include <iterator>

#include "processing/algorithms/AlgorithmIds.h"

bool PanoLutParameters::IsValid() const {
    // False for a NaN.
    const auto within = [](double value, double maximum) { return value >= 0 && value <= maximum; };
    const double fractions[] = {autoPopBlackThreshold,
                                autoPopBlackMinThreshold,
                                autoLowPercent,
                                autoHighPercent,
                                lowPercent,
                                highPercent,
                                coeffGamma};
    return std::all_of(std::begin(fractions), std::end(fractions), [&](double f) { return within(f, 1); }) &&
           within(autoMinRatio, 100) && within(autoMaxRatio, 100) && within(lutModeUsed, SinglePowerGamma);
}

bool UsesPanoLutParameters(const PanoLutParameters* parameters) {
    return parameters && !parameters->IsDefault() && parameters->IsValid() && !parameters->oldProcessing;
}

bool SetPanoLutDefaults(int algorithmId, PanoLutParameters& parameters) {
    const bool sharpens = IsPanoV8LutJob(algorithmId);
    if (!sharpens && !IsPanoV4LutJob(algorithmId) && !IsPanoV7LutJob(algorithmId)) return false;

    parameters.oldProcessing = false;
    parameters.autoBlackValueClipping = true;
    parameters.autoPopBlackThreshold = 0.03;
    parameters.autoPopBlackMinThreshold = 0.05;
    parameters.autoLowPercent = 0.01;
    parameters.autoHighPercent = 1.0;
    parameters.autoMinRatio = 1.0;
    parameters.autoMaxRatio = 3.0;
    parameters.lowPercent = 0;
    parameters.highPercent = 0.99;
    parameters.lutModeUsed = PanoLutParameters::TwoPowerGamma;
    parameters.coeffGamma = 0.9;
    parameters.histoMarginTop = parameters.histoMarginLeft = 0;
    parameters.histoMarginBottom = parameters.histoMarginRight = 0;
    parameters.insertMarkersLR = true;
    parameters.enableLogging = false;
    if (!sharpens) return true;

    parameters.oldSharpenization = algorithmId == AlgorithmId::PANOV8LINEAR;
    parameters.subbands = {};
    if (algorithmId == AlgorithmId::PANOV8BEST) parameters.subbands = {4.55, 3.6, 3.1, 2.8, 2.2, 2.0};
    if (algorithmId == AlgorithmId::PANOV8HIGH) parameters.subbands = {5.0, 6.0, 5.0, 1.0, 2.0, 1.0};
    return true;
}

bool ApplyPanoVersionDefaults(int algorithmId, PanoLutParameters& parameters) {
    if (!IsPanoLutJob(algorithmId)) return false;
    if (parameters.IsDefault()) SetPanoLutDefaults(algorithmId, parameters);
    return true;
}
