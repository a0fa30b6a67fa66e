#include "datamodel/values/WStringDataType.h"

#include <gtest/gtest.h>

#include "testing/TestSupport.h"

using namespace BrelmontDental::DataModule;

namespace {

MultiCharSetDataType Sets(const std::string& text) {
    MultiCharSetDataType sets;
    sets.FromString(text);
    return sets;
}

std::string ToHex(const std::string& bytes) {
    std::string hex;
    for (const unsigned char c : bytes) {
        hex += "0123456789abcdef"[c >> 4];
        hex += "0123456789abcdef"[c & 15];
    }
    return hex;
}

}  // namespace

TEST(WStringDataType, WhatIsWrittenReadsBackHereAndInPydicom) {
    const struct {
        const char* sets;
        const char* text;
    } cases[] = {
        {"ISO_IR 100", "Zahn 36, Röntgen"},
        {"ISO_IR 144", "Зуб 36"},
        {"ISO_IR 192", "歯 зуб dent"},
        {"GB18030", "牙齿 36"},
        {"\\ISO 2022 IR 87", "Taro 山田 & 太郎 (36)"},
        {"\\ISO 2022 IR 87", "漢字\r\n漢字\tabc漢字"},
        {"ISO 2022 IR 13\\ISO 2022 IR 87", "ﾔﾏﾀﾞ 山田"},
        {"ISO 2022 IR 87", "Taro 山田"},
        {"ISO 2022 IR 149", "Hong 洪吉洞"},
        {"\\ISO 2022 IR 149", "Hong 洪吉洞"},
        {"\\ISO 2022 IR 149", "洪\r\n吉洞"},
        {"ISO 2022 IR 100\\ISO 2022 IR 126", "é Διον é Διον"},
        {"ISO 2022 IR 100\\ISO 2022 IR 87", "山é山 Jérôme"},
        {"ISO_IR 100\\ISO 2022 IR 126\\ISO 2022 IR 144", "é Δ Ж é"},
    };
    std::vector<std::string> arguments;
    for (const auto& [sets, text] : cases) {
        SCOPED_TRACE(text);
        std::string bytes;
        EXPECT_TRUE(WStringDataType(text).TryEncode(Sets(sets), bytes));
        WStringDataType read;
        read.Decode(Sets(sets), bytes);
        EXPECT_EQ(read.GetText(), text);
        arguments.insert(arguments.end(), {sets, ToHex(bytes), text});
    }
    const std::string differences = Testing::RunPython(R"(
import sys
from pydicom.charset import convert_encodings, decode_bytes
from pydicom.valuerep import TEXT_VR_DELIMS
for i in range(1, len(sys.argv), 3):
    sets, data, text = sys.argv[i:i + 3]
    read = decode_bytes(bytes.fromhex(data), convert_encodings(sets.split('\\')), TEXT_VR_DELIMS)
    if read != text: print(sets, data, repr(read), repr(text))
)",
                                                       arguments);
    EXPECT_EQ(differences, "");
}

TEST(WStringDataType, ReadsWhatStraysFromItsDeclaration) {
    const struct {
        const char* sets;
        const char* bytes;
        const char* text;
    } cases[] = {
        // Sets that are spelt otherwise, or that the suite does not write.
        {"iso-ir 144 ", "\270\322\320\335", "Иван"},
        {"ISO_2022_IR_144", "\270\322\320\335", "Иван"},
        {"ISO 2022 GBK", "\325\305", "张"},
        {"ISO 2022 IR 58", "\33$)A\325\305", "张"},
        {"ISO_IR 203", "\274uvre", "Œuvre"},
        // No declaration
        {"", "M\374ller", "Müller"},
        {"", "Müller", "Müller"},
        // Escape sequences are missing, or there should be none.
        {"\\ISO 2022 IR 149", "\310\253 A", "홍 A"},
        {"\\ISO 2022 IR 58", "\325\305", "张"},
        {"\\ISO 2022 IR 100", "Müller", "Müller"},
        {"ISO_IR 100", "\351\33-F\304", "éΔ"},
        // Another encoding
        {"ISO_IR 192", "M\374ller", "Müller"},
        {"ISO_IR 13", "\324\317 \216R\223c", "ﾔﾏ 山田"},
        {"ISO 2022 IR 149", "\310\253\214c", "홍똠"},
        // Cut at the end of the element
        {"ISO_IR 192", "J\303\266r\303", "JörÃ"},
        {"\\ISO 2022 IR 87", "\33$B;3E", "山E"},
    };
    for (const auto& [sets, bytes, text] : cases) {
        WStringDataType value;
        value.Decode(Sets(sets), bytes);
        EXPECT_EQ(value.GetText(), text) << sets;
        std::string written;
        EXPECT_TRUE(value.TryEncode(Sets(sets), written));
        EXPECT_EQ(written, bytes) << "untouched";
        EXPECT_TRUE(value.TryEncode(MultiCharSetDataType(CharSet::Utf8), written));
        EXPECT_EQ(written, std::string_view(sets) == "ISO_IR 192" ? bytes : text) << "changed to UTF-8";
    }
}

TEST(WStringDataType, TextThatTheSetsCannotHoldIsReported) {
    for (const char* sets : {"", "ISO_IR 100", "ISO 2022 IR 100", "\\ISO 2022 IR 87", "ISO_IR 999", "GBK"}) {
        std::string bytes;
        EXPECT_FALSE(WStringDataType("홍길동").TryEncode(Sets(sets), bytes)) << sets;
        EXPECT_TRUE(WStringDataType("Hong").TryEncode(Sets(sets), bytes)) << sets;
        EXPECT_EQ(bytes, "Hong");
    }
}

TEST(WStringDataType, UntouchedBytesGoBackAsTheyCame) {
    const std::string bytes = "\33$)Z\200 ?\377\33";  // no text in any set
    for (const char* sets : {"", "ISO_IR 192", "ISO 2022 IR 58", "\\ISO 2022 IR 159"}) {
        WStringDataType value;
        value.Decode(Sets(sets), bytes);
        std::string written;
        EXPECT_TRUE(value.TryEncode(Sets(sets), written)) << sets;
        EXPECT_EQ(written, bytes);
        EXPECT_FALSE(value.TryEncode(Sets("ISO_IR 100"), written)) << sets;
    }
    WStringDataType value;
    value.Decode(Sets("ISO_IR 777"), "\344");
    std::string written;
    EXPECT_FALSE(value.TryEncode(Sets("ISO_IR 778"), written));
}

TEST(WStringDataType, ForgetsItsTextWhenCleared) {
    WStringDataType value;
    value.Decode(Sets("ISO_IR 100"), "M\374ller");
    value.Clear();
    EXPECT_TRUE(value.IsEmpty());
    EXPECT_EQ(value.ToDisplayString(), "");
    EXPECT_EQ(value.ToString(), "");
}

TEST(WStringDataType, ComparesBytesAndSets) {
    const auto decoded = [](const char* sets, const char* bytes) {
        WStringDataType value;
        value.Decode(Sets(sets), bytes);
        return value;
    };
    EXPECT_TRUE(decoded("ISO_IR 100", "\303\274").IsEqual(decoded("ISO_IR 100", "\303\274")));
    EXPECT_FALSE(decoded("ISO_IR 100", "A").IsEqual(decoded("ISO_IR 192", "A")));
    EXPECT_FALSE(WStringDataType().IsEqual(WStringDataType()));
    EXPECT_TRUE(decoded("", "A").IsEqual(WStringDataType("A")));
    // The same bytes, but another text.
    WStringDataType edited = decoded("ISO_IR 100", "\303\274");
    edited.SetText("ü");
    EXPECT_FALSE(edited.IsEqual(decoded("ISO_IR 100", "\303\274")));
}

TEST(MultiCodedWString, ValuesKeepTheirPlaces) {
    MultiCodedWStringDataType<unsigned int> values;
    EXPECT_EQ(values.FromString("A\\\\ü"), 3u);
    EXPECT_EQ(values.ToDisplayString("\\"), "A\\\\ü");
    EXPECT_EQ(values.Encode(Sets("ISO_IR 100")), "A\\\\\374");
    // One character is the bytes 0x30 and 0x5C, the second of them a backslash anywhere else.
    EXPECT_EQ(values.Decode(Sets("\\ISO 2022 IR 87"), "\33$B0\\\33(B\\B"), 2u);
    EXPECT_EQ(values.ToText("/"), "移/B");
}
