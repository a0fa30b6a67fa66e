#include "datamodel/values/DateTime.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(DateTime, ReadsTimesOfEveryPrecision) {
    const struct {
        const char* text;
        const char* written;  // null when the text is no time
    } cases[] = {
        {"15", "150000"},
        {"1530", "153000"},
        {"153045", "153045"},
        {"153045.5", "153045.500000"},
        {"153045.000500", "153045.000500"},
        {"153045.1234567", "153045.123456"},
        {"15:30:45", "153045"},
        {"15:30:45.25", "153045.250000"},
        {"153045 ", "153045"},
        {"235960", "235960"},
        {"", nullptr},
        {"153", nullptr},
        {"2530", nullptr},
        {"1530.5", nullptr},
        {"noon", nullptr},
    };
    for (const auto& [text, written] : cases) {
        SCOPED_TRACE(text);
        DateTimeDataType value(date_time(2024, 2, 29, 1, 2, 3));
        EXPECT_EQ(value.SetTimeText(text), written != nullptr);
        EXPECT_EQ(value.Format(DateTimeKind::Time), written ? written : "010203");
        EXPECT_EQ(value.Format(DateTimeKind::Date), "20240229");
    }
}

TEST(DateTime, ReadsDatesOfEveryPrecision) {
    const struct {
        const char* text;
        const char* written;  // null when the text is no date
        const char* shown = "";
    } cases[] = {
        {"2024", "2024", "2024"},
        {"202403", "202403", "2024-03"},
        {"20240301", "20240301000000", "2024-03-01 @ 00:00:00"},
        {"2024.03.01", "20240301000000", "2024-03-01 @ 00:00:00"},
        {"2024030115", "20240301150000", "2024-03-01 @ 15:00:00"},
        {"202403011530", "20240301153000", "2024-03-01 @ 15:30:00"},
        {"20240301153045.25", "20240301153045.250000", "2024-03-01 @ 15:30:45"},
        {"20240301153045-0500", "20240301153045-0500", "2024-03-01 @ 15:30:45"},
        {"20240301153045.000001+0100", "20240301153045.000001+0100", "2024-03-01 @ 15:30:45"},
        {"202403+0100", "202403+0100", "2024-03"},
        {"20240230", "20240230000000", "2024-02-30 @ 00:00:00"},
        {"", nullptr},
        {"2024030", nullptr},
        {"20241301", nullptr},
        {"00000000", nullptr},
        {"2024-03-01", nullptr},
        {"March 2024", nullptr},
    };
    for (const auto& [text, written, shown] : cases) {
        SCOPED_TRACE(text);
        const DateTimeDataType value{std::string_view(text)};
        EXPECT_EQ(value.IsEmpty(), written == nullptr);
        if (!written) continue;
        EXPECT_EQ(value.ToString(), written);
        EXPECT_EQ(value.ToDisplayString(), shown);
    }
}

TEST(DateTime, OneValueHoldsDateAndTimeOfTwoElements) {
    DateTimeDataType value;
    EXPECT_TRUE(value.SetTimeText("1530"));
    EXPECT_TRUE(value.HasTime() && !value.HasDate());
    EXPECT_TRUE(value.SetDateTimeText("20240301"));
    EXPECT_TRUE(value.HasTime() && value.HasDate());
    EXPECT_EQ(value.ToString(), "20240301153000");
    EXPECT_FALSE(value.Parse("202403", DateTimeKind::Date));

    value.Clear();
    value.SetDateTimeText("20240301");
    EXPECT_TRUE(value.HasDate() && !value.HasTime());
    EXPECT_TRUE(value.HasValue(date_time(2024, 3, 1, 0, 0, 0)));
}

TEST(DateTime, OnlyValidValuesHaveText) {
    EXPECT_EQ(date_time().Format("%Y"), "");
    EXPECT_EQ(date_time(10000, 1, 1).Format("%Y"), "");
    EXPECT_TRUE(date_time::Now().IsValid());
    EXPECT_EQ(date_time(2024, 3, 1, 4, 5, 6).Format("%d.%m.%Y 100%% %H:%M:%S%"), "01.03.2024 100% 04:05:06%");
}
