#pragma once

// The arithmetic of the window: the range of values, after the file's rescale, that lies between black and
// white. The viewer's windows are whole numbers, because sliders hold them.

#include <optional>

#include "loading/ImageWindowing.h"

namespace Viewer {

struct WindowLevel {
    int center = 0;
    int width = 0;

    bool operator==(const WindowLevel&) const = default;
};

// What is not set stays as it is.
struct WindowRequest {
    std::optional<int> center{};
    std::optional<int> width{};
};

// Both ends are included.
struct WindowRanges {
    int lowestCenter = 0;
    int highestCenter = 0;
    int fullWidth = 1;    // spans all values
    int widestWidth = 1;  // the narrowest is 1

    WindowLevel Clamp(const WindowLevel& window) const;
};

struct BrightnessContrast {
    int brightness;  // -128 to 127, like the contrast
    int contrast;
};

WindowLevel ToWindowLevel(const ImageWindow& window);
// They hold the stored values, what the rescale makes of them, and every window of the file.
WindowRanges ComputeWindowRanges(int bitsStored, const ImageWindowingInfos& windowing);
BrightnessContrast ComputeBrightnessContrast(const WindowLevel& window, int largestValue);

// From the smallest to the largest value of the image; nothing without an image.
std::optional<WindowLevel> ComputeAutoWindow(const BDBuffer2D& image, const ImageWindowingInfos& windowing);

// How far the mouse moves a value: all across the page takes it through its whole range.
int ComputeDragStep(int movement, int range, int pageExtent);

}  // namespace Viewer
