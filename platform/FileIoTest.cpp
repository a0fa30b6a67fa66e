#include "platform/FileIo.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>

#include "testing/TestSupport.h"

namespace {

using Testing::FullDisk;
using Testing::ReadBytes;
using Testing::TempFolder;
using Testing::WriteBytes;

TEST(FileIo, OpensRegularFilesByAnyName) {
    TempFolder folder;
    for (const std::string name : {"plain", "Müller Jörg.dcm", "latin-1 \xE9", "new\nline"}) {
        WriteBytes(folder.File(name), name);
        Platform::File file = Platform::OpenFile(folder.File(name), "rb");
        ASSERT_TRUE(file) << name;
        std::uint64_t size = 0;
        EXPECT_TRUE(Platform::GetFileSize(folder.File(name), size));
        EXPECT_EQ(size, name.size());
    }
}

TEST(FileIo, RefusesWhatIsNoRegularFile) {
    TempFolder folder;
    const std::string pipe = folder.File("pipe");
    ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
    std::uint64_t size = 0;
    for (const std::string& path : {folder.Path(), pipe, folder.File("missing")}) {
        EXPECT_FALSE(Platform::OpenFile(path, "rb")) << path;
        EXPECT_FALSE(Platform::GetFileSize(path, size)) << path;
    }
    EXPECT_FALSE(Platform::WriteFileSafely(folder.Path(), "text"));
    EXPECT_FALSE(Platform::WriteFileSafely(folder.File("missing/file"), "text"));
}

TEST(FileIo, SafeWriteReplacesWholeFiles) {
    TempFolder folder;
    const std::string path = folder.File("é.dcm");
    ASSERT_TRUE(Platform::WriteFileSafely(path, "first"));
    ASSERT_EQ(::chmod(path.c_str(), 0640), 0);
    ASSERT_EQ(::symlink("é.dcm", folder.File("link").c_str()), 0);

    const std::string large(3'000'000, 'x');
    ASSERT_TRUE(Platform::WriteFileSafely(folder.File("link"), [&](Platform::SafeFileWriter& file) {
        return file.Write("head", 4) && file.Write(large.data(), large.size()) && file.Seek(1) &&
               file.Write("E", 1) && file.Tell() == 2;
    }));
    EXPECT_EQ(ReadBytes(path), "hEad" + large);
    struct stat info {};
    ASSERT_EQ(::lstat(path.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 07777, 0640u);
    EXPECT_EQ(folder.Names(), (std::vector<std::string>{"link", "é.dcm"}));
    EXPECT_TRUE(Platform::IsSameFile(path, folder.File("./link")));
}

TEST(FileIo, FailedSafeWriteLeavesTheOldFile) {
    TempFolder folder;
    const std::string path = folder.File("image.dcm");
    WriteBytes(path, "the only copy");
    const std::string large(500'000, 'x');
    {
        FullDisk disk(100'000);
        // As in a program that does nothing about a limit for files
        std::signal(SIGXFSZ, SIG_DFL);
        EXPECT_FALSE(Platform::WriteFileSafely(path, large));
        // The writer may overlook the failure; the result must not.
        EXPECT_FALSE(Platform::WriteFileSafely(path, [&](Platform::SafeFileWriter& file) {
            file.Write(large.data(), large.size());
            return true;
        }));
    }
    EXPECT_FALSE(Platform::WriteFileSafely(path, [](Platform::SafeFileWriter& file) {
        file.Write("part", 4);
        return false;
    }));
    EXPECT_EQ(ReadBytes(path), "the only copy");
    EXPECT_EQ(folder.Names(), std::vector<std::string>{"image.dcm"});
}

TEST(FileIo, SafeWriteGoesStraightToDevices) {
    EXPECT_TRUE(Platform::WriteFileSafely("/dev/null", "text"));
    EXPECT_FALSE(Platform::WriteFileSafely("/dev/full", "text"));
}

}  // namespace
