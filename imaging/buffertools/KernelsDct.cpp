// The 8 x 8 cosine transform of JPEG, in whole numbers so that it gives the same everywhere.

#include <array>
#include <cmath>
#include <numbers>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

namespace {

constexpr int kSide = 8;
constexpr int kBlock = kSide * kSide;

// By coefficient and sample: their common factor, with 18 bits after the point.
using Factors = std::array<std::array<std::int32_t, kBlock>, kBlock>;

const Factors& GetFactors() {
    static const Factors factors = [] {
        const auto wave = [](int frequency, int place) {
            const double scale = frequency == 0 ? std::numbers::sqrt2 / 2 : 1;
            return scale * std::cos((2 * place + 1) * frequency * std::numbers::pi / 16);
        };
        Factors table;
        for (int coefficient = 0; coefficient < kBlock; ++coefficient) {
            for (int sample = 0; sample < kBlock; ++sample) {
                table[coefficient][sample] =
                    static_cast<std::int32_t>(std::lround(262144 * wave(coefficient % kSide, sample % kSide) *
                                                          wave(coefficient / kSide, sample / kSide)));
            }
        }
        return table;
    }();
    return factors;
}

std::int64_t DropPoint(std::int64_t sum) { return (sum + (1 << 19)) >> 20; }

}  // namespace

bool BufferTools::DCT8x8Fwd16s(const S16* block, S16* coefficients) const {
    if (!block || !coefficients) return false;
    std::array<S16, kBlock> result;
    for (int i = 0; i < kBlock; ++i) {
        std::int64_t sum = 0;
        for (int sample = 0; sample < kBlock; ++sample) {
            sum += static_cast<std::int64_t>(block[sample]) * GetFactors()[i][sample];
        }
        result[i] = Kernels::Saturate<S16>(DropPoint(sum));
    }
    std::copy(result.begin(), result.end(), coefficients);
    return true;
}

bool BufferTools::DCT8x8Inv16s(const S16* coefficients, S16* block) const {
    if (!coefficients || !block) return false;
    std::array<std::int64_t, kBlock> sums{};
    for (int i = 0; i < kBlock; ++i) {
        for (int sample = 0; sample < kBlock; ++sample) {
            sums[sample] += static_cast<std::int64_t>(coefficients[i]) * GetFactors()[i][sample];
        }
    }
    for (int sample = 0; sample < kBlock; ++sample) {
        block[sample] = Kernels::Saturate<S16>(std::max<std::int64_t>(DropPoint(sums[sample]), 0));
    }
    return true;
}

bool BufferTools::DCT8x8Fwd8u(const U8* samples, S16* coefficients, int stride) const {
    std::array<U16, kBlock> wide;
    if (!Convert8u16u(samples, wide.data(), kSide, kSide, stride, kSide * sizeof(U16))) return false;
    std::array<S16, kBlock> block;
    std::copy(wide.begin(), wide.end(), block.begin());
    return DCT8x8Fwd16s(block.data(), coefficients);
}

bool BufferTools::DCT8x8Inv8u(const S16* coefficients, U8* samples, int stride) const {
    std::array<S16, kBlock> block;
    if (!DCT8x8Inv16s(coefficients, block.data())) return false;
    std::array<U16, kBlock> positive;
    std::copy(block.begin(), block.end(), positive.begin());
    return Convert16u8u(positive.data(), samples, kSide, kSide, kSide * sizeof(U16), stride);
}
