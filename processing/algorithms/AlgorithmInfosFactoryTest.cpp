#include "processing/algorithms/AlgorithmInfosFactory.h"

#include <gmock/gmock.h>

#include "processing/algorithms/InfosCeph.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/algorithms/InfosPano.h"

namespace {

using testing::ElementsAre;

TEST(AlgorithmInfosFactory, KnowsWhichAlgorithmsHaveASet) {
    const auto presetFor = [](int deviceFamily) {
        const auto infos = AlgorithmInfosFactory::CreateInfos(AlgorithmId::ENHANCEFILTER, deviceFamily);
        const auto* preset = dynamic_cast<const InfosMultiResolutionFilter*>(infos.get());
        return preset ? preset->GetStrength() : -1;
    };
    EXPECT_EQ(presetFor(0), 2);
    EXPECT_EQ(presetFor(25), 1);   // QVT_8
    EXPECT_EQ(presetFor(56), 1);   // QVT_9A
    EXPECT_EQ(presetFor(18), -1);  // QVT_7
    EXPECT_NE(AlgorithmInfosFactory::CreateInfos(AlgorithmId::DENOISING, 54), nullptr);
    EXPECT_EQ(AlgorithmInfosFactory::CreateInfos(AlgorithmId::DENOISING, 56), nullptr);

    std::string family;
    std::string common;
    for (int id = AlgorithmId::FirstFilter; IsValidAlgorithmId(id); id = NextAlgorithmId(id)) {
        if (AlgorithmInfosFactory::HasFamilyInfos(id)) {
            family += AlgorithmIdToString(id, "") + " ";
        } else if (AlgorithmInfosFactory::CreateInfos(id, 0)) {
            common += AlgorithmIdToString(id, "") + " ";
        }
    }
    EXPECT_EQ(common, "PANOLINEAR PANOBEST PANOHIGH CEPHV1LINEAR CEPHV1OPTIM CEPHV1BONE CEPHV1EDGES ");
    EXPECT_THAT(family, testing::HasSubstr(" PANOV8HIGH "));
    EXPECT_THAT(family, testing::HasSubstr(" CEPHV4LINEAR "));
    for (const char* without : {"CRPANO", "DXFILTER", "NEGATIVE", "COLOR1", "GAUSSIAN", "FLIP"}) {
        EXPECT_THAT(family, testing::Not(testing::HasSubstr(without)));
    }
}

TEST(AlgorithmInfosFactory, ReadsSettings) {
    const auto ceph = AlgorithmInfosFactory::CreateInfosFromSettings({0,
                                                                      AlgorithmId::CEPHV2BONE,
                                                                      {{"programidentifer", "SIDE"},
                                                                       {"level", "65538"},
                                                                       {"level", "7"},  // the first one holds
                                                                       {"s200", "65524"},
                                                                       {"issubmentovertex", "yes"},
                                                                       {"sizeofcoeffs", "2000000000"},
                                                                       {"k100_coeff3", "30"},
                                                                       {"k100_coeff1", "10"},
                                                                       {"k100_coeff02", "99"},
                                                                       {"de_coeff1", "0,5"}}});
    const CephTuning& tuning = dynamic_cast<const InfosCEPHV2&>(*ceph).GetTuning();
    EXPECT_EQ(dynamic_cast<const InfosCEPHV2&>(*ceph).GetProgram(), CrFamily::SIDE);
    EXPECT_EQ(tuning.level, 2);
    EXPECT_EQ(tuning.s200, -12);
    EXPECT_TRUE(tuning.submentoVertex);
    EXPECT_THAT(tuning.k100Coeffs, ElementsAre(10, 30));
    EXPECT_THAT(tuning.deCoeffs, ElementsAre(0.5));
    EXPECT_EQ(tuning.clip128Coeffs.size(), 8u);

    const auto pano = AlgorithmInfosFactory::CreateInfosFromSettings({0,
                                                                      AlgorithmId::PANOV8BEST,
                                                                      {{"OldProcessing", "FALSE"},
                                                                       {"InsertMarkersLR", "1"},
                                                                       {"LutModeUsed", "3"},
                                                                       {"HighPercent", "0.95"},
                                                                       {"HistoMarginLeft", "12"},
                                                                       {"Subband6", "2.5"}}});
    const PanoLutParameters& lut = dynamic_cast<const InfosPANOV2&>(*pano).GetPanoLutParameters();
    EXPECT_FALSE(lut.oldProcessing);
    EXPECT_FALSE(lut.insertMarkersLR);
    EXPECT_EQ(lut.lutModeUsed, -1);
    EXPECT_EQ(lut.highPercent, 0.95);
    EXPECT_EQ(lut.histoMarginLeft, 12);
    EXPECT_EQ(lut.subbands[5], 2.5);

    for (const int id : {AlgorithmId::PANOV2LINEAR, AlgorithmId::PANOBEST, AlgorithmId::CRPANOBEST,
                         AlgorithmId::CEPHV2LINEAR, AlgorithmId::CRCEPHBONE, AlgorithmId::GAMMA}) {
        EXPECT_EQ(AlgorithmInfosFactory::CreateInfosFromSettings({0, id, {}}), nullptr) << id;
    }
    EXPECT_NE(AlgorithmInfosFactory::CreateInfosFromSettings({0, AlgorithmId::PANOV4LINEAR, {}}), nullptr);
}

TEST(AlgorithmInfosGallery, KeepsOneSetOfAKind) {
    const std::vector<AlgorithmSettingItem> items = {
        {5, AlgorithmId::PANOV2BEST, {{"level", "1"}}},
        {5, AlgorithmId::PANOV2HIGH, {{"level", "2"}}},
        {5, AlgorithmId::PANOV2BEST, {{"level", "3"}}},
        {6, AlgorithmId::PANOV2BEST, {{"level", "4"}}},
        {5, AlgorithmId::PANOV2LINEAR, {}},
    };
    const auto accepts = [](int deviceFamily) { return deviceFamily == 5; };
    const auto levelOf = [](const InfosBase* infos) {
        return infos ? dynamic_cast<const InfosPANOV2&>(*infos).GetTuning().level : -1;
    };
    AlgorithmInfosGallery single(false);
    AlgorithmInfosFactory::ApplySettingItems(items, single, accepts, true);
    EXPECT_EQ(single.FindAll(AlgorithmId::PANOV2BEST).size(), 1u);
    EXPECT_EQ(levelOf(single.GetInfos(AlgorithmId::PANOV2BEST)), 3);
    EXPECT_EQ(levelOf(single.FindByName("PANOV2HIGH")), 2);
    EXPECT_EQ(single.FindByName("panov2high"), nullptr);
    EXPECT_EQ(single.GetInfos(AlgorithmId::PANOV2LINEAR), nullptr);

    AlgorithmInfosGallery several(true);
    AlgorithmInfosFactory::ApplySettingItems(items, several, accepts, false);
    EXPECT_EQ(several.FindAll(AlgorithmId::PANOV2BEST).size(), 2u);
    EXPECT_EQ(levelOf(several.GetInfos(AlgorithmId::PANOV2BEST)), 1);
    EXPECT_FALSE(several.Add(nullptr));
}

}  // namespace
