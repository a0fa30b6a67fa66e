#include "platform/LargeBlocks.h"

#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <atomic>
#include <iterator>
#include <mutex>
#include <new>
#include <vector>

namespace Platform {

namespace {

constexpr std::size_t kLargePage = std::size_t{2} << 20;
// Smaller blocks come from the heap. The address sanitizer only watches that.
#if defined(__SANITIZE_ADDRESS__)
constexpr std::size_t kSmallestMapped = 32 * kLargePage;
#else
constexpr std::size_t kSmallestMapped = kLargePage / 2;
#endif
constexpr std::size_t kMostKept = 128 * kLargePage;

// Whole pages.
std::size_t RoundUp(std::size_t size) {
    constexpr std::size_t page = std::size_t{64} << 10;
    return (size + page - 1) / page * page;
}

// Begins at a large page: with these the system needs far fewer steps to hand the memory over.
std::uint8_t* Map(std::size_t size) {
    void* area = mmap(nullptr, size + kLargePage, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (area == MAP_FAILED) return nullptr;
    auto* begin = static_cast<std::uint8_t*>(area);
    const std::size_t before =
        (kLargePage - reinterpret_cast<std::uintptr_t>(begin) % kLargePage) % kLargePage;
    if (before != 0) munmap(begin, before);
    munmap(begin + before + size, kLargePage - before);
    madvise(begin + before, size, MADV_HUGEPAGE);
    return begin + before;
}

class FreedBlocks {
  public:
    FreedBlocks() { m_blocks.reserve(kMostKept / kSmallestMapped + 1); }

    // Null without one of that size.
    std::uint8_t* Take(std::size_t size) {
        const std::lock_guard lock(m_mutex);
        const auto isFitting = [size](const Block& block) { return block.size == size; };
        const auto found = std::find_if(m_blocks.rbegin(), m_blocks.rend(), isFitting);
        if (found == m_blocks.rend()) return nullptr;
        std::uint8_t* begin = found->begin;
        m_size -= size;
        m_blocks.erase(std::next(found).base());
        return begin;
    }
    void Keep(std::uint8_t* begin, std::size_t size) {
        const std::lock_guard lock(m_mutex);
        m_blocks.push_back({begin, size});
        m_size += size;
        DropUntil(kMostKept);
    }
    void Clear() {
        const std::lock_guard lock(m_mutex);
        DropUntil(0);
    }

  private:
    struct Block {
        std::uint8_t* begin;
        std::size_t size;
    };

    void DropUntil(std::size_t size) {
        while (m_size > size) {
            munmap(m_blocks.front().begin, m_blocks.front().size);
            m_size -= m_blocks.front().size;
            m_blocks.erase(m_blocks.begin());
        }
    }

    std::mutex m_mutex;
    std::vector<Block> m_blocks;  // the oldest first
    std::size_t m_size = 0;
};

// Lives as long as the process, since images that do may be freed after everything else.
FreedBlocks& GetFreedBlocks() {
    static auto& blocks = *new FreedBlocks;
    return blocks;
}

std::atomic<bool> g_keepsFreedBlocks = false;

}  // namespace

void KeepFreedBlocks() {
    g_keepsFreedBlocks = true;
    // The heap, too, would give back the tables and rows that each step needs again.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
}

void PreferLargePages(void* block, std::size_t size) {
    if (std::align(kLargePage, kLargePage, block, size))
        madvise(block, size / kLargePage * kLargePage, MADV_HUGEPAGE);
}

void FreeBlock::operator()(std::uint8_t* block) const {
    if (size < kSmallestMapped) {
        delete[] block;
    } else if (g_keepsFreedBlocks) {
        GetFreedBlocks().Keep(block, RoundUp(size));
    } else {
        munmap(block, RoundUp(size));
    }
}

BlockPointer AllocateBlock(std::size_t size) {
    if (size < kSmallestMapped) return {new (std::nothrow) std::uint8_t[size], FreeBlock{size}};
    if (size > SIZE_MAX - 2 * kLargePage) return nullptr;
    const std::size_t pages = RoundUp(size);
    std::uint8_t* block = GetFreedBlocks().Take(pages);
    if (!block) block = Map(pages);
    if (!block) {
        GetFreedBlocks().Clear();
        block = Map(pages);
    }
    return {block, FreeBlock{size}};
}

}  // namespace Platform
