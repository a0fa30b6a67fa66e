#include "processing/filters/CephLut.h"

#include <gtest/gtest.h>

#include "imaging/buffertools/PlaneOps.h"
#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/algorithms/InfosPano.h"
#include "processing/filters/CephTesting.h"
#include "processing/filters/SeparableConvolution.h"

using namespace CephTesting;

namespace {

std::vector<int> GetCephIds() {
    std::vector<int> ids = {AlgorithmId::CEPHV4LINEAR};
    for (int id = AlgorithmId::CEPHV1LINEAR; id <= AlgorithmId::CRCEPHEDGES; ++id) ids.push_back(id);
    return ids;
}

bool IsRefused(int id, const BDBuffer2DInfo& image) {
    if (id == AlgorithmId::CEPHV1BONE || id == AlgorithmId::CEPHV1EDGES) return true;
    // Their histogram leaves out 100 pixels at each edge, and the adapter's marks do not fit either.
    if (id == AlgorithmId::CRCEPHBONE || id == AlgorithmId::CRCEPHEDGES) return image.width == 40;
    // Eight levels need 256 samples a side; an even image needs none.
    return id == AlgorithmId::CEPHV2BONE && image.width == 40;
}

class CephJobs : public testing::TestWithParam<int> {};

}  // namespace

TEST_P(CephJobs, TakeEveryShapeAndDepth) {
    const BDBuffer2DInfo shapes[] = {
        {1, 1, 1, 8}, {1, 1, 3, 8}, {40, 400, 1, 8}, {40, 400, 3, 8}, {700, 500, 1, 8}};
    for (BDBuffer2DInfo shape : shapes) {
        for (const int bits : {8, 10, 12, 16}) {
            shape.bits = bits;
            SCOPED_TRACE(testing::Message()
                         << shape.width << " x " << shape.components << ", " << bits << " bits");
            BDImageMemory image;
            BDImageMemory before;
            BDImageMemory result;
            ASSERT_TRUE(image.Create(shape) && result.Create(shape));
            DrawHead(image);
            // Padding and overlays above the declared depth.
            for (int i = 5; i < std::min(shape.width, shape.height); i += 7) SetSample(image, i, i, 0xF7FF);
            ASSERT_TRUE(image.CloneTo(before));

            const auto algorithm = CreateAlgorithm(GetParam());
            ASSERT_TRUE(algorithm);
            EXPECT_EQ(algorithm->Run(image, result), !IsRefused(GetParam(), shape));
            EXPECT_TRUE(image.IsEqual(before));
        }
    }
}

INSTANTIATE_TEST_SUITE_P(All, CephJobs, testing::ValuesIn(GetCephIds()),
                         [](const auto& info) { return LutJobIdToName(info.param, ""); });

TEST(CephLut, FollowsItsWindowAtOnce) {
    BDImageMemory image;
    BDImageMemory result;
    BDImageMemory first;
    ASSERT_TRUE(image.Create(150, 140, 1, 12) && result.Create(image));
    DrawHead(image);
    Algorithm_CEPHV2Filter algorithm(nullptr, LutJobIndex::CEPHV2LINEAR, CrFamily::SIDE, 3);
    EXPECT_FALSE(algorithm.SetParameter(100, 200, 0));
    ASSERT_TRUE(algorithm.Run(image, result) && result.CloneTo(first));
    ASSERT_TRUE(algorithm.SetParameter(1000, 1001, 0) && algorithm.ProcessPrepared());
    int darkest = 0;
    int brightest = 0;
    EXPECT_FALSE(result.IsEqual(first));
    ASSERT_TRUE(algorithm.ApplyDefaultParameters() && algorithm.ProcessPrepared());
    EXPECT_TRUE(result.IsEqual(first));

    // An even picture shows nothing of the one before it.
    ASSERT_TRUE(image.Fill(2000) && algorithm.Run(image, result));
    ASSERT_TRUE(GetChannelMinMax8(GetBufferTools(), result, darkest, brightest, 0));
    EXPECT_EQ(darkest, brightest);
}

TEST(CephLut, TakesSettingsOfItsOwnFamily) {
    BDImageMemory image;
    BDImageMemory result;
    ASSERT_TRUE(image.Create(150, 140, 1, 12) && result.Create(image));
    DrawHead(image);
    Algorithm_CEPHV2Filter algorithm(nullptr, LutJobIndex::CEPHV2EDGES, CrFamily::SIDE, 9);
    const auto getInfos = [&] { return dynamic_cast<const InfosCEPHV2*>(algorithm.GetInfos()); };
    EXPECT_EQ(getInfos()->GetFilterStrength(), 6);
    EXPECT_FALSE(algorithm.SetProgram(1009));
    EXPECT_TRUE(algorithm.SetProgram(CrFamily::SUBMENTOVERTEX));
    EXPECT_EQ(getInfos()->GetProgram(), CrFamily::SUBMENTOVERTEX);
    EXPECT_FALSE(algorithm.SetInfos(InfosPANOV2(LutJobIndex::PANOV2BEST)));
    EXPECT_TRUE(algorithm.Run(image, result));

    InfosCEPHV2 infos(LutJobIndex::CEPHV2EDGES, CrFamily::SIDE, 3);
    ASSERT_TRUE(infos.Validate());
    CephTuning tuning = infos.GetTuning();
    tuning.k100Coeffs.pop_back();
    infos.SetTuning(tuning);
    EXPECT_TRUE(algorithm.SetInfos(infos));
    EXPECT_FALSE(algorithm.Run(image, result));
}

TEST(CephLut, BlursBeforeEverythingElse) {
    BDImageMemory image;
    BDImageMemory blurred;
    BDImageMemory result;
    BDImageMemory expected;
    ASSERT_TRUE(image.Create(150, 140, 1, 12) && blurred.Create(image) && result.Create(image) &&
                expected.Create(image));
    DrawHead(image);
    ASSERT_TRUE(GaussianBlur(image, blurred, 200));
    const auto process = [](int ecartType, const BDBuffer2D& input, BDBuffer2D& output) {
        Algorithm_CRCEPHFilter algorithm(nullptr, LutJobIndex::CRCEPHLINEAR, 0, CrFamily::CRFAMILY, 4);
        return algorithm.SetInfos(InfosCRCEPH(LutJobIndex::CRCEPHLINEAR, ecartType, 4)) &&
               algorithm.Run(input, output);
    };
    ASSERT_TRUE(process(0, blurred, expected) && process(200, image, result));
    EXPECT_TRUE(result.IsEqual(expected));
    EXPECT_FALSE(process(-1, image, result));
}
