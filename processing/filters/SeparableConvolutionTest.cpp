#include "processing/filters/SeparableConvolution.h"

#include <gtest/gtest.h>

#include <random>

#include "processing/filters/RowConvolution.h"

namespace {

struct BlurCase {
    int width, height, bits, sigma, taps;
    bool roundToNearest;
};

template <class Sample>
void FillWithNoise(const BDBuffer2D& image) {
    std::mt19937 random(7);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            image.GetRowAs<Sample>(0, y)[x] = static_cast<Sample>(random() & image.GetMaxValue());
        }
    }
    image.GetRowAs<Sample>(0, 0)[0] = std::numeric_limits<Sample>::max();
}

// One pass after the other with whole sums and plain divisions.
template <class Sample>
std::vector<std::uint64_t> BlurPlainly(const BDBuffer2D& image, const BDConvolutionKernel& kernel,
                                       bool round) {
    const int taps = kernel.width;
    const std::uint64_t offset = round ? (kernel.divisor + 1) / 2 : 0;
    const auto pass = [&](int length, auto sampleAt, int x) {
        std::uint64_t sum = offset;
        for (int t = 0; t < taps; ++t)
            sum += sampleAt(MirrorIndex(x + t - taps / 2, length)) * kernel.weights[t];
        return sum / kernel.divisor;
    };
    const std::size_t width = image.width;
    std::vector<std::uint64_t> rows(width * image.height);
    std::vector<std::uint64_t> result(rows.size());
    for (int y = 0; y < image.height; ++y) {
        const auto sampleAt = [&](int i) { return std::uint64_t{image.GetRowAs<Sample>(0, y)[i]}; };
        for (int x = 0; x < image.width; ++x) rows[y * width + x] = pass(image.width, sampleAt, x);
    }
    for (int x = 0; x < image.width; ++x) {
        const auto sampleAt = [&](int i) { return rows[i * width + x]; };
        for (int y = 0; y < image.height; ++y) result[y * width + x] = pass(image.height, sampleAt, y);
    }
    return result;
}

template <class Sample>
void CheckBlur(const BlurCase& c) {
    SCOPED_TRACE(testing::Message() << c.width << " x " << c.height << ", " << c.taps << " taps");
    BDImageMemory image;
    BDImageMemory blurred;
    ASSERT_TRUE(image.Create(c.width, c.height, 1, c.bits) && blurred.Create(image));
    FillWithNoise<Sample>(image);
    const BDConvolutionKernel kernel = CephGaussianKernel(c.sigma, c.taps);
    ASSERT_TRUE(CephConvolve2D(image, blurred, kernel, c.roundToNearest));
    const std::vector<std::uint64_t> expected = BlurPlainly<Sample>(image, kernel, c.roundToNearest);
    int differences = 0;
    for (int y = 0; y < c.height; ++y) {
        for (int x = 0; x < c.width; ++x) {
            differences += blurred.GetRowAs<Sample>(0, y)[x] != expected[std::size_t(y) * c.width + x];
        }
    }
    EXPECT_EQ(differences, 0);
}

}  // namespace

TEST(SeparableConvolution, EqualsPlainSumsWithMirroredEdges) {
    const BlurCase cases[] = {
        {40, 300, 16, 200, 19, true},                                // higher than wide
        {300, 40, 16, 400, 25, false}, {70, 170, 8, 700, 49, true},  // a divisor above 65536
        {65, 33, 12, 100, 7, false},                                 // a divisor of 65536
        {5, 90, 16, 700, 67, true},                                  // wider than the image
        {90, 5, 12, 700, 67, false},   {1, 1, 16, 300, 29, true},
        {50, 50, 16, 50, 4, false},    {20, 20, 16, 10, 3, true},  // all weight on one tap
    };
    for (const BlurCase& c : cases) c.bits == 8 ? CheckBlur<std::uint8_t>(c) : CheckBlur<std::uint16_t>(c);
}

TEST(SeparableConvolution, MirrorsTheEdgeSample) {
    BDImageMemory image(3, 1, 1, 8);
    BDImageMemory output(3, 1, 1, 8);
    ASSERT_TRUE(image.Allocate() && output.Allocate());
    std::copy_n(std::vector<std::uint8_t>{30, 0, 90}.begin(), 3, image.GetRow(0, 0));
    BDConvolutionKernel box;
    ASSERT_TRUE(box.Create(3, 1) && CephConvolve2D(image, output, box, false));
    EXPECT_EQ(std::vector<std::uint8_t>(output.GetRow(0, 0), output.GetRow(0, 0) + 3),
              (std::vector<std::uint8_t>{20, 40, 60}));
}

TEST(SeparableConvolution, RefusesWhatItCannotBlur) {
    BDImageMemory image(8, 8, 1, 16);
    BDImageMemory smaller(8, 7, 1, 16);
    BDImageMemory bytes(8, 8, 1, 8);
    BDImageMemory output(8, 8, 1, 16);
    ASSERT_TRUE(image.Allocate() && smaller.Allocate() && bytes.Allocate() && output.Allocate());
    image.Fill(3);
    BDConvolutionKernel kernel = CephGaussianKernel(100, 3);
    EXPECT_TRUE(CephConvolve2D(image, output, kernel, true));
    EXPECT_FALSE(CephConvolve2D(image, image, kernel, true));
    EXPECT_FALSE(CephConvolve2D(image, smaller, kernel, true));
    EXPECT_FALSE(CephConvolve2D(image, bytes, kernel, true));
    EXPECT_FALSE(CephConvolve2D(image, output, CephGaussianKernel(0, 3), true));
    EXPECT_FALSE(CephConvolve2D(image, output, CephGaussianKernel(100, 0), true));
    kernel.weights[1] = -1;
    EXPECT_FALSE(CephConvolve2D(image, output, kernel, true));
}
