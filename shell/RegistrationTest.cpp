#include "shell/Registration.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "testing/TestSupport.h"

using namespace Kestrin;
using namespace Testing;
using namespace testing;

namespace {

const std::string classId = "{A7C26718-AAF3-4EA9-A9D1-DB5A26EA56FB}";

TEST(Registration, WritesItsKeysAndLeavesThoseOfOthers) {
    const TempFolder folder;
    const std::string file = folder.File("registry.ini");
    const std::string classKey = "[HKEY_CLASSES_ROOT\\CLSID\\" + classId;
    const std::string others =
        "[HKEY_CLASSES_ROOT\\*\\ShellEx\\ContextMenuHandlers\\KestrinShell2]\n@=a=b\n c\n";
    WriteBytes(file, others + classKey + "\\Stale]\n[HKEY_CLASSES_ROOT\\.dcm]\n@=Other\nType=image\n");

    ASSERT_EQ(RegisterServer(file, "/odd\n[folder]/lib.so"), S_OK);
    EXPECT_THAT(
        ReadBytes(file),
        AllOf(HasSubstr(others), Not(HasSubstr("Stale")), HasSubstr("\\Approved]\n" + classId + "=Kestrin"),
              HasSubstr(classKey + "\\InprocServer32]\n@=/odd\n [folder]/lib.so\nThreadingModel=Apartment\n"),
              HasSubstr("\\.dcm]\n@=DicomDataset\nType=image\n"),
              HasSubstr("\\*\\ShellEx\\PropertySheetHandlers\\KestrinShell]\n@=" + classId)));

    ASSERT_EQ(UnregisterServer(file), S_OK);
    EXPECT_THAT(ReadBytes(file),
                AllOf(HasSubstr(others), Not(HasSubstr(classId)), Not(HasSubstr("=DicomDataset")),
                      Not(HasSubstr("folder")), HasSubstr("\\.dcm]\nType=image\n"), HasSubstr("\\.vl]\n"),
                      HasSubstr("\\Folder\\ShellEx\\ColumnHandlers]\n")));
    EXPECT_EQ(UnregisterServer(file), E_ACCESSDENIED);
}

TEST(Registration, IsRefusedWithoutTheRightToWrite) {
    const TempFolder folder;
    const std::string file = folder.File("registry.ini");
    WriteBytes(file, "");
    EXPECT_EQ(RegisterServer(file + "/below a file", "/lib.so"), E_ACCESSDENIED);
    std::filesystem::permissions(file, std::filesystem::perms::owner_read);
    EXPECT_EQ(RegisterServer(file, "/lib.so"), E_ACCESSDENIED);
    EXPECT_EQ(ReadBytes(file), "");
}

}  // namespace
