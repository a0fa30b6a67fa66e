#pragma once

// Settings of the automatic tone curve of the later panoramic generations. Settings files may override each
// of them by its name; a job uses the block only when UsesPanoLutParameters says so.

#include <array>

struct PanoLutParameters {
    enum LutMode { Linear, TwoPowerGamma, SinglePowerGamma };

    bool oldProcessing = true;
    bool autoBlackValueClipping = false;
    // Fractions of the pixel count, 0 to 1.
    double autoPopBlackThreshold = 0;
    double autoPopBlackMinThreshold = 0;
    double autoLowPercent = 0;
    double autoHighPercent = 0;
    double autoMinRatio = 0;  // 0 to 100
    double autoMaxRatio = 0;  // 0 to 100
    double lowPercent = 0;
    double highPercent = 0;
    int lutModeUsed = -1;   // one of LutMode
    double coeffGamma = 0;  // 0 to 1
    // Pixels along the edges that the histogram leaves out.
    int histoMarginTop = 0;
    int histoMarginLeft = 0;
    int histoMarginBottom = 0;
    int histoMarginRight = 0;
    bool insertMarkersLR = false;
    bool enableLogging = false;  // changes no picture
    // The multi-band pre-processing instead of the multi-resolution filter with the gains below.
    bool oldSharpenization = true;
    std::array<double, 6> subbands{};

    bool IsValid() const;
    bool IsDefault() const { return *this == PanoLutParameters(); }
    bool operator==(const PanoLutParameters&) const = default;
};

// The block is given, not the default one, valid, and asks for the new processing.
bool UsesPanoLutParameters(const PanoLutParameters* parameters);
// What a job of PANOV4, PANOV7 or PANOV8 works with; false for any other job.
bool SetPanoLutDefaults(int algorithmId, PanoLutParameters& parameters);
// The same where nobody has set anything yet. False for a job that is not panoramic.
bool ApplyPanoVersionDefaults(int algorithmId, PanoLutParameters& parameters);
