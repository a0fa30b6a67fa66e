#include "processing/luts/IntraOralAnalysis.h"

#include <algorithm>
#include <numeric>
#include <utility>
#include <vector>

namespace {

constexpr int kMedianWindow = 3;
constexpr int kDenseWindow = 50;
constexpr std::uint32_t kDenseSum = 50;
constexpr std::uint32_t kSensorCount = 40;
// A valley with more of the samples above it does not end the picture.
constexpr double kMostAboveValley = 0.3;
constexpr int kNone = -1;

int Round(double value) { return static_cast<int>(value + 0.5); }

// A smoothed histogram with its peaks.
struct Landscape {
    BDHistogram smooth;
    BDHistogram peaks;
    int last = 0;           // the last bin
    int dense = 0;          // where the samples get dense,
    bool hasDense = false;  // which they may never do in a small image
    double total = 0;       // of the smoothed counts

    std::span<const std::uint32_t> Counts() const { return smooth.GetBins(0); }
    bool IsPeak(int bin) const { return peaks.GetBins(0)[static_cast<std::size_t>(bin)] != 0; }

    // Sum of the smoothed counts from first to last, as far as these bins exist.
    double Sum(int first, int end) const {
        const std::uint32_t* counts = Counts().data();
        std::uint64_t sum = 0;
        for (int bin = std::max(first, 0); bin <= std::min(end, last); ++bin) sum += counts[bin];
        return static_cast<double>(sum);
    }
    std::vector<int> FindPeaks(int first, int end) const {
        const std::uint32_t* heights = peaks.GetBins(0).data();
        std::vector<int> found;
        for (int bin = std::max(first, 0); bin <= std::min(end, last); ++bin) {
            if (heights[bin] != 0) found.push_back(bin);
        }
        return found;
    }
};

// Peaks below a ten-thousandth of the mass, or a tenth of the highest one, are noise. Without a mass it is
// that of the peaks.
bool MakeLandscape(const BDHistogram& histogram, int darkValue, std::int64_t mass, Landscape& landscape) {
    BDHistogram& smooth = landscape.smooth;
    BDHistogram& peaks = landscape.peaks;
    landscape.last = histogram.GetBinCount() - 1;
    if (!histogram.CopyTo(smooth) || !smooth.MedianFilterChannel(kMedianWindow, 0)) return false;
    ClearEndBins(smooth);
    if (!smooth.CopyTo(peaks) || !HistogramPeakProminence(smooth, peaks, 0)) return false;

    const std::span<std::uint32_t> bins = peaks.GetBins(0);
    for (int bin = 0; bin <= std::min(darkValue, landscape.last); ++bin)
        bins[static_cast<std::size_t>(bin)] = 0;
    if (mass == 0) mass = std::accumulate(bins.begin(), bins.end(), std::int64_t{0});
    const std::uint32_t highest = *std::max_element(bins.begin(), bins.end());
    const int noise = std::max(Round(static_cast<double>(mass) * 0.0001), Round(highest * 0.1));
    landscape.total = landscape.Sum(0, landscape.last);
    if (!HistogramClearBelow(peaks, static_cast<std::uint32_t>(noise), 0) ||
        !HistogramFirstWindowAbove(smooth, kDenseWindow, kDenseSum, kNone, landscape.dense, 0)) {
        return false;
    }
    landscape.hasDense = landscape.dense != kNone;
    if (!landscape.hasDense) landscape.dense = landscape.last - kDenseWindow;
    return true;
}

// The last stretch of the range, where peaks are no longer tissue.
int GetTailStart(const Landscape& landscape) {
    return landscape.last - Round((landscape.last - landscape.dense) * 0.15);
}

// The lowest point between a peak and the one before it; kNone when too much lies above it.
int FindValleyBelow(const Landscape& landscape, int peak) {
    int valley = peak;
    for (int bin = peak - 1; bin >= 0 && !landscape.IsPeak(bin); --bin) {
        const std::span<const std::uint32_t> counts = landscape.Counts();
        if (counts[static_cast<std::size_t>(bin)] <= counts[static_cast<std::size_t>(valley)]) valley = bin;
    }
    const double above = landscape.Sum(valley, landscape.last);
    return above <= landscape.total * kMostAboveValley ? valley : kNone;
}

// A peak with the bell curve that fits it.
struct Bell {
    int bin;
    bool fits = false;
    int centre = 0;
    int sigma = 0;

    Bell(const Landscape& landscape, int peak) : bin(peak), centre(peak) {
        std::uint32_t amplitude = 0;
        fits = HistogramFitMainPeak(landscape.smooth, peak, centre, sigma, amplitude, 0);
        if (fits) return;
        centre = peak;
        sigma = 0;
    }
    int Start() const { return centre - 3 * sigma; }
    int End() const { return centre + 3 * sigma; }
    double GetMass(const Landscape& landscape) const { return landscape.Sum(Start() + 1, End() - 1); }
};

// Of two peaks the second is the bone when it is the heavier one. The end is the first bin that is no longer
// tissue, or kNone.
int ChooseOfTwo(const Landscape& landscape, const Bell& first, const Bell& second, int end) {
    const auto count = [&](int bin) {
        return static_cast<double>(landscape.Counts()[static_cast<std::size_t>(bin)]);
    };
    double firstMass = first.fits ? first.GetMass(landscape) : count(first.bin);
    double secondMass = second.fits ? second.GetMass(landscape) : count(second.bin);
    if (first.fits && second.bin * 0.95 < first.End()) {
        firstMass = 0;
        secondMass = count(second.bin);
    } else if (first.fits && !second.fits) {
        secondMass = landscape.Sum(first.End() + 1, landscape.last);
    } else if (!first.fits && second.fits) {
        firstMass = landscape.Sum(0, second.Start() - 1);
    }
    const bool heavier = firstMass < secondMass && (end == kNone || second.centre < end);
    return heavier ? second.bin : (first.bin + second.bin) / 2;
}

int ChooseOfThree(const Landscape& landscape, const Bell& first, const Bell& second, const Bell& third,
                  int end) {
    if (first.fits && second.fits && third.fits) {
        const bool ordered = first.centre < second.centre && second.centre < third.centre;
        return ordered ? second.bin : ChooseOfTwo(landscape, first, third, end);
    }
    if (first.fits + second.fits + third.fits != 2) return second.bin;

    if (!third.fits && first.End() >= second.bin) return ChooseOfTwo(landscape, first, third, end);
    const Bell& lower = first.fits ? first : second;
    const Bell& upper = third.fits ? third : second;
    const double mass = lower.End() >= upper.Start()
                            ? landscape.Sum(std::min(lower.Start(), upper.Start()) + 1,
                                            std::max(lower.End(), upper.End()) - 1)
                            : lower.GetMass(landscape) + upper.GetMass(landscape);
    // Two peaks that hold most of the picture leave no room for the one without a shape.
    return mass > landscape.total / 2 ? ChooseOfTwo(landscape, lower, upper, end) : second.bin;
}

// The peak of the bone among the candidates, which lie in ascending order.
int ChooseCentre(const Landscape& landscape, const std::vector<int>& candidates, int end) {
    const std::size_t middle = candidates.size() / 2;
    switch (candidates.size()) {
        case 0:
            return 0;
        case 2:
            return ChooseOfTwo(landscape, Bell(landscape, candidates[0]), Bell(landscape, candidates[1]),
                               end);
        case 3:
            return ChooseOfThree(landscape, Bell(landscape, candidates[0]), Bell(landscape, candidates[1]),
                                 Bell(landscape, candidates[2]), end);
        default:
            return candidates.size() % 2 ? candidates[middle]
                                         : (candidates[middle - 1] + candidates[middle]) / 2;
    }
}

}  // namespace

void ClearEndBins(BDHistogram& histogram) {
    histogram.SetCount(0, 0, 0);
    histogram.SetCount(histogram.GetBinCount() - 1, 0, 0);
}

void FindThresholdWindow(const BDHistogram& histogram, std::uint32_t lowCount, std::uint32_t highCount,
                         int& low, int& high) {
    low = 0;
    high = histogram.GetBinCount() - 1;
    HistogramCountThresholdRange(histogram, lowCount, highCount, low, high, 0);
    if (low >= high) histogram.GetRange(low, high, 0);
    if (low < high) return;
    low = 0;
    high = histogram.GetBinCount() - 1;
}

bool FindTissueWindow(const BDHistogram& histogram, std::uint32_t lowCount, std::uint32_t highCount,
                      bool useWindowLow, int& low, int& high) {
    Landscape landscape;
    if (!MakeLandscape(histogram, kNone, 0, landscape)) return false;
    FindThresholdWindow(histogram, lowCount, highCount, low, high);
    const int thresholdLow = low;
    const int thresholdHigh = high;
    if (useWindowLow && landscape.hasDense) low = landscape.dense;

    const int tail = GetTailStart(landscape);
    const std::vector<int> after = landscape.FindPeaks(tail + 1, landscape.last);
    if (!after.empty() && !landscape.FindPeaks(0, tail).empty()) {
        const int valley = FindValleyBelow(landscape, after.front());
        if (valley != kNone) high = valley;
    }
    if (low >= high) {
        low = thresholdLow;
        high = thresholdHigh;
    }
    return true;
}

bool AnalyseSensorImage(const BDHistogram& histogram, std::int64_t area, int darkValue, int& low, int& high,
                        IntraOralBins& bins) {
    BDHistogram exposed;
    BDHistogram unsaturated;
    Landscape landscape;
    int lowest = 0;
    int highest = 0;
    if (!histogram.CopyTo(exposed) || !histogram.CopyTo(unsaturated) ||
        !histogram.GetRange(lowest, highest, 0)) {
        return false;
    }
    if (darkValue >= lowest && darkValue < exposed.GetBinCount()) {
        for (int bin = 0; bin <= darkValue; ++bin) exposed.SetCount(bin, 0, 0);
    }
    bins = {};
    ClearEndBins(unsaturated);
    if (!HistogramPercentileRange(exposed, 0.01f, 0.0f, bins.low, bins.high, 0) ||
        !unsaturated.GetMax(bins.peak, 0) || !MakeLandscape(unsaturated, darkValue, area, landscape)) {
        return false;
    }
    bins.found = true;
    FindThresholdWindow(unsaturated, kSensorCount, kSensorCount, low, high);
    if (landscape.hasDense && landscape.dense < high) low = landscape.dense;

    const std::vector<int> peaks = landscape.FindPeaks(0, landscape.last);
    if (peaks.size() < 2) {
        if (!peaks.empty()) bins.centre = peaks.front();
        return true;
    }
    int tail = GetTailStart(landscape);
    if (peaks.front() > tail) {
        const Bell brightest(landscape, peaks.back());
        tail = brightest.Start();
    }
    int end = kNone;
    const std::vector<int> after = landscape.FindPeaks(tail + 1, landscape.last);
    if (!after.empty()) {
        const int valley = FindValleyBelow(landscape, after.front());
        if (valley != kNone) end = after.front();
        if (valley > low) high = valley;
    }
    // Dark peaks are soft tissue.
    const int dark = lowest + Round((landscape.last - landscape.dense) * 0.25);
    const std::vector<int> candidates = landscape.FindPeaks(dark, end == kNone ? landscape.last : end - 1);
    bins.centre = ChooseCentre(landscape, candidates, end);
    return true;
}
