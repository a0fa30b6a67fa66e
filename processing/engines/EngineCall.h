#pragma once

// One image through the outside engine. Nothing is kept between calls, and nothing that the engine throws
// gets out: every failure is a false.

#include "imaging/bdcodec/BDBuffer.h"
#include "processing/engines/EngineConfig.h"
#include "processing/engines/ZephaneEngine.h"

// One plane with samples of 9 to 16 bits.
bool IsSixteenBitGray(const BDBuffer2D& buffer);

// As the LUT jobs want it: all switches on, and a second try after a failure. The paths of the configuration
// play no part; the engine has them already.
bool RunEngineOnBuffers(const BDBuffer2D& input, const BDBuffer2D& output, const Zephane_Engine& engine,
                        const EngineRunConfiguration& configuration);

struct EngineSwitches {
    bool conversion = true;  // samples of 14 bits are linear, and the engine gets their logarithm
    bool inversion = true;   // the engine gets the negative
    bool engineLut = true;   // else the output goes through the display function of LutManager.h
};

// Both buffers are grey and of one size, and the input has 9 to 14 bits; the output gets that range. Of the
// pixel sizes only X counts. An empty body part or projection is not set. The value is what the engine says
// of its run, else 0.
bool ProcessWithEngine(const Zephane_Engine& engine, const EngineRunConfiguration& configuration,
                       const EngineSwitches& switches, const BDBuffer2D& input, const BDBuffer2D& output,
                       double& resultValue);

// Four decades of linear samples as codes of 12 bits, a thousand to the decade.
std::uint16_t LinToLog(int sample, const LinToLogParameters& parameters);
