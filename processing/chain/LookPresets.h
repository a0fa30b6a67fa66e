#pragma once

// The few ready-made looks that each device family offers, and which of them the enabled algorithms make.

class StepManager;

struct LookPreset {
    int number = 0;  // from 1; 0 when the picture has none of the looks
    int count = 0;
    int variant = 0;  // only the engine has any
};

LookPreset FindLookPreset(const StepManager& manager);
