#include "shell/FileActions.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

#include "shell/TestFiles.h"

using namespace Kestrin;
using namespace Testing;
namespace fs = std::filesystem;

TEST(FileActions, AnEmptyTextOrAFullDiskLeavesTheOldReport) {
    const TempFolder folder;
    const std::string path = folder.File("report.txt");
    ASSERT_TRUE(WriteTextFile(path, "one\ntwo\n"));
    EXPECT_FALSE(WriteTextFile(path, ""));
    {
        const FullDisk disk(100);
        EXPECT_FALSE(WriteTextFile(path, std::string(1000, 'x')));
    }
    EXPECT_EQ(ReadBytes(path), "one\r\ntwo\r\n");
}

TEST(FileActions, NoResultGoesThroughALinkOrOverTheInput) {
    const TempFolder folder;
    const std::string original = folder.File("original"), other = folder.File("other");
    MakeRadiograph(original);
    const std::string bytes = ReadBytes(original);
    WriteBytes(other, "another patient");

    using Path = const std::string&;
    const std::pair<std::string, bool (*)(Path)> actions[] = {
        {".txt", [](Path path) { return DumpDicomFile(path, false, false); }},
        {".xml", [](Path path) { return DumpDicomFile(path, true, false); }},
        {".jpg", ExportImageAsJpeg},
        {".icon.bmp", ExportIconAsBmp},
        {".decompressed.dcm", DecompressDicomFile},
        {".compressed.lossy.dcm", [](Path path) { return CompressDicomFile(path, true); }},
        {".verify.txt", [](Path path) { return VerifyDicomFile("echo", path, false); }},
    };
    const std::string input = folder.File("a");
    fs::create_symlink(other, input + ".decompressed.txt");
    for (const auto& [suffix, action] : actions) {
        SCOPED_TRACE(suffix);
        const std::string output = input + suffix;
        fs::copy_file(original, input);
        for (const std::string& target : {input, other}) {
            fs::create_symlink(target, output);
            EXPECT_FALSE(action(input));
            fs::remove(output);
        }
        ASSERT_EQ(::mkfifo(output.c_str(), 0600), 0);
        EXPECT_FALSE(action(input));

        fs::rename(input, output);
        fs::create_symlink(output, input);
        EXPECT_FALSE(action(input));
        EXPECT_TRUE(ReadBytes(input) == bytes);
        EXPECT_EQ(ReadBytes(other), "another patient");

        fs::remove(input);
        fs::create_symlink(original, input);
        EXPECT_TRUE(action(input)) << "a plain file is replaced";
        fs::remove(input);
    }
}
