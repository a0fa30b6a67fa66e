#include "datamodel/xml/ZipMap.h"

#include <gtest/gtest.h>

#include "testing/TestSupport.h"

namespace {

using Testing::ReadBytes;
using Testing::WriteBytes;
using Names = std::vector<std::string>;

class ZipMapTest : public testing::Test {
  protected:
    Testing::TempFolder folder;
    const std::string path = folder.File("package.zip");
    ZipMap map;
};

std::string Get(const ZipMap& map, const std::string& name) {
    std::string bytes = "none";
    map.Get(name, bytes);
    return bytes;
}

TEST_F(ZipMapTest, OtherProgramsReadWhatItWrites) {
    const std::string bytes("a\0b", 3);
    ASSERT_TRUE(map.Put("study.xml", "x") && map.Put("a b", bytes) && map.Put("study.xml", "<study/>"));
    ASSERT_TRUE(map.Put(std::string(255, 'n'), ""));
    ASSERT_TRUE(map.Save(path));
    Testing::RunTool("unzip -tq " + Testing::Quote(path));
    EXPECT_EQ(Testing::RunTool("unzip -p " + Testing::Quote(path) + " study.xml"), "<study/>");
    ZipMap read;
    ASSERT_TRUE(read.Load(path));
    EXPECT_EQ(read.GetNames(), (Names{"a b", std::string(255, 'n'), "study.xml"}));
    EXPECT_EQ(Get(read, "a b"), bytes);
    EXPECT_EQ(Get(read, "b"), "none");
}

TEST_F(ZipMapTest, ReadsWhatOtherProgramsWrite) {
    WriteBytes(folder.File("long.txt"), std::string(200'000, 'x'));
    Testing::RunTool("cd " + Testing::Quote(folder.Path()) + " && zip -q9 package.zip long.txt");
    ASSERT_TRUE(map.Load(path));
    EXPECT_EQ(Get(map, "long.txt").size(), 200'000u);

    WriteBytes(path, std::string("PK\5\6") + std::string(18, '\0'));
    EXPECT_TRUE(map.Load(path));
    EXPECT_TRUE(map.GetNames().empty());
}

TEST_F(ZipMapTest, RefusesNamesThatAZipFileCannotHave) {
    for (const std::string& name : {std::string(), std::string(256, 'n'), std::string("a\0b", 3)})
        EXPECT_FALSE(map.Put(name, ""));
}

TEST_F(ZipMapTest, KeepsThePackageBefore) {
    std::string saved[3];
    for (int i = 0; i < 3; ++i) {
        map.Put("entry", std::to_string(i));
        ASSERT_TRUE(map.Save(path));
        saved[i] = ReadBytes(path);
        EXPECT_EQ(folder.Names().size(), i == 0 ? 1u : 2u);
    }
    EXPECT_EQ(ReadBytes(path + ".old"), saved[1]);
    map.Put("large", std::string(10'000, 'x'));
    {
        Testing::FullDisk disk(5'000);
        EXPECT_FALSE(map.Save(path));
    }
    EXPECT_EQ(ReadBytes(path), saved[2]);
    EXPECT_EQ(folder.Names(), (Names{"package.zip", "package.zip.old"}));
    EXPECT_FALSE(map.Save(folder.Path()));

    ASSERT_TRUE(ZipMap().Save(path));
    EXPECT_EQ(folder.Names(), Names{"package.zip.old"});
}

TEST_F(ZipMapTest, LeavesOtherFilesAloneAndBearsPadding) {
    WriteBytes(path + ".new", "somebody's");
    map.Put("entry", "text");
    ASSERT_TRUE(map.Save(path));
    EXPECT_EQ(ReadBytes(path + ".new"), "somebody's");
    WriteBytes(path, ReadBytes(path) + std::string(16, '\0'));
    ASSERT_TRUE(map.Load(path));
    EXPECT_EQ(Get(map, "entry"), "text");
}

TEST_F(ZipMapTest, SurvivesDamagedFiles) {
    const std::string text = "some text, some text, some text";
    WriteBytes(folder.File("text"), text);
    for (const std::string level : {"-0", "-9"}) {
        Testing::RunTool("cd " + Testing::Quote(folder.Path()) + " && rm -f package.zip && zip -q " + level +
                         " package.zip text");
        const std::string whole = ReadBytes(path);
        for (std::size_t i = 0; i < whole.size(); ++i) {
            WriteBytes(path, whole.substr(0, i));
            EXPECT_FALSE(map.Load(path)) << i;
            EXPECT_TRUE(map.GetNames().empty());
            for (const char flip : {'\x01', '\x80', '\xFF'}) {
                std::string damaged = whole;
                damaged[i] = static_cast<char>(damaged[i] ^ flip);
                WriteBytes(path, damaged);
                // What can still be read is whole.
                const bool isRead = map.Load(path) && map.Contains("text");
                EXPECT_TRUE(!isRead || Get(map, "text") == text) << i;
            }
        }
    }
    EXPECT_FALSE(map.Load(folder.Path()));
}

}  // namespace
