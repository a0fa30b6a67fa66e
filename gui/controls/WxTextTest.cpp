#include "gui/controls/WxText.h"

#include <gtest/gtest.h>

namespace {

// The tests run in the C locale, in which the toolkit by itself shows none of these.
TEST(WxText, ShowsEveryText) {
    const struct {
        const char *bytes, *shown;
    } cases[] = {
        {"", ""},
        {"M\xC3\xBCller^\xE5\xB1\xB1\xE7\x94\xB0", "Müller^山田"},
        {"M\xFCller", "Müller"},  // not UTF-8
    };
    for (const auto& c : cases) EXPECT_EQ(ToWxString(c.bytes).utf8_string(), c.shown);
}

}  // namespace
