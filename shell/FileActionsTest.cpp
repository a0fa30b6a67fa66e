#include "shell/FileActions.h"

#include <gtest/gtest.h>

#include "testing/TestSupport.h"

using namespace Kestrin;
using namespace Testing;

TEST(FileActions, AnEmptyTextOrAFullDiskLeavesTheOldReport) {
    const TempFolder folder;
    const std::string path = folder.File("report.txt");
    ASSERT_TRUE(WriteTextFile(path, "one\ntwo\n"));
    EXPECT_FALSE(WriteTextFile(path, ""));
    {
        const FullDisk disk(100);
        EXPECT_FALSE(WriteTextFile(path, std::string(1000, 'x')));
    }
    EXPECT_EQ(ReadBytes(path), "one\r\ntwo\r\n");
}
