#pragma once

// What the TIFF library keeps to itself: the bytes of an image description behind its first zero byte, and
// the old way to mark a page.

#include <cstddef>
#include <cstdint>
#include <span>

// All bytes of the first description in a file; empty when there is none of two bytes or more. Only classic
// little-endian files are searched: the maker's own are all of this kind.
std::span<const std::uint8_t> FindTiffDescription(std::span<const std::uint8_t> file);

// True for a directory (by its offset) that the old SubfileType entry calls an image of its own. The library
// tells only of the other two types.
bool IsOldTiffPage(std::span<const std::uint8_t> file, std::size_t directory);
