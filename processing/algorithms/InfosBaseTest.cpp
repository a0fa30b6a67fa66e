#include "processing/algorithms/InfosBase.h"

#include <gmock/gmock.h>

#include <clocale>
#include <locale>

#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/algorithms/InfosCeph.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/algorithms/InfosPano.h"
#include "processing/algorithms/InfosTone.h"

namespace {

using testing::ElementsAre;

std::unique_ptr<InfosBase> Create(int id, int deviceFamily = 0) {
    return AlgorithmInfosFactory::CreateInfos(id, deviceFamily);
}

std::string Get(const InfosBase& infos, const std::string& name) {
    std::string text = "-";
    return infos.GetFamilyParameterEx(name, text) ? text : "refused";
}

// Sets numbers and letters the way the user's country writes them.
class InfosInLocale : public testing::TestWithParam<const char*> {
  protected:
    void SetUp() override {
        ASSERT_NE(std::setlocale(LC_ALL, GetParam()), nullptr);
        m_before = std::locale::global(std::locale(GetParam()));
    }
    void TearDown() override {
        std::locale::global(m_before);
        std::setlocale(LC_ALL, "C");
    }

  private:
    std::locale m_before;
};

struct Case {
    int id;
    const char* name;
    const char* text;  // null: nothing is set
    const char* shown;
    const char* summary;  // null: not looked at
};

constexpr const char* kCephBone =
    "FILTERTYPE=59|PROGNUMBER=ANTEROPOSTERIEUR|FILTERSTRENGTH=3|CLIP128=384|LEVEL=8|K100=140|SAMPLEFREQUENCY="
    "2|"
    "GAUSS1FILTERSIZE=7|SIGMA1X100=100|S100=70|S200=50|HISTOBORDER=0|SUBMENTOVERTEX=true";
constexpr const char* kPanoBest =
    "FILTERTYPE=27|PROGNUMBER=29|LEVEL=5|SAMPLEFREQUENCY=2|GAUSS1FILTERSIZE=1|GAUSS2FILTERSIZE=3|SIGMA1X100="
    "100|"
    "SIGMA2X100=200|HISTOBORDER=16|";
constexpr const char* kCrioEndo =
    "FILTERTYPE=18|ECARTTYPE100=70|MARGIN=200|MINTHRESHOLD=20|MAXTHRESHOLD=20|LUTCOMPUTEDMIN=0|"
    "LUTCOMPUTEDMAX=0|"
    "POWERx100=229|TAVISKEXTENSIONCODE=-1|TAVISKVERSIONNUMBER=|TAVISKPRESENTATIONSTATE=|";

constexpr Case kCases[] = {
    // Cephalometric.
    {AlgorithmId::CEPHV2BONE, "PROGNUMBER", "192", "ANTEROPOSTERIEUR", kCephBone},
    {AlgorithmId::CEPHV2BONE, "PROGNUMBER", "1006", "ANTEROPOSTERIEUR", kCephBone},  // not a legacy code
    {AlgorithmId::CEPHV2BONE, "PROGNUMBER", "side", "ANTEROPOSTERIEUR", kCephBone},  // not a name, and not 0
    {AlgorithmId::CEPHV2BONE, "PROGNUMBER", "SIDE", "SIDE", nullptr},
    {AlgorithmId::CEPHV2BONE, "filterstrength", "7", "3", kCephBone},
    {AlgorithmId::CEPHV2BONE, "filterstrength", "65539", "3", kCephBone},
    {AlgorithmId::CEPHV2EDGES, "S200", nullptr, "-50", nullptr},
    {AlgorithmId::CEPHV3EDGES, "S200", "-1200", "-1200", nullptr},
    {AlgorithmId::CEPHV2BONE, "SUBMENTOVERTEX", "FALSE", "false", nullptr},
    {AlgorithmId::CRCEPHBONE, "ECARTTYPE", "150", "150",
     "FILTERTYPE=68|ECARTTYPE=150|PROGNUMBER=CRFAMILY|FILTERSTRENGTH=4|CLIP128=320|LEVEL=8|K100=140|"
     "SAMPLEFREQUENCY=2|GAUSS1FILTERSIZE=7|SIGMA1X100=100|S100=85|S200=50|HISTOBORDER=100|SUBMENTOVERTEX="
     "false"},
    {AlgorithmId::CRCEPHBONE, "LEVEL", "3", "8", nullptr},
    // Panoramic.
    {AlgorithmId::PANOV2BEST, "PROGNUMBER", "29", "ight cut", kPanoBest},
    {AlgorithmId::PANOV2BEST, "PROGNUMBER", "5", "(n/a)", nullptr},
    {AlgorithmId::PANOV2LINEAR, "LEVEL", nullptr, "0", nullptr},
    // Intra-oral.
    {AlgorithmId::QVT6ENDO, "darkvalue", "1234", "1234",
     "DARKVALUE=1234|SATURATIONVALUE=-1PIXELPADDINGVALUE=-1TIMESHIFTINDEX=0"},
    {AlgorithmId::QVT6ENDO, "TIMESHIFTINDEX", "-1", "-1", nullptr},
    {AlgorithmId::CRIOENDO, "POWERx100", nullptr, "229", kCrioEndo},
    {AlgorithmId::CRIOENDO, "powerX100", "350", "350", nullptr},
    {AlgorithmId::CRIOENDO, "TAVISKVERSIONNUMBER", "1.0.4.0", "", kCrioEndo},
    {AlgorithmId::CRIOV2ENDO, "TAVISKVERSIONNUMBER", "1.0.4.0", "1.0.4.0", nullptr},
    // Enhancement: names in their own letter case, some numbers, gains in hundredths.
    {AlgorithmId::ENHANCEFILTER, "MULTIRESOLUTIONFILTERPRESET", "CUSTOM_MODE", "14",
     "MULTIRESOLUTIONFILTERPRESET=CUSTOM_MODE"},
    {AlgorithmId::ENHANCEFILTER, "MULTIRESOLUTIONFILTERPRESET", "15", "2",
     "MULTIRESOLUTIONFILTERPRESET=GENERIC_SHARPEN_2"},
    {AlgorithmId::ENHANCEFILTEREX, "SUBBAND3", "115", "114",
     "SUBBAND1=1|SUBBAND2=1|SUBBAND3=1.15|SUBBAND4=1|SUBBAND5=1|SUBBAND6=1"},
    {AlgorithmId::ENHANCEFILTEREX, "SUBBAND3", "1500", "1000", nullptr},
    {AlgorithmId::ENHANCEFILTEREX, "SUBBAND3", "-5", "0", nullptr},
    {AlgorithmId::PANOV4ZEPHANE, "FILTERSTRENGTH", "1234567", "1234567", "FILTERSTRENGTH=1234567"},
    {AlgorithmId::SOFTENSHARPENFILTER, "FILTERSTRENGTH", "-20", "-20", "FILTERSTRENGTH=-20"},
    // Tone: a set takes the names of its trio, and bytes are saturated.
    {AlgorithmId::CONTRAST, "CONTRASTVALUE", "300", "127", "CONTRASTVALUE=127"},
    {AlgorithmId::BRIGHTNESS, "gammavalue", "-300", "-128", "BRIGHTNESSVALUE=-128"},
    {AlgorithmId::HUE, "HLS_SATURATIONVALUE", "-170", "-170", "HLS_HUEVALUE=-170"},
    {AlgorithmId::HUE, "CONTRASTVALUE", "5", "refused", "HLS_HUEVALUE=0"},
};

TEST_P(InfosInLocale, ReadsAndShowsTheSameTexts) {
    for (const Case& test : kCases) {
        SCOPED_TRACE(AlgorithmIdToString(test.id, "") + " " + test.name + " " + (test.text ? test.text : ""));
        const std::unique_ptr<InfosBase> infos = Create(test.id);
        ASSERT_NE(infos, nullptr);
        if (test.text) infos->SetFamilyParameterEx(test.name, test.text);
        EXPECT_EQ(Get(*infos, test.name), test.shown);
        if (test.summary) {
            EXPECT_EQ(infos->GetSummary(), test.summary);
        }
    }
}

TEST_P(InfosInLocale, KeepsPixelSizes) {
    const std::unique_ptr<InfosBase> infos = Create(AlgorithmId::PANOLINEAR);
    infos->SetByName("pixelsizex", "0.125");
    infos->SetByName("PIXELSIZEY", "0,25");
    infos->SetByName("monochrometype", "12345");
    std::string text;
    EXPECT_TRUE(infos->GetByName("PixelSizeX", text));
    EXPECT_EQ(text, "0.125");
    EXPECT_EQ(infos->GetSummary(), "MONOCHROMETYPE=12345PIXELSIZEX=0.125PIXELSIZEY=0.25");
}

INSTANTIATE_TEST_SUITE_P(Locales, InfosInLocale, testing::Values("C", "de_DE.UTF-8", "tr_TR.UTF-8"));

TEST(InfosBase, TakesTheValuesOfTheImage) {
    const std::unique_ptr<InfosBase> infos = Create(AlgorithmId::QVT6ENDO);
    const BDBuffer2D image(1000, 800, 1, 8, 1000, true);
    EXPECT_TRUE(infos->SetByName("ROI_ITEM", "100#50", &image));
    EXPECT_FALSE(infos->SetByName("ROI_ITEM", "100#50"));
    EXPECT_FALSE(infos->SetByName("ROI_ITEM", "1#2#3", &image));
    EXPECT_THAT(infos->GetList(), ElementsAre(BDRect(100, 0, 50, 800)));
    EXPECT_TRUE(infos->SetByName("CORNER_SIZE_ITEM", "12"));
    EXPECT_TRUE(infos->SetByName("CORNER_SIZE_ITEM", "7"));
    EXPECT_THAT(infos->GetValues(), ElementsAre(12, 7));
    // Stored, although the family does not know the name.
    EXPECT_FALSE(infos->SetByName("IMAGERPIXELSIZEX", "0.5"));
    EXPECT_EQ(infos->GetImagerPixelSizeX(), 0.5f);

    std::string text = "old";
    EXPECT_FALSE(infos->GetByName("NOSUCHNAME", text));
    EXPECT_EQ(text, "");
    EXPECT_EQ(infos->GetParameterText(3), "timeshiftindex");
    EXPECT_EQ(infos->GetParameterText(4), "???");
    EXPECT_EQ(infos->Describe(0), "-1");

    EXPECT_TRUE(infos->ClearList());
    EXPECT_TRUE(infos->GetList().empty());
    EXPECT_TRUE(infos->GetValues().empty());
}

TEST(InfosBase, CopiesAndComparesWithinAFamily) {
    const struct {
        int id;
        const char* name;
        const char* text;
    } cases[] = {{AlgorithmId::QVT6ENDO, "TIMESHIFTINDEX", "2"},
                 {AlgorithmId::CRIOENDO, "ECARTTYPE100", "2"},
                 {AlgorithmId::CEPHV2BONE, "FILTERSTRENGTH", "2"},
                 {AlgorithmId::CRCEPHEDGES, "FILTERSTRENGTH", "2"},
                 {AlgorithmId::PANOV3BEST, "LEVEL", "2"},
                 {AlgorithmId::ENHANCEFILTER, "MULTIRESOLUTIONFILTERPRESET", "5"},
                 {AlgorithmId::ENHANCEFILTEREX, "SUBBAND6", "2"},
                 {AlgorithmId::GAMMA, "GAMMAVALUE", "2"},
                 {AlgorithmId::LIGHTNESS, "HLS_LIGHTNESSVALUE", "2"}};
    for (const auto& [id, name, text] : cases) {
        SCOPED_TRACE(AlgorithmIdToString(id, ""));
        const std::unique_ptr<InfosBase> original = Create(id);
        const std::unique_ptr<InfosBase> copy = Create(id);
        EXPECT_TRUE(*copy == *original);
        EXPECT_TRUE(original->SetFamilyParameterEx(name, text));
        EXPECT_FALSE(*copy == *original);
        copy->CopyFrom(*original);
        EXPECT_TRUE(*copy == *original);
        EXPECT_TRUE(copy->IsSameKind(*original));

        // Back to the values with which the set was made, not to the copied ones.
        EXPECT_TRUE(copy->ClearList());
        EXPECT_EQ(copy->GetSummary(), Create(id)->GetSummary());

        // A stranger gives only the values of the image.
        const std::unique_ptr<InfosBase> stranger = Create(AlgorithmId::PANOLINEAR);
        copy->CopyFrom(*stranger);
        EXPECT_FALSE(copy->IsValid());
        EXPECT_FALSE(*copy == *stranger);
        EXPECT_FALSE(copy->IsSameKind(*stranger));
    }
}

TEST(InfosCeph, WorksOutTheTuning) {
    InfosCEPHV2 bone(LutJobIndex::CEPHV2BONE, CrFamily::ANTEROPOSTERIEUR, 3);
    EXPECT_EQ(bone.GetTuning(), CephTuning());
    EXPECT_TRUE(bone.Validate());
    EXPECT_THAT(bone.GetTuning().k100Coeffs, ElementsAre(140, 122, 105, 87, 70, 52, 35, 17));
    EXPECT_EQ(bone.GetTuning().clip128Coeffs, std::vector<int>(8, 384));
    EXPECT_EQ(bone.GetTuning().deCoeffs, std::vector<double>(8, 1.0));
    // A job that sharpens nothing has no lists, so that they fit its level again.
    EXPECT_TRUE(bone.SetFamilyParameter("FILTERTYPE", "CEPHV2LINEAR"));
    EXPECT_EQ(bone.GetTuning(), CephTuning());

    InfosCEPHV3 edges(LutJobIndex::CEPHV3EDGES, CrFamily::CARPUS, 4);
    edges.Validate();
    EXPECT_EQ(edges.GetTuning().s200, -30);
    EXPECT_THAT(edges.GetTuning().k100Coeffs, ElementsAre(16, 150, 150, 150, 150));
}

TEST(InfosPano, FollowsItsGeneration) {
    InfosPANOV2 high(LutJobIndex::PANOV3HIGH);
    EXPECT_TRUE(high.Validate());
    EXPECT_EQ(high.GetTuning().level, 4);
    EXPECT_THAT(high.GetTuning().k100Coeffs, ElementsAre(0, 60, 59, 49, 39, 29, 19, 9));
    EXPECT_FALSE(high.SetFamilyParameter("FILTERTYPE", "PANOV5BEST"));
    EXPECT_FALSE(high.Validate());
    EXPECT_FALSE(InfosPANOV2(LutJobIndex::CRPANOBEST).Validate());
}

TEST(InfosQvt, ShiftsJobsBetweenGenerations) {
    const InfosQVT infos(-1, -1, -1);
    int job = 0;
    EXPECT_TRUE(infos.ShiftLutJob(AlgorithmId::QVT5ENDO, 2, job));
    EXPECT_EQ(job, AlgorithmId::QVT7ENDO);
    EXPECT_TRUE(infos.ShiftLutJob(AlgorithmId::QVT9ENDOGAMMA, 0, job));
    EXPECT_EQ(job, AlgorithmId::QVT9ENDOGAMMA);
    EXPECT_FALSE(infos.ShiftLutJob(AlgorithmId::QVT9DEJ, 1, job));
    EXPECT_FALSE(infos.ShiftLutJob(AlgorithmId::QVT6PERIO, -2, job));
    EXPECT_FALSE(infos.ShiftLutJob(AlgorithmId::PANOBEST, 1, job));
    int lowest = 9;
    int highest = 9;
    EXPECT_TRUE(infos.GetLutJobShiftRange(AlgorithmId::QVT7PERIO, lowest, highest));
    EXPECT_EQ(lowest, -2);
    EXPECT_EQ(highest, 2);
    EXPECT_FALSE(Create(AlgorithmId::CRIOENDO)->SetType(1));
}

TEST(InfosTone, ResetsItsPartOfTheLinkedFilter) {
    struct Filter : CompositeFilter {
        std::vector<int> resets;
        void SetPart(ParameterId::Enum, int) override {}
        void ResetPart(ParameterId::Enum parameter) override { resets.push_back(parameter); }
        bool Process(const BufferTools*, const BDBuffer2D&, BDBuffer2D&) override { return true; }
    } filter;
    InfosContrastEx contrast(20);
    contrast.SetLinkedFilter(&filter);
    InfosContrastEx copy(0);
    copy.CopyFrom(contrast);
    EXPECT_TRUE(copy.ClearList());
    EXPECT_EQ(copy.GetAdjustment(), 0);
    EXPECT_THAT(filter.resets, ElementsAre(ParameterId::CONTRASTVALUE));
}

}  // namespace
