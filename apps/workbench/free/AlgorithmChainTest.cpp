#include "apps/workbench/free/AlgorithmChain.h"

#include <gtest/gtest.h>

#include <deque>

#include "processing/algorithms/TestImages.h"

namespace {

struct Chain : AlgorithmChainerBaseEx {
    Chain(std::initializer_list<int> ids) {
        for (const int id : ids) Add(&algorithms.emplace_back(id));
    }
    std::deque<ChainAlgorithm> algorithms;
};

TEST(AlgorithmChain, AFailureNamesTheAlgorithmAndLeavesTheResult) {
    const TestImage source = MakeRadiograph(90, 70, 1, 12, 1);
    BDImage result;
    ASSERT_TRUE(Chain({AlgorithmId::BRIGHTNESS, AlgorithmId::CONTRAST}).Run(source, result).succeeded);
    EXPECT_TRUE(result.IsEqual(source));
    EXPECT_NE(result.plane[0], source.plane[0]);

    const auto outcome =
        Chain({AlgorithmId::NEGATIVE, AlgorithmId::CEPHV1BONE, AlgorithmId::FLIP_H}).Run(source, result);
    EXPECT_FALSE(outcome.succeeded);
    EXPECT_EQ(outcome.failedIndex, 1);
    EXPECT_FALSE(Chain({}).Run(source, result).succeeded);
    EXPECT_EQ(Chain({AlgorithmId::None}).Run(source, result).failedIndex, 0);
    EXPECT_TRUE(result.IsEqual(source));
}

// An algorithm stays while the images that it last worked on go, and those may have had another format.
TEST(AlgorithmChain, AnAlgorithmRunsAgainAsIfItWereNew) {
    const TestImage colour = MakeRadiograph(72, 66, 3, 8, 2);
    const TestImage grey = MakeRadiograph(66, 80, 1, 12, 1);
    using enum AlgorithmId::Enum;
    for (const int id : {ENHANCEFILTER, QVT7ENDO, CRIOPERIO, CEPHV2OPTIM, GAMMA, HUE, COLOR2}) {
        SCOPED_TRACE(id);
        const Chain used({FLIP_V, id});
        BDImage again;
        BDImage first;
        used.Run(colour, again);
        ASSERT_TRUE(Chain({FLIP_V, id}).Run(grey, first).succeeded);
        EXPECT_TRUE(used.Run(grey, again).succeeded && again.IsEqual(first));
    }
}

TEST(AlgorithmChain, TheOrientationIsThatOfThePicture) {
    const TestImage source(3, 2, 1, 8, [](int x, int y, int) { return 3 * y + x; });
    for (int first = AlgorithmId::FLIP_H; first <= AlgorithmId::ROTATE_90L; ++first) {
        for (int second = AlgorithmId::FLIP_H; second <= AlgorithmId::ROTATE_90L; ++second) {
            const Chain chain({first, second});
            const ImageOrientation orientation = chain.GetOrientation();
            const auto either = [](bool on, int id) { return on ? id : int{AlgorithmId::GAMMA}; };
            const Chain same({either(orientation.mirrored, AlgorithmId::FLIP_V),
                              either(orientation.halfTurned, AlgorithmId::ROTATE_180),
                              either(orientation.quarterTurned, AlgorithmId::ROTATE_90R)});
            BDImage result;
            BDImage expected;
            ASSERT_TRUE(chain.Run(source, result).succeeded && same.Run(source, expected).succeeded);
            EXPECT_TRUE(result.IsEqual(expected)) << first << ' ' << second;
        }
    }
}

}  // namespace
