#pragma once

// Sharpens images by the size of their detail, with gains for six sizes. EnhancePlane takes images of any
// depth; MultiResolutionEnhance was tuned for samples of 12 bits and does not go beyond them.

#include <array>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"
#include "processing/algorithms/InfosEnhance.h"

using MultiResolutionParameters = std::array<double, 6>;

struct EnhanceMode {
    enum Enum : int {
        DEFAULT,
        FINE,
        LIGHT,
        MEDIUM,
        HEAVY,
        QVT7_SHARPEN,
        QVT8_SHARPEN,
        CRPANO_SHARPEN,
        CRPANO_CONTRAST,
        CRIO_ENHANCE,
        TUNING = 11
    };
};

// A grey image or one of three colours. Images of less than 64 samples in a direction are copied. Gains count
// only for TUNING; those of a tuned set in the gallery stand above every mode.
bool EnhancePlane(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output, int mode,
                  const SubbandGains& gains);

// The preset is one of InfosMultiResolutionFilter; CUSTOM_MODE takes its gains from the parameters, none of
// which may be 0. Images too small for six sizes of detail are copied.
bool MultiResolutionEnhance(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output,
                            int preset, const MultiResolutionParameters& parameters);
