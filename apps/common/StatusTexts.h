#pragma once

// The texts of the status bar.

#include <string>

// All 0 where nothing is shown.
struct ImageDescription {
    int columns = 0;
    int rows = 0;
    int bits = 0;
    int samples = 0;
    int frames = 0;
};

// "1024 x 768 x 12 x 1 x 1", up to the first number that is 0. Empty without columns or rows.
std::string FormatImageSize(const ImageDescription& image);
// "50 %"; empty for a negative number.
std::string FormatZoomPercent(int percent);
