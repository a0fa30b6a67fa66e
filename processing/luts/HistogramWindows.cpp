#include "processing/luts/HistogramWindows.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>
#include <vector>

bool HistogramMedianSmooth(const BDHistogram& source, BDHistogram& destination, int window, int channel) {
    const std::span<const std::uint32_t> from = source.GetBins(channel);
    const std::span<std::uint32_t> to = destination.GetBins(channel);
    if (from.empty() || from.size() != to.size() || window < 1 || window % 2 == 0) return false;

    const auto half = static_cast<std::ptrdiff_t>(window / 2);
    const auto count = static_cast<std::ptrdiff_t>(from.size());
    std::vector<std::uint32_t> values(static_cast<std::size_t>(window));
    for (std::ptrdiff_t bin = 0; bin < count; ++bin) {
        const std::ptrdiff_t first = std::max<std::ptrdiff_t>(bin - half, 0);
        const std::ptrdiff_t last = std::min(bin + half, count - 1);
        const auto filled = std::copy(from.begin() + first, from.begin() + last + 1, values.begin());
        std::fill(filled, values.end(), 0);
        std::nth_element(values.begin(), values.begin() + half, values.end());
        to[static_cast<std::size_t>(bin)] = values[static_cast<std::size_t>(half)];
    }
    return true;
}

bool FillClippedRamp(BDLut& table, int low, int high, int end, int maximum, int channel) {
    if (low < 0 || low >= high || end < high || end > table.GetSize()) return false;

    std::vector<int> values(static_cast<std::size_t>(end), maximum);
    std::fill(values.begin(), values.begin() + low, 0);
    const std::int64_t width = high - low;
    // Long ramps round to the nearest, short ones down.
    const bool rounds = width * maximum > std::numeric_limits<std::int32_t>::max();
    for (std::int64_t step = 0; step < width; ++step) {
        const double exact =
            static_cast<double>(maximum) * static_cast<double>(step) / static_cast<double>(width);
        values[static_cast<std::size_t>(low + step)] = rounds
                                                           ? std::min(maximum, static_cast<int>(exact + 0.5))
                                                           : static_cast<int>(step * maximum / width);
    }
    return table.SetValues(0, values, channel);
}

bool FindAutoWindowBins(const BufferTools* tools, const BDBuffer2D& image, const ImageMargins& margins,
                        float lowFraction, float highFraction, int& low, int& high, int channel) {
    constexpr std::uint32_t scale = 1'000'000'000;
    BDHistogram histogram;
    BDHistogram cumulative;
    if (!(lowFraction >= 0 && lowFraction < highFraction && highFraction <= 1) ||
        !histogram.CreateFor(image) ||
        !ComputeZoneHistogram(tools, image, {}, margins.GetInside(image), histogram) ||
        !cumulative.CreateFor(image) ||
        !HistogramNormalizedCumulative(histogram, cumulative, scale, channel)) {
        return false;
    }
    const std::span<const std::uint32_t> bins = std::as_const(cumulative).GetBins(channel);
    const auto find = [&](auto passes, int& bin) {
        const auto found = std::find_if(bins.begin(), bins.end(), [&](std::uint32_t share) {
            return passes(static_cast<float>(static_cast<double>(share) / scale));
        });
        if (found != bins.end()) bin = static_cast<int>(found - bins.begin());
    };
    find([lowFraction](float share) { return share > lowFraction; }, low);
    find([highFraction](float share) { return share >= highFraction; }, high);
    return true;
}

bool ApplyAutoWindow(const BufferTools* tools, const BDBuffer2D& image, const BDBuffer2D& destination,
                     const ImageMargins& margins, float lowFraction, float highFraction, int channel) {
    BDLut table;
    if (!table.CreateFor(image, true)) return false;
    const int maximum = table.GetSize() - 1;
    int low = 0;
    int high = maximum;
    return FindAutoWindowBins(tools, image, margins, lowFraction, highFraction, low, high, channel) &&
           FillClippedRamp(table, low, high, table.GetSize(), maximum, channel) &&
           ApplyLut(tools, image, destination, table);
}
