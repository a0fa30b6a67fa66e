#include "platform/Process.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "platform/DynamicLibrary.h"
#include "platform/ProgramFolder.h"
#include "platform/Settings.h"
#include "testing/TestSupport.h"

namespace {

TEST(Process, ArgumentsArriveUnchanged) {
    const Platform::CapturedRun run =
        Platform::RunAndCapture("printf", {"%s|", "a b", "$(id)", "it's \"é\"", "", "\xE9"});
    EXPECT_TRUE(run.started);
    EXPECT_EQ(run.exitCode, 0);
    EXPECT_EQ(run.output, "a b|$(id)|it's \"é\"||\xE9|");
}

TEST(Process, FailuresAreTold) {
    EXPECT_FALSE(Platform::RunAndCapture("/no/such/program", {}).started);
    EXPECT_FALSE(Platform::LaunchDetached("/no/such/program", {}));
    EXPECT_EQ(Platform::RunAndCapture("sh", {"-c", "echo bad >&2; exit 7"}).exitCode, 7);
}

TEST(Process, DetachedProgramRunsByItself) {
    Testing::TempFolder folder;
    ASSERT_TRUE(Platform::LaunchDetached("touch", {folder.File("done é")}));
    for (int i = 0; i < 500 && folder.Names().empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(folder.Names(), std::vector<std::string>{"done é"});
}

TEST(Process, ChildIsWaitedForAndEnded) {
    Platform::ChildProcess child;
    int exitCode = 0;
    EXPECT_FALSE(child.WaitFor(0, exitCode));
    ASSERT_TRUE(child.Start("sh", {"-c", "exit 3"}));
    EXPECT_TRUE(child.WaitFor(20'000, exitCode));
    EXPECT_EQ(exitCode, 3);
    ASSERT_TRUE(child.Start("sleep", {"1000"}));
    EXPECT_FALSE(child.WaitFor(20, exitCode));
    child.Terminate();
    EXPECT_FALSE(child.IsRunning());
}

TEST(ProgramFolder, IsWhereTheTestLies) {
    const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    EXPECT_EQ(Platform::ProgramFolder(), folder);
    EXPECT_EQ(Platform::ModuleFolder(reinterpret_cast<const void*>(&Platform::ProgramFolder)), folder);
}

TEST(DynamicLibrary, FindsNamesAndMissesOthers) {
    Platform::DynamicLibrary library;
    EXPECT_FALSE(library.Open("libno-such-library.so"));
    ASSERT_TRUE(library.Open("libz.so.1"));
    const char* (*version)() = nullptr;
    ASSERT_TRUE(library.Bind(version, "zlibVersion"));
    EXPECT_EQ(version()[0], '1');
    EXPECT_FALSE(library.Bind(version, "noSuchName"));
    EXPECT_EQ(Platform::LibraryFileName("dcmacc32.dll"), "libdcmacc32.so");
}

TEST(Settings, ReadsSectionsWithoutRegardToCase) {
    Testing::TempFolder folder;
    const std::string file = folder.File("settings.ini");
    Testing::WriteBytes(file,
                        "Stray = 0\n[Software\\Engine]\r\n# Path = no\n path = /opt/a = b \r\nPath = second\n"
                        "[software/other]\nPath=/else\nEmpty=\n");
    const struct {
        const char *keyPath, *name;
        std::optional<std::string> value;
    } cases[] = {
        {"software/engine", "Path", "/opt/a = b"},
        {"SOFTWARE\\OTHER", "PATH", "/else"},
        {"software/other", "empty", ""},
        {"software/other", "missing", std::nullopt},
        {"software/engine", "stray", std::nullopt},
        {"software", "path", std::nullopt},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Platform::ReadSettingFrom(file, c.keyPath, c.name), c.value) << c.keyPath << " " << c.name;
    }
    EXPECT_EQ(Platform::ReadSettingFrom(folder.Path(), "a", "b"), std::nullopt);
}

}  // namespace
