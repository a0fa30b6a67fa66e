// Counts, means, extremes and histograms of one plane.

#include <cmath>
#include <memory>
#include <new>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

bool IsEmpty(int width, int height) { return width < 1 || height < 1; }

double SampleCount(int width, int height) { return static_cast<double>(width) * height; }

template <class Sample>
WIDE_VECTORS std::int64_t CountInRange(const Sample* src, int width, int height, int low, int high,
                                       int stride) {
    const Sample from = Saturate<Sample>(low);
    const Sample to = Saturate<Sample>(high);
    if (!src || IsEmpty(width, height) || to < from) return -1;
    std::int64_t count = 0;
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, y, stride);
        int inRow = 0;
        for (int x = 0; x < width; ++x) inRow += s[x] >= from && s[x] <= to;
        count += inRow;
    }
    return count;
}

template <class Sample>
float PercentInRange(const Sample* src, int width, int height, int low, int high, int stride) {
    const std::int64_t count = CountInRange(src, width, height, low, high, stride);
    return count < 0 ? 0.0f
                     : static_cast<float>(static_cast<double>(count) * 100 / SampleCount(width, height));
}

// Sums of whole numbers, exact for any image: 32 bits hold a run of 65536 samples.
template <class Sample>
WIDE_VECTORS std::uint64_t Sum(const Sample* src, int width, int height, int stride) {
    constexpr int run = 65536;
    std::uint64_t sum = 0;
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, y, stride);
        for (int first = 0; first < width; first += run) {
            const int last = width - first < run ? width : first + run;
            std::uint32_t part = 0;
            for (int x = first; x < last; ++x) part += s[x];
            sum += part;
        }
    }
    return sum;
}

template <class Sample>
WIDE_VECTORS double SumOfSquares(const Sample* src, int width, int height, int stride) {
    double sum = 0;
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, y, stride);
        std::uint64_t inRow = 0;
        for (int x = 0; x < width; ++x) inRow += static_cast<std::uint32_t>(s[x]) * s[x];
        sum += static_cast<double>(inRow);
    }
    return sum;
}

template <class Sample>
float Mean(const Sample* src, int width, int height, int stride) {
    if (!src || IsEmpty(width, height)) return 0;
    return static_cast<float>(static_cast<double>(Sum(src, width, height, stride)) /
                              SampleCount(width, height));
}

template <class Sample>
bool MeanStdDev(const Sample* src, int width, int height, float& mean, float& deviation, int stride) {
    if (!src || IsEmpty(width, height)) return false;
    const double count = SampleCount(width, height);
    const double average = static_cast<double>(Sum(src, width, height, stride)) / count;
    const double variance = SumOfSquares(src, width, height, stride) / count - average * average;
    mean = static_cast<float>(average);
    // Rounding takes the variance of a flat plane below 0.
    deviation = static_cast<float>(std::sqrt(std::max(variance, 0.0)));
    return true;
}

template <class Sample, class Result>
WIDE_VECTORS bool MinMax(const Sample* src, int width, int height, Result& minimum, Result& maximum,
                         int stride) {
    if (!src || IsEmpty(width, height)) return false;
    Sample low = *src;
    Sample high = *src;
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, y, stride);
        for (int x = 0; x < width; ++x) {
            low = s[x] < low ? s[x] : low;
            high = s[x] > high ? s[x] : high;
        }
    }
    minimum = low;
    maximum = high;
    return true;
}

template <class Sample, class Result>
bool Min(const Sample* src, int width, int height, Result& result, int stride) {
    Result other;
    return MinMax(src, width, height, result, other, stride);
}

template <class Sample, class Result>
bool Max(const Sample* src, int width, int height, Result& result, int stride) {
    Result other;
    return MinMax(src, width, height, other, result, stride);
}

// Neighbouring samples are often equal, and a counter cannot be raised again before its last raise is
// written: four sets of counters, used in turn, keep the processor busy. They cover every sample value, so
// the loop has no test.
template <class Sample>
bool Histogram(const Sample* src, int width, int height, int stride, std::uint32_t* bins, int binCount) {
    constexpr int values = std::numeric_limits<Sample>::max() + 1;
    constexpr int sets = sizeof(Sample) == 1 ? 4 : 2;
    if (!src || !bins || binCount < 0) return false;
    const std::unique_ptr<std::uint32_t[]> counters(new (std::nothrow) std::uint32_t[values * sets]());
    if (!counters) return false;
    for (int y = 0; y < height; ++y) {
        const Sample* s = RowAt(src, y, stride);
        int x = 0;
        for (; x + sets <= width; x += sets) {
            for (int set = 0; set < sets; ++set) ++counters[set * values + s[x + set]];
        }
        for (; x < width; ++x) ++counters[s[x]];
    }
    std::fill_n(bins, binCount, 0u);
    for (int set = 0; set < sets; ++set) {
        const std::uint32_t* counts = counters.get() + set * values;
        for (int bin = 0; bin < std::min(binCount, values); ++bin) bins[bin] += counts[bin];
    }
    return true;
}

}  // namespace

std::int64_t BufferTools::CountInRange8u(const U8* src, int width, int height, int low, int high,
                                         int stride) const {
    return CountInRange(src, width, height, low, high, stride);
}
std::int64_t BufferTools::CountInRange16u(const U16* src, int width, int height, int low, int high,
                                          int stride) const {
    return CountInRange(src, width, height, low, high, stride);
}
float BufferTools::PercentInRange8u(const U8* src, int width, int height, int low, int high,
                                    int stride) const {
    return PercentInRange(src, width, height, low, high, stride);
}
float BufferTools::PercentInRange16u(const U16* src, int width, int height, int low, int high,
                                     int stride) const {
    return PercentInRange(src, width, height, low, high, stride);
}

float BufferTools::Mean8u(const U8* src, int width, int height, int stride) const {
    return Mean(src, width, height, stride);
}
float BufferTools::Mean16u(const U16* src, int width, int height, int stride) const {
    return Mean(src, width, height, stride);
}
bool BufferTools::MeanStdDev8u(const U8* src, int width, int height, float& mean, float& deviation,
                               int stride) const {
    return MeanStdDev(src, width, height, mean, deviation, stride);
}
bool BufferTools::MeanStdDev16u(const U16* src, int width, int height, float& mean, float& deviation,
                                int stride) const {
    return MeanStdDev(src, width, height, mean, deviation, stride);
}

bool BufferTools::Min8u(const U8* src, int width, int height, int& result, int stride) const {
    return Min(src, width, height, result, stride);
}
bool BufferTools::Min16u(const U16* src, int width, int height, int& result, int stride) const {
    return Min(src, width, height, result, stride);
}
bool BufferTools::Min32f(const float* src, int width, int height, float& result, int stride) const {
    return Min(src, width, height, result, stride);
}
bool BufferTools::Max8u(const U8* src, int width, int height, int& result, int stride) const {
    return Max(src, width, height, result, stride);
}
bool BufferTools::Max16u(const U16* src, int width, int height, int& result, int stride) const {
    return Max(src, width, height, result, stride);
}
bool BufferTools::Max32f(const float* src, int width, int height, float& result, int stride) const {
    return Max(src, width, height, result, stride);
}
bool BufferTools::MinMax8u(const U8* src, int width, int height, int& minimum, int& maximum,
                           int stride) const {
    return MinMax(src, width, height, minimum, maximum, stride);
}
bool BufferTools::MinMax16u(const U16* src, int width, int height, int& minimum, int& maximum,
                            int stride) const {
    return MinMax(src, width, height, minimum, maximum, stride);
}
bool BufferTools::MinMax32f(const float* src, int width, int height, float& minimum, float& maximum,
                            int stride) const {
    return MinMax(src, width, height, minimum, maximum, stride);
}

bool BufferTools::Histogram8u(const U8* src, int width, int height, int stride, std::uint32_t* bins,
                              int binCount) const {
    return Histogram(src, width, height, stride, bins, binCount);
}
bool BufferTools::Histogram16u(const U16* src, int width, int height, int stride, std::uint32_t* bins,
                               int binCount) const {
    return Histogram(src, width, height, stride, bins, binCount);
}
