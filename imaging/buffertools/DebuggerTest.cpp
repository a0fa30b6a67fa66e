#include "imaging/buffertools/Debugger.h"

#include <gtest/gtest.h>

namespace {

std::string g_text;

class Recorder : public BDDebuggerString {
  public:
    using BDDebuggerString::BDDebuggerString;

  protected:
    void Output(const std::string& text) override { g_text = text; }
};

TEST(Debugger, PrefixesAndCutsMessages) {
    Recorder(".\\Blocks", 192, "Blocks")("attempt %d of %d", 1, 3);
    EXPECT_EQ(g_text, ".\\Blocks(192) : Blocks : attempt 1 of 3\n");
    Recorder(nullptr, -1, nullptr)("%s", "bare");
    EXPECT_EQ(g_text, "bare");

    const std::string longest(2047, 'x');
    Recorder(nullptr, -1, nullptr)("%s", longest.c_str());
    EXPECT_EQ(g_text, longest);
    Recorder(nullptr, -1, nullptr)("%sy", longest.c_str());
    EXPECT_EQ(g_text, longest + "... (truncated by BDDebuggerString::operator() when longer than 2048 bytes");
}

TEST(Debugger, NamesTheFileWithoutItsFolders) {
    const char* const paths[][2] = {
        {"a/b/c", "c(7)"}, {"a/b\\c/d", "c/d(7)"}, {"plain", "plain(7)"}, {nullptr, "(7)"}};
    for (const auto& [path, location] : paths) {
        EXPECT_EQ(BDDebuggerString(path, 7, nullptr).GetLocation(true), location);
    }
}

TEST(Debugger, MessageBoxGetsOneMessageWhole) {
    std::string shown;
    BDDebuggerMessageBox::SetHandler(
        [&](const std::string& title, const std::string& text) { shown += title + "|" + text + "|"; });
    BDDebuggerMessageBox(".\\Implementation_Instance", 102, "BufferTools")("no luck");
    BDDebuggerMessageBox::SetHandler({});
    EXPECT_EQ(shown,
              "BufferTools : Implementation_Instance(102)|.\\Implementation_Instance(102) : BufferTools : no "
              "luck|");
}

}  // namespace
