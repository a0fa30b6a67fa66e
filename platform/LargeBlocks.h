#pragma once

// Memory for images. A job makes and frees several of them, and to get memory from the system for each one
// costs more than most steps of the job do. So a program may keep some of what it frees for the next one.

#include <cstddef>
#include <cstdint>
#include <memory>

namespace Platform {

struct FreeBlock {
    std::size_t size = 0;
    void operator()(std::uint8_t* block) const;
};
using BlockPointer = std::unique_ptr<std::uint8_t[], FreeBlock>;

// From now on the process keeps up to 256 MiB of freed blocks, and its heap gives less back to the system.
// For the main function of a program: a library must not do this to its host.
void KeepFreedBlocks();

// Not initialised; null when there is no memory.
BlockPointer AllocateBlock(std::size_t size);

// For a block from another allocator that is about to be filled for the first time.
void PreferLargePages(void* block, std::size_t size);

}  // namespace Platform
