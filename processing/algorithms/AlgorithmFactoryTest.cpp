#include "processing/algorithms/AlgorithmFactory.h"

#include <gtest/gtest.h>

#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/algorithms/AlgorithmLut.h"
#include "processing/algorithms/TestImages.h"

namespace {

bool TurnsByAQuarter(int id) { return id == AlgorithmId::ROTATE_90L || id == AlgorithmId::ROTATE_90R; }

// The steps of a trio want the composite filter that the processing chain links them to.
bool RefusesRadiographs(int id) {
    return (id >= AlgorithmId::HUE && id <= AlgorithmId::SATURATION) ||
           (id >= AlgorithmId::BRIGHTNESS && id <= AlgorithmId::GAMMA) || id == AlgorithmId::CEPHV1BONE ||
           id == AlgorithmId::CEPHV1EDGES;
}

BDImage MakeOutput(const BDBuffer2D& input, int id) {
    BDImage output;
    BDBuffer2DInfo format = input;
    if (TurnsByAQuarter(id)) std::swap(format.width, format.height);
    EXPECT_TRUE(output.Create(format));
    output.Fill(0);
    return output;
}

// All algorithms in one test would take minutes under the sanitizers, so each test takes a share.
class EveryAlgorithm : public testing::TestWithParam<int> {
  public:
    static constexpr int kShares = 8;

  protected:
    template <class Use>
    void ForEachAlgorithm(Use use) {
        AlgorithmInfosGallery::GetInstance().Clear();
        for (int id = AlgorithmId::FirstFilter; IsValidAlgorithmId(id); id = NextAlgorithmId(id)) {
            SCOPED_TRACE(AlgorithmIdToString(id, ""));
            if (id % kShares == GetParam()) use(id);
        }
    }
};
INSTANTIATE_TEST_SUITE_P(Share, EveryAlgorithm, testing::Range(0, EveryAlgorithm::kShares));

TEST(AlgorithmFactory, CreatesWhatExists) {
    for (const int id : {0, 10000, 10024, 20000, 20088}) {
        EXPECT_EQ(CreateAlgorithm(id), nullptr) << id;
    }
    for (int id = AlgorithmId::FirstFilter; IsValidAlgorithmId(id); id = NextAlgorithmId(id)) {
        SCOPED_TRACE(AlgorithmIdToString(id, ""));
        const auto algorithm = CreateAlgorithm(id);
        ASSERT_NE(algorithm, nullptr);
        const auto* lut = dynamic_cast<const AlgorithmLut*>(algorithm.get());
        EXPECT_EQ(lut != nullptr, id >= AlgorithmId::FirstLutJob);
        if (lut) {
            EXPECT_EQ(lut->GetLutJobIndex(), LutJobIdToIndex(id));
        }
    }
}

// Every algorithm takes every picture, or refuses it; the sanitizers watch.
TEST_P(EveryAlgorithm, RunsOnEveryShapeAndDepth) {
    std::vector<TestImage> images;
    for (const int bits : {8, 10, 12, 16}) {
        images.push_back(MakeRadiograph(90, 70, 1, bits, 1));
        images.push_back(MakeRadiograph(40, 200, 3, bits, 2));
        images.push_back(MakeRadiograph(1, 1, 1, bits, 3));
        images.push_back(TestImage(50, 50, 1, bits, [&](int, int, int) { return 1 << (bits - 1); }));
    }
    // Overlays and extended signs lie above the declared depth.
    images.push_back(
        TestImage(60, 60, 1, 12, [](int x, int y, int) { return 50 * x + (y % 9 == 0 ? 0xF000 : 0); }));

    ForEachAlgorithm([&](int id) {
        for (const TestImage& image : images) {
            BDImage before;
            ASSERT_TRUE(image.CloneTo(before));
            BDImage output = MakeOutput(image, id);
            const auto algorithm = CreateAlgorithm(id);
            const bool done = algorithm->Run(image, output);
            EXPECT_TRUE(image.IsEqual(before));
            if (!done) continue;
            // Samples that lay above the depth may stay there.
            int highest = 0;
            for (int y = 0; y < output.height; ++y) {
                for (int x = 0; x < output.width; ++x) highest = std::max(highest, GetSample(output, x, y));
            }
            EXPECT_LE(highest, &image == &images.back() ? 0xFFFF : output.GetMaxValue());
        }
    });
}

// Two pages of a program process their images at the same time: neither may leave a trace in the other.
TEST_P(EveryAlgorithm, KeepsNothingBetweenImages) {
    const TestImage first = MakeRadiograph(300, 260, 1, 12, 1);
    const TestImage second = MakeRadiograph(300, 260, 1, 12, 9);
    ForEachAlgorithm([&](int id) {
        BDImage outputs[4];
        for (BDImage& output : outputs) output = MakeOutput(first, id);
        const bool done = CreateAlgorithm(id)->Run(first, outputs[0]);
        ASSERT_EQ(done, !RefusesRadiographs(id));
        ASSERT_EQ(CreateAlgorithm(id)->Run(second, outputs[1]), done);
        if (!done) return;

        const auto one = CreateAlgorithm(id);
        const auto other = CreateAlgorithm(id);
        ASSERT_TRUE(one->Init(first) && other->Init(second));
        ASSERT_TRUE(one->SetInput(first) && other->SetInput(second));
        ASSERT_TRUE(one->Process(outputs[2]) && other->Process(outputs[3]));
        EXPECT_TRUE(outputs[2].IsEqual(outputs[0]));
        EXPECT_TRUE(outputs[3].IsEqual(outputs[1]));

        // The same object again, with the pictures in turn.
        ASSERT_TRUE(one->Run(second, outputs[3]) && one->Run(first, outputs[2]));
        EXPECT_TRUE(outputs[2].IsEqual(outputs[0]));
    });
}

TEST(AlgorithmFactory, MovesTheWindowAtTheCallersDepth) {
    const TestImage image = MakeRadiograph(300, 200, 1, 16, 4);
    for (const int id :
         {AlgorithmId::PANOV4LINEAR, AlgorithmId::CRIOENDO, AlgorithmId::CRIODEJ, AlgorithmId::DXFILTER}) {
        SCOPED_TRACE(AlgorithmIdToString(id, ""));
        const auto algorithm = CreateAlgorithm(id);
        BDImage output = MakeOutput(image, id);
        ASSERT_TRUE(algorithm->Run(image, output));
        BDImage before;
        ASSERT_TRUE(output.CloneTo(before));
        ASSERT_TRUE(algorithm->SetParameter(20000, 40000, 0));
        ASSERT_TRUE(algorithm->ProcessPrepared());
        EXPECT_FALSE(output.IsEqual(before));
        EXPECT_NEAR(algorithm->GetValue(0), 20000, 8);
        EXPECT_NEAR(algorithm->GetValue2(0), 40000, 8);
        ASSERT_TRUE(algorithm->ApplyDefaultParameters());
        ASSERT_TRUE(algorithm->ProcessPrepared());
        EXPECT_TRUE(output.IsEqual(before));
    }
}

}  // namespace
