#include "datamodel/values/Numbers.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cmath>
#include <limits>
#include <locale>

#include "datamodel/values/CoreDataType.h"
#include "datamodel/values/DateTime.h"
#include "datamodel/values/TextUtils.h"

using namespace BrelmontDental::DataModule;

TEST(Numbers, IntegersToText) {
    EXPECT_EQ(IntToString(-12), "-12");
    EXPECT_EQ(IntToString(255, true, true), "0xff");
    EXPECT_EQ(IntToString(-1, true), "ffffffff");
    EXPECT_EQ(IntToString(255, false, true), "255");
    EXPECT_EQ(IntToString(std::uint64_t{1} << 40), "1099511627776");
    EXPECT_EQ(UIntToString(-1), "4294967295");
    EXPECT_EQ(IntToStringWidth(8, 4, true), "0008");
    EXPECT_EQ(IntToStringWidth(8, 4, true, true), "0x0008");
    EXPECT_EQ(IntToStringWidth(42, 6), "000042");
    EXPECT_EQ(IntToStringWidth(100, 4, false, true), "+0100");
    EXPECT_EQ(IntToStringWidth(-500, 4, false, true), "-0500");
    EXPECT_EQ(IntToStringWidth(12345, 2), "12345");
}

TEST(Numbers, TextToIntegers) {
    const struct {
        const char* text;
        std::int32_t asInt;
        std::uint32_t asUInt;
    } cases[] = {
        {"  42abc", 42, 42},
        {"+7", 7, 7},
        {"-5", -5, 0},
        {"0100", 100, 100},
        {"4000000000", 0, 4000000000},
        {"99999999999", 0, 0},
        {"abc", 0, 0},
        {"", 0, 0},
        {"12.7", 12, 12},
    };
    for (const auto& [text, asInt, asUInt] : cases) {
        SCOPED_TRACE(text);
        std::int32_t i = -1;
        std::uint32_t u = 1;
        EXPECT_TRUE(StringToInt(text, i) && StringToUInt(text, u));
        EXPECT_EQ(i, asInt);
        EXPECT_EQ(u, asUInt);
    }
}

// Window toolkits switch the whole process to the user's locale.
TEST(Numbers, TextsAreTheSameInEveryLocale) {
    const std::locale before;
    for (const char* name : {"C", "de_DE.UTF-8", "tr_TR.UTF-8"}) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(std::setlocale(LC_ALL, name));
        std::locale::global(std::locale(name));

        EXPECT_EQ(DoubleToString(0.1), "0.1");
        EXPECT_EQ(DoubleToString(1234567.891), "1234567.9");
        EXPECT_EQ(DoubleToString(1e10), "1E+010");
        EXPECT_EQ(DoubleToString(0.1, std::ios::uppercase), "0.1");
        EXPECT_EQ(DoubleToString(-0.00125, std::ios::scientific), "-1.25000000E-003");
        EXPECT_EQ(DoubleToString(-1e-300, std::ios::scientific), "-1.00000000E-300");
        EXPECT_EQ(NumberDataType<double>(123456789).ToString(), "1.23456789E+008");
        EXPECT_EQ(NumberDataType<unsigned char>(200).ToString(), "200");
        EXPECT_EQ(IntToString(1234567), "1234567");
        EXPECT_EQ(FormatDouble(0.1), "0.1");
        EXPECT_EQ(FormatDouble(1234.5, ','), "1234,5");
        EXPECT_EQ(ToUpper("title ÿ") + ToLower("TITLE"), "TITLE ÿtitle");
        EXPECT_EQ(DateTimeDataType(date_time(33, 1, 5, 4, 3, 2)).ToString(), "00330105040302");

        for (const char* text : {"2.5", "2,5", "  2.5mm", "+2.5", "25e-1", "2.5.7"}) {
            double value = 0;
            EXPECT_TRUE(StringToDouble(text, value)) << text;
            EXPECT_EQ(value, 2.5) << text;
        }
    }
    std::locale::global(before);
    std::setlocale(LC_ALL, "C");
}

TEST(Numbers, WhatIsNoNumberIsNotWrittenOrRead) {
    EXPECT_EQ(DoubleToString(std::nan("")), "");
    EXPECT_EQ(DoubleToString(-std::numeric_limits<double>::infinity(), std::ios::scientific), "");
    for (const char* text : {"", "abc", "-", ".", "nan", "-inf", "infinity", "1e999"}) {
        double value = 7;
        EXPECT_FALSE(ParseDouble(text, value)) << text;
        EXPECT_EQ(value, 7);
        EXPECT_FALSE(StringToDouble(text, value)) << text;
        EXPECT_EQ(value, 0);
    }
}
