#include "platform/LargeBlocks.h"

#include <sys/mman.h>

#include "gtest/gtest.h"

namespace {

// So large that it does not come from the heap.
constexpr std::size_t kLarge = (std::size_t{100} << 20) + 1;

TEST(LargeBlocks, AreKeptOnRequestAndUsedAgainForTheSameSizeOnly) {
    std::uint8_t* const freed = Platform::AllocateBlock(kLarge).get();
    EXPECT_NE(msync(freed, 1, MS_ASYNC), 0) << "the system has it back";

    Platform::KeepFreedBlocks();
    std::uint8_t* first = nullptr;
    {
        const Platform::BlockPointer block = Platform::AllocateBlock(kLarge);
        const Platform::BlockPointer other = Platform::AllocateBlock(kLarge);
        ASSERT_TRUE(block && other);
        EXPECT_NE(block.get(), other.get());
        first = block.get();
        block[0] = other[0] = block[kLarge - 1] = other[kLarge - 1] = 1;
    }
    const Platform::BlockPointer larger = Platform::AllocateBlock(2 * kLarge);
    ASSERT_TRUE(larger);
    larger[2 * kLarge - 1] = 1;
    EXPECT_NE(larger.get(), first);
    EXPECT_EQ(Platform::AllocateBlock(kLarge).get(), first);
}

TEST(LargeBlocks, AreNullWithoutMemory) {
    EXPECT_FALSE(Platform::AllocateBlock(SIZE_MAX));
    EXPECT_FALSE(Platform::AllocateBlock(std::size_t{1} << 60));
}

}  // namespace
