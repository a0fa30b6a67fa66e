#include "datamodel/values/PatientOrientation.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(PatientOrientationTest, ReadsAndWritesDirections) {
    struct Case {
        const char* text;
        const char* written;
        const char* display;
    };
    const Case cases[] = {
        {"", "", "'' ()"},
        {"AL", "AL", "'AL' ('A' (Anterior), 'L' (Left))"},
        {"ALFP", "ALF", "'ALF' ('A' (Anterior), 'L' (Left), 'F' (Foot))"},
        {"X", "X", "'X' ('X' (Unknown))"},
    };
    PatientOrientationSetDataType direction;
    for (const Case& c : cases) {
        direction.FromString(c.text);
        EXPECT_EQ(direction.ToString(), c.written) << c.text;
        EXPECT_EQ(direction.ToDisplayString(), c.display) << c.text;
        EXPECT_EQ(direction.IsEmpty(), *c.text == '\0') << c.text;
        EXPECT_TRUE(direction.Codes.Contains(PatientOrientationRank::Third));
    }

    MultiCodedStringDataType<PatientOrientationSetDataType, DirectionAxes::Enum> axes;
    axes.FromString("A\\FR");
    EXPECT_EQ(axes.ToString(), "A\\FR");
    EXPECT_EQ(axes.Item(DirectionAxes::Column).GetRankItem(3).GetValue(), PatientOrientation::Foot);
}
