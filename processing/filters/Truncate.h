#pragma once

#include <cstdint>
#include <limits>

// The integer part of a number, limited to what fits; 0 for a NaN.
template <class Integer = int>
Integer Truncate(double value) {
    constexpr double low = static_cast<double>(std::numeric_limits<Integer>::min());
    constexpr double high = static_cast<double>(std::numeric_limits<Integer>::max());
    static_assert(sizeof(Integer) <= 4, "the limits must be exact in a double");
    if (!(value > low)) return value <= low ? std::numeric_limits<Integer>::min() : 0;
    return value < high ? static_cast<Integer>(value) : std::numeric_limits<Integer>::max();
}
