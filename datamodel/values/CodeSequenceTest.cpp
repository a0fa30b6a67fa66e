#include "datamodel/values/CodeSequence.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

using Tooth = AnatomicElementDataType<ToothNumber>;

TEST(CodeSequenceTest, TiesEntriesToTheirList) {
    Tooth tooth(ToothNumber::T_18);
    EXPECT_EQ(tooth.ToString(), "T-54210");
    EXPECT_EQ(tooth.ToDisplayString(), "'T-54210' (Maxillary right third molar tooth [SRT])");
    EXPECT_EQ(tooth.GetValue(), ToothNumber::T_18);
    tooth.CodeValue.SetText("T-54210 ");
    EXPECT_EQ(tooth.GetValue(), ToothNumber::Unknown);

    tooth.CodingSchemeVersion.SetText("1");
    tooth.Modifiers.Item(0).CodeValue.SetText("G-A100");
    tooth.SetValue(ToothNumber::Unknown);
    EXPECT_EQ(tooth.ToDisplayString(), "'' (Unknown [])");
    EXPECT_FALSE(tooth.IsEmpty());
    EXPECT_TRUE(tooth.CodingSchemeVersion.IsEmpty());
    EXPECT_TRUE(tooth.Modifiers.IsEmpty());
    EXPECT_EQ(CodeSequenceDataType().ToDisplayString(), "'' ( [])");
}

TEST(CodeSequenceTest, ClearsTheCodeOnlyWhenAsked) {
    Tooth tooth(ToothNumber::T_11);
    tooth.Modifiers.Item(1).CodeValue.SetText("G-A100");
    tooth.Clear(false);
    EXPECT_TRUE(tooth.Modifiers.IsEmpty());
    EXPECT_EQ(tooth.GetValue(), ToothNumber::T_11);
    tooth.Modifiers.Item(1).CodeValue.SetText("G-A100");
    CodeSequenceDataType& entry = tooth;
    entry.ClearAll();
    EXPECT_TRUE(tooth.IsEmpty());
    EXPECT_TRUE(tooth.Modifiers.IsEmpty());

    CodeSequenceDataType plain;
    plain.CodeMeaning.SetText("without a code");
    EXPECT_TRUE(plain.IsEmpty());
    plain.Clear(false);
    EXPECT_TRUE(plain.CodeMeaning.IsEmpty());
}

TEST(CodeSequenceTest, ListsOfTeethWriteTheirCodes) {
    CoreMultiCodedStringDataType<Tooth, unsigned int> teeth;
    teeth.Item(0).SetValue(ToothNumber::T_18);
    teeth.Item(1).CodeMeaning.SetText("no code");
    teeth.Item(2).SetValue(ToothNumber::T_18);
    EXPECT_EQ(teeth.ToString("+"), "T-54210++T-54210");
}

TEST(CodeSequenceTest, ShowsMeaningsInTheScriptOfTheFile) {
    CodeSequenceDataType entry;
    entry.CodeMeaning.Decode(MultiCharSetDataType(CharSet::IsoIr100),
                             "M\xE2"
                             "choire");
    EXPECT_EQ(entry.ToDescription(), "Mâchoire []");
}
