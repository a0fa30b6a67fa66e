#pragma once

// The small picture that a file carries beside its pixels.

#include <string>

#include "imaging/bdcodec/BDBuffer.h"

// The icon of the first instance when that is an image, or the picture of a raw-data instance, ready to be
// shown. False, and the image is empty, for a file without one.
bool LoadFirstImage(const std::string& path, BDImageMemory& image);
// The same, but a file without one gives its first frame, seen through its first window. The file is read
// once.
bool LoadIconOrFirstFrame(const std::string& path, BDImageMemory& image);
