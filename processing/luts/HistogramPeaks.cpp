// Peaks of a histogram: how far they stand out, and the bell curve of the main one.

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "processing/luts/BDHistogram.h"

namespace {

using Bins = std::span<const std::uint32_t>;

// The bins that are higher than their neighbours, and of a plateau at the end the last one.
std::vector<int> FindPeaks(Bins s) {
    const int last = static_cast<int>(s.size()) - 1;
    std::vector<int> peaks;
    for (int i = 0; i <= last; ++i) {
        const bool rises = i == 0 || s[i] > s[i - 1] || (i == last && s[i] == s[i - 1]);
        const bool falls = i == last || s[i] > s[i + 1] || (i < last - 1 && s[i] == s[i + 1]);
        if (rises && falls) peaks.push_back(i);
    }
    return peaks;
}

// For each bin the lowest count on the way back to a bin that is not lower.
template <class Iterator, class IsLower>
std::vector<std::uint32_t> FindValleys(Iterator bin, Iterator end, IsLower isLower) {
    struct Hill {
        std::uint32_t height;
        std::uint32_t valley;
    };
    std::vector<Hill> hills;  // behind the bin, each hides those that were lower
    std::vector<std::uint32_t> valleys;
    valleys.reserve(static_cast<std::size_t>(end - bin));
    for (; bin != end; ++bin) {
        Hill hill{*bin, *bin};
        for (; !hills.empty() && isLower(hills.back().height, hill.height); hills.pop_back()) {
            hill.valley = std::min(hill.valley, hills.back().valley);
        }
        hills.push_back(hill);
        valleys.push_back(hill.valley);
    }
    return valleys;
}

struct Span {
    int left, right;
};

// From the start uphill to a peak, then to where the counts fall to half of it; false when they do not
// before the end of the histogram.
bool FindHalfHeight(Bins smooth, int start, Span& edges) {
    const int last = static_cast<int>(smooth.size()) - 1;
    int peak = start;
    while (peak < last && smooth[peak + 1] >= smooth[peak]) ++peak;
    while (peak > 0 && smooth[peak - 1] >= smooth[peak]) --peak;
    const std::uint32_t half = smooth[peak] / 2;
    edges = {peak - 1, peak + 1};
    while (edges.right <= last && smooth[edges.right] > half) ++edges.right;
    while (edges.left >= 0 && smooth[edges.left] > half) --edges.left;
    return edges.left >= 0 && edges.right <= last;
}

// Widens the span over the feet of the peak and makes it symmetric; false when it leaves the histogram.
bool CoverFeet(Bins counts, int centre, Span& edges) {
    const int last = static_cast<int>(counts.size()) - 1;
    const auto foot = static_cast<std::uint32_t>(
        (std::uint64_t{counts[centre - 1]} + counts[centre] + counts[centre + 1]) / 24);
    const auto isPeak = [&](int bin) { return counts[bin] > foot; };
    while (edges.right < last - 1 && isPeak(edges.right + 1) && isPeak(edges.right + 2)) ++edges.right;
    while (edges.left > 1 && isPeak(edges.left - 1) && isPeak(edges.left - 2)) --edges.left;
    const int reach = std::max(centre - edges.left, edges.right - centre);
    edges = {centre - reach, centre + reach};
    return edges.left >= 0 && edges.right <= last;
}

}  // namespace

bool HistogramPeakProminence(const BDHistogram& source, BDHistogram& destination, int channel) {
    const Bins from = source.GetBins(channel);
    if (from.empty() || &source == &destination || !source.CopyTo(destination)) return false;
    const auto to = destination.GetBins(channel);
    std::fill(to.begin(), to.end(), 0u);
    // A peak stands out above the higher one of the valleys beside it, which reach to higher ground. On the
    // right equal ground is no obstacle.
    const std::vector<std::uint32_t> left = FindValleys(from.begin(), from.end(), std::less<>());
    const std::vector<std::uint32_t> right = FindValleys(from.rbegin(), from.rend(), std::less_equal<>());
    int highest = -1;
    for (const int peak : FindPeaks(from)) {
        const std::uint32_t rightValley = right[right.size() - 1 - peak];
        to[peak] = from[peak] - (peak == 0 ? rightValley : std::max(left[peak], rightValley));
        if (highest < 0 || from[peak] > from[highest]) highest = peak;
    }
    if (highest >= 0) to[highest] = from[highest];
    return true;
}

bool HistogramFitMainPeak(const BDHistogram& histogram, int startBin, int& centre, int& sigma,
                          std::uint32_t& amplitude, int channel) {
    // The share of a normal distribution within one standard deviation.
    constexpr double withinSigma = 0.682;
    const Bins counts = histogram.GetBins(channel);
    const int last = static_cast<int>(counts.size()) - 1;
    int low = 0;
    int high = 0;
    if (startBin < 0 || startBin > last ||
        !HistogramPercentileRange(histogram, 0.01f, 0.01f, low, high, channel)) {
        return false;
    }
    BDHistogram smooth(histogram);
    Span edges;
    if (!HistogramMovingAverage(histogram, std::max((high - low) / 90, 1), smooth, channel) ||
        !FindHalfHeight(smooth.GetBins(channel), startBin, edges)) {
        return false;
    }
    const int middle = (edges.left + edges.right) / 2;
    if (!CoverFeet(counts, middle, edges)) return false;

    std::uint64_t total = 0;
    for (int i = edges.left; i <= edges.right; ++i) total += counts[i];
    const auto target = static_cast<std::uint64_t>(static_cast<double>(total) * withinSigma);
    int width = 0;
    for (std::uint64_t sum = counts[middle]; sum < target; ++width) {
        sum += std::uint64_t{counts[middle + width]} + counts[middle - width];
    }
    if (middle - width < 0 || middle + width > last) return false;

    double mass = counts[middle];
    double bell = 0;
    for (int z = 1; z <= width; ++z) {
        mass += static_cast<double>(counts[middle + z]) + counts[middle - z];
        bell += 2 * std::exp(-static_cast<double>(z) * z / (2.0 * width * width));
    }
    centre = middle;
    sigma = width;
    amplitude = static_cast<std::uint32_t>(width == 0 ? mass : mass / bell);
    return true;
}
