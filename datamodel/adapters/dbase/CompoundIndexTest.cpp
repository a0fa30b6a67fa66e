#include "datamodel/adapters/dbase/CompoundIndex.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

IndexTag MakeTag(const char* name, std::size_t keyLength, std::vector<IndexEntry> entries) {
    for (IndexEntry& entry : entries) entry.key.resize(keyLength, ' ');
    std::sort(entries.begin(), entries.end());
    return {name, name, "", false, keyLength, std::move(entries)};
}

// Trees of one page, of several levels, of one key many times, and of none.
TEST(CompoundIndex, OtherReadersWalkItInOrder) {
    std::vector<IndexEntry> names, numbers, same;
    for (std::uint32_t record = 1; record <= 3000; ++record) {
        const std::string number = IntToStringWidth(static_cast<int>(record * 7919 % 3001), 7);
        names.push_back({"Name" + number.substr(3) + std::string(record % 50, 'x') + " Given", record});
        numbers.push_back({"D" + number, record});
        same.push_back({"", record});
    }
    const std::vector<IndexTag> tags = {MakeTag("EMPTY", 16, {}), MakeTag("NAMES", 70, names),
                                        MakeTag("NUMBERS", 8, numbers), MakeTag("SAME", 16, same),
                                        MakeTag("SMALL", 70, {{"b", 1}, {"a", 70000}})};
    const std::string bytes = MakeCompoundIndex(tags);
    EXPECT_EQ(ReadTagNames(bytes), (std::vector<std::string>{"EMPTY", "NAMES", "NUMBERS", "SAME", "SMALL"}));

    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("index.cdx"), bytes);
    for (const IndexTag& tag : tags) {
        const std::string walked = Testing::RunTool(
            "perl -MXBase::Index -e '$i = new XBase::Index $ARGV[0], tag => $ARGV[1], type => \"C\" or die; "
            "$i->prepare_select; while (($k, $r) = $i->fetch) { print \"$k=$r\\n\" }' " +
            Testing::Quote(folder.File("index.cdx")) + " " + tag.name);
        std::string expected;
        for (const IndexEntry& entry : tag.entries)
            expected += TrimRight(entry.key) + "=" + std::to_string(entry.record) + "\n";
        EXPECT_EQ(walked, expected) << tag.name;
    }
}

TEST(CompoundIndex, SurvivesDamage) {
    const std::vector<IndexTag> tags = {MakeTag("FIRST", 8, {}), MakeTag("SECOND", 8, {})};
    const std::string whole = MakeCompoundIndex(tags);
    for (std::size_t i = 0; i < 1536; ++i) {
        ReadTagNames(std::string_view(whole).substr(0, i));
        for (const char value : {'\0', '\x7F', '\xFF'}) {
            std::string altered = whole;
            altered[i] = value;
            ReadTagNames(altered);
        }
    }
    EXPECT_EQ(ReadTagNames(whole.substr(0, 1535)), std::nullopt);
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
