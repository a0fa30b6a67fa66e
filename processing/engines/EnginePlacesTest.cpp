#include "processing/engines/EnginePlaces.h"

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/engines/EngineTesting.h"

namespace {

TEST(EnginePlaces, NameTheFoldersOfAnInstallation) {
    const TestInstallation installation;
    GetEnginePlaces() = {"/p", "/c", {}};
    EXPECT_EQ(GetEngineDatabaseFolderBesideProgram("???", DeviceFamily::PANOV4),
              "/p/processings2DZephane/databases/PANOV4");
    EXPECT_EQ(GetEngineDatabaseFolder("???", DeviceFamily::CEPHV1),
              "/c/Vornex/Processing/processings2DZephane/databases/CEPHV1");
    EXPECT_EQ(GetEngineDatabaseFolder("???", 58), "???");
    EXPECT_EQ(GetRadiologistFolderBesideProgram(), "/p/processings2DRadiologist");
    EXPECT_EQ(GetRadiologistFolder(), "/c/Vornex/Processing/processings2DRadiologist");
    EXPECT_EQ(GetConfiguredPath("/f", "..\\lib\\e.so"), "/f/../lib/e.so");
    EXPECT_EQ(GetConfiguredPath("/f", "/lib/e.so"), "/lib/e.so");
    EXPECT_EQ(GetConfiguredPath("", "e.so"), "/p/e.so");

    GetEnginePlaces() = {};
    EXPECT_EQ(GetEngineDatabaseFolderBesideProgram("???", DeviceFamily::PANOV4), "???");
    EXPECT_EQ(GetRadiologistFolder(), "");
    EXPECT_EQ(GetConfiguredPath("", "e.so"), "");
}

TEST(EnginePlaces, EditsAListOfFolders) {
    EXPECT_EQ(EditPathList("/a:/e:/b:/e", "/e", 1), "/e:/a:/b");
    EXPECT_EQ(EditPathList("/e:/a:/E", "/e", -1), "/a:/E:/e");
    EXPECT_EQ(EditPathList(":/a::/e:/b", "/e", 0), "/a::/b");
    EXPECT_EQ(EditPathList(":/a", "", 1), ":/a");
}

}  // namespace
