#include "processing/engines/EngineConfig.h"

#include <sys/stat.h>

#include <cstring>

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/values/DumpText.h"
#include "datamodel/values/TextUtils.h"
#include "processing/engines/EngineTesting.h"
#include "processing/engines/TaviskSettingsWord.h"

using BrelmontDental::DataModule::ReplaceAll;

namespace {

const std::string kLooks = R"(<vornex type="zephanelooksmapping">
  <mappings imagetype="PANOV4" enabled="TRUE" databasepath="d" enginepath="e" pixelsize_min="20" pixelsize_max="400"
            lintolog_scalefactor="1,5" lintolog_offsetcorrection="2" lintolog_offsetcorrection2="x">
    <mapping id="0" look="A" bodypart="B" projection="P" clahe_enabled="True" clahe_tilew="8" clahe_tileh="4" clahe_cliplimit="2.5"/>
    <other/>
    <mapping id="1" look="C" bodypart="D" projection="Q"/>
  </mappings></vornex>)";

const std::string kConfiguration = R"(<vornex type="configurationradiologist">
  <enabled>1</enabled><activeconfiguration>b</activeconfiguration>
  <configurations>
    <configuration id="a" databasepath="d1" mappingpath="m1" enginepath="e1"/>
    <configuration id="b" databasepath="d2" mappingpath="m2" enginepath="e2"/>
    <configuration id="b" databasepath="d3" mappingpath="m3" enginepath="e3"/>
  </configurations></vornex>)";

const std::string kMappings = R"(<vornex><mappings>
  <mapping algorithm="X" look="A" bodypart="B" projection="P" enabled=""/>
  <mapping algorithm="X" look="C" bodypart="B" projection="P" enabled="0"/>
  <mapping algorithm="Y" look="D" bodypart="B" projection="P" enabled="yes"/>
  </mappings></vornex>)";

ZephaneLooksMapping ReadLooksWith(const std::string& find, const std::string& replacement) {
    ZephaneLooksMapping mapping;
    EXPECT_TRUE(ReadLooksMappingFile(ReplaceAll(kLooks, find, replacement), mapping)) << find;
    return mapping;
}

TEST(EngineConfig, ReadsALooksMapping) {
    const ZephaneLooksMapping mapping = ReadLooksWith("\"d\"", "\"d\xE9\"");
    EXPECT_EQ(mapping.header.imageType, DeviceFamily::PANOV4);
    EXPECT_TRUE(mapping.header.enabled);
    EXPECT_EQ(mapping.header.databasePath + mapping.header.enginePath, "dée");
    const auto [scale, offset, offset2] = mapping.linToLog;
    EXPECT_EQ(std::tuple(scale, offset, offset2), std::tuple(1.5, 2, 0));
    ASSERT_EQ(mapping.looks.size(), 2u);
    const auto [enabled, width, height, limit] = mapping.looks.at("0").clahe;
    EXPECT_EQ(std::tuple(enabled, width, height, limit), std::tuple(true, 8, 4, 2.5));
    const ZephaneLookMapping& look = mapping.looks.at("1");
    EXPECT_EQ(look.look + look.bodyPart + look.projection, "CDQ");

    EXPECT_FALSE(ReadLooksWith("TRUE", "yes").header.enabled);
    EXPECT_EQ(ReadLooksWith("correction2", "other").linToLog.scaleFactor, 0.501);
    EXPECT_EQ(ReadLooksWith("True", "yes").looks.at("0").clahe.tileWidth, 0);
    EXPECT_TRUE(ReadLooksWith("id=\"1\"", "id=\"2\"").looks.empty());
    for (const auto& [find, replacement, min, max] : {std::tuple{"400", "300", 20, 300},
                                                      {"400", "900", 20, 850},
                                                      {"20", "5", 10, 400},
                                                      {"20", "500", 10, 850},
                                                      {"_max", "_other", 10, 850}}) {
        const PixelSizeRange range = ReadLooksWith(find, replacement).pixelSizeRange;
        EXPECT_EQ(std::pair(range.min, range.max), std::pair(min, max)) << replacement;
    }
}

TEST(EngineConfig, ReadsTheActiveRadiologistConfigurationAndItsMapping) {
    RadiologistConfiguration configuration;
    ASSERT_TRUE(ReadRadiologistConfigurationFile(kConfiguration, configuration));
    EXPECT_TRUE(configuration.enabled);
    EXPECT_EQ(configuration.databasePath + configuration.mappingPath + configuration.enginePath, "d2m2e2");
    ASSERT_TRUE(ReadRadiologistConfigurationFile(ReplaceAll(kConfiguration, ">1<", "><"), configuration));
    EXPECT_FALSE(configuration.enabled);

    RadiologistMappings mappings{{"old", {}}};
    ASSERT_TRUE(ReadRadiologistMappingFile(kMappings, mappings));
    EXPECT_EQ(mappings.size(), 2u);
    EXPECT_EQ(mappings["X"].look, "A");
    EXPECT_TRUE(mappings["X"].enabled);
    EXPECT_FALSE(mappings["Y"].enabled);
}

// True when any reader takes the source, or leaves a trace of it.
bool IsRead(const std::string& source) {
    ZephaneLooksMapping looks;
    RadiologistConfiguration configuration;
    RadiologistMappings mappings;
    int word = -1;
    return ReadLooksMappingFile(source, looks) || ReadRadiologistConfigurationFile(source, configuration) ||
           ReadRadiologistMappingFile(source, mappings) || ParseTaviskSettingsWord(source, word) ||
           !looks.looks.empty() || looks.header.enabled || configuration.enabled || !mappings.empty() ||
           word != -1;
}

TEST(EngineConfig, RefusesIncompleteDocuments) {
    const std::pair<const std::string&, std::vector<const char*>> cases[] = {
        {kLooks,
         {"vornex", "zephanelooks", "imagetype", " enabled", "enginepath", "projection=\"Q", "id=\"1"}},
        {kConfiguration, {"radiologist", "enabled", "configurations", ">b<", "mappingpath=\"m3"}},
        {kMappings, {"vornex", "mappings", "enabled=\"yes", "algorithm"}},
    };
    for (const auto& [document, parts] : cases) {
        for (const char* part : parts) {
            EXPECT_FALSE(IsRead(ReplaceAll(document, part, BrelmontDental::DataModule::ToUpper(part))))
                << part;
        }
        for (std::size_t length = 0; length + std::strlen("</vornex>") < document.size(); ++length) {
            EXPECT_FALSE(IsRead(document.substr(0, length))) << document.substr(0, length);
        }
    }
}

TEST(EngineConfig, RefusesHostileFiles) {
    const Testing::TempFolder folder;
    std::string deep = "<vornex>";
    std::string wide = "<vornex";
    for (int i = 0; i < 80'000; ++i) {
        deep += "<mappings>";
        wide += " a" + std::to_string(i) + "=''";
    }
    for (const std::string& content :
         {deep, wide + "/>", kLooks + std::string(2 << 20, ' '), kLooks + '\0', std::string("\xFF\xFE<")}) {
        EXPECT_FALSE(IsRead(content));
        EXPECT_FALSE(IsRead(TestInstallation::Write(folder.File("file"), content)));
    }
    ASSERT_EQ(mkfifo(folder.File("pipe").c_str(), 0600), 0);
    EXPECT_FALSE(IsRead(folder.File("pipe")) || IsRead(folder.Path()) || IsRead("/dev/zero"));
    EXPECT_TRUE(IsRead(TestInstallation::Write(folder.File("file"), kLooks)));
}

}  // namespace
