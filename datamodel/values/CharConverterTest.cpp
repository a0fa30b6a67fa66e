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
        {"0!0\"", TextEncoding::IsoIr159, "丂丄"}, {"\\\260\241", TextEncoding::EucKr, "\\가"},
        {"\303", TextEncoding::Utf8, nullptr},     {"\355\240\200", TextEncoding::Utf8, nullptr},
        {"", TextEncoding::JisX0208, ""},
    };
    for (const auto& [bytes, encoding, utf8] : cases) {
        SCOPED_TRACE(GetEncodingName(encoding));
        std::string text = "x", back;
        EXPECT_EQ(ConvertText(bytes, encoding, TextEncoding::Utf8, text), utf8 != nullptr);
        EXPECT_EQ(text, utf8 ? utf8 : "");
        if (!utf8) continue;
        EXPECT_TRUE(ConvertText(text, TextEncoding::Utf8, encoding, back));
        EXPECT_EQ(back, bytes);
    }
}

TEST(CharConverter, EveryEncodingOpens) {
    for (int encoding = 0; encoding <= static_cast<int>(TextEncoding::EucCn); ++encoding) {
        const bool isKanji = encoding == static_cast<int>(TextEncoding::JisX0208) ||
                             encoding == static_cast<int>(TextEncoding::IsoIr159);
        std::string there, back;
        EXPECT_EQ(ConvertText("A1", TextEncoding::Utf8, TextEncoding(encoding), there), !isKanji) << encoding;
        EXPECT_TRUE(ConvertText(there, TextEncoding(encoding), TextEncoding::Utf8, back)) << encoding;
        EXPECT_EQ(back, isKanji ? "" : "A1");
    }
}

TEST(CharConverter, WideText) {
    const std::string longText(5000, 'a');
    std::wstring wide;
    std::string narrow;
    EXPECT_EQ(Utf8ToWide("é山😀"), L"é山😀");
    for (const char* invalid : {"\351", "\300\200", "\355\240\200", "\364\220\200\200"})
        EXPECT_EQ(Utf8ToWide(invalid), L"") << invalid;
    EXPECT_EQ(Utf8ToWide(longText).size(), longText.size());
    EXPECT_TRUE(WideToNarrow(L"é€", CodePage::Western, narrow));
    EXPECT_EQ(narrow, "\351\200");
    EXPECT_FALSE(WideToNarrow(L"a山", CodePage::Western, narrow));
    EXPECT_EQ(narrow, "");
    EXPECT_FALSE(ToWide("a\351", CodePage::Utf8, wide));
    EXPECT_TRUE(wide.empty());
    EXPECT_TRUE(ConvertCodePage("\351", CodePage::Western, narrow, CodePage::Utf8));
    EXPECT_EQ(narrow, "é");
}
