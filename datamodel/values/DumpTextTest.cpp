#include "datamodel/values/DumpText.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(DumpText, ReplacesEachOccurrenceOnce) {
    EXPECT_EQ(EscapeXmlEntities("a&b<c>\"d'e"), "a&amp;b&lt;c&gt;&quot;d&apos;e");
    EXPECT_EQ(EscapeXmlEntities("&amp;"), "&amp;amp;");
    EXPECT_EQ(ReplaceAll("a&b&", "&", "&&"), "a&&b&&");
    EXPECT_EQ(ReplaceAll("ab", "", "x"), "ab");
    EXPECT_EQ(ReplaceCharacter("a\r\nb", '\n', ' '), "a\r b");
}
