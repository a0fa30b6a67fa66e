#include "processing/chain/ImageProcessorEx.h"

#include <sys/stat.h>

#include <clocale>
#include <filesystem>

#include "datamodel/values/DumpText.h"
#include "datamodel/values/TextUtils.h"
#include "processing/chain/ChainTesting.h"
#include "processing/chain/ConfigureImageProcessor.h"
#include "processing/chain/XMLIOHelper.h"
#include "testing/TestSupport.h"

namespace {

using BrelmontDental::DataModule::ReplaceAll;
using BrelmontDental::DataModule::Split;
using testing::PrintToString;

std::string Setting(const std::string& equipment, const std::string& job, const std::string& key,
                    const std::string& value) {
    return "<Setting equipment='" + equipment + "' name='" + job + "'><Parameter key='" + key + "' value='" +
           value + "'/></Setting>";
}

std::string Colours(const std::string& algorithms) {
    return "<Steps><Step id='3'>" + algorithms + "</Step></Steps>";
}

TEST(Profile, ComesBackByteForByte) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("Zähne.pres.xml");
    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    ASSERT_TRUE(std::setlocale(LC_ALL, "de_DE.UTF-8"));
    TestProcessor saved(image, DeviceFamily::QVT_9);
    saved.Set(Id::QVT9DEJ, -3);
    saved.Set(Id::DENOISING, 1);
    saved.Set(Id::GAMMA, -20);
    for (const int id : {Id::ROTATE_90R, Id::FLIP_V, Id::ENHANCEFILTER, Id::BLUE2}) saved.Enable(id);
    EXPECT_TRUE(saved.SaveProfile(path, DeviceFamily::QVT_9, false));
    TestProcessor loaded(image, DeviceFamily::QVT_9);
    EXPECT_TRUE(loaded.LoadProfile(path, DeviceFamily::QVT_9));
    std::setlocale(LC_ALL, "C");

    const std::string text = Testing::ReadBytes(path);
    EXPECT_EQ(loaded.Profile(), text);
    EXPECT_TRUE(loaded.Picture().IsEqual(saved.Picture()));
    Testing::RunTool("xmllint --noout " + Testing::Quote(path));
    EXPECT_NE(text.find("name=\"QVT9DEJ\" enabled=\"true\" value=\"-3\" minvalue=\"-4\" maxvalue=\"0\""),
              std::string::npos);

    const Testing::FullDisk full(100);
    loaded.Enable(Id::NEGATIVE);
    EXPECT_FALSE(loaded.SaveStepsFile(path));
    EXPECT_EQ(Testing::ReadBytes(path), text);
}

TEST(Profile, HasOneLineForEachStepAndAlgorithm) {
    const TestImage image = MakeRadiograph(8, 8, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::CEPHV4);
    processor.SetComment("Zähne");
    processor.Enable(Id::FLIP_V);
    processor.Set(Id::GAMMA, -20);
    EXPECT_EQ(processor.Profile(), ReplaceAll(R"(<?xml version="1.0" encoding="UTF-8" standalone="yes" ?>
<!--Zähne-->
<vornex type="processings2d">
  <Steps>
    <Step id="0" name="PREPROCESSING">
      <Algo id="10008" name="FLIP_V" enabled="true" value="n/a" minvalue="n/a" maxvalue="n/a" />
    </Step>
    <Step id="2" name="LUTJOBS">
      <Algo id="20087" name="CEPHV4LINEAR" enabled="true" value="n/a" minvalue="n/a" maxvalue="n/a" />
    </Step>
    <Step id="3" name="COLORS">
      <Algo id="20045" name="BRIGHTNESS" enabled="false" value="0" minvalue="-128" maxvalue="127" />
      <Algo id="20046" name="CONTRAST" enabled="false" value="0" minvalue="-128" maxvalue="127" />
      <Algo id="20047" name="GAMMA" enabled="true" value="-20" minvalue="-128" maxvalue="127" />
      <Algo id="20048" name="NEGATIVE" enabled="false" value="n/a" minvalue="n/a" maxvalue="n/a" />
      <Algo id="20049" name="BLUE1" enabled="false" value="n/a" minvalue="n/a" maxvalue="n/a" />
      <Algo id="20050" name="BLUE2" enabled="false" value="n/a" minvalue="n/a" maxvalue="n/a" />
      <Algo id="20051" name="COLOR1" enabled="false" value="n/a" minvalue="n/a" maxvalue="n/a" />
      <Algo id="20052" name="COLOR2" enabled="false" value="n/a" minvalue="n/a" maxvalue="n/a" />
    </Step>
  </Steps>
</vornex>
)",
                                              "\n", "\r\n"));
}

TEST(Profile, IsReadLeniently) {
    const struct {
        std::string text;
        bool read;
        bool enabled;
        int value;
    } cases[] = {
        {Colours("<Algo id='20045' enabled='1' value='40'/>"), true, true, 40},
        {Colours("<!-- \xE4 --><Algo id='20045' enabled='TRUE' value='N/A'/>"), true, true, 0},
        {Colours("<Algo id='20045' enabled='0' value='40'/>"), true, false, 40},
        {Colours("<Algo id='20045' value='40'/><Algo id='x' enabled='1'/><Algo id='7' enabled='1'/>"), true,
         false, 0},
        {Colours("<Algo id='20045' enabled='1' value='400'/>"), true, true, 0},
        {"<Steps><Step id='COLORS'><Algo id='10008' enabled='1'/></Step></Steps>", true, false, 0},
        {"<vornex type='Processings2D'>" + Colours("<Algo id='20045' enabled='1'/>") + "</vornex>", true,
         true, 0},
        {"<vornex type='other'>" + Colours("<Algo id='20045' enabled='1'/>") + "</vornex>", false, false, 0},
        {"<Steps><Step id='3'><Algo id='20045' enabled='1'/></Steps>", false, false, 0},
    };
    const TestImage image = MakeRadiograph(8, 8, 1, 8, 0);
    for (const auto& test : cases) {
        SCOPED_TRACE(test.text);
        TestProcessor processor(image, DeviceFamily::KNOWN_IO);
        EXPECT_EQ(processor.LoadStepsFromText(test.text), test.read);
        EXPECT_EQ(processor.IsStepAlgorithmEnabled(Step::COLORS, Id::BRIGHTNESS), test.enabled);
        EXPECT_TRUE(processor.GetPostProcessor()->IsEmpty());
        signed char value = 0;
        EXPECT_TRUE(processor.GetColorParameter(Id::BRIGHTNESS, value));
        EXPECT_EQ(value, test.value);
    }
}

TEST(Profile, ASavedDefaultActsOnTheNextImageOfTheFamily) {
    const Testing::TempFolder folder;
    const auto before = std::filesystem::current_path();
    std::filesystem::current_path(folder.Path());
    const TestImage image = MakeRadiograph(8, 8, 1, 12, 0);
    ImageProcessorEx processor(GetBufferTools());
    const auto comesUpNegative = [&](int family, const std::string& profile) {
        EXPECT_TRUE(ConfigureImageProcessor(processor, image, family, nullptr, profile, {}));
        return processor.IsStepAlgorithmEnabled(Step::COLORS, Id::NEGATIVE);
    };
    EXPECT_TRUE(comesUpNegative(DeviceFamily::QVT_6, "\n" + Colours("<Algo id='20048' enabled='1'/>")));
    EXPECT_TRUE(processor.SaveProfile("", DeviceFamily::QVT_6, true));
    EXPECT_FALSE(processor.SaveProfile("", DeviceFamily::CEPHV4, true));
    EXPECT_EQ(folder.Names(), std::vector<std::string>{"DefaultProfile_IO.xml"});

    Testing::WriteBytes("own.xml", "<Steps/>");
    EXPECT_TRUE(comesUpNegative(DeviceFamily::CRIO, "missing.pres.xml"));
    EXPECT_FALSE(comesUpNegative(DeviceFamily::CRIO, "own.xml"));
    EXPECT_FALSE(comesUpNegative(DeviceFamily::CRIO, ""));
    EXPECT_FALSE(comesUpNegative(DeviceFamily::PANO, "missing.pres.xml"));
    EXPECT_FALSE(
        TestProcessor(image, DeviceFamily::CRIO).LoadProfile("missing.pres.xml", DeviceFamily::CRIO));
    std::filesystem::current_path(before);
}

TEST(CustomSettings, AreReadForKnownDevicesAndAlgorithms) {
    XMLIOHelperEx document;
    std::vector<AlgorithmSettingItem> settings(1);
    EXPECT_FALSE(document.ParseSettingsText("<vornex type='processings2d'><Settings/></vornex>"));
    EXPECT_FALSE(document.ReadSettings(settings, true) || settings.empty());
    ASSERT_TRUE(document.ParseSettingsText(
        "<vornex type='processings2DCustomSettings'><Settings>" + Setting("Unknown IO", "QVT6DEJ", "a", "1") +
        Setting("QVT 6 access", "QVT6DEJ", "a", "1") + Setting("QVT 6", "nothing", "a", "1") +
        Setting("QVT 6 Access", "ENHANCEFILTEREX", "a", "1") + Setting("Pano V4", "PANOV4BEST", "a", "") +
        "</Settings></vornex>"));
    ASSERT_TRUE(document.ReadSettings(settings, true));
    ASSERT_EQ(settings.size(), 2u);
    EXPECT_EQ(settings[0].deviceFamily, DeviceFamily::QVT_6A);
    EXPECT_EQ(PrintToString(settings[0].values), R"({ ("a", "1") })");
    EXPECT_EQ(settings[1].algorithmId, Id::PANOV4BEST);
    EXPECT_TRUE(settings[1].values.empty());
}

TEST(CustomSettings, StayWithTheirImage) {
    const Testing::TempFolder folder;
    const auto write = [&](const std::string& name, const std::string& sigma) {
        Testing::WriteBytes(folder.File(name),
                            "<Settings>" + Setting("Pano V2", "PANOV2BEST", "sigma2x100", sigma) +
                                Setting("Ceph V2", "CEPHV2BONE", "sigma1x100", sigma) + "</Settings>");
    };
    const TestImage image = MakeRadiograph(320, 256, 1, 12, 0);
    const auto alone = [&](int family, int job, const std::string& settings) {
        TestProcessor processor(image, family, settings);
        processor.Enable(job);
        return processor.Picture();
    };
    write("notes.xml.bak", "60");
    const BDImage pano = alone(DeviceFamily::PANOV2, Id::PANOV2BEST, folder.Path());
    const BDImage ceph = alone(DeviceFamily::CEPHV2, Id::CEPHV2BONE, folder.Path());
    const BDImage untuned = alone(DeviceFamily::PANOV2, Id::PANOV2BEST, "");
    EXPECT_FALSE(pano.IsEqual(untuned));
    EXPECT_FALSE(ceph.IsEqual(alone(DeviceFamily::CEPHV2, Id::CEPHV2BONE, "")));

    // An earlier name, and one that is no settings file.
    write("a.xml", "30");
    write("z.XML", "30");
    TestProcessor first(image, DeviceFamily::PANOV2, folder.Path());
    TestProcessor second(image, DeviceFamily::CEPHV2, folder.Path());
    TestProcessor third(image, DeviceFamily::PANOV2);
    first.Enable(Id::PANOV2BEST);
    second.Enable(Id::CEPHV2BONE);
    third.Enable(Id::PANOV2BEST);
    EXPECT_TRUE(second.Picture().IsEqual(ceph));
    EXPECT_TRUE(first.Picture().IsEqual(pano));
    EXPECT_TRUE(third.Picture().IsEqual(untuned));
}

TEST(CustomSettings, HostileFilesChangeNothing) {
    const Testing::TempFolder folder;
    std::string deep;
    std::string attributes = "<Steps";
    for (int i = 0; i < 100000; ++i) {
        deep += "<Steps>";
        attributes += " a" + std::to_string(i) + "=''";
    }
    const std::string contents[] = {"", "<", std::string("<Steps>\0</Steps>", 16), deep, attributes + "/>",
                                    "x"};
    for (std::size_t i = 0; i < std::size(contents); ++i) {
        Testing::WriteBytes(folder.File(std::to_string(i) + ".xml"), contents[i]);
    }
    std::filesystem::resize_file(folder.File("5.xml"), std::uint64_t{1} << 36);
    std::filesystem::create_directory(folder.File("folder.xml"));
    std::filesystem::create_symlink("/dev/zero", folder.File("endless.xml"));
    ASSERT_EQ(mkfifo(folder.File("pipe.xml").c_str(), 0600), 0);

    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::QVT_7, folder.Path());
    for (const std::string& name : folder.Names())
        EXPECT_FALSE(processor.LoadStepsFile(folder.File(name))) << name;
    EXPECT_TRUE(processor.Picture().IsEqual(TestProcessor(image, DeviceFamily::QVT_7).Picture()));
}

TEST(CustomSettings, HostileValuesSpoilNoMoreThanTheirJob) {
    const Testing::TempFolder folder;
    const TestImage image = MakeRadiograph(256, 200, 1, 12, 0);
    const struct {
        int family;
        int job;
        std::string parameters;  // "key=value" each
    } cases[] = {
        {DeviceFamily::PANOV2, Id::PANOV2BEST, "gauss2filtersize=-1"},
        {DeviceFamily::PANOV4, Id::PANOV4HIGH,
         "HistoMarginLeft=-2147483648 LutModeUsed=0 OldProcessing=false"},
        {DeviceFamily::CEPHV2, Id::CEPHV2BONE,
         "level=1 sizeofcoeffs=2147483647 clip128_coeff1=50 k100_coeff1=50 de_coeff1=-1"},
    };
    for (const auto& test : cases) {
        std::string text = "<Settings><Setting equipment='" + GetTiffEquipmentModelName(test.family) +
                           "' name='" + AlgorithmIdToString(test.job, "") + "'>";
        for (const std::string& pair : Split(test.parameters, ' ')) {
            text += "<Parameter key='" + ReplaceAll(pair, "=", "' value='") + "'/>";
        }
        Testing::WriteBytes(folder.File("a.xml"), text + "</Setting></Settings>");
        TestProcessor processor(image, test.family, folder.Path());
        processor.Enable(test.job);
        EXPECT_NE(processor.GetProcessedImage(), nullptr);
        EXPECT_TRUE(processor.RestoreDefaults());
        EXPECT_TRUE(processor.Picture().IsEqual(TestProcessor(image, test.family).Picture()));
    }
}

TEST(ImageProcessorFree, ListsAlgorithms) {
    ImageProcessorFree processor(GetBufferTools());
    std::vector<AlgorithmDescription> list;
    EXPECT_FALSE(processor.ListStepAlgorithmDescriptions(list));
    EXPECT_TRUE(processor.ListAlgorithmDescriptions(list));
    ASSERT_EQ(list.size(), 23u + 87 - 7);

    const TestImage image = MakeRadiograph(8, 8, 1, 12, 0);
    EXPECT_TRUE(processor.SetImage(&image, DeviceFamily::CEPHV4) &&
                processor.ListStepAlgorithmDescriptions(list));
    EXPECT_EQ(list[102].name + " " + list[102].stepName, "CEPHV4LINEAR UNKNOWN");
    EXPECT_EQ(list[104].name + " " + list[104].stepName, "CEPHV4LINEAR LUTJOBS");
}

}  // namespace
