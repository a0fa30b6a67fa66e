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

TEST(DumpText, TextsLoseWhatXmlCannotHold) {
    const struct {
        std::string text, escaped;
    } cases[] = {
        {"tab\t, line\r\n, \x7F and \"&#x22;]]>", "tab\t, line\r\n, \x7F and \"&#x22;]]>"},
        {std::string("\0\x01\x1F", 3), "???"},
        {"Zo\xC3\xAB \xE6\xAD\xAF \xF0\x9F\xA6\xB7", "Zo\xC3\xAB \xE6\xAD\xAF \xF0\x9F\xA6\xB7"},
        {"Ren\xE9", "Ren?"},
        {"\xE6\xADx\x80\xED\xA0\x80", "??x????"},  // cut off, stray, and half of a pair
        {"\xEF\xBF\xBF", "???"},
    };
    for (const auto& test : cases) EXPECT_EQ(EscapeXmlText(test.text), test.escaped);
}
