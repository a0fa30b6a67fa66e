#include "datamodel/values/Uid.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <span>

using namespace BrelmontDental::DataModule;

namespace {

bool IsValidUid(const std::string& uid) {
    if (uid.size() > 64 || uid.find_first_not_of("0123456789.") != std::string::npos) return false;
    const std::string framed = "." + uid + ".";
    for (std::size_t dot = 0; dot + 1 < framed.size(); dot = framed.find('.', dot + 1))
        if (framed[dot + 1] == '.' || (framed[dot + 1] == '0' && framed[dot + 2] != '.')) return false;
    return true;
}

}  // namespace

TEST(Uid, ProcessesNeverMakeTheSameOne) {
    constexpr std::size_t processes = 8, uidsEach = 100000, count = processes * uidsEach;
    using Text = std::array<char, 72>;
    void* const shared =
        mmap(nullptr, count * sizeof(Text), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    const std::span uids(static_cast<Text*>(shared), count);
    GenerateUID(1);  // so that the children inherit whatever this process has chosen
    for (std::size_t process = 0; process < processes; ++process) {
        if (fork() != 0) continue;
        for (Text& text : uids.subspan(process * uidsEach, uidsEach))
            GenerateUID(1002).copy(text.data(), text.size() - 1);
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }

    std::sort(uids.begin(), uids.end(),
              [](const Text& a, const Text& b) { return std::strcmp(a.data(), b.data()) < 0; });
    EXPECT_EQ(std::adjacent_find(uids.begin(), uids.end()), uids.end());
    for (std::size_t i = 0; i < count; i += 997) ASSERT_TRUE(IsValidUid(uids[i].data())) << uids[i].data();
    munmap(shared, count * sizeof(Text));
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

    first.ResetToDefault();
    EXPECT_TRUE(!first.IsEmpty() && first.ToString().starts_with("2.999.3.41.6.1."));
}
