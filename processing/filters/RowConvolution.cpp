#include "processing/filters/RowConvolution.h"

#include <array>

#include "imaging/buffertools/KernelRows.h"

namespace {

// Adds the weighted samples of several taps to the sums, one tap after the other.
template <class Factor, int kTaps, class Accumulator, class Sample, class Weight>
WIDE_VECTORS void AddWeighted(const Sample* const* taps, int first, const Weight* weights, int count,
                              Accumulator* sums) {
    std::array<const Sample*, kTaps> samples;
    std::array<Factor, kTaps> factors;
    for (int tap = 0; tap < kTaps; ++tap) {
        samples[tap] = taps[tap] + first;
        factors[tap] = static_cast<Factor>(weights[tap]);
    }
    for (int i = 0; i < count; ++i) {
        Accumulator sum = sums[i];
        for (int tap = 0; tap < kTaps; ++tap) {
            sum += static_cast<Accumulator>(samples[tap][i]) * factors[tap];
        }
        sums[i] = sum;
    }
}

// Half a unit keeps the quotient clear of the integers, where the reciprocal could round it down.
template <class Accumulator, class Sample>
WIDE_VECTORS void Divide(const Accumulator* sums, double reciprocal, int count, Sample* result) {
    for (int i = 0; i < count; ++i) {
        result[i] =
            static_cast<Sample>(static_cast<std::int32_t>((static_cast<double>(sums[i]) + 0.5) * reciprocal));
    }
}

}  // namespace

template <class Sample>
RowKernel<Sample>::RowKernel(std::vector<Weight> weights, Weight divisor, Weight offset)
    : m_weights(std::move(weights)), m_divisor(divisor), m_offset(offset) {
    if constexpr (!kIsReal) {
        const std::uint64_t largest = std::uint64_t{std::numeric_limits<Sample>::max()} * divisor + offset;
        m_isNarrow = largest <= UINT32_MAX && std::all_of(m_weights.begin(), m_weights.end(),
                                                          [](Weight w) { return w <= UINT16_MAX; });
    }
}

template <class Sample>
void RowKernel<Sample>::Sum(const Sample* const* taps, int count, Sample* result) const {
    if constexpr (kIsReal) {
        SumAs<Sample, Sample>(taps, count, result);
    } else if (m_isNarrow) {
        SumAs<std::uint32_t, std::uint16_t>(taps, count, result);
    } else {
        SumAs<std::uint64_t, std::uint32_t>(taps, count, result);
    }
}

template <class Sample>
template <class Accumulator, class Factor>
void RowKernel<Sample>::SumAs(const Sample* const* taps, int count, Sample* result) const {
    constexpr int kBlock = 512;  // sums and samples stay in the fastest cache
    Accumulator blockSums[kBlock];
    for (int first = 0; first < count; first += kBlock) {
        Accumulator* sums = blockSums;
        if constexpr (kIsReal) sums = result + first;
        const int size = std::min(kBlock, count - first);
        std::fill_n(sums, size, static_cast<Accumulator>(m_offset));
        const int tapCount = GetTaps();
        int tap = 0;
        for (; tap + 4 <= tapCount; tap += 4) {
            AddWeighted<Factor, 4>(taps + tap, first, &m_weights[tap], size, sums);
        }
        for (; tap < tapCount; ++tap) AddWeighted<Factor, 1>(taps + tap, first, &m_weights[tap], size, sums);
        if constexpr (!kIsReal) Divide(sums, 1.0 / m_divisor, size, result + first);
    }
}

template class RowKernel<std::uint8_t>;
template class RowKernel<std::uint16_t>;
template class RowKernel<float>;
