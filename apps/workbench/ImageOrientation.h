#pragma once

// How the picture on display lies against the image in the file, which is what annotations refer to: first
// mirrored, then turned.

#include "gui/controls/DrawingInfos.h"

struct ImageOrientation {
    bool mirrored = false;  // left and right
    bool halfTurned = false;
    bool quarterTurned = false;  // annotations cannot follow this one, and are left out

    // As DrawingInfos takes it.
    int GetMirrorBits() const {
        constexpr int both = DrawingInfos::MirroredLeftRight | DrawingInfos::MirroredTopBottom;
        return (mirrored ? DrawingInfos::MirroredLeftRight : 0) ^ (halfTurned ? both : 0);
    }
};
