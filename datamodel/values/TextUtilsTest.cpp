#include "datamodel/values/TextUtils.h"

#include <gmock/gmock.h>

using namespace BrelmontDental::DataModule;
using testing::ElementsAre;

TEST(TextUtils, CutsAndTrims) {
    EXPECT_EQ(Left("abc", 5) + Right("abc", 5) + Right("abc", 2) + Mid("abc", 1, 1), "abcabcbcb");
    EXPECT_EQ(Mid("abc", 7), "");
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" a ", ""), " a ");
    EXPECT_EQ(TrimLeft("xxyx", "xy"), "");
    EXPECT_EQ(TrimRight("a\v \r\n"), "a\v");
    EXPECT_EQ(TrimRightChar("--a-b--", '-'), "--a-b");
    EXPECT_EQ(RemoveChar("2024.03.01", '.'), "20240301");
    EXPECT_TRUE(EqualsNoCase("Layers", "LAYERS") && !EqualsNoCase("Layer", "Layers"));
}

TEST(TextUtils, TruncatesToAnExactWidth) {
    EXPECT_EQ(TruncateString("abcdef", ' ', 4, "..."), "a...");
    EXPECT_EQ(TruncateString("abcdef", ' ', 2, "..."), "..");
    EXPECT_EQ(TruncateString("abcdef", ' ', 4, ""), "abcd");
    EXPECT_EQ(TruncateString("abcd", ' ', 4, "..."), "abcd");
    EXPECT_EQ(TruncateString("ab", ' ', 4, "..."), "ab  ");
    EXPECT_EQ(TruncateString("aé山x", ' ', 5, ""), "aé  ");
    EXPECT_EQ(TruncateString("aé山x", ' ', 2, ""), "a ");
    EXPECT_EQ(TruncateString("\374\374\374", ' ', 2, ""), "\374\374");
}

TEST(TextUtils, SplitsAndJoins) {
    std::vector<std::string> pieces;
    EXPECT_EQ(Split("a\\\\b\\", '\\', pieces), 4u);
    EXPECT_THAT(pieces, ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Split("", '\\'), ElementsAre(""));
    EXPECT_EQ(Join({"", "a", "", "b", ""}, ","), "a,,b,");
}

TEST(TextUtils, DumpsBytes) {
    unsigned char bytes[20] = {0x0A, 0xFF};
    bytes[16] = 0x10;
    EXPECT_EQ(HexDumpLine(0, bytes, 9, "> "), "> 00000000  0a ff 00 00 00 00 00 00  00 ");
    EXPECT_EQ(HexDumpLine(1, bytes, 20, ""), "00000010  10 00 00 00 ");
    EXPECT_EQ(HexDumpLine(2, bytes, 20, ""), "00000020  ");
}
