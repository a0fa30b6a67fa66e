#include "processing/filters/CephCurves.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "imaging/buffertools/RowBands.h"
#include "processing/algorithms/CrFamilies.h"
#include "processing/filters/Truncate.h"
#include "processing/luts/BDZone.h"

namespace {

constexpr int kWindowBorder = 100;
constexpr int kSmoothingWindow = 500;

std::uint64_t Sum(std::span<const std::uint32_t> counts) {
    std::uint64_t sum = 0;
    for (const std::uint32_t count : counts) sum += count;
    return sum;
}

BDRect GetInside(const BDBuffer2D& image, int border) {
    return ImageMargins{border, border, border, border}.GetInside(image);
}

bool CountSamples(const BufferTools* tools, const BDBuffer2D& image, BDHistogram& histogram, int border = 0) {
    return histogram.CreateFor(image) && CephCountInside(tools, image, border, histogram);
}

// Answers at once for any range of bins what it holds.
class ClassSums {
  public:
    explicit ClassSums(std::span<const std::uint32_t> counts) : m_sums(counts.size() + 1) {
        for (std::size_t i = 0; i < counts.size(); ++i) {
            const std::uint64_t moment = counts[i] * std::uint64_t{i};
            m_sums[i + 1] = {m_sums[i].count + counts[i], m_sums[i].moment + moment,
                             m_sums[i].square + moment * i};
        }
    }

    double GetMean(int first, int last) const {
        const Sums sums = GetSums(first, last);
        return sums.count == 0 ? 0 : static_cast<double>(sums.moment) / static_cast<double>(sums.count);
    }
    // The sum of squared distances from the bin after the mean; 0 when the mean is 0.
    double GetScatter(int first, int last) const {
        const Sums sums = GetSums(first, last);
        if (sums.moment == 0) return 0;
        const auto count = static_cast<double>(sums.count);
        const auto moment = static_cast<double>(sums.moment);
        return static_cast<double>(sums.square) - moment * (moment / count) + count;
    }

  private:
    struct Sums {
        std::uint64_t count = 0;
        std::uint64_t moment = 0;
        std::uint64_t square = 0;
    };
    Sums GetSums(int first, int last) const {
        if (last < first) return {};
        const Sums& from = m_sums[first];
        const Sums& to = m_sums[last + 1];
        return {to.count - from.count, to.moment - from.moment, to.square - from.square};
    }

    std::vector<Sums> m_sums;
};

// Parts the bins that stand out above the mean count where both parts scatter least; 0 when nothing is won.
int CephOtsuSplit(std::span<const std::uint32_t> counts) {
    const int size = static_cast<int>(counts.size());
    const auto mean = Truncate<std::uint32_t>(static_cast<double>(Sum(counts)) / size + 0.5);
    std::vector<std::uint32_t> peaks(counts.size());
    for (int i = 1; i < size; ++i) peaks[i] = counts[i - 1] > mean ? counts[i - 1] - mean : 0;
    if (Sum(peaks) * 100 < counts.size()) return 0;

    const auto isOccupied = [](std::uint32_t count) { return count != 0; };
    const int first = static_cast<int>(std::find_if(peaks.begin(), peaks.end(), isOccupied) - peaks.begin());
    const int last =
        size - 1 - static_cast<int>(std::find_if(peaks.rbegin(), peaks.rend(), isOccupied) - peaks.rbegin());
    const ClassSums sums(peaks);
    double best = sums.GetScatter(first, last);
    int split = 0;
    for (int i = first; i <= last; ++i) {
        const double scatter = sums.GetScatter(first, i) + sums.GetScatter(i + 1, last);
        if (scatter < best) {
            best = scatter;
            split = i;
        }
    }
    return split;
}

struct ClassThresholds {
    int first = 0;
    int second = 0;
    int third = 0;
    double darkMean = 0;  // of the class below the first threshold
};

ClassThresholds FindClassThresholds(std::span<const std::uint32_t> counts) {
    const int size = static_cast<int>(counts.size() - 1) / 8;
    const int step = static_cast<int>(counts.size()) / size;
    std::vector<std::uint32_t> sampled(size);
    for (int i = 0; i < size; ++i) sampled[i] = counts[static_cast<std::size_t>(i) * step];
    sampled[0] = sampled[1];

    ClassThresholds result;
    result.first = CephOtsuSplit(sampled);
    result.darkMean = ClassSums(sampled).GetMean(0, result.first);
    std::fill_n(sampled.begin(), result.first, 0);
    result.second = CephOtsuSplit(sampled);
    const double brightMean = ClassSums(sampled).GetMean(result.second, size - 1);
    for (int i = result.first; i < brightMean; ++i) sampled[i] = 0;
    result.third = CephOtsuSplit(sampled);

    if (brightMean < result.darkMean) result.darkMean = 0;
    result.first *= step;
    result.second *= step;
    result.third *= step;
    result.darkMean *= step;
    return result;
}

}  // namespace

bool CephCountInside(const BufferTools* tools, const BDBuffer2D& image, int border, BDHistogram& histogram) {
    const BDRect inside = GetInside(image, border);
    if (!histogram.Fill(0) || inside.IsEmpty()) return histogram.IsValid();
    BDBuffer2D view;
    return image.GetSubBuffer(view, inside) && ComputeHistogram(tools, view, histogram);
}

bool CephBrightTest(const BufferTools* tools, const BDBuffer2D& image, bool& bright) {
    BDHistogram histogram;
    if (!CountSamples(tools, image, histogram)) return false;
    const std::span<const std::uint32_t> bins = histogram.GetBins(0);
    const std::uint64_t darkest = std::uint64_t(image.width) * image.height / 1000;
    std::size_t scanned = 0;
    for (std::uint64_t sum = 0; scanned < bins.size();) {
        sum += bins[scanned++];
        if (sum >= darkest) break;
    }
    std::size_t top = bins.size() - 1;
    while (top > 0 && bins[top] == 0) --top;
    const std::size_t split = (top + ((top + scanned) >> 1)) >> 1;
    const std::uint64_t above = split + 1 < bins.size() ? Sum(bins.subspan(split + 1)) : 0;
    bright = static_cast<float>(above) / static_cast<float>(Sum(bins)) >= 0.3f;
    return true;
}

bool CephPercentileWindow(const BufferTools* tools, const BDBuffer2D& image, int& low, int& high) {
    // An image without anything inside the frame counts as a whole.
    const int border = GetInside(image, kWindowBorder).IsEmpty() ? 0 : kWindowBorder;
    BDHistogram histogram;
    return CountSamples(tools, image, histogram, border) && histogram.SetCount(0, 0, 0) &&
           HistogramPercentileRange(histogram, 0.01f, 0.0001f, low, high, 0);
}

bool CephFinalWindow(const BufferTools* tools, const BDBuffer2D& image, int& low, int& high) {
    BDHistogram histogram;
    int darkest = 0;
    int brightest = 0;
    if (!CountSamples(tools, image, histogram) || !histogram.GetRange(darkest, brightest, 0)) return false;
    const std::span<const std::uint32_t> bins = histogram.GetBins(0);
    const double samples = static_cast<double>(image.width) * image.height;
    low = darkest;
    for (double sum = 0; 0.01f * samples > sum && low < brightest; ++low) sum += bins[low];
    high = brightest;
    for (double sum = 0; 0.0005f * samples > sum && low < high; --high) sum += bins[high];
    return true;
}

bool CephMinMaxWindow(const BufferTools* tools, const BDBuffer2D& image, int& low, int& high) {
    BDHistogram histogram;
    return CountSamples(tools, image, histogram) && histogram.GetRange(low, high, 0);
}

bool CephToneCurveLut(BDLut& table, int low, int high, bool stretch) {
    const int lowValue = stretch ? 0 : low;
    const int highValue = stretch ? (1 << table.GetOutputBits()) - 1 : high;
    std::vector<int> values(table.GetSize(), highValue);
    for (int i = 0; i < table.GetSize() && i <= high; ++i) {
        const double way = i <= low ? 0 : static_cast<double>(i - low) / (high - low);
        const double cube = way * way * way;
        const double rise = 0.35 * std::sqrt(way) + 0.65 * (cube * cube) * (cube * cube);
        values[i] = Truncate(rise * (highValue - lowValue) + lowValue + 0.5);
    }
    return table.SetValues(0, values, 0);
}

void CephSCurve::Fill(std::span<int> table) const {
    const std::int64_t size = std::ssize(table);
    const std::int64_t length = std::int64_t{last} - first;
    const std::int64_t knee = length * kneePercent / 100;
    const std::int64_t rise = std::int64_t{lastValue} - firstValue;
    const auto share = [&](std::int64_t part, std::int64_t whole) -> std::int64_t {
        const double ratio = whole == 0 ? 0 : static_cast<double>(part) / static_cast<double>(whole);
        return Truncate((exponent == 1 ? ratio : std::pow(ratio, exponent)) * 1024);
    };
    const auto set = [&](std::int64_t index, std::int64_t value) {
        if (index >= 0 && index < size) table[index] = static_cast<int>(value);
    };
    ForRows(first, [&](std::int64_t i) { set(i, i * firstValue / first); });
    ForRows(static_cast<int>(knee), [&](std::int64_t i) {
        set(first + i, (1024 - share(knee - i, knee)) * rise / 2048 + firstValue);
    });
    ForRows(static_cast<int>(length - knee + 1), [&](std::int64_t i) {
        set(first + knee + i, (1024 + share(i, length - knee)) * rise / 2048 + firstValue);
    });
    if (size - last == 2)
        set(size - 1, lastValue);
    else {
        ForRows(static_cast<int>(size - last - 1), [&](std::int64_t i) {
            set(last + 1 + i, (size - lastValue - 1) * i / (size - last - 2) + lastValue);
        });
    }
}

bool CephHistogramClasses(const BDHistogram& histogram, const CephClassSettings& settings,
                          CephSCurve& curve) {
    if (!histogram.IsValid()) return false;
    const int maxValue = histogram.GetBinCount() - 1;
    const ClassThresholds classes = FindClassThresholds(histogram.GetBins(0));
    double low = classes.first;
    if (settings.program == CrFamily::CRFAMILY) {
        low = classes.darkMean;
    } else if (settings.submentoVertex) {
        low = (classes.first + classes.second) >> 1;
    }
    double high = classes.third;
    // Without a third class the curve ends at the brightest sample.
    if (high <= low) {
        const auto bins = histogram.GetBins(0);
        high = maxValue;
        while (high > 0 && bins[static_cast<std::size_t>(high)] == 0) --high;
    }
    if (high <= low) {
        curve = {0, maxValue, 0, maxValue, 1, 50};
        return true;
    }

    // As unsigned numbers a value below black counts as one above white.
    const auto limit = static_cast<std::uint32_t>(maxValue);
    auto lowValue = static_cast<std::uint32_t>(Truncate(low * (1 - settings.s100 / 100.0)));
    auto highValue = static_cast<std::uint32_t>(Truncate(high + (maxValue - high) * settings.s200 / 100.0));
    if (highValue < lowValue) {
        lowValue = 0;
        highValue = limit;
    }
    if (lowValue > limit) lowValue = 0;

    curve.first = Truncate(low + 0.5);
    curve.last = Truncate(high + 0.5);
    curve.firstValue = static_cast<int>(lowValue);
    curve.lastValue = static_cast<int>(std::min(highValue, limit));
    curve.exponent = settings.exponent.value_or(settings.submentoVertex ? 0.75 : 0.85);
    curve.kneePercent = settings.submentoVertex ? 50 : 60;
    return true;
}

bool CephSCurveLut(const CephSCurve& curve, BDLut& table) {
    std::vector<int> values(table.GetSize());
    curve.Fill(values);
    MovingAverage(values, kSmoothingWindow);
    return table.SetValues(0, values, 0);
}

void MovingAverage(std::span<int> values, int window) {
    const std::vector<int> source(values.begin(), values.end());
    const auto at = [&](std::size_t i) { return std::int64_t{std::max(source[i], 0)}; };
    const double scale = 1.0 / window;
    std::int64_t sum = 0;
    for (std::size_t i = 0; i < source.size(); ++i) {
        // Half a unit keeps the quotient clear of the integers, where the reciprocal could round it down.
        values[i] = static_cast<int>((static_cast<double>(sum) + 0.5) * scale);
        sum += at(i);
        if (i >= static_cast<std::size_t>(window)) sum -= at(i - window);
    }
}
