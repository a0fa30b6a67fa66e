#include "apps/editor/DayFormat.h"

#include <gtest/gtest.h>

namespace Editor {
namespace {

constexpr DayFormat::Day day = std::chrono::year(1955) / 3 / 4;

TEST(DayFormat, ReadsWhatItWritesInEveryLocale) {
    const std::pair<const char*, const char*> cases[] = {
        {"%m/%d/%y", "03/04/1955"},      {"%-d.%-m.%Y", "04.03.1955"},  {"%d-%m-%y", "04-03-1955"},
        {"%d/%m/%Ey", "04/03/1955"},     {"%Oy/%Om/%Od", "1955-03-04"}, {"%Y年%m月%d日", "1955-03-04"},
        {"%A, %B %d, %Y", "03/04/1955"}, {"%e %b %Y", "04/03/1955"},    {"", "1955-03-04"},
    };
    for (const auto& [local, text] : cases) {
        const DayFormat format(local);
        EXPECT_EQ(format.Format(day), text) << local;
        EXPECT_EQ(format.Parse(text), day) << local;
        EXPECT_EQ(format.Parse("1955-3-4"), day) << local;
    }
}

TEST(DayFormat, RefusesWhatIsNoDay) {
    for (const char* text : {"", "4.3.55", "31.2.1955", "4.259.1955", "260.3.1955", "4.3.19555", "4.3",
                             "4.3.1955.1", "4.3.1955x"})
        EXPECT_FALSE(DayFormat("%d.%m.%Y").Parse(text)) << text;
}

}  // namespace
}  // namespace Editor
