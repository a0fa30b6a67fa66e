#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

// Replaces every value by the median of the odd number of values around it, in place. The first and last
// window / 2 values stay, and so does everything in an array no longer than that. False for an even window.
bool MedianFilterBuffer1D(std::span<std::uint8_t> data, std::size_t window);
bool MedianFilterBuffer1D(std::span<std::uint16_t> data, std::size_t window);
bool MedianFilterBuffer1D(std::span<std::uint32_t> data, std::size_t window);
