#pragma once

// Counts of sample values, channel by channel, and the statistics that automatic tone curves are made from.
//
//     BDHistogram histogram;
//     histogram.CreateFor(image);
//     ComputeHistogram(tools, image, histogram);
//
// Everything here is false for an empty histogram, a channel that does not exist or bins outside of it;
// outputs are then left alone.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

class BDHistogram {
  public:
    // 2^bits bins for each of 1 to 4 channels, all 0; 8 to 16 bits. Empty after a failure.
    bool Create(int bits, int channels);
    // An image of fewer than 8 bits gets 8: ComputeHistogram shifts its samples up.
    bool CreateFor(const BDBuffer2DInfo& image) { return Create(std::max(image.bits, 8), image.components); }
    bool CopyTo(BDHistogram& other) const;

    bool IsValid() const { return !m_counts.empty(); }
    int GetBits() const { return m_bits; }
    int GetBinCount() const { return m_binCount; }
    int GetChannelCount() const { return m_channels; }
    bool HasSameBinCount(const BDHistogram& other) const { return m_binCount == other.m_binCount; }
    // The bins of a channel; empty when there is no such channel.
    std::span<const std::uint32_t> GetBins(int channel) const;
    std::span<std::uint32_t> GetBins(int channel);

    bool GetCount(int bin, std::uint32_t& count, int channel) const;
    bool SetCount(int bin, std::uint32_t count, int channel);
    bool Fill(std::uint32_t count);
    bool FillChannel(int channel, std::uint32_t count);

    // The lowest and the highest bin that is not empty. Without any: the last and the first bin.
    bool GetMin(int& bin, int channel) const;
    bool GetMax(int& bin, int channel) const;
    bool GetRange(int& lowest, int& highest, int channel) const;
    bool SumCounts(std::uint64_t& sum, int first, int count, int channel) const;
    // The largest count of a range and its first bin.
    bool GetPeakBin(int& bin, int first, int count, int channel) const;
    bool GetPeakCount(std::uint32_t& peak, int first, int count, int channel) const;

    // Multiplies the counts of a range by numerator / denominator, to the nearest.
    bool ScaleCounts(std::uint32_t numerator, std::uint32_t denominator, int first, int count, int channel);
    // Median over an odd number of bins; the first and last window / 2 bins stay.
    bool MedianFilterChannel(int window, int channel);

    static bool CopyChannel(const BDHistogram& source, int sourceChannel, BDHistogram& destination,
                            int destinationChannel);

  private:
    std::span<const std::uint32_t> GetRangeOf(int first, int count, int channel) const;

    std::vector<std::uint32_t> m_counts;
    int m_bits = 0;
    int m_binCount = 0;
    int m_channels = 0;
};

// Counts an image of 8 or 16 bits a sample into a histogram that was created before. Where the depths
// differ samples are shifted to fit, and one that falls outside the bins fails the call. A channel that the
// image lacks becomes a copy of the first.
bool ComputeHistogram(const BufferTools* tools, const BDBuffer2D& image, BDHistogram& histogram);

// The bins that cut the given fractions of all samples off at each end. A negative high fraction means the
// same as the low one.
bool HistogramPercentileRange(const BDHistogram& histogram, float lowFraction, float highFraction, int& low,
                              int& high, int channel);
// The first and the last bin with more than the given count. The last and the first bin when there is none.
bool HistogramCountThresholdRange(const BDHistogram& histogram, std::uint32_t lowCount,
                                  std::uint32_t highCount, int& low, int& high, int channel);
// The bins where the sum from the lower (upper) end first exceeds the given count. Where it never does, the
// output keeps the caller's value.
bool HistogramCumulativeCountRange(const BDHistogram& histogram, std::uint32_t lowCount,
                                   std::uint32_t highCount, int& low, int& high, int channel);
// The middle of the first run of windowLength + 1 bins that holds at least minSum samples, else the default.
bool HistogramFirstWindowAbove(const BDHistogram& histogram, int windowLength, std::uint32_t minSum,
                               int defaultBin, int& bin, int channel);
bool HistogramCountNonEmpty(const BDHistogram& histogram, int first, int last, int& count, int channel);

// From one histogram into another of as many bins; not in place unless it says so.
bool HistogramCumulate(const BDHistogram& source, BDHistogram& destination, int channel);
// An odd number of taps, applied unmirrored; taps that fall outside the bins count nothing.
bool HistogramConvolve(const BDHistogram& source, BDHistogram& destination, std::span<const double> kernel,
                       double scale, int channel);
// Mean of 2 * radius + 1 bins; the bins near the ends become 0.
bool HistogramMovingAverage(const BDHistogram& source, int radius, BDHistogram& destination, int channel);
// The larger count of both, in place.
bool HistogramMaxMerge(const BDHistogram& source, int sourceChannel, BDHistogram& destination,
                       int destinationChannel);
// Each peak gets its height above the higher of the valleys that part it from higher ground; all else is 0.
bool HistogramPeakProminence(const BDHistogram& source, BDHistogram& destination, int channel);
// The share of samples up to each bin, times the scale.
bool HistogramNormalizedCumulative(const BDHistogram& source, BDHistogram& destination, std::uint32_t scale,
                                   int channel);
// Makes the destination an 8-bit histogram with the source's channels and fills one of them.
bool HistogramRebin8(const BDHistogram& source, BDHistogram& destination, int channel);

// In place.
// Gives every empty bin between the ends the mean of its neighbours.
bool HistogramFillGaps(BDHistogram& histogram, int& filled, int channel);
// Clears the bins with fewer samples than the threshold, unless that would clear them all.
bool HistogramClearBelow(BDHistogram& histogram, std::uint32_t threshold, int channel);

// A bell curve through the peak that lies uphill from startBin. False when the peak runs into an end of the
// histogram.
bool HistogramFitMainPeak(const BDHistogram& histogram, int startBin, int& centre, int& sigma,
                          std::uint32_t& amplitude, int channel);
