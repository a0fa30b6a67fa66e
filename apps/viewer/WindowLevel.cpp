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

WindowRanges ComputeWindowRanges(int bitsStored, const ImageWindowingInfos& windowing) {
    constexpr int mostBits = 16;
    const int bits = std::clamp(bitsStored, 1, mostBits);
    const int levels = 1 << bits;
    const ImageWindow rescaled = GetWholeRange(windowing, bits);

    WindowRanges ranges;
    ranges.lowestCenter = std::min(-windowing.offset, Truncate(rescaled.center - rescaled.width / 2));
    ranges.highestCenter =
        std::max(levels - windowing.offset, Truncate(rescaled.center + rescaled.width / 2));
    ranges.fullWidth = std::max(levels, Truncate(rescaled.width));
    ranges.widestWidth = std::max(ranges.fullWidth, std::min(2 * ranges.fullWidth, 1 << mostBits));
    for (const ImageWindow& window : windowing.windows) {
        const WindowLevel preset = ToWindowLevel(window);
        ranges.lowestCenter = std::min(ranges.lowestCenter, preset.center);
        ranges.highestCenter = std::max(ranges.highestCenter, preset.center);
        ranges.widestWidth = std::max(ranges.widestWidth, preset.width);
    }
    return ranges;
}

BrightnessContrast ComputeBrightnessContrast(const WindowLevel& window, int largestValue) {
    const float range = largestValue == 0 ? 1e-8f : static_cast<float>(largestValue);
    const int brightness = ToSignedByte(128 - static_cast<float>(window.center) / range * 256);
    const float width = static_cast<float>(window.width) / range;
    if (width < 1.f / 128) return {brightness, 127};
    return {brightness, ToSignedByte((width < 1 ? 1 - width : 1 / width - 1) * 128)};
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
