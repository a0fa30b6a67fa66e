#include "imaging/luts/MedianFilter.h"

#include <algorithm>
#include <vector>

#include "imaging/buffertools/KernelRows.h"

namespace {

template <class Value>
bool FilterMedian(std::span<Value> data, std::size_t window) {
    if (window % 2 == 0) return false;
    const std::vector<Value> original(data.begin(), data.end());
    if (window == 3) {  // the usual one
        constexpr Kernels::Smaller smaller;
        constexpr Kernels::Larger larger;
        for (std::size_t i = 1; i + 1 < original.size(); ++i) {
            const Value before = original[i - 1];
            const Value after = original[i + 1];
            data[i] = larger(smaller(before, after), smaller(larger(before, after), original[i]));
        }
        return true;
    }
    std::vector<Value> scratch(std::min(window, data.size()));
    for (std::size_t first = 0; first + window <= original.size(); ++first) {
        std::copy_n(original.begin() + static_cast<std::ptrdiff_t>(first), window, scratch.begin());
        const auto middle = scratch.begin() + static_cast<std::ptrdiff_t>(window / 2);
        std::nth_element(scratch.begin(), middle, scratch.end());
        data[first + window / 2] = *middle;
    }
    return true;
}

}  // namespace

bool MedianFilterBuffer1D(std::span<std::uint8_t> data, std::size_t window) {
    return FilterMedian(data, window);
}
bool MedianFilterBuffer1D(std::span<std::uint16_t> data, std::size_t window) {
    return FilterMedian(data, window);
}
bool MedianFilterBuffer1D(std::span<std::uint32_t> data, std::size_t window) {
    return FilterMedian(data, window);
}
