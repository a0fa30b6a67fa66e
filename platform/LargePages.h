#pragma once

#include <cstddef>

namespace Platform {

// Asks the system to back a fresh block of memory, as large as an image, with large pages. Its first use then
// costs a small part of the time. Without large pages the block is as good. From the first call on the
// process keeps some of the memory that it frees.
void PreferLargePages(void* block, std::size_t size);

}  // namespace Platform
