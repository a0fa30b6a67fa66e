#include "datamodel/values/Paths.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

#include "testing/TestSupport.h"

using namespace BrelmontDental::DataModule;

TEST(Paths, RootAndDirectory) {
    const struct {
        const char* path;
        std::size_t root;
        const char* directory;
    } cases[] = {
        {"", 0, ""},
        {"file.dcm", 0, ""},
        {"data/file.dcm", 0, "data"},
        {"/file.dcm", 1, "/"},
        {"/data/my\\file.dcm", 1, "/data"},
        {"/", 1, ""},
        {"C:", 2, ""},
        {"C:\\data\\file.xml", 3, "C:\\data"},
        {"D:\\DICOMDIR", 3, "D:\\"},
        {"\\\\", 2, ""},
        {"\\\\server\\share", 8, "\\\\server"},
        {"\\\\server\\share\\file", 8, "\\\\server\\share"},
        {"\\\\server", 8, ""},
    };
    for (const auto& [path, root, directory] : cases) {
        EXPECT_EQ(GetPathRootLength(path), root) << path;
        EXPECT_EQ(GetDirectoryPart(path), directory) << path;
    }
}

TEST(Paths, JoinsWithTheSeparatorOfTheDirectory) {
    EXPECT_EQ(JoinPath("/data", "img"), "/data/img");
    EXPECT_EQ(JoinPath("/data/", "img"), "/data/img");
    EXPECT_EQ(JoinPath("C:\\data", "img"), "C:\\data\\img");
    EXPECT_EQ(JoinPath("C:", "img"), "C:img");
    EXPECT_EQ(JoinPath("/data/odd:", "img"), "/data/odd:/img");
    EXPECT_EQ(JoinPath("/data", "/img"), "/img");
    EXPECT_EQ(JoinPath("", "img") + JoinPath("data", ""), "imgdata");
    EXPECT_EQ(RemoveTrailingSeparators("/data//") + RemoveTrailingSeparators("/"), "/data/");
    EXPECT_EQ(RemoveTrailingSeparators("C:\\"), "C:\\");
}

TEST(Paths, TellsFilesFromFolders) {
    const Testing::TempFolder folder;
    const std::string file = folder.File("é.dcm");
    Testing::WriteBytes(file, "x");
    ASSERT_EQ(mkfifo(folder.File("pipe").c_str(), 0600), 0);
    EXPECT_TRUE(IsDirectory(folder.Path() + "/") && !IsFile(folder.Path()) && !FileExistsUtf8(folder.Path()));
    EXPECT_TRUE(IsFile(file) && FileExistsUtf8(file) && IsWritable(file) && !IsDirectory(file));
    EXPECT_FALSE(FileExistsUtf8(folder.File("pipe")));
    EXPECT_TRUE(RemoveFile(file));
    EXPECT_FALSE(RemoveFile(file) || IsFile(file) || IsWritable(file));
}

TEST(Paths, StoredPathsStayInTheirFolder) {
    const Testing::TempFolder folder;
    std::filesystem::create_directories(folder.File("Images/Teeth"));
    Testing::WriteBytes(folder.File("Images/Teeth/im1.dcm"), "x");
    Testing::WriteBytes(folder.File("Images/Teeth/IM1.dcm"), "x");
    Testing::WriteBytes(folder.File("Images/Teeth/Im2.dcm"), "x");
    Testing::WriteBytes(folder.File("Images/Teeth/iM2.dcm"), "x");

    const std::string& base = folder.Path();
    EXPECT_EQ(ResolveStoredPath(base, "IMAGES\\TEETH\\IM1.DCM"), base + "/Images/Teeth/im1.dcm");
    EXPECT_EQ(ResolveStoredPath(base, "IMAGES\\TEETH\\IM2.DCM"), base + "/Images/Teeth/Im2.dcm");
    EXPECT_EQ(ResolveStoredPath(base, "images/Teeth/im1.dcm"), base + "/Images/Teeth/im1.dcm");
    EXPECT_EQ(ResolveStoredPath(base, "IMAGES\\new\\File"), base + "/Images/new/File");
    for (const std::string stored :
         {"", "/etc/passwd", "..\\x", "Images/../../x", "Images/./x", "C:\\x", "C:x", "Images//x", "Images/"})
        EXPECT_EQ(ResolveStoredPath(base, stored), "") << stored;
    EXPECT_EQ(ResolveStoredPath(base, std::string("a\0b", 3)), "");
}
