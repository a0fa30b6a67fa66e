#include "datamodel/values/CharSets.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

namespace {

MultiCharSetDataType Sets(const std::string& text) {
    MultiCharSetDataType sets;
    sets.FromString(text);
    return sets;
}

}  // namespace

TEST(CharSets, KnowsTheTerms) {
    EXPECT_EQ(CharSet::FromCode(" iso_ir 100\r\n"), CharSet::IsoIr100);
    EXPECT_EQ(CharSet::FromCode(""), CharSet::DefaultRepertoire);
    EXPECT_EQ(CharSet::FromCode("ISO_IR 999"), CharSet::Unknown);
    EXPECT_EQ(CharSet::ToDisplayString(3),
              "'ISO_IR 100' (Latin alphabet No. 1 - ISO 646 (G0), ISO 8859 Supplementary Set (G1))");
    EXPECT_EQ(CharSet::ToDisplayString(30, "X"), "'X' (Unknown Character Set - N/a)");
    for (int value = CharSet::DefaultRepertoire; value <= CharSet::Gb18030; ++value)
        EXPECT_EQ(CharSet::FromCode(CharSet::ToCode(value)), value);
    for (int value = CharSet::DefaultRepertoire; value <= CharSet::IsoIr166; ++value)
        EXPECT_EQ(CharSet::ToBaseForm(CharSet::ToCodeExtensionForm(value)), value);
}

TEST(CharSets, TheFirstSetIsFilledIn) {
    const struct {
        const char* text;
        const char* written;
        bool isWriteNeeded;
    } cases[] = {
        {"", "", false},
        {"ISO_IR 100", "ISO_IR 100", true},
        {"\\ISO 2022 IR 87", "ISO 2022 IR 6\\ISO 2022 IR 87", true},
        {"ISO 2022 IR 58", "ISO 2022 IR 58", true},
    };
    for (const auto& [text, written, isWriteNeeded] : cases) {
        EXPECT_EQ(Sets(text).ToString(), written);
        EXPECT_EQ(Sets(text).IsWriteNeeded(true), isWriteNeeded) << text;
    }
    EXPECT_TRUE(MultiCharSetDataType(CharSet::Iso2022Ir149).IsEqual(Sets("\\ISO 2022 IR 149")));
    EXPECT_TRUE(MultiCharSetDataType().IsEqual(Sets("")));
    EXPECT_FALSE(Sets("GBK").IsEqual(Sets("ISO 2022 IR 58")));
    MultiCharSetDataType none;
    none.Clear();
    EXPECT_FALSE(none.IsWriteNeeded(true));
}
