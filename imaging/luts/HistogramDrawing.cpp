#include "imaging/luts/HistogramDrawing.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/Drawing.h"
#include "imaging/buffertools/PlaneOps.h"

namespace {

// The count that the full height stands for.
std::uint32_t FullHeightCount(const BDHistogram& histogram, unsigned flags) {
    std::uint32_t highest = 0;
    for (int i = 0; i < histogram.GetChannelCount(); ++i) {
        std::uint32_t peak = 0;
        histogram.GetPeakCount(peak, 0, histogram.GetBinCount(), i);
        highest = std::max(highest, peak);
    }
    if (!(flags & kHistogramLimitScale) || highest == 0) return highest;
    std::uint64_t total = 0;
    histogram.SumCounts(total, 0, histogram.GetBinCount(), 0);
    const std::uint64_t mean = total / histogram.GetBinCount();
    std::uint64_t limited = highest;
    if (total / 64 < highest) {
        limited = total / 64;
    } else if (4 * mean < highest) {
        limited = 16 * mean;
    }
    // A small image has fewer samples than there are bins.
    return static_cast<std::uint32_t>(std::max<std::uint64_t>(limited, 1));
}

bool DrawLutChannel(const BufferTools* tools, const BDLut& lut, int channel, const BDBuffer2D& plane) {
    // Columns in fixed point, with as many bits of fraction as the table has input bits.
    const int bits = lut.GetInputBits();
    const std::int64_t half = std::int64_t{1} << (bits - 1);
    const std::int64_t step =
        std::max<std::int64_t>((half + (std::int64_t{plane.width - 1} << bits)) / (lut.GetSize() - 1), 1);
    const std::int64_t largest = (1 << lut.GetOutputBits()) - 1;

    std::vector<int> values(lut.GetSize());
    if (!lut.GetValues(0, values, channel)) return false;
    const auto rowOf = [&](int k) {
        return static_cast<int>((largest - values[k]) * (plane.height - 1) / largest);
    };
    int lastX = 0;
    int lastY = rowOf(0);
    for (int k = 1; k < lut.GetSize(); ++k) {
        const int x = static_cast<int>((half + k * step) >> bits);
        const int y = rowOf(k);
        if (k > 1 && x == lastX && y == lastY) continue;
        if (!DrawLineValue(tools, plane, lastX, lastY, x, y, plane.GetMaxValue())) return false;
        lastX = x;
        lastY = y;
    }
    return true;
}

}  // namespace

bool DrawHistogramBackground(const BufferTools* tools, const BDBuffer2D& image, unsigned flags,
                             int background, int gridValue) {
    if (!tools || !image.IsValid()) return false;
    if ((flags & kHistogramBackground) && !SetBufferValue(tools, image, background)) return false;
    if (!(flags & kHistogramGrid) || gridValue == background) return true;
    for (int i = 1; i <= 4; ++i) {
        const int x = (image.width - 1) * i / 5;
        if (!DrawVerticalLine(tools, image, x, 0, image.height, std::array{gridValue})) return false;
    }
    return true;
}

bool DrawHistogramBars(const BufferTools* tools, const BDBuffer2D& image, unsigned flags,
                       const BDHistogram& histogram) {
    if (!tools || !image.IsValid() || !histogram.IsValid()) return false;
    const int bins = histogram.GetBinCount();
    const int bits = histogram.GetBits();
    const std::uint32_t fullCount = FullHeightCount(histogram, flags);
    if (fullCount == 0) return true;

    BDHistogram heights(histogram);
    BDHistogram tallest;
    if (!tallest.Create(bits, 1)) return false;
    for (int i = 0; i < heights.GetChannelCount(); ++i) {
        heights.ScaleCounts(image.height, fullCount, 0, bins, i);
        HistogramMaxMerge(heights, i, tallest, 0);
    }

    const int barWidth = std::max((bins / 2 + image.width) >> bits, 1);
    const std::int64_t largest = image.GetMaxValue();
    for (int p = 0; p < image.components; ++p) {
        BDBuffer2D plane;
        if (!image.GetPlane(plane, p)) return false;
        const auto own = std::as_const(heights).GetBins(p % heights.GetChannelCount());
        const auto all = std::as_const(tallest).GetBins(0);
        for (int j = 0; j < bins; ++j) {
            const int x = static_cast<int>((static_cast<std::int64_t>(j) * image.width) >> bits);
            const int height = static_cast<int>(std::min<std::uint32_t>(own[j], image.height));
            const int highest = static_cast<int>(std::min<std::uint32_t>(all[j], image.height));
            const std::int64_t grey = bins == largest + 1 ? j : j * largest / (bins - 1);
            const int value = static_cast<int>(flags & kHistogramGreyRamp ? grey : largest);
            if (!DrawFilledRectangle(tools, plane, x, image.height - highest, barWidth, highest - height,
                                     std::array{image.GetMinValue()}) ||
                !DrawFilledRectangle(tools, plane, x, image.height - height, barWidth, height,
                                     std::array{value})) {
                return false;
            }
        }
    }
    return true;
}

bool DrawHistogramLayers(const BufferTools* tools, const BDBuffer2D& image, unsigned flags,
                         const BDHistogram& histogram, int background, int gridValue) {
    return image.width > 0 && image.height > 0 &&
           DrawHistogramBackground(tools, image, flags, background, gridValue) &&
           DrawHistogramBars(tools, image, flags, histogram);
}

bool DrawHistogramImage(const BufferTools* tools, const BDHistogram& histogram, const BDBuffer2D& image,
                        unsigned flags) {
    const std::int64_t largest = image.GetMaxValue();
    return DrawHistogramLayers(tools, image, flags, histogram, static_cast<int>(largest * 3 >> 2),
                               static_cast<int>(largest >> 1));
}

bool DrawLutCurve(const BufferTools* tools, const BDLut& lut, const BDBuffer2D& image) {
    if (!tools || !lut.IsValid() || lut.GetOutputBits() <= 0) return false;
    if (!image.IsValid() || image.GetContainerBits() != 8) return false;
    BDImageMemory curve;
    BDBuffer2D firstPlane;
    if (!curve.Create(image) || !SetBufferValue(tools, curve, 0) || !curve.GetPlane(firstPlane, 0))
        return false;
    for (int channel = 0; channel < lut.GetChannelCount(); ++channel) {
        BDBuffer2D plane;
        if (!curve.GetPlane(plane, channel % curve.components)) return false;
        if (!DrawLutChannel(tools, lut, channel, plane)) return false;
    }
    for (int i = 1; lut.GetChannelCount() < curve.components && i < curve.components; ++i) {
        BDBuffer2D plane;
        if (!curve.GetPlane(plane, i) || !CopyPlanes(tools, firstPlane, plane)) return false;
    }
    return BlendThroughMask(tools, curve, image, &firstPlane, image);
}
