#include "imaging/luts/BDHistogram.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <mutex>
#include <numeric>
#include <vector>

#include "imaging/buffertools/KernelBySize.h"
#include "imaging/buffertools/RowBands.h"
#include "imaging/luts/MedianFilter.h"

namespace {

constexpr std::uint32_t kLargestCount = std::numeric_limits<std::uint32_t>::max();

// To the nearest, limited to what a counter holds; not a number is 0.
std::uint32_t ToCount(double value) {
    if (!(value > 0)) return 0;
    return value < kLargestCount ? static_cast<std::uint32_t>(value + 0.5) : kLargestCount;
}

std::uint64_t Sum(std::span<const std::uint32_t> bins) {
    return std::accumulate(bins.begin(), bins.end(), std::uint64_t{0});
}

// The bins of a channel in two different histograms of one size; empty when they do not match.
struct BinPair {
    std::span<const std::uint32_t> source;
    std::span<std::uint32_t> destination;

    BinPair(const BDHistogram& from, BDHistogram& to, int channel) {
        if (&from == &to || !from.HasSameBinCount(to) || to.GetBins(channel).empty()) return;
        source = from.GetBins(channel);
        destination = to.GetBins(channel);
    }
    bool Exists() const { return !source.empty(); }
};

// The first bin, going up or down, where the running sum exceeds the count; the bins' size when none does.
template <class Iterator>
std::size_t FirstSumAbove(Iterator first, Iterator last, std::uint64_t count) {
    std::uint64_t sum = 0;
    const Iterator found = std::find_if(first, last, [&](std::uint32_t bin) { return (sum += bin) > count; });
    return static_cast<std::size_t>(found - first);
}

}  // namespace

bool BDHistogram::Create(int bits, int channels) {
    *this = BDHistogram();
    if (bits < 8 || bits > 16 || channels < 1 || channels > BDBuffer2D::MaxPlanes) return false;
    m_counts.assign((std::size_t{1} << bits) * channels, 0);
    m_bits = bits;
    m_binCount = 1 << bits;
    m_channels = channels;
    return true;
}

bool BDHistogram::CopyTo(BDHistogram& other) const {
    other = *this;
    return IsValid();
}

std::span<const std::uint32_t> BDHistogram::GetBins(int channel) const {
    if (channel < 0 || channel >= m_channels) return {};
    return std::span(m_counts).subspan(static_cast<std::size_t>(channel) * m_binCount, m_binCount);
}

std::span<std::uint32_t> BDHistogram::GetBins(int channel) {
    if (channel < 0 || channel >= m_channels) return {};
    return std::span(m_counts).subspan(static_cast<std::size_t>(channel) * m_binCount, m_binCount);
}

std::span<const std::uint32_t> BDHistogram::GetRangeOf(int first, int count, int channel) const {
    const auto bins = GetBins(channel);
    if (first < 0 || count < 1 || first > static_cast<int>(bins.size()) - count) return {};
    return bins.subspan(first, count);
}

bool BDHistogram::GetCount(int bin, std::uint32_t& count, int channel) const {
    return GetPeakCount(count, bin, 1, channel);
}

bool BDHistogram::SetCount(int bin, std::uint32_t count, int channel) {
    if (GetRangeOf(bin, 1, channel).empty()) return false;
    GetBins(channel)[bin] = count;
    return true;
}

bool BDHistogram::Fill(std::uint32_t count) {
    std::fill(m_counts.begin(), m_counts.end(), count);
    return IsValid();
}

bool BDHistogram::FillChannel(int channel, std::uint32_t count) {
    const auto bins = GetBins(channel);
    std::fill(bins.begin(), bins.end(), count);
    return !bins.empty();
}

bool BDHistogram::GetMin(int& bin, int channel) const {
    int highest = 0;
    return GetRange(bin, highest, channel);
}

bool BDHistogram::GetMax(int& bin, int channel) const {
    int lowest = 0;
    return GetRange(lowest, bin, channel);
}

bool BDHistogram::GetRange(int& lowest, int& highest, int channel) const {
    return HistogramCountThresholdRange(*this, 0, 0, lowest, highest, channel);
}

bool BDHistogram::SumCounts(std::uint64_t& sum, int first, int count, int channel) const {
    const auto range = GetRangeOf(first, count, channel);
    if (range.empty()) return false;
    sum = Sum(range);
    return true;
}

bool BDHistogram::GetPeakBin(int& bin, int first, int count, int channel) const {
    const auto range = GetRangeOf(first, count, channel);
    if (range.empty()) return false;
    bin = first + static_cast<int>(std::max_element(range.begin(), range.end()) - range.begin());
    return true;
}

bool BDHistogram::GetPeakCount(std::uint32_t& peak, int first, int count, int channel) const {
    const auto range = GetRangeOf(first, count, channel);
    if (range.empty()) return false;
    peak = *std::max_element(range.begin(), range.end());
    return true;
}

bool BDHistogram::ScaleCounts(std::uint32_t numerator, std::uint32_t denominator, int first, int count,
                              int channel) {
    if (denominator == 0 || GetRangeOf(first, count, channel).empty()) return false;
    const double factor = static_cast<double>(numerator) / denominator;
    for (std::uint32_t& c : GetBins(channel).subspan(first, count)) c = ToCount(factor * c);
    return true;
}

bool BDHistogram::MedianFilterChannel(int window, int channel) {
    const auto bins = GetBins(channel);
    return !bins.empty() && window > 0 && MedianFilterBuffer1D(bins, window);
}

bool BDHistogram::CopyChannel(const BDHistogram& source, int sourceChannel, BDHistogram& destination,
                              int destinationChannel) {
    const auto from = source.GetBins(sourceChannel);
    const auto to = destination.GetBins(destinationChannel);
    if (from.empty() || from.size() > to.size()) return false;
    std::copy(from.begin(), from.end(), to.begin());
    return true;
}

namespace {

template <class Sample>
bool CountShifted(const BDBuffer2D& plane, int shift, std::span<std::uint32_t> bins) {
    for (int y = 0; y < plane.height; ++y) {
        const Sample* samples = plane.GetRowAs<const Sample>(0, y);
        for (int x = 0; x < plane.width; ++x) {
            const auto bin = static_cast<std::size_t>(ShiftValue(samples[x], shift));
            if (bin >= bins.size()) return false;
            ++bins[bin];
        }
    }
    return true;
}

bool CountPlane(const BufferTools* tools, const BDBuffer2D& plane, int shift, std::span<std::uint32_t> bins) {
    if (shift == 0) {
        return KernelBySize(plane, &BufferTools::Histogram8u, &BufferTools::Histogram16u, [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(plane, 0), plane.width, plane.height, plane.stride,
                                    bins.data(), static_cast<int>(bins.size()));
        });
    }
    switch (plane.GetContainerBits()) {
        case 8:
            return CountShifted<std::uint8_t>(plane, shift, bins);
        case 16:
            return CountShifted<std::uint16_t>(plane, shift, bins);
        default:
            return false;
    }
}

// Each processor counts a band of rows for itself.
bool CountInBands(const BufferTools* tools, const BDBuffer2D& plane, int shift,
                  std::span<std::uint32_t> bins) {
    std::fill(bins.begin(), bins.end(), 0u);
    std::mutex mutex;
    bool counted = true;
    const bool done = ForRowBands(plane.height, [&](int first, int last) {
        BDBuffer2D band = plane;
        band.plane[0] = plane.GetRow(0, first);
        band.height = last - first;
        std::vector<std::uint32_t> own(bins.size());
        const bool isCounted = CountPlane(tools, band, shift, own);
        const std::lock_guard lock(mutex);
        counted = counted && isCounted;
        std::transform(own.begin(), own.end(), bins.begin(), bins.begin(), std::plus<>());
    });
    return done && counted;
}

}  // namespace

bool ComputeHistogram(const BufferTools* tools, const BDBuffer2D& image, BDHistogram& histogram) {
    if (!tools || !histogram.IsValid() || !image.IsValid()) return false;
    const int shift = image.bits - histogram.GetBits();
    for (int i = 0; i < histogram.GetChannelCount(); ++i) {
        BDBuffer2D plane;
        const bool counted =
            i < image.components
                ? image.GetPlane(plane, i) && CountInBands(tools, plane, shift, histogram.GetBins(i))
                : BDHistogram::CopyChannel(histogram, 0, histogram, i);
        if (!counted) return false;
    }
    return true;
}

bool HistogramPercentileRange(const BDHistogram& histogram, float lowFraction, float highFraction, int& low,
                              int& high, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty()) return false;
    if (highFraction < 0) highFraction = lowFraction;
    const auto total = static_cast<double>(Sum(bins));
    const auto thresholdOf = [&](float fraction) {
        return fraction > 0 ? static_cast<std::uint64_t>(std::min(total * fraction, total) + 0.5) : 0;
    };
    const std::size_t last = bins.size() - 1;
    const std::size_t fromEnd =
        std::min(FirstSumAbove(bins.rbegin(), bins.rend(), thresholdOf(highFraction)), last);
    const std::size_t top = last - fromEnd;
    high = static_cast<int>(top);
    low = static_cast<int>(std::min(FirstSumAbove(bins.begin(), bins.end(), thresholdOf(lowFraction)), top));
    return true;
}

bool HistogramCountThresholdRange(const BDHistogram& histogram, std::uint32_t lowCount,
                                  std::uint32_t highCount, int& low, int& high, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty()) return false;
    const int last = static_cast<int>(bins.size()) - 1;
    low = 0;
    while (low < last && bins[low] <= lowCount) ++low;
    high = last;
    while (high > 0 && bins[high] <= highCount) --high;
    return true;
}

bool HistogramCumulativeCountRange(const BDHistogram& histogram, std::uint32_t lowCount,
                                   std::uint32_t highCount, int& low, int& high, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty()) return false;
    const std::size_t fromStart = FirstSumAbove(bins.begin(), bins.end(), lowCount);
    const std::size_t fromEnd = FirstSumAbove(bins.rbegin(), bins.rend(), highCount);
    if (fromStart < bins.size()) low = static_cast<int>(fromStart);
    if (fromEnd < bins.size() - 1) high = static_cast<int>(bins.size() - 1 - fromEnd);
    return true;
}

bool HistogramFirstWindowAbove(const BDHistogram& histogram, int windowLength, std::uint32_t minSum,
                               int defaultBin, int& bin, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty() || windowLength < 0) return false;
    bin = defaultBin;
    const int windows = static_cast<int>(bins.size()) - windowLength - 1;
    if (windows < 1) return true;
    std::uint64_t sum = Sum(bins.first(windowLength));
    for (int i = 0; i < windows; ++i) {
        sum += bins[i + windowLength];
        if (sum >= minSum) {
            bin = i + windowLength / 2;
            return true;
        }
        sum -= bins[i];
    }
    return true;
}

bool HistogramCountNonEmpty(const BDHistogram& histogram, int first, int last, int& count, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty() || first < 0) return false;
    count = 0;
    for (int i = first; i <= std::min(last, histogram.GetBinCount() - 1); ++i) count += bins[i] != 0;
    return true;
}

bool HistogramCumulate(const BDHistogram& source, BDHistogram& destination, int channel) {
    const BinPair bins(source, destination, channel);
    if (!bins.Exists()) return false;
    std::partial_sum(bins.source.begin(), bins.source.end(), bins.destination.begin());
    return true;
}

bool HistogramConvolve(const BDHistogram& source, BDHistogram& destination, std::span<const double> kernel,
                       double scale, int channel) {
    const BinPair bins(source, destination, channel);
    if (!bins.Exists() || kernel.size() % 2 == 0 || kernel.size() > bins.source.size()) return false;
    const auto count = static_cast<std::ptrdiff_t>(bins.source.size());
    const auto length = static_cast<std::ptrdiff_t>(kernel.size());
    for (std::ptrdiff_t i = 0; i < count; ++i) {
        const std::ptrdiff_t first = i - length / 2;
        double sum = 0;
        for (std::ptrdiff_t t = std::max<std::ptrdiff_t>(-first, 0); t < std::min(length, count - first);
             ++t) {
            sum += kernel[t] * bins.source[first + t];
        }
        bins.destination[i] = ToCount(scale * sum);
    }
    return true;
}

bool HistogramMovingAverage(const BDHistogram& source, int radius, BDHistogram& destination, int channel) {
    const BinPair bins(source, destination, channel);
    if (!bins.Exists() || radius < 0) return false;
    std::fill(bins.destination.begin(), bins.destination.end(), 0u);
    const auto window = 2 * static_cast<std::size_t>(radius) + 1;
    if (window > bins.source.size()) return true;
    std::uint64_t sum = Sum(bins.source.first(window - 1));
    for (std::size_t first = 0; first + window <= bins.source.size(); ++first) {
        sum += bins.source[first + window - 1];
        bins.destination[first + radius] = static_cast<std::uint32_t>(sum / window);
        sum -= bins.source[first];
    }
    return true;
}

bool HistogramMaxMerge(const BDHistogram& source, int sourceChannel, BDHistogram& destination,
                       int destinationChannel) {
    const auto from = source.GetBins(sourceChannel);
    const auto to = destination.GetBins(destinationChannel);
    if (from.empty() || from.size() != to.size()) return false;
    for (std::size_t i = 0; i < to.size(); ++i) to[i] = std::max(to[i], from[i]);
    return true;
}

bool HistogramNormalizedCumulative(const BDHistogram& source, BDHistogram& destination, std::uint32_t scale,
                                   int channel) {
    const BinPair bins(source, destination, channel);
    if (!bins.Exists()) return false;
    const auto total = static_cast<double>(std::max<std::uint64_t>(Sum(bins.source), 1));
    std::uint64_t sum = 0;
    for (std::size_t i = 0; i < bins.source.size(); ++i) {
        sum += bins.source[i];
        bins.destination[i] = ToCount(static_cast<double>(sum) / total * scale);
    }
    return true;
}

bool HistogramRebin8(const BDHistogram& source, BDHistogram& destination, int channel) {
    const auto from = source.GetBins(channel);
    if (from.empty() || &source == &destination || !destination.Create(8, source.GetChannelCount()))
        return false;
    const auto to = destination.GetBins(channel);
    for (std::size_t i = 0; i < from.size(); ++i) {
        to[static_cast<std::size_t>(255.0 * i / (from.size() - 1) + 0.5)] += from[i];
    }
    return true;
}

bool HistogramFillGaps(BDHistogram& histogram, int& filled, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty()) return false;
    filled = 0;
    for (std::size_t i = 1; i + 1 < bins.size(); ++i) {
        if (bins[i] != 0) continue;
        bins[i] = static_cast<std::uint32_t>((std::uint64_t{bins[i - 1]} + bins[i + 1]) >> 1);
        ++filled;
    }
    return true;
}

bool HistogramClearBelow(BDHistogram& histogram, std::uint32_t threshold, int channel) {
    const auto bins = histogram.GetBins(channel);
    if (bins.empty()) return false;
    if (threshold >= *std::max_element(bins.begin(), bins.end())) return true;
    std::replace_if(
        bins.begin(), bins.end(), [&](std::uint32_t count) { return count < threshold; }, 0u);
    return true;
}
