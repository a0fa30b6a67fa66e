#include "tools/console/ConsoleFrame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/Process.h"
#include "testing/TestSupport.h"

namespace Console {
namespace {

TEST(ConsoleFrame, SortsOptionsAndFiles) {
    const struct {
        Arguments arguments;
        bool xml;
        std::string source, destination;
        bool tooManyFiles;
    } cases[] = {
        {{"Dravin"}, false, "", "", false},
        {{"Dravin", "A.dcm", "-XML", "b"}, true, "A.dcm", "b", false},
        {{"Dravin", "-lossy", "a.dcm"}, false, "-lossy", "a.dcm", false},
        {{"Dravin", "a", "b", "c", "-xml"}, true, "a", "b", true},
    };
    for (const auto& [arguments, xml, source, destination, tooManyFiles] : cases) {
        const FileArguments files(arguments, {"-xml", "-offset"});
        EXPECT_EQ(files.HasOption("-xml"), xml);
        EXPECT_FALSE(files.HasOption("-offset"));
        EXPECT_EQ(files.source, source);
        EXPECT_EQ(files.destination, destination);
        EXPECT_EQ(files.tooManyFiles, tooManyFiles);
    }
}

constexpr const char* programs[] = {"Dravin", "Pellin", "Ulvane"};

TEST(ConsolePrograms, ExplainThemselves) {
    const struct {
        const char* program;
        Arguments arguments;
        const char* usage;
    } cases[] = {
        {"Dravin", {}, "[-xml] [-offset] srcfile [dstfile]\nif dstfile"},
        {"Dravin", {"-xml"}, "[-xml] [-offset] srcfile [dstfile]\nif dstfile"},
        {"Pellin", {"a", "b", "c"}, "[-lossy] srcfile [dstfile]\nif dstfile"},
        {"Ulvane", {"a", "b", "c"}, "srcfile [dstfile]\nif dstfile"},
    };
    for (const auto& [program, arguments, usage] : cases) {
        const std::string path = Testing::ProgramPath(program);
        const Platform::CapturedRun run = Platform::RunAndCapture(path, arguments);
        EXPECT_TRUE(run.output.starts_with(std::string(program) + " Version ")) << run.output;
        EXPECT_THAT(run.output, testing::HasSubstr(")\nUsage: " + path + " " + usage));
        EXPECT_EQ(run.exitCode, 254);
    }
}

TEST(ConsolePrograms, FailWithoutAnyHarm) {
    const Testing::TempFolder folder;
    const std::string image = folder.File("image"), link = folder.File("link"), text = folder.File("text"),
                      old = folder.File("old");
    std::filesystem::copy("samples/radiograph.dcm", image);
    std::filesystem::create_symlink(image, link);
    Testing::WriteBytes(text, std::string(500, 'x'));
    Testing::WriteBytes(old, "old");
    const std::string imageBytes = Testing::ReadBytes(image);

    for (const char* program : programs) {
        const auto expectFailure = [program](const std::string& source, const std::string& destination) {
            const Platform::CapturedRun run =
                Platform::RunAndCapture(Testing::ProgramPath(program), {source, destination});
            EXPECT_TRUE(run.output.ends_with("'...\nNot Ok\n")) << program << ": " << run.output;
            EXPECT_EQ(run.exitCode, 255);
        };
        expectFailure(text, old);
        expectFailure(folder.File("missing"), old);
        expectFailure(image, image);
        expectFailure(image, folder.Path() + "/./image");
        expectFailure(image, link);
        expectFailure(link, image);
        expectFailure(image, "/dev/full");
        const Testing::FullDisk disk(5000);
        expectFailure(image, old);
    }
    EXPECT_EQ(Testing::ReadBytes(image), imageBytes);
    EXPECT_EQ(Testing::ReadBytes(old), "old");
    EXPECT_THAT(folder.Names(), testing::ElementsAre("image", "link", "old", "text"));
}

}  // namespace
}  // namespace Console
