#include "datamodel/values/CharConverter.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(CharConverter, ConvertsAWholeTextOrNothing) {
    const struct {
        const char* bytes;
        TextEncoding encoding;
        const char* utf8;  // null when the bytes are no text
    } cases[] = {
        {"\351", TextEncoding::IsoIr100, "é"},     {"\351", TextEncoding::Ascii, nullptr},
        {"a\200", TextEncoding::Cp1252, "a€"},     {"~\\ \261", TextEncoding::JisX0201, "‾¥ ｱ"},
        {"\223c\\", TextEncoding::Cp932, "田\\"},  {"\340", TextEncoding::JisX0201, nullptr},
        {";3ED", TextEncoding::JisX0208, "山田"},  {";3E", TextEncoding::JisX0208, nullptr},
        {"0!0\"", TextEncoding::JisX0212, "丂丄"}, {"\\\260\241", TextEncoding::EucKr, "\\가"},
        {"\303", TextEncoding::Utf8, nullptr},     {"\355\240\200", TextEncoding::Utf8, nullptr},
        {"", TextEncoding::JisX0208, ""},
    };
    for (const auto& [bytes, encoding, utf8] : cases) {
        SCOPED_TRACE(static_cast<int>(encoding));
        std::string text = "x", back;
        EXPECT_EQ(ConvertText(bytes, encoding, TextEncoding::Utf8, text), utf8 != nullptr);
        EXPECT_EQ(text, utf8 ? utf8 : "");
        if (!utf8) continue;
        EXPECT_TRUE(ConvertText(text, TextEncoding::Utf8, encoding, back));
        EXPECT_EQ(back, bytes);
    }
}

TEST(CharConverter, EveryEncodingOpens) {
    for (int encoding = 0; encoding <= static_cast<int>(TextEncoding::JisX0212); ++encoding) {
        const bool isKanji = encoding == static_cast<int>(TextEncoding::JisX0208) ||
                             encoding == static_cast<int>(TextEncoding::JisX0212);
        std::string there, back;
        EXPECT_EQ(ConvertText("A1", TextEncoding::Utf8, TextEncoding(encoding), there), !isKanji) << encoding;
        EXPECT_TRUE(ConvertText(there, TextEncoding(encoding), TextEncoding::Utf8, back)) << encoding;
        EXPECT_EQ(back, isKanji ? "" : "A1");
    }
}

TEST(CharConverter, TellsWhatIsUtf8) {
    EXPECT_TRUE(IsValidUtf8("é山😀"));
    for (const char* invalid : {"\351", "\300\200", "\355\240\200", "\364\220\200\200", "a\303"})
        EXPECT_FALSE(IsValidUtf8(invalid)) << invalid;
}

TEST(CharConverter, StopsAtWhatIsNoText) {
    const struct {
        std::string_view bytes;
        TextEncoding encoding;
        std::size_t taken;
        const char* utf8;
    } cases[] = {
        {"a\303\251\303", TextEncoding::Utf8, 3, "aé"}, {"a\351", TextEncoding::Ascii, 1, "a"},
        {"\377\260\241", TextEncoding::EucKr, 0, ""},   {"a\260\241\260", TextEncoding::EucKr, 3, "a가"},
        {";3 ED;", TextEncoding::JisX0208, 5, "山 田"}, {"0!0\"0", TextEncoding::JisX0212, 4, "丂丄"},
        {"\261\340", TextEncoding::JisX0201, 1, "ｱ"},
    };
    for (const auto& [bytes, encoding, taken, utf8] : cases) {
        std::string text;
        EXPECT_EQ(DecodeWhatFits(bytes, encoding, text), taken) << utf8;
        EXPECT_EQ(text, utf8);
    }
    EXPECT_EQ(DecodeUndeclaredText("\374\200\201"), "ü€\u0081");
    EXPECT_EQ(DecodeUndeclaredText("ü"), "ü");
}
