#include "gui/controls/annotations/RulerTicks.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "datamodel/values/Numbers.h"
#include "gui/controls/annotations/CoordinateMapping.h"

namespace {

constexpr double kMajorSpacing = 10;

std::int64_t Whole(double value) {
    return static_cast<std::int64_t>(std::clamp(std::floor(value + 0.5), -1e18, 1e18));
}

std::string TimeText(double value) {
    const std::int64_t seconds = Whole(std::abs(value));
    const auto sixtieths = [](std::int64_t count) {
        return ":" + BrelmontDental::DataModule::IntToStringWidth(static_cast<int>(count % 60), 2);
    };
    const std::string sign = value < 0 ? "-" : "";
    if (seconds < 60) return sign + std::to_string(seconds);
    if (seconds < 3600) return sign + std::to_string(seconds / 60) + sixtieths(seconds);
    return sign + std::to_string(seconds / 3600) + sixtieths(seconds / 60) + sixtieths(seconds);
}

std::string LabelText(const RulerScale& scale, double value, bool major) {
    if (value < 0 && value > -1) value = 0;
    std::string text;
    if (scale.format != RulerFormat::Time) {
        text = std::to_string(Whole(value));
    } else if (major) {
        text = TimeText(value);
    }
    return scale.units.empty() ? text : text + " " + scale.units;
}

RulerTick MinorTick(const RulerScale& scale, int pixel, double value) {
    const bool halfway = std::fmod(value, kMajorSpacing / 2) == 0;
    const bool underMajor = std::fmod(value, kMajorSpacing) == 0;
    return {pixel, halfway ? (scale.tickLength * 3) >> 2 : scale.tickLength / 2,
            underMajor ? std::string() : LabelText(scale, value, false)};
}

}  // namespace

RulerTicks LayOutRuler(const RulerScale& scale) {
    const double range = scale.maximum - scale.minimum;
    if (scale.length < 1 || !std::isfinite(range)) return {};

    RulerTicks ticks;
    const auto addMajor = [&](int pixel, double value) {
        if (std::ssize(ticks.major) <= scale.length)
            ticks.major.push_back({pixel, scale.tickLength, LabelText(scale, value, true)});
    };
    const auto addEdges = [&] {
        if (!scale.labelEdges) return;
        addMajor(0, scale.minimum);
        addMajor(scale.length, scale.maximum);
    };

    addEdges();
    if (scale.minimum * scale.maximum < 0) addMajor(ToDevice(-scale.minimum / range * scale.length), 0);

    // A tick stands on the pixel whose far edge is the first to pass its value.
    const double perPixel = range / scale.length;
    const double sign = perPixel > 0 ? 1 : -1;
    double value = scale.minimum - perPixel / 2;
    double lastMinor = std::floor(sign * value);
    double lastMajor = std::floor(sign * value / kMajorSpacing);
    for (int pixel = 0; pixel <= std::min(scale.length, kDeviceLimit); ++pixel) {
        value += perPixel;
        if (const double index = std::floor(sign * value); scale.showMinorTicks && index > lastMinor) {
            ticks.minor.push_back(MinorTick(scale, pixel, index * sign));
            lastMinor = index;
        }
        if (const double index = std::floor(sign * value / kMajorSpacing); index > lastMajor) {
            addMajor(pixel, index * sign * kMajorSpacing);
            lastMajor = index;
        }
    }
    addEdges();
    return ticks;
}

std::size_t LabelStride(const std::vector<RulerTick>& ticks, int extent) {
    if (ticks.size() < 2) return 1;
    const double spacing = (ticks.back().pixel - ticks.front().pixel) / (ticks.size() - 1.0);
    for (std::size_t decade = 1;; decade *= 10) {
        for (const std::size_t stride : {decade, 2 * decade, 5 * decade})
            if (stride * spacing >= extent || stride >= ticks.size()) return stride;
    }
}
