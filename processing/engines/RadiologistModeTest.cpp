#include "processing/engines/RadiologistMode.h"

#include "processing/chain/ChainTesting.h"
#include "processing/engines/EngineTesting.h"
#include "processing/filters/LateralityMarker.h"

namespace {

class RadiologistMode : public testing::Test {
  protected:
    void Install(const std::string& folder, bool enabled) {
        installation.Write(folder + "/looks.mdb", "x");
        installation.Write(
            folder + "/configuration.xml",
            std::string("<vornex type='configurationradiologist'><enabled>") + (enabled ? "true" : "false") +
                "</enabled><activeconfiguration>a</activeconfiguration><configurations><configuration id='a' "
                "databasepath='looks.mdb' mappingpath='..\\map.xml' enginepath='" +
                StandInEnginePath() + "'/></configurations></vornex>");
        std::string mappings = "<vornex><mappings>";
        for (const std::string job : {"PANOV2LINEAR", "PANOV2BEST", "CRPANOLINEAR", "DXFILTER"}) {
            mappings += "<mapping algorithm='" + job +
                        "' look='PANO_STANDARD_+' bodypart='PANO' projection='PANORAMIC' enabled='" +
                        (job == "PANOV2BEST" ? "0" : "1") + "'/>";
        }
        installation.Write(folder + "/../map.xml", mappings + "</mappings></vornex>");
    }

    const TestInstallation installation;
    const TestImage image = MakeRadiograph(403, 300, 1, 12, 1);
};

TEST_F(RadiologistMode, TakesOverTheMappedJobsOfAnEnabledConfiguration) {
    Install(GetRadiologistFolderBesideProgram(), false);
    EXPECT_FALSE(IsRadiologistAlgorithmAvailable(Id::PANOV2LINEAR));
    Install(GetRadiologistFolder(), true);
    EXPECT_TRUE(IsRadiologistAlgorithmAvailable(Id::PANOV2LINEAR));
    // Disabled, not mapped, without a parameter set, and no job of a device.
    for (const int id : {Id::PANOV2BEST, Id::PANOV2HIGH, Id::CRPANOLINEAR, Id::DXFILTER}) {
        EXPECT_FALSE(IsRadiologistAlgorithmAvailable(id)) << id;
    }
    std::filesystem::remove(GetRadiologistFolder() + "/looks.mdb");
    EXPECT_FALSE(IsRadiologistAlgorithmAvailable(Id::PANOV2LINEAR));
}

TEST_F(RadiologistMode, WarnsUntilItKnowsTheImage) {
    Install(GetRadiologistFolderBesideProgram(), true);
    TestProcessor processor(image, DeviceFamily::PANOV2);
    processor.Enable(Id::PANOV2LINEAR);
    const BDImage warning = Stamped(image, StampId::Warning);
    EXPECT_TRUE(processor.Picture().IsEqual(warning));
    EXPECT_TRUE(processor.IsRadiologistLutActive());

    for (const char* name : {"MONOCHROMETYPE", "PIXELSIZEX", "PIXELSIZEY"})
        processor.ApplyStepOverride(Step::LUTJOBS, name, "2");
    processor.InvalidateStepsFrom(Step::LUTJOBS, true);
    const BDImage picture = processor.Picture();
    EXPECT_FALSE(picture.IsEqual(warning));

    // It has no window, and an attempt to move one does no harm.
    processor.SetStepParameterEx(Step::LUTJOBS, 100, 2000);
    EXPECT_TRUE(processor.Picture().IsEqual(picture));
    processor.Enable(Id::PANOV2HIGH);
    EXPECT_FALSE(processor.Picture().IsEqual(picture) || processor.IsRadiologistLutActive());
}

TEST_F(RadiologistMode, KeepsTheEngineJobOutOfTheChain) {
    const std::string folder = GetEngineDatabaseFolder("", DeviceFamily::PANOV2);
    installation.Write(folder + "/mappings.xml",
                       "<vornex type='zephanelooksmapping'><mappings imagetype='PANOV2' enabled='1' "
                       "databasepath='mappings.xml' enginepath='" +
                           StandInEnginePath() +
                           "'><mapping id='0' look='a' bodypart='b' projection='c'/></mappings></vornex>");
    for (const bool modeIsOn : {false, true}) {
        Install(GetRadiologistFolder(), modeIsOn);
        ImageProcessor processor(GetBufferTools());
        ASSERT_TRUE(processor.SetImage(&image, DeviceFamily::PANOV2, {.useEngine = true}));
        EXPECT_EQ(processor.HasEngineLut(false), !modeIsOn);
    }
}

TEST_F(RadiologistMode, FilterNeedsItsValuesAndAGreyImageAndMarksTheSides) {
    const EngineRunConfiguration run{StandInEnginePath(),
                                     installation.Write(installation.File("looks.mdb"), "x"),
                                     "PANO_STANDARD_+",
                                     "PANO",
                                     "PANORAMIC",
                                     1,
                                     0.1f,
                                     0.1f,
                                     {}};
    Algorithm_RadiologistFilter unmarked(nullptr, run, Id::PANOV6LINEAR);
    EXPECT_TRUE(RunOn(unmarked, image).IsEqual(image));

    Algorithm_RadiologistFilter filter(nullptr, {}, Id::PANOLINEAR);
    EXPECT_FALSE(filter.Init(image) || filter.SetInput(image));
    ASSERT_TRUE(filter.SetConfiguration(run));
    EXPECT_FALSE(filter.SetPixelSize(0.1f, 0) || filter.SetMonochromeType(3) || filter.SetLook(""));
    EXPECT_FALSE(filter.Init(MakeRadiograph(9, 9, 1, 8, 0)) || filter.Init(MakeRadiograph(9, 9, 3, 12, 0)));
    BDImage marked;
    ASSERT_TRUE(image.CloneTo(marked) &&
                LateralityMarkerProcessor(nullptr, Id::PANOLINEAR, marked).Process());
    EXPECT_TRUE(RunOn(filter, image).IsEqual(marked));

    ASSERT_TRUE(filter.SetEnginePath("missing.so"));
    EXPECT_FALSE(filter.Init(image) || filter.Process(marked));
}

}  // namespace
