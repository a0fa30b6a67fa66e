#include "processing/engines/ZephaneLut.h"

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/chain/ChainTesting.h"
#include "processing/engines/EngineTesting.h"
#include "processing/filters/LateralityMarker.h"

namespace {

constexpr int kJob = Id::PANOV4ZEPHANE;
constexpr ChainOptions kWithEngine{.useEngine = true};

class ZephaneLut : public testing::Test {
  protected:
    // The engine does not know the last look.
    void Install(const std::string& folder, const std::string& family = "PANOV4", bool enabled = true) {
        installation.Write(folder + "/data/looks.mdb", "x");
        installation.Write(folder + "/mappings.xml",
                           "<vornex type='zephanelooksmapping'><mappings imagetype='" + family +
                               "' enabled='" + (enabled ? "1" : "0") +
                               "' databasepath='data\\looks.mdb' enginepath='" + StandInEnginePath() + R"('>
            <mapping id="0" look="PANO_STANDARD_+" bodypart="PANO" projection="PANORAMIC"/>
            <mapping id="1" look="CEPH_HIGH_SHARPNESS_2" bodypart="CEPH" projection="LATERAL"/>
            <mapping id="2" look="OTHER" bodypart="PANO" projection="PANORAMIC"/>
            </mappings></vornex>)");
    }

    static std::unique_ptr<Algorithm_ZephaneFilter> Create(int look, const char* pixelSize) {
        InfosZephane infos(look);
        infos.SetByName("IMAGERPIXELSIZEX", "0.1");
        infos.SetByName("IMAGERPIXELSIZEY", pixelSize);
        auto algorithm = CreateEngineAlgorithm(kJob, nullptr, true);
        EXPECT_TRUE(algorithm->SetInfos(infos));
        return algorithm;
    }

    const TestInstallation installation;
    const std::string besideProgram = GetEngineDatabaseFolderBesideProgram("", DeviceFamily::PANOV4);
    const std::string common = GetEngineDatabaseFolder("", DeviceFamily::PANOV4);
    const TestImage image = MakeRadiograph(400, 300, 1, 12, 1);
};

TEST_F(ZephaneLut, GivesThePictureOfTheEngineInTheChain) {
    Install(common);
    TestProcessor processor(image, DeviceFamily::PANOV4);
    ASSERT_TRUE(processor.SetImage(&image, DeviceFamily::PANOV4, kWithEngine));
    processor.Enable(Id::PANOV4LINEAR);
    const BDImage linear = processor.Picture();
    processor.ApplyStepOverride(Step::LUTJOBS, "IMAGERPIXELSIZEX", "0.1");
    processor.ApplyStepOverride(Step::LUTJOBS, "IMAGERPIXELSIZEY", "0.1");
    processor.Enable(kJob);
    const BDImage picture = processor.Picture();
    EXPECT_TRUE(processor.HasEngineLut(true));
    EXPECT_EQ(processor.GetLookPreset(nullptr, nullptr), 1);

    // Air and bone.
    EXPECT_EQ(GetSample(picture, 200, 5) < GetSample(picture, 200, 180),
              GetSample(linear, 200, 5) < GetSample(linear, 200, 180));
    // Apart from L and R the stand-in's picture is a function of the sample.
    std::map<int, int> tones;
    BDImage marked;
    ASSERT_TRUE(picture.CloneTo(marked) &&
                LateralityMarkerProcessor(nullptr, Id::PANOV4LINEAR, marked).Process());
    EXPECT_TRUE(marked.IsEqual(picture));
    for (int y = 0; y < image.height / 2; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const int tone = GetSample(picture, x, y);
            ASSERT_EQ(tones.try_emplace(GetSample(image, x, y), tone).first->second, tone) << "a stamp";
        }
    }
    EXPECT_TRUE(std::ranges::is_sorted(tones, {}, [](const auto& tone) { return tone.second; }));

    // It has no window, and an attempt to move one does no harm.
    processor.SetStepParameterEx(Step::LUTJOBS, 100, 2000);
    EXPECT_TRUE(processor.Picture().IsEqual(picture));
    processor.Set(kJob, 2);
    EXPECT_TRUE(processor.Picture().IsEqual(Stamped(image, StampId::Warning)));
}

TEST_F(ZephaneLut, ItsLookComesBackFromAProfile) {
    Install(common);
    TestProcessor processor(image, DeviceFamily::PANOV4);
    EXPECT_FALSE(processor.HasEngineLut(false)) << "nobody asked for it";
    ASSERT_TRUE(processor.SetImage(&image, DeviceFamily::PANOV4, kWithEngine));
    int offered = 0;
    EXPECT_TRUE(processor.HasEngineLut(false, &offered) && offered == kJob);
    processor.Set(kJob, 1);
    const std::string profile = processor.Profile();
    EXPECT_NE(profile.find(R"(name="PANOV4ZEPHANE" enabled="true" value="1" minvalue="0" maxvalue="2")"),
              std::string::npos);

    ASSERT_TRUE(processor.SetImage(&image, DeviceFamily::PANOV4, kWithEngine) &&
                processor.LoadStepsFromText(profile) && processor.Update(false));
    int count = 0;
    EXPECT_EQ(processor.GetLookPreset(nullptr, &count), 2);
    EXPECT_EQ(count, 3);

    // On a machine without the engine the default job takes its place.
    std::filesystem::remove_all(common);
    ASSERT_TRUE(processor.SetImage(&image, DeviceFamily::PANOV4, kWithEngine) &&
                processor.LoadStepsFromText(profile));
    EXPECT_TRUE(processor.Picture().IsEqual(TestProcessor(image, DeviceFamily::PANOV4).Picture()));
}

TEST_F(ZephaneLut, IsNotOfferedAndLeavesANoticeWithoutAnEngine) {
    ImageProcessor processor(GetBufferTools());
    ASSERT_TRUE(processor.SetImage(&image, DeviceFamily::PANOV4, kWithEngine));
    EXPECT_FALSE(processor.HasStepAlgorithm(Step::LUTJOBS, kJob));
    EXPECT_TRUE(RunOn(*CreateAlgorithm(kJob), image).IsEqual(Stamped(image, StampId::Notice)));
    EXPECT_EQ(CreateEngineAlgorithm(Id::CEPHV4LINEAR, nullptr, true), nullptr);
}

TEST_F(ZephaneLut, MarksAPixelSizeOutsideTheRange) {
    Install(besideProgram);
    const BDImage plain = RunOn(*Create(0, "0.1"), image);
    for (const char* size : {"0.01", "0.85"})
        EXPECT_TRUE(RunOn(*Create(0, size), image).IsEqual(plain)) << size;
    for (const char* size : {"0", "0.005", "0.9"}) {
        EXPECT_TRUE(RunOn(*Create(0, size), image).IsEqual(Stamped(plain, StampId::Spanner))) << size;
    }
    EXPECT_TRUE(RunOn(*Create(2, "0"), image).IsEqual(Stamped(image, StampId::Warning)))
        << "the engine failed";
}

TEST_F(ZephaneLut, KnowsItsLooks) {
    Install(besideProgram);
    for (const auto& [value, known, wanted] : {std::tuple{0, true, std::array{1, 0, 1}},
                                               {1, true, {2, 0, 3}},
                                               {2, false, {-1, 0, 1}},
                                               {3, false, {-1, -1, -1}}}) {
        std::array look{-1, -1, -1};
        EXPECT_EQ(Create(value, "0.1")->GetCurrentLook(look[0], look[1], look[2]), known);
        EXPECT_EQ(look, wanted);
    }
    EXPECT_FALSE(Create(3, "0.1")->Init(image));
}

TEST_F(ZephaneLut, TakesTheFirstMappingThatLoads) {
    const auto state = [] {
        int minimum = 0;
        int maximum = -1;
        GetEngineParameterRange(kJob, minimum, maximum);
        return std::pair(IsEngineLutJobSupported(kJob), maximum);
    };
    Install(common);
    EXPECT_EQ(state(), std::pair(true, 2));
    Install(besideProgram, "PANOV4", false);
    EXPECT_EQ(state(), std::pair(false, 2));
    Install(besideProgram, "PANOV3");
    EXPECT_EQ(state(), std::pair(false, -1));
    std::filesystem::remove(besideProgram + "/data/looks.mdb");
    EXPECT_EQ(state(), std::pair(true, 2));
}

}  // namespace
