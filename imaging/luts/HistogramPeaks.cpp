// Peaks of a histogram: how far they stand out, and the bell curve of the main one.

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "imaging/luts/BDHistogram.h"

namespace {

using Bins = std::span<const std::uint32_t>;

// The bins that are higher than their neighbours, and of a plateau at the end the last one.
struct Peaks {
    std::vector<int> bins;
    std::vector<std::uint32_t> heights;
    std::vector<std::uint32_t> gaps;  // the lowest count before each peak and, at last, behind the last one
};

Peaks FindPeaks(Bins s) {
    const std::size_t last = s.size() - 1;
    Peaks peaks;
    peaks.bins.resize(s.size());
    peaks.gaps.resize(s.size() + 1);
    std::size_t count = 0;
    std::uint32_t lowest = s[0];
    // Noise makes peaks where nobody expects them: without branches this takes a fraction of the time.
    const auto visit = [&](std::size_t i, bool isPeak) {
        lowest = std::min(lowest, s[i]);
        peaks.bins[count] = static_cast<int>(i);
        peaks.gaps[count] = lowest;
        count += isPeak ? 1 : 0;
        lowest = isPeak ? s[i] : lowest;
    };
    visit(0, s[0] >= s[1]);
    for (std::size_t i = 1; i < last - 1; ++i) visit(i, (s[i] > s[i - 1]) & (s[i] >= s[i + 1]));
    visit(last - 1, s[last - 1] > s[last - 2] && s[last - 1] > s[last]);
    visit(last, s[last] >= s[last - 1]);
    peaks.bins.resize(count);
    peaks.gaps.resize(count + 1);
    peaks.gaps.back() = lowest;
    for (const int bin : peaks.bins) peaks.heights.push_back(s[bin]);
    return peaks;
}

// For each peak the lowest count on the way back to one that is not lower. The gaps lie before the peaks.
template <class Iterator, class IsLower>
std::vector<std::uint32_t> FindValleys(Iterator height, Iterator end, Iterator gap, IsLower isLower) {
    struct Hill {
        std::uint32_t height;
        std::uint32_t valley;
    };
    std::vector<std::uint32_t> valleys(static_cast<std::size_t>(end - height));
    std::vector<Hill> hills(valleys.size());  // behind the peak, each hides those that were lower
    std::size_t count = 0;
    for (std::uint32_t& valley : valleys) {
        valley = *gap++;
        while (count > 0 && isLower(hills[count - 1].height, *height)) {
            valley = std::min(valley, hills[--count].valley);
        }
        hills[count++] = {*height++, valley};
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
    const Peaks peaks = FindPeaks(from);
    const auto& heights = peaks.heights;
    const auto left = FindValleys(heights.begin(), heights.end(), peaks.gaps.begin(), std::less<>());
    const auto right =
        FindValleys(heights.rbegin(), heights.rend(), peaks.gaps.rbegin(), std::less_equal<>());
    for (std::size_t i = 0; i < heights.size(); ++i) {
        const int bin = peaks.bins[i];
        const std::uint32_t rightValley = right[right.size() - 1 - i];
        to[bin] = heights[i] - (bin == 0 ? rightValley : std::max(left[i], rightValley));
    }
    const auto highest = std::max_element(heights.begin(), heights.end());
    if (highest != heights.end()) to[peaks.bins[highest - heights.begin()]] = *highest;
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
