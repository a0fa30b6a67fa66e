#include "apps/viewer/WindowLevel.h"

#include <algorithm>
#include <limits>

#include "imaging/buffertools/PlaneOps.h"

namespace Viewer {

namespace {

// Toward zero. Half the range of int leaves room for the sum and the difference of two results.
int Truncate(double value) {
    constexpr double limit = std::numeric_limits<int>::max() / 2;
    return static_cast<int>(std::clamp(value, -limit, limit));
}

// Negative numbers come out one nearer to zero than rounding would make them.
int ToSignedByte(float value) { return static_cast<int>(std::clamp(value + 0.5f, -128.f, 127.f)); }

}  // namespace

WindowLevel WindowRanges::Clamp(const WindowLevel& window) const {
    return {std::clamp(window.center, lowestCenter, highestCenter), std::clamp(window.width, 1, widestWidth)};
}

WindowLevel ToWindowLevel(const ImageWindow& window) {
    return {Truncate(window.center), Truncate(window.width)};
}

WindowRanges ComputeWindowRanges(int bitsStored, int pixelOffset) {
    constexpr int mostBits = 16;
    const int levels = 1 << std::clamp(bitsStored, 1, mostBits);
    return {-pixelOffset, levels - pixelOffset, levels, std::min(2 * levels, 1 << mostBits)};
}

BrightnessContrast ComputeBrightnessContrast(const WindowLevel& window, int largestValue) {
    const float range = largestValue == 0 ? 1e-8f : static_cast<float>(largestValue);
    const int brightness = ToSignedByte(128 - static_cast<float>(window.center) / range * 256);
    const float width = static_cast<float>(window.width) / range;
    if (width < 1.f / 128) return {brightness, 127};
    return {brightness, ToSignedByte((width < 1 ? 1 - width : 1 / width - 1) * 128)};
}

ImageWindowingInfos GetWindowingOfPicture(const WindowLevel& window, bool invert, int largestValue) {
    // The narrowest window is a threshold, with black on one side and white on the other.
    const double extent = std::max(window.width - 1, 1);
    const double towardWhite = invert ? -extent : extent;
    ImageWindowingInfos windowing;
    windowing.slope = towardWhite / largestValue;
    windowing.intercept = window.center - 0.5 - towardWhite / 2;
    windowing.invert = invert;
    return windowing;
}

std::optional<WindowLevel> ComputeAutoWindow(const BDBuffer2D& image, const ImageWindowingInfos& windowing) {
    if (!image.IsValid()) return {};
    int smallest = std::numeric_limits<int>::max();
    int largest = std::numeric_limits<int>::min();
    for (int channel = 0; channel < image.components; ++channel) {
        int minimum = 0, maximum = 0;
        if (!GetChannelMinMax8(GetBufferTools(), image, minimum, maximum, channel)) return {};
        smallest = std::min(smallest, minimum);
        largest = std::max(largest, maximum);
    }
    const auto rescale = [&windowing](int value) {
        return Truncate((value - windowing.offset) * windowing.slope + windowing.intercept);
    };
    // A negative slope exchanges the two.
    const auto [low, high] = std::minmax({rescale(smallest), rescale(largest)});
    return WindowLevel{(low + high) >> 1, high - low};
}

int ComputeDragStep(int movement, int range, int pageExtent) {
    return Truncate(static_cast<double>(movement) * range / std::max(pageExtent, 1));
}

}  // namespace Viewer
