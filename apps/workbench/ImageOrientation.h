#pragma once

// How the picture on display lies against the image in the file, which is what annotations refer to: first
// mirrored, then turned.

#include "datamodel/codes/AlgorithmId.h"
#include "gui/controls/DrawingInfos.h"
#include "processing/chain/PostProcessor.h"

struct ImageOrientation {
    bool mirrored = false;  // left and right
    bool halfTurned = false;
    bool quarterTurned = false;  // annotations cannot follow this one, and are left out

    // What its operations add up to, those that wait included.
    static ImageOrientation Of(const PostProcessor& geometry) {
        return {geometry.GetRequestedState(AlgorithmId::FLIP_V),
                geometry.GetRequestedState(AlgorithmId::ROTATE_180),
                geometry.GetRequestedState(AlgorithmId::ROTATE_90R)};
    }

    // As DrawingInfos takes it.
    int GetMirrorBits() const {
        constexpr int both = DrawingInfos::MirroredLeftRight | DrawingInfos::MirroredTopBottom;
        return (mirrored ? DrawingInfos::MirroredLeftRight : 0) ^ (halfTurned ? both : 0);
    }
};
