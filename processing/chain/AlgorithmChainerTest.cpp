#include "processing/chain/AlgorithmChainer.h"

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/chain/ChainTesting.h"

namespace {

TEST(AlgorithmChainer, GivesWhatTheAlgorithmsGiveOneByOne) {
    const std::vector<int> cases[] = {
        {Id::NEGATIVE},
        {Id::COLOR1},
        {Id::GAUSSIAN_100, Id::NEGATIVE},
        {Id::NEGATIVE, Id::COLOR1},
        {Id::GAUSSIAN_100, Id::NEGATIVE, Id::FLIP_V},
        {Id::GAUSSIAN_100, Id::NEGATIVE, Id::BLUE1},
        {Id::FLIP_H, Id::NEGATIVE, Id::BLUE1, Id::COLOR2},
    };
    const TestImage image = MakeRadiograph(40, 30, 1, 8, 0);
    for (const std::vector<int>& ids : cases) {
        AlgorithmChainerEx2 chainer(nullptr);
        BDImage expected;
        ASSERT_TRUE(image.CloneTo(expected));
        for (const int id : ids) {
            chainer.Add({0, id, true});
            BDImage next;
            ASSERT_TRUE(next.Create(expected) && CreateAlgorithm(id)->Run(expected, next));
            expected = std::move(next);
        }
        BDImage output;
        ASSERT_TRUE(output.Create(expected));
        EXPECT_TRUE(chainer.Run(image, output).succeeded);
        EXPECT_TRUE(output.IsEqual(expected)) << testing::PrintToString(ids);
    }
}

TEST(AlgorithmChainer, StopsAtTheFirstFailure) {
    const TestImage image = MakeRadiograph(40, 30, 1, 8, 0);
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    AlgorithmChainerEx2 chainer(nullptr);
    EXPECT_FALSE(chainer.Run(image, output).succeeded);

    // Brightness cannot work without its composite filter.
    for (const int id : {Id::NEGATIVE, Id::BRIGHTNESS, Id::FLIP_V}) chainer.Add({0, id, true});
    std::vector<KeptTreatment> kept;
    const auto outcome = chainer.Run(image, output, &kept);
    EXPECT_FALSE(outcome.succeeded);
    EXPECT_EQ(outcome.failedIndex, 1);
    EXPECT_EQ(kept.size(), 1u);
}

}  // namespace
