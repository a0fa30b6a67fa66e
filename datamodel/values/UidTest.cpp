#include "datamodel/values/Uid.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>

#include "datamodel/values/TextUtils.h"
#include "testing/TestSupport.h"

using namespace BrelmontDental::DataModule;

namespace {

bool IsValidUid(const std::string& uid) {
    const std::vector<std::string> numbers = Split(uid, '.');
    return uid.size() <= 64 && std::all_of(numbers.begin(), numbers.end(), [](const std::string& number) {
               return !number.empty() && number.find_first_not_of("0123456789") == std::string::npos &&
                      (number[0] != '0' || number == "0");
           });
}

}  // namespace

TEST(Uid, ProcessesNeverMakeTheSameOne) {
    constexpr int processes = 8, uidsEach = 100000;
    const Testing::TempFolder folder;
    GenerateUID(1);  // so that the children inherit whatever this process has chosen
    for (int i = 0; i < processes; ++i) {
        if (fork() != 0) continue;
        std::string text;
        for (int uid = 0; uid < uidsEach; ++uid) text += GenerateUID(1002) + "\n";
        Testing::WriteBytes(folder.File(std::to_string(i)), text);
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }

    std::vector<std::string> uids;
    for (const std::string& name : folder.Names())
        for (std::string& uid : Split(Trim(Testing::ReadBytes(folder.File(name))), '\n'))
            uids.push_back(std::move(uid));
    EXPECT_EQ(uids.size(), std::size_t{processes} * uidsEach);
    std::sort(uids.begin(), uids.end());
    EXPECT_EQ(std::adjacent_find(uids.begin(), uids.end()), uids.end());
    EXPECT_EQ(std::find_if_not(uids.begin(), uids.end(), IsValidUid), uids.end());
}

TEST(Uid, ValuesBringANewOneAlong) {
    EXPECT_EQ(GenerateUID(50, "7.0.0.0"), "2.999.3.41.6.50.7.0.0.0");

    UIDDataType first, second("1.2.3");
    EXPECT_TRUE(first.IsEmpty());
    EXPECT_FALSE(second.IsEmpty());
    EXPECT_EQ(second.ToString(), "1.2.3");
    second.Clear();
    EXPECT_TRUE(second.ToString().starts_with("2.999.3.41.6.1."));
    EXPECT_NE(first.ToString(), second.ToString());

    first.SetModified(true);
    first.Generate(4);
    EXPECT_TRUE(first.IsEmpty() && first.IsModified());
    first.ResetToDefault();
    EXPECT_TRUE(!first.IsEmpty() && first.ToString().starts_with("2.999.3.41.6.4."));
}
