#include "datamodel/toolkit/ToolkitLibrary.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "datamodel/toolkit/DcmScu32.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

std::vector<std::string> GetFunctionNames() {
    std::vector<std::string> names;
#define ADD_NAME(result, name, parameters) names.push_back(#name);
#define ADD_NAME_UNUSED(name) names.push_back(#name);
    DCM_ACC32_FUNCTIONS(ADD_NAME, ADD_NAME_UNUSED)
    return names;
}

// Makes a library with these functions.
void MakeLibrary(const std::string& path, const std::vector<std::string>& functions) {
    std::string source;
    for (const std::string& function : functions) source += "int " + function + "() { return 1; }\n";
    Testing::WriteBytes(path + ".c", source);
    Testing::RunTool("cc -shared -fPIC -o " + Testing::Quote(path) + " " + Testing::Quote(path + ".c"));
}

TEST(ToolkitLibrary, NeedsEveryFunction) {
    const std::vector<std::string> all = GetFunctionNames();
    ASSERT_EQ(all.size(), 120u);
    const struct {
        const char* name;
        std::vector<std::string> functions;
        bool hasFirst, hasLastButOne, isUsable;
    } cases[] = {
        {"complete", all, true, true, true},
        {"without-last", {all.begin(), all.end() - 1}, true, true, false},
        {"without-first", {all.begin() + 1, all.end()}, false, false, false},
    };
    const Testing::TempFolder folder;
    for (const auto& [name, functions, hasFirst, hasLastButOne, isUsable] : cases) {
        SCOPED_TRACE(name);
        const std::string path = folder.File("lib" + std::string(name) + ".so");
        MakeLibrary(path, functions);
        Platform::DynamicLibrary library;
        ASSERT_TRUE(library.Open(path));
        DcmAcc32 bound;
        EXPECT_EQ(bound.Bind(library), isUsable);
        EXPECT_EQ(bound.dcFindElementIdType != nullptr, hasFirst);
        EXPECT_EQ(bound.dcAccListGetElementAt != nullptr, hasLastButOne);

        ToolkitLibrary toolkit(folder.File(std::string(name) + ".dll"));
        EXPECT_EQ(toolkit.GetFunctions() != nullptr, isUsable);
        EXPECT_EQ(toolkit.GetFunctions() != nullptr, isUsable);
    }
}

TEST(ToolkitLibrary, LooksForAMissingLibraryEachTime) {
    const Testing::TempFolder folder;
    ToolkitLibrary toolkit(folder.File("late.dll"));
    EXPECT_FALSE(toolkit.GetFunctions());
    MakeLibrary(folder.File("liblate.so"), GetFunctionNames());
    EXPECT_TRUE(toolkit.GetFunctions());
}

TEST(DcmScu32, NeedsEveryFunction) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("libnetwork.so");
    std::vector<std::string> functions(DcmScu32::names.begin(), DcmScu32::names.end());
    std::sort(functions.begin(), functions.end());
    functions.erase(std::unique(functions.begin(), functions.end()), functions.end());
    ASSERT_EQ(functions.size(), 16u);
    MakeLibrary(path, functions);
    DcmScu32 bound;
    Platform::DynamicLibrary library;
    EXPECT_FALSE(bound.Bind(library));
    ASSERT_TRUE(library.Open(path));
    EXPECT_TRUE(bound.Bind(library));
}

TEST(ToolkitLibrary, IsInstalledHere) {
    EXPECT_TRUE(IsDcmAcc32Available());
    EXPECT_TRUE(GetDcmAcc32());
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
