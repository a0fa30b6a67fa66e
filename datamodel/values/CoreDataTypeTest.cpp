#include "datamodel/values/CoreDataType.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(CoreDataType, KeepsItsFlags) {
    StringDataType value;
    value.SetModified(true);
    value.Clear();
    EXPECT_TRUE(value.IsEmpty() && value.IsModified()) << "an empty value is left alone";
    value.SetValue("A");
    EXPECT_TRUE(!value.IsEmpty() && value.IsModified());
    value.AssignIfSet(StringDataType());
    EXPECT_TRUE(value.HasValue("A") && value.IsModified());
    value.Clear();
    EXPECT_TRUE(value.IsEmpty() && !value.IsModified() && value.IsBlank());
}

TEST(CoreDataType, EmptyValuesEqualNothing) {
    EXPECT_FALSE(StringDataType().IsEqual(StringDataType()));
    EXPECT_FALSE(StringDataType().HasValue(""));
    EXPECT_TRUE(StringDataType("A").IsEqual(StringDataType("A")));
    EXPECT_EQ(NumberDataType<int>().ToString(), "0");
}

TEST(BooleanDataType, FollowsItsFormat) {
    const struct {
        const char* text;
        int format;
        bool value;
        const char* shown;
    } cases[] = {
        {"no", 0, false, "'NO' (False)"},   {"Yes", 0, true, "'YES' (True)"},
        {"01", 1, true, "'01' (True)"},     {"00", 1, false, "'00' (False)"},
        {"true", 2, true, "'TRUE' (True)"}, {"1", 2, false, "'FALSE' (False)"},
    };
    for (const auto& [text, format, value, shown] : cases) {
        const BooleanDataType boolean{std::string(text)};
        EXPECT_EQ(boolean.GetFormat(), format) << text;
        EXPECT_TRUE(boolean.HasValue(value)) << text;
        EXPECT_EQ(boolean.ToDisplayString(), shown);
    }
    BooleanDataType lossy(BooleanDataType::OneZero);
    lossy.FromString("YES");
    EXPECT_TRUE(lossy.HasValue(false)) << "reading keeps the format";
}
