#include "datamodel/values/CodedText.h"

#include <gtest/gtest.h>

#include "datamodel/values/PersonName.h"
#include "datamodel/values/TextUtils.h"

using namespace BrelmontDental::DataModule;

namespace {

MultiCharSetDataType Sets(const std::string& text) {
    MultiCharSetDataType sets;
    sets.FromString(text);
    return sets;
}

struct NameSample {
    const char* sets;
    const char* bytes;
    const char* text;
};

// Names from the examples of the DICOM standard, and files as they occur.
const NameSample samples[] = {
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
};

}  // namespace

TEST(PersonName, ReadsAndWritesEveryScript) {
    for (const NameSample& sample : samples) {
        SCOPED_TRACE(sample.sets);
        const MultiCharSetDataType sets = Sets(sample.sets);
        PersonNameDataType name;
        name.Decode(sets, sample.bytes);
        EXPECT_EQ(name.ToDisplayString(), sample.text);
        EXPECT_EQ(name.Encode(sets), sample.bytes);
    }
}
