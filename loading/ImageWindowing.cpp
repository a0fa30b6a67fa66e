#include "loading/ImageWindowing.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include "datamodel/values/ImagePixel.h"
#include "imaging/luts/LutFillers.h"

namespace {

using namespace BrelmontDental::DataModule;

double ClampToInt(double value) {
    return std::clamp(value, double{std::numeric_limits<int>::min()},
                      double{std::numeric_limits<int>::max()});
}

// Nothing for a window that is not there or shows nothing.
std::optional<ImageWindow> GetWindow(const ImagePixelDataType& pixel, unsigned int index) {
    const WindowDataType& window = pixel.VOILUT.Windows.GetAt(index);
    const double center = window.Center.GetValue();
    const double width = window.Width.GetValue();
    if (window.IsEmpty() || !std::isfinite(center) || !std::isfinite(width) || width <= 0) return {};
    return ImageWindow{ClampToInt(center), ClampToInt(width)};
}

// DICOM ends a window one whole value below its upper edge, which leaves next to nothing of a narrower one.
// Such a window is meant from edge to edge.
bool IsNarrow(const ImageWindow& window) { return window.width < 2; }

bool IsTooFine(const ImageWindowingInfos& windowing, int bits) {
    constexpr double greyLevels = 256;
    const double step = std::abs(windowing.slope);
    return step < 1 &&
           (std::ldexp(step, bits) < greyLevels || std::ranges::any_of(windowing.windows, IsNarrow));
}

// The pictures stay what they are.
void LeaveOutRescale(ImageWindowingInfos& windowing) {
    // 0.6 / 0.0002 must not come out just below 3000.
    const auto tidy = [](double value) { return ClampToInt(std::round(value * 1024) / 1024); };
    for (ImageWindow& window : windowing.windows) {
        const double last = IsNarrow(window) ? 0 : 1;
        window.center = tidy((window.center - last / 2 - windowing.intercept) / windowing.slope + last / 2);
        window.width = std::max(tidy((window.width - last) / std::abs(windowing.slope) + last), 1.0);
    }
    windowing.invert = windowing.invert != (windowing.slope < 0);
    windowing.slope = 1;
    windowing.intercept = 0;
}

}  // namespace

ImageWindow GetWholeRange(const ImageWindowingInfos& windowing, int bits) {
    const double first = windowing.intercept - windowing.slope * windowing.offset;
    const double extent = windowing.slope * ((1 << bits) - 1);
    const double width = std::abs(extent) + 1;
    return {ClampToInt(first + std::min(extent, 0.0) + width / 2), ClampToInt(width)};
}

bool ShowsStoredValues(const ImageWindowingInfos& windowing, const ImageWindow& window, int bits) {
    const ImageWindow everything = GetWholeRange(windowing, bits);
    return !windowing.invert && windowing.slope > 0 && window.center == everything.center &&
           window.width == everything.width;
}

ImageWindowingInfos GetWindowing(const ImagePixelDataType& pixel) {
    constexpr int mostBits = 16;
    ImageWindowingInfos windowing;
    const auto& colors = pixel.PhotometricInterpretation;
    windowing.invert = colors.HasValue(PhotometricInterpretation::Monochrome1);
    const int bits = pixel.BitsStored.GetValue();
    if (bits < 1 || bits > mostBits) return windowing;
    if (pixel.PixelRepresentation.HasValue(PixelRepresentation::Signed)) windowing.offset = 1 << (bits - 1);

    // Colours have neither.
    if (windowing.invert || colors.HasValue(PhotometricInterpretation::Monochrome2)) {
        const RescaleDataType& rescale = pixel.ModalityLUT.Rescale;
        const double slope = rescale.RescaleSlope.GetValue();
        const double intercept = rescale.RescaleIntercept.GetValue();
        if (!rescale.IsEmpty() && std::isfinite(slope) && slope != 0 && std::isfinite(intercept)) {
            windowing.slope = slope;
            windowing.intercept = intercept;
        }
        for (unsigned int i = 0; const auto window = GetWindow(pixel, i); ++i)
            windowing.windows.push_back(*window);
        if (IsTooFine(windowing, bits)) LeaveOutRescale(windowing);
    }
    if (windowing.windows.empty()) windowing.windows.push_back(GetWholeRange(windowing, bits));
    return windowing;
}

bool ApplyValueLut(const BDBuffer2D& source, const BDBuffer2D& destination,
                   const ImageWindowingInfos& windowing, const ImageWindow& window) {
    constexpr int leastBits = 8;
    if (source.width != destination.width || source.height != destination.height) return false;
    const BDLutModalityLutAndWindowCenterWindowWidthFiller filler(
        windowing.slope, windowing.intercept, window.center, window.width, windowing.offset, source.bits,
        windowing.invert);
    BDLut lut;
    return lut.Create(std::max(source.bits, leastBits), std::max(destination.bits, leastBits), 1) &&
           lut.Fill(filler, 0) && ApplyLut(GetBufferTools(), source, destination, lut);
}
