#include "processing/luts/PanoGamma.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "processing/luts/HistogramWindows.h"
#include "processing/luts/PanoEnhance.h"

namespace {

constexpr int kBins = 256;
constexpr int kMedianWindow = 5;
// A histogram is smooth enough when its direction changes at most this often.
constexpr int kMostTurns = kBins / 5;
constexpr int kMostPasses = 11;

// A hill that is too small says nothing about the picture.
constexpr double kMinModeMass = 0.04f;
constexpr double kMinVarianceShare = 0.07f;
constexpr double kDominantModeMass = 0.15f;

// How dark the start of the darkest hill comes out.
constexpr double kDarkTarget = 0.05;

// Smoothed counts, and the share of all samples up to each bin.
struct Shape {
    std::vector<double> counts;
    std::vector<double> shares;
    double total = 0;

    // The share to a number of steps between 0 and 1.
    double GetShare(int bin, double steps) const {
        return std::trunc(shares[static_cast<std::size_t>(bin)] * steps + 0.5) / steps;
    }
};

std::vector<double> Accumulate(const std::vector<double>& values) {
    std::vector<double> sums;
    double sum = 0;
    for (const double value : values) sums.push_back(sum += value);
    for (double& share : sums) share = sum > 0 ? share / sum : 0;
    return sums;
}

// Mean over five bins; beyond the ends there is nothing.
Shape MakeShape(std::span<const std::uint32_t> bins) {
    Shape shape;
    for (int bin = 0; bin < kBins; ++bin) {
        double sum = 0;
        for (int i = std::max(bin - 2, 0); i <= std::min(bin + 2, kBins - 1); ++i) {
            sum += bins[static_cast<std::size_t>(i)];
        }
        shape.counts.push_back(sum / 5);
        shape.total += sum / 5;
    }
    shape.shares = Accumulate(shape.counts);
    return shape;
}

// Where the counts begin to rise (a valley) or to fall (a peak).
struct Turn {
    int bin;
    bool falls;
};

std::vector<Turn> FindTurns(const std::vector<double>& counts) {
    std::vector<Turn> turns;
    for (int bin = 0; bin + 1 < kBins; ++bin) {
        const double slope =
            counts[static_cast<std::size_t>(bin) + 1] - counts[static_cast<std::size_t>(bin)];
        if (slope == 0 || (!turns.empty() && turns.back().falls == (slope < 0))) continue;
        turns.push_back({bin, slope < 0});
    }
    return turns;
}

// A hill between two valleys.
struct Mode {
    int start;
    int end;
    int peak;
    double massFraction = 0;
    double variance = 0;
};

std::vector<Mode> FindModes(const Shape& shape, const std::vector<Turn>& turns) {
    std::vector<Mode> modes;
    for (std::size_t i = 0; i + 1 < turns.size();) {
        const std::size_t peak = turns[i].falls ? i : i + 1;
        const std::size_t next = std::min(peak + 1, turns.size() - 1);
        const bool last = next + 1 == turns.size();
        Mode mode{turns[i].bin, last ? kBins - 1 : turns[next].bin - 1, turns[peak].bin};

        double mass = 0;
        double sum = 0;
        double squares = 0;
        for (int bin = mode.start; bin <= mode.end; ++bin) {
            const double count = shape.counts[static_cast<std::size_t>(bin)];
            mass += count;
            sum += count * bin;
            squares += count * bin * bin;
        }
        if (mass > 0) {
            mode.massFraction = mass / shape.total;
            mode.variance = std::max(squares / mass - sum / mass * (sum / mass), 0.0);
            modes.push_back(mode);
        }
        i = next;
    }
    return modes;
}

std::vector<Mode> FindSignificantModes(const std::vector<Mode>& modes) {
    double variances = 0;
    for (const Mode& mode : modes) variances += mode.variance;
    std::vector<Mode> significant;
    for (const Mode& mode : modes) {
        const bool wide = mode.variance >= kMinVarianceShare * variances;
        if ((mode.massFraction >= kMinModeMass && wide) || mode.massFraction >= kDominantModeMass) {
            significant.push_back(mode);
        }
    }
    return significant;
}

// The histogram of the image, smoothed until its shape is simple.
bool AnalyseShape(const BufferTools* tools, const BDBuffer2D& image, const PanoAnalysis& analysis,
                  Shape& shape, std::vector<Turn>& turns) {
    const BDRect zone = analysis.countsInsideMargins ? analysis.margins.GetInside(image) : BDRect();
    BDHistogram full;
    BDHistogram histogram;
    BDHistogram smoothed;
    int filled = 0;
    if (!full.CreateFor(image) || !ComputeZoneHistogram(tools, image, {}, zone, full) ||
        !HistogramRebin8(full, histogram, 0) || !HistogramFillGaps(histogram, filled, 0) ||
        !histogram.CopyTo(smoothed)) {
        return false;
    }
    for (int pass = 0; pass < kMostPasses; ++pass) {
        if (!HistogramMedianSmooth(histogram, smoothed, kMedianWindow, 0) ||
            !HistogramMedianSmooth(smoothed, histogram, kMedianWindow, 0)) {
            return false;
        }
        shape = MakeShape(std::as_const(histogram).GetBins(0));
        turns = FindTurns(shape.counts);
        if (turns.size() <= kMostTurns) break;
    }
    return true;
}

// The share of the samples that may become black, from where the first hill of some size lies.
bool FindBlackShare(const Shape& shape, const std::vector<Mode>& modes, const PanoLutParameters& parameters,
                    double& share) {
    constexpr double steps = 1e7;
    if (modes.empty()) return false;
    const auto found = std::find_if(modes.begin(), modes.end(), [&](const Mode& mode) {
        return mode.massFraction >= parameters.autoPopBlackMinThreshold;
    });
    const Mode& mode = found == modes.end() ? modes.back() : *found;
    int bin = mode.peak;
    if (mode.massFraction > parameters.autoPopBlackThreshold) {
        while (bin >= 0 && shape.GetShare(bin, steps) > parameters.autoPopBlackThreshold) --bin;
        if (bin < 0) bin = mode.peak;
    }
    const double darker = shape.GetShare(bin, steps);
    const double area = Accumulate(shape.shares)[static_cast<std::size_t>(bin)];
    const double roundedArea = std::trunc(area * 1e5 + 0.5) / 1e5;
    if (roundedArea <= 0) return false;
    const double ratio = darker / roundedArea;
    const bool usual = ratio > parameters.autoMinRatio && ratio <= parameters.autoMaxRatio;
    share = usual ? std::min(darker, parameters.autoPopBlackThreshold) : 0.01;
    return true;
}

constexpr double kPower = 0.95;
constexpr double kFirstGamma = 1.1;
constexpr double kTolerance = 0.01;
constexpr int kMostSteps = 10000;

// Where the curve is looked at for a bin.
double GetPosition(int bin) { return (bin + 1.0) / kBins; }

// The weight that brings the start of the first hill down to its target.
double FindWeight(double x) {
    constexpr double step = 0.05;
    double weight = 1;
    for (int i = 0; i < kMostSteps; ++i) {
        const double y = weight * std::pow(x, kPower);
        if (y > kDarkTarget) {
            weight -= step;
        } else if (y < kDarkTarget - kTolerance && weight != 0) {
            weight += step / 3;
        } else {
            break;
        }
    }
    return std::min(weight, 1.0);
}

// The gamma that brings the main peak down to its target.
double FindGamma(double x, double target, double weight) {
    constexpr double step = 0.1;
    const double base = weight * std::pow(x, kPower);
    if (base > target) target = base + 0.02f;
    double gamma = kFirstGamma;
    for (int i = 0; i < kMostSteps; ++i) {
        const double y = base + (1 - weight) * std::pow(x, gamma);
        if (y > target) {
            gamma += step;
        } else if (y < target - kTolerance && gamma != kFirstGamma) {
            gamma -= step / 3;
        } else {
            break;
        }
    }
    return gamma;
}

PanoCurve FitCurve(const Shape& shape, const std::vector<Mode>& modes, double peakFactor) {
    double mass = 0;
    double sum = 0;
    for (const Mode& mode : modes) {
        mass += mode.massFraction;
        sum += mode.massFraction * mode.peak;
    }
    const int peak = modes.size() == 1 ? modes.front().peak : static_cast<int>(sum / mass);
    const double target = shape.GetShare(peak, 100) * peakFactor;
    if (static_cast<double>(peak) / kBins < target) return {};  // dark enough as it is

    const int start = modes.front().start;
    const double weight = static_cast<double>(start) / kBins <= 0.15 ? 0.2 : FindWeight(GetPosition(start));
    const double gamma = FindGamma(GetPosition(peak), target, weight);
    return {static_cast<float>(kPower), static_cast<float>(gamma), static_cast<float>(weight)};
}

}  // namespace

bool GetGammaLutParameters(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                           const PanoAnalysis& analysis, double lowFraction, double highFraction,
                           const PanoLutParameters* parameters, PanoCurve& curve) {
    if (!source.IsValid() || !source.HasSameFormat(destination)) return false;
    // What the light and the heavy blur see is needed again; otherwise the destination serves.
    BDImage stretched;
    if (analysis.enhances && !stretched.Create(source)) return false;
    const BDBuffer2D& working = analysis.enhances ? stretched : destination;
    const auto stretch = [&](const BDBuffer2D& image, double low, double high) {
        return ApplyAutoWindow(tools, image, working, analysis.margins, static_cast<float>(low),
                               static_cast<float>(high), 0);
    };
    // An image that cannot be stretched, such as a flat one, is taken as it is.
    if (!stretch(source, lowFraction, highFraction) && !source.CopyTo(working)) return false;

    bool findsBlack = parameters && !parameters->oldProcessing && parameters->autoBlackValueClipping;
    while (true) {
        Shape shape;
        std::vector<Turn> turns;
        if ((analysis.enhances && !EnhancePanoImage(tools, working, destination, analysis.margins)) ||
            !AnalyseShape(tools, destination, analysis, shape, turns)) {
            return false;
        }
        const std::vector<Mode> modes = FindModes(shape, turns);

        double blackShare = 0;
        if (findsBlack && FindBlackShare(shape, modes, *parameters, blackShare)) {
            findsBlack = false;
            stretch(working, blackShare, parameters->autoHighPercent);
            continue;
        }
        const std::vector<Mode> significant = FindSignificantModes(modes);
        if (significant.empty()) return false;
        curve = FitCurve(shape, significant, parameters ? parameters->coeffGamma : 0.9);
        return true;
    }
}
