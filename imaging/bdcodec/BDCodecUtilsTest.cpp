#include "imaging/bdcodec/BDCodecUtils.h"

#include <gtest/gtest.h>

#include "testing/TestSupport.h"

namespace {

TEST(BDCodecUtils, ReadsAndWritesWholeFiles) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("Zähne.txt");
    BDCodecUtils::FileToMemory file;
    ASSERT_TRUE(WriteStringToFile(path, std::string("a\0b", 3)) && file.Read(path));
    EXPECT_EQ(std::string(file.GetData(), file.GetData() + file.GetSize()), std::string("a\0b", 3));
    EXPECT_FALSE(WriteStringToFile(path, ""));
    std::string text;
    EXPECT_TRUE(ReadFileToString(path, text));
    Testing::WriteBytes(path, "");
    for (const std::string& unreadable : {path, folder.Path(), folder.File("missing"), std::string()}) {
        EXPECT_FALSE(file.Read(unreadable)) << unreadable;
        EXPECT_EQ(file.GetSize(), 0u);
        EXPECT_FALSE(ReadFileToString(unreadable, text));
    }
    EXPECT_EQ(text, std::string("a\0b", 3));
}

}  // namespace
