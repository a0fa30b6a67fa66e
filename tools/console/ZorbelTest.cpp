#include <gtest/gtest.h>

#include <filesystem>

#include "platform/Process.h"
#include "testing/TestSupport.h"

namespace {

TEST(Zorbel, MakesADicomDir) {
    const Testing::TempFolder folder;
    const std::string images = folder.File("\u753b\u50cf");
    std::filesystem::create_directory(images);
    const std::string zorbel = Testing::ProgramPath("Zorbel");
    EXPECT_NE(Platform::RunAndCapture(zorbel, {images}).output.find(images + ": holds no DICOM file"),
              std::string::npos);

    std::filesystem::copy("samples/radiograph.dcm", images + "/1.dcm");
    const Platform::CapturedRun done = Platform::RunAndCapture(zorbel, {images});
    EXPECT_EQ(done.output, "DicomDir creation of '" + images + "'...\nOk\n");
    EXPECT_EQ(done.exitCode, 0);
    EXPECT_TRUE(std::filesystem::exists(images + "/DICOMDIR"));

    const Platform::CapturedRun failed = Platform::RunAndCapture(zorbel, {folder.File("missing")});
    EXPECT_NE(failed.output.find("missing: cannot be listed"), std::string::npos) << failed.output;
    EXPECT_EQ(failed.exitCode, 255);

    // The reason goes to standard error alone.
    Testing::WriteBytes(images + "/2.dcm", Testing::ReadBytes(images + "/1.dcm").substr(0, 500));
    const std::string command = zorbel + " " + Testing::Quote(images);
    EXPECT_EQ(Testing::RunTool(command + " 2>/dev/null; true"),
              "DicomDir creation of '" + images + "'...\nNot Ok\n");
    EXPECT_EQ(Testing::RunTool(command + " 2>&1 >/dev/null; true"),
              images + "/2.dcm: is damaged or cannot be read\n");

    const Platform::CapturedRun usage = Platform::RunAndCapture(zorbel, {images, "extra"});
    EXPECT_TRUE(usage.output.starts_with("Zorbel Version 2.2 (")) << usage.output;
    EXPECT_TRUE(usage.output.ends_with(")\nUsage: " + zorbel + " pathname\n")) << usage.output;
    EXPECT_EQ(usage.exitCode, 254);
}

}  // namespace
