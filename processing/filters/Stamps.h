#pragma once

// The small grey pictures that are painted into the corners of images: warnings, and the letters that tell
// the sides of a panoramic image.

#include "imaging/bdcodec/BDBuffer.h"

struct StampId {
    enum Enum : int { Cross, Warning, Notice, LetterL, LetterR, Pliers, Hammer, Spanner };
    static constexpr int Count = Spanner + 1;
};

// One plane of 8 bits: 37 x 47 pixels for the letters, 32 x 32 for the others. The letters are white on 0,
// the notice stands on 0, and Cross has no pixel of 254: where these values are transparent, the image shows.
// Invalid for an id that does not exist.
BDBuffer2D GetStamp(int stampId);
