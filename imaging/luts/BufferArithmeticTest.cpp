#include "imaging/luts/BufferArithmetic.h"

#include <gtest/gtest.h>

namespace {

const BufferTools* const kTools = GetBufferTools();

struct Pixel : BDImageMemory {
    explicit Pixel(int value, int bits = 12) {
        Create(1, 1, 1, bits);
        Fill(value);
    }
    int Get() const { return *GetRowAs<std::uint16_t>(0, 0); }
};

TEST(BufferArithmetic, WorksPlaneByPlane) {
    const Pixel a(100), b(103);
    Pixel result(7);
    EXPECT_TRUE(AverageBuffers(kTools, a, b, result));
    EXPECT_EQ(result.Get(), 101);
    EXPECT_TRUE(SubtractBuffers(kTools, a, b, result, 4095));
    EXPECT_EQ(result.Get(), 4092);
    EXPECT_TRUE(SubtractBuffers(kTools, a, b, result, 0));
    EXPECT_EQ(result.Get(), 0);
    EXPECT_TRUE(SubtractBuffers(kTools, a, a, result, 4095));
    EXPECT_EQ(result.Get(), 0);
    EXPECT_TRUE(XorBufferValues(kTools, a, result, 4095));
    EXPECT_EQ(result.Get(), 3995);
    EXPECT_TRUE(XorBufferValues(kTools, a, result, 0));
    EXPECT_EQ(result.Get(), 100);
    EXPECT_FALSE(XorBufferValues(kTools, a, result, 5000));
    EXPECT_FALSE(AverageBuffers(kTools, a, Pixel(1, 16), result)) << "different depths";
}

}  // namespace
