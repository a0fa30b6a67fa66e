#pragma once

// One attribute of a file that no row has.

#include <cstdint>
#include <string>

// The value, as text, of the first element with this tag; it may lie in an item. Empty when the file has
// none.
std::string ReadRawTagText(const std::string& path, std::uint16_t group, std::uint16_t element);
