#include "datamodel/values/PersonName.h"

#include <gtest/gtest.h>

#include <sstream>

#include "testing/TestSupport.h"

using namespace BrelmontDental::DataModule;

namespace {

MultiCharSetDataType Sets(const std::string& text) {
    MultiCharSetDataType sets;
    sets.FromString(text);
    return sets;
}

PersonNameDataType Decoded(const std::string& sets, const std::string& bytes) {
    PersonNameDataType name;
    name.Decode(Sets(sets), bytes);
    return name;
}

std::string FromHex(const std::string& hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

struct NameSample {
    const char* sets;
    const char* bytes;
    const char* text;
};

constexpr NameSample samples[] = {
    {"\\ISO 2022 IR 87", "Yamada^Tarou=\33$B;3ED\33(B^\33$BB@O:\33(B=\33$B$d$^$@\33(B^\33$B$?$m$&\33(B",
     "Yamada^Tarou=山田^太郎=やまだ^たろう"},
    {"ISO 2022 IR 13\\ISO 2022 IR 87",
     "\324\317\300\336^\300\333\263=\33$B;3ED\33(J^\33$BB@O:\33(J=\33$B$d$^$@\33(J^\33$B$?$m$&\33(J",
     "ﾔﾏﾀﾞ^ﾀﾛｳ=山田^太郎=やまだ^たろう"},
    {"\\ISO 2022 IR 149",
     "Hong^Gildong=\33$)C\373\363^\33$)C\321\316\324\327=\33$)C\310\253^\33$)C\261\346\265\277",
     "Hong^Gildong=洪^吉洞=홍^길동"},
    {"ISO 2022 IR 100\\ISO 2022 IR 126", "Buc^J\351r\364me=\33-F\304\351\357\355", "Buc^Jérôme=Διον"},
    {"ISO 2022 IR 6\\ISO 2022 IR 100", "Buc^\33-AJ\351r\364me", "Buc^Jérôme"},
    {"GB18030", "Wang^XiaoDong=\315\365^\320\241\266\253", "Wang^XiaoDong=王^小东"},
    // The second byte of 淾 is a "^", that of 盶 a backslash.
    {"GB18030", "\234^^\261\\", "淾^盶"},
    // Writers that select a set once, or do not return from it.
    {"\\ISO 2022 IR 149", "Hong=\33$)C\373\363^\321\316\324\327", "Hong=洪^吉洞"},
    {"\\ISO 2022 IR 87", "Yamada=\33$B;3ED^\33$BB@O:", "Yamada=山田^太郎"},
    {"ISO 2022 IR 100", "Buc^J\351r\364me", "Buc^Jérôme"},
    {"ISO 2022 IR 58", "Wang=\33$)A\315\365^\33$)A\320\241\266\253", "Wang=王^小东"},
    {"GBK", "\315\365^\320\241", "王^小"},
    // Files that declare no set.
    {"", "M\303\274ller^Hans", "Müller^Hans"},
    {"", "M\374ller^Hans", "Müller^Hans"},
};

}  // namespace

TEST(PersonName, EveryScriptIsReadAndWrittenBackUnchanged) {
    for (const NameSample& sample : samples) {
        SCOPED_TRACE(std::string(sample.sets) + " " + sample.text);
        const PersonNameDataType name = Decoded(sample.sets, sample.bytes);
        EXPECT_EQ(name.ToDisplayString(), sample.text);
        std::string bytes;
        EXPECT_TRUE(name.TryEncode(Sets(sample.sets), bytes));
        EXPECT_EQ(bytes, sample.bytes);
        // A file that gets text which its sets cannot hold changes to UTF-8.
        EXPECT_TRUE(name.TryEncode(Sets("ISO_IR 192"), bytes));
        EXPECT_EQ(bytes, sample.text);
    }
}

TEST(PersonName, ReadsWhatPydicomReads) {
    std::istringstream lines(Testing::RunPython(R"(
import glob, pydicom, sys
for file in glob.glob(sys.argv[1] + '/charset_files/*.dcm'):
    data = pydicom.dcmread(file)
    sets = data.get('SpecificCharacterSet', '')
    sets = sets if isinstance(sets, str) else '\\'.join(sets)
    if 'PatientName' in data:
        print(sets.encode().hex() or '-', data.PatientName.original_string.hex(), str(data.PatientName).encode().hex())
)",
                                                {Testing::SampleFolder()}));
    int count = 0;
    for (std::string sets, bytes, text; lines >> sets >> bytes >> text; ++count)
        EXPECT_EQ(Decoded(FromHex(sets), FromHex(bytes)).ToDisplayString(), FromHex(text)) << FromHex(sets);
    EXPECT_GT(count, 10);
}

TEST(PersonName, AnEditedPartChangesOnlyItself) {
    const auto edit = [](const char* sets, const char* bytes, const char* familyName, std::string& out) {
        PersonNameDataType name = Decoded(sets, bytes);
        name.GetComponent(PersonNameComponent::FamilyName).SetText(familyName);
        return name.TryEncode(Sets(sets), out);
    };
    std::string bytes;
    EXPECT_TRUE(edit("ISO_IR 100", "Muller^J\351r\364me^^^", "Müller", bytes));
    EXPECT_EQ(bytes, "M\374ller^J\351r\364me");
    EXPECT_TRUE(edit("\\ISO 2022 IR 149", "=\33$)C\373\363^\321\316\324\327", "Hong", bytes));
    EXPECT_EQ(Decoded("\\ISO 2022 IR 149", bytes).ToDisplayString(), "Hong=洪^吉洞");
    // The alphabetic spelling gets escape sequences when it needs them.
    EXPECT_TRUE(edit("\\ISO 2022 IR 87", "Yamada^Tarou", "山田", bytes));
    EXPECT_EQ(bytes, "\33$B;3ED\33(B^Tarou");
    // The last byte of these names looks like a delimiter.
    EXPECT_TRUE(edit("GB18030", "\x97\xEE^\xDF^", "王", bytes));
    EXPECT_EQ(bytes, "\xCD\xF5^\xDF^");
    EXPECT_TRUE(edit("ISO_IR 13", "Sato^\x83\x56\x83^", "Kato", bytes));
    EXPECT_EQ(bytes, "Kato^\x83\x56\x83^");
    // Here the yen sign would make two names of one.
    EXPECT_FALSE(edit("ISO_IR 13", "Sato", "A¥b", bytes));
    EXPECT_FALSE(edit("ISO_IR 100", "Muller^Hans", "Иванов", bytes));
    EXPECT_FALSE(edit("ISO 2022 IR 58", "Wang^Xiao", "王", bytes));
}

TEST(PersonName, WritesNoNeedlessDelimiters) {
    const auto encoded = [](const char* alphabetic, const char* ideographic, const char* phonetic) {
        PersonNameDataType name;
        name.GetRepresentation(0).FromString(alphabetic, "^");
        name.GetRepresentation(1).FromString(ideographic, "^");
        name.GetRepresentation(2).FromString(phonetic, "^");
        return name.EncodeDefault();
    };
    EXPECT_EQ(encoded("Doe^^", "", ""), "Doe");
    EXPECT_EQ(encoded("^John^^Dr^ ", "", ""), "^John^^Dr");
    EXPECT_EQ(encoded("Doe^John", "Doe^John", "Doe^John"), "Doe^John");
    EXPECT_EQ(encoded("Doe", "", "Do"), "Doe==Do");
    EXPECT_EQ(encoded("", "", ""), "");
}

TEST(PersonName, FourSpellingsAreTooMany) {
    const PersonNameDataType name = Decoded("", "A^B=C=D=E  ");
    EXPECT_EQ(name.Join(" ", "="), "A B");
    EXPECT_EQ(name.EncodeDefault(), "A^B=C=D=E  ");
    std::string bytes;
    EXPECT_FALSE(name.TryEncode(Sets("ISO_IR 192"), bytes));
}
