#include "processing/engines/TaviskSettingsWord.h"

#include <gtest/gtest.h>

namespace {

TEST(TaviskSettingsWord, DecodesAndChangesItsFields) {
    int value = 0;
    bool on = false;
    for (const int word : {-1, 65536}) {
        TaviskExtensionDecoderForSP4 decoder(word);
        EXPECT_FALSE(decoder.GetLutMode(value) || decoder.SetLutMode(1) || decoder.GetEnhance(on) ||
                     decoder.SetEnhance(true) || decoder.GetEnhancementLevel(value) ||
                     decoder.GetModeValue(0, value));
        EXPECT_EQ(decoder.GetWord(), word);
    }
    EXPECT_FALSE(TaviskExtensionDecoderForSP4(0).SetEnhance(true));

    TaviskExtensionDecoderForSP4 decoder(0x4000 | 5 << 7 | 1 << 4 | 15);
    EXPECT_TRUE(decoder.GetModeValue(0, value) && value == 1);
    EXPECT_TRUE(!decoder.GetModeValue(1, value) && value == -1);
    EXPECT_TRUE(decoder.GetModeValue(2, value) && value == 0);
    EXPECT_TRUE(decoder.SetEnhance(true) && decoder.SetLutMode(3));
    EXPECT_TRUE(decoder.GetModeValue(1, value) && value == 2);
    EXPECT_FALSE(decoder.GetModeValue(3, value) || decoder.SetLutMode(4));
    EXPECT_EQ(decoder.GetWord(), 0x6000 | 5 << 7 | 1 << 4 | 3);
}

TEST(TaviskSettingsWord, ComesFromAStepsDocument) {
    const auto document = [](const std::string& enhanceValue, const std::string& step) {
        return "<vornex><Steps><Step name='FILTERING'><Algo name='ENHANCEFILTER' enabled='true' value='" +
               enhanceValue + "'/></Step><Step name='" + step +
               "'><Algo name='CRIOV2ENDO' enabled='true' value='1'/>"
               "<Algo name='CRIOV2DEJ' enabled='TRUE' value='10'/></Step></Steps></vornex>";
    };
    for (const auto& [value, level] : {std::pair{"x", 1}, {"1", 2}, {"2", 3}, {"3", 0}, {"2147483647", 0}}) {
        int word = 0;
        EXPECT_TRUE(ParseTaviskSettingsWord(document(value, "LUTJOBS"), word));
        EXPECT_EQ(word, level << 14 | 1 << 13 | 2 << 10 | 1 << 7 | 1) << value;
        EXPECT_EQ(IsTaviskSettingsTextUsable(document(value, "LUTJOBS")), level != 0);
    }
    EXPECT_FALSE(IsTaviskSettingsTextUsable(document("1", "COLORS")));
}

TEST(TaviskSettingsWord, ComparesVersionsPieceByPiece) {
    for (const char* version : {"1.0.4.0", "1.0.10.0", "2", "1.0.4.0.1", "1, 0,\t4, 0"})
        EXPECT_TRUE(IsTaviskVersionSupported(version)) << version;
    for (const char* version : {"", "1.0.4", "1.0.3.9", "0.9"})
        EXPECT_FALSE(IsTaviskVersionSupported(version)) << version;
}

}  // namespace
