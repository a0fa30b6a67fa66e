#include "datamodel/values/PersonNameText.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(PersonNameText, JoinsTheSpellingsThatHaveThePart) {
    MultiCharSetDataType utf8;
    utf8.FromString("ISO_IR 192");
    PersonNameDataType name;
    name.Decode(utf8, "Yamada^Tarou^^Dr=山田=やまだ^たろう");
    EXPECT_EQ(PersonNameFamilyText(name), "Yamada 山田 やまだ");
    EXPECT_EQ(PersonNameGivenText(name, "/"), "Tarou/たろう");
    EXPECT_EQ(PersonNameComponentText(name, PersonNameComponent::NamePrefix), "Dr");
    EXPECT_EQ(PersonNameComponentText(name, PersonNameComponent::MiddleName), "");
}
