#pragma once

// The TIFF library gives an image description only up to its first zero byte.

#include <cstdint>
#include <span>

// All bytes of the first description in a file; empty when there is none of two bytes or more. Only classic
// little-endian files are searched: the maker's own are all of this kind.
std::span<const std::uint8_t> FindTiffDescription(std::span<const std::uint8_t> file);
