#include "platform/LargePages.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdint>

namespace Platform {

namespace {

// One step of the processing frees an image and the next one allocates another. Giving the memory back to the
// system in between costs more than most steps do.
bool KeepFreedImages() {
    return mallopt(M_MMAP_THRESHOLD, 32 << 20) != 0 && mallopt(M_TRIM_THRESHOLD, 64 << 20) != 0;
}

}  // namespace

void PreferLargePages(void* block, std::size_t size) {
    [[maybe_unused]] static const bool kept = KeepFreedImages();
    constexpr std::uintptr_t kLargePage = std::uintptr_t{2} << 20;
    const auto begin = reinterpret_cast<std::uintptr_t>(block);
    const std::uintptr_t first = (begin + kLargePage - 1) / kLargePage * kLargePage;
    const std::uintptr_t last = (begin + size) / kLargePage * kLargePage;
    if (first < last) madvise(reinterpret_cast<void*>(first), last - first, MADV_HUGEPAGE);
}

}  // namespace Platform
