#include "processing/filters/MultiResolution.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <sstream>

#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/algorithms/TestImages.h"
#include "processing/filters/EnhanceFilters.h"
#include "processing/filters/Pyramid.h"
#include "testing/TestSupport.h"

namespace {

BDImageMemory MakePlane(int width, int height) {
    BDImageMemory plane;
    if (!plane.Create(width, height, 1, 32)) return plane;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            plane.GetRowAs<float>(0, y)[x] =
                static_cast<float>((x * 37 + y * 91 + x * y * 13) % 1009 + 10 * x);
        }
    }
    return plane;
}

TEST(Pyramid, AgreesWithItsFormulas) {
    // A direct model with explicit mirroring and zero-inserted lines, in double precision.
    const std::string model = R"(
import sys, numpy as np
w, h, levels = map(int, sys.argv[1:4])
y, x = np.mgrid[0:h, 0:w]
image = ((x * 37 + y * 91 + x * y * 13) % 1009 + 10 * x).astype(float)
weights = {0: .4, 1: .25, 2: .05}
def reduce(a):
    n = len(a)
    def at(i):
        i = abs(i) % (2 * n - 2)
        return a[i if i < n else 2 * n - 2 - i]
    return np.array([sum(weights[abs(k)] * at(2 * j + k) for k in range(-2, 3)) for j in range((n + 1) // 2)])
def expand(s, n):
    m = len(s)
    if n == 2: return np.array([s[0], s[0]])
    if n == 3: left, right = s[0], s[1]
    else: left, right = s[1], s[m - 2] if n % 2 else s[m - 1]
    e = np.concatenate([[left], s, [right]])
    out = [2 * (.4 * e[i // 2 + 1] + .05 * (e[i // 2] + e[i // 2 + 2])) if i % 2 == 0
           else 2 * .25 * (e[i // 2 + 1] + e[i // 2 + 2]) for i in range(n)]
    return np.array(out)
def both(f, a, *size):
    if size: return np.array([f(r, size[0]) for r in np.array([f(c, size[1]) for c in a.T]).T])
    return np.array([f(c) for c in np.array([f(r) for r in a]).T]).T
def curve(d, gain, knee, slope):
    s = abs(d)
    return np.sign(d) * (gain * np.minimum(s, knee) + slope * np.maximum(s - knee, 0))
def enhance(a, level):
    if level == levels: return a
    small = both(reduce, a)
    detail = a - both(expand, small, a.shape[1], a.shape[0])
    return curve(detail, 2 - .3 * level, 20, .5) + both(expand, enhance(small, level + 1), a.shape[1], a.shape[0])
print(*enhance(image, 0).ravel())
)";
    for (const auto& [width, height, levels] :
         {std::array{9, 6, 2}, std::array{34, 37, 6}, std::array{2, 3, 1}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        std::vector<LevelCurve> curves;
        for (int i = 0; i < levels; ++i) curves.push_back({2 - 0.3f * static_cast<float>(i), 20, 0.5f});
        const BDImageMemory plane = MakePlane(width, height);
        ASSERT_TRUE(EnhanceLevels(plane, curves));
        std::istringstream expected(Testing::RunPython(
            model, {std::to_string(width), std::to_string(height), std::to_string(levels)}));
        for (int i = 0; i < width * height; ++i) {
            double value = 0;
            ASSERT_TRUE(expected >> value);
            ASSERT_NEAR(plane.GetRowAs<float>(0, i / width)[i % width], value, 0.01);
        }
    }
}

TEST(Pyramid, GivesItsInputBack) {
    const std::vector<LevelCurve> curves(6);
    const BDImageMemory before = MakePlane(301, 203);
    const BDImageMemory plane = MakePlane(301, 203);
    ASSERT_TRUE(EnhanceLevels(plane, curves));
    for (int y = 0; y < plane.height; ++y) {
        for (int x = 0; x < plane.width; ++x)
            ASSERT_NEAR(plane.GetRowAs<float>(0, y)[x], before.GetRowAs<float>(0, y)[x], 0.01);
    }

    const BDImageMemory small = MakePlane(32, 100);
    EXPECT_FALSE(EnhanceLevels(small, curves));
    EXPECT_TRUE(small.IsEqual(MakePlane(32, 100)));
}

// A grey edge with a fine pattern.
TestImage MakePattern(int width, int height, int bits) {
    const int step = 1 << (bits - 4);
    return TestImage(width, height, 1, bits, [=](int x, int y, int) {
        return (x < width / 2 ? 5 : 9) * step + (x / 4 + y / 4) % 2 * step / 16;
    });
}

int GetContrast(const BDBuffer2D& image) { return GetSample(image, 10, 30) - GetSample(image, 14, 30); }

TEST(MultiResolution, SharpensAtEveryDepth) {
    AlgorithmInfosGallery::GetInstance().Clear();
    for (const int bits : {8, 12, 16}) {
        const TestImage image = MakePattern(100, 80, bits);
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        ASSERT_TRUE(Algorithm_EnhanceFilter(nullptr, EnhanceMode::FINE).Run(image, output));
        EXPECT_GT(std::abs(GetContrast(output)), 1.3 * std::abs(GetContrast(image))) << bits;
        // Without gains of its own the tuned filter changes nothing.
        ASSERT_TRUE(Algorithm_EnhanceFilterForTuning(nullptr).Run(image, output));
        EXPECT_TRUE(output.IsEqual(image, 1));
        if (bits > 12) continue;
        ASSERT_TRUE(Algorithm_MultiResolutionFilter(nullptr, 5).Run(image, output));
        EXPECT_GT(std::abs(GetContrast(output)), 1.3 * std::abs(GetContrast(image))) << bits;
    }
    const TestImage small = MakePattern(63, 500, 12);
    BDImage copy;
    ASSERT_TRUE(copy.Create(small));
    ASSERT_TRUE(Algorithm_EnhanceFilter(nullptr, EnhanceMode::HEAVY).Run(small, copy));
    EXPECT_TRUE(copy.IsEqual(small));
}

TEST(MultiResolution, FollowsItsSets) {
    const TestImage image = MakePattern(100, 80, 12);
    BDImage light;
    BDImage heavy;
    ASSERT_TRUE(light.Create(image) && heavy.Create(image));
    Algorithm_EnhanceFilter filter(nullptr, EnhanceMode::LIGHT);
    AlgorithmInfosGallery::GetInstance().Clear();
    ASSERT_TRUE(filter.Run(image, light));
    EXPECT_TRUE(filter.SetInfos(InfosEnhanceFilter(EnhanceMode::HEAVY)));
    ASSERT_TRUE(filter.Run(image, heavy));
    EXPECT_FALSE(light.IsEqual(heavy));
    // Tuned gains of the device stand above the mode.
    AlgorithmInfosGallery::GetInstance().Add(
        std::make_unique<InfosTunedEnhanceFilter>(SubbandGains{1, 2, 2, 1, 1, 1}));
    ASSERT_TRUE(filter.Run(image, heavy));
    ASSERT_TRUE(Algorithm_EnhanceFilter(nullptr, EnhanceMode::LIGHT).Run(image, light));
    EXPECT_TRUE(light.IsEqual(heavy));
    AlgorithmInfosGallery::GetInstance().Clear();

    Algorithm_MultiResolutionFilter custom(nullptr, 7);
    EXPECT_FALSE(custom.SetParameters({1, 1, 1, 1, 1, 1}));
    EXPECT_TRUE(custom.SetInfos(InfosMultiResolutionFilter(14)));
    EXPECT_FALSE(custom.Run(image, heavy));
    EXPECT_TRUE(custom.SetParameters({1, 1, 1, 1, 1, 1}));
    EXPECT_TRUE(custom.Run(image, heavy));
    EXPECT_TRUE(heavy.IsEqual(image, 1));
    EXPECT_FALSE(custom.SetInfos(InfosEnhanceFilter(1)));

    EXPECT_EQ(EnhanceModeFromName("crio_enhance"), 9);
    EXPECT_EQ(EnhanceModeFromName("TUNING"), -1);
    EXPECT_EQ(EnhanceModeToName(11, "?"), "?");
}

}  // namespace
