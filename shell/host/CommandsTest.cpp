// The program as a user starts it, with outside programs as witnesses.

#include <gmock/gmock.h>

#include <filesystem>

#include "platform/Process.h"
#include "shell/TestFiles.h"

using namespace Kestrin;
using namespace Testing;
using namespace testing;
namespace fs = std::filesystem;

namespace {

// The program and its library alone in a folder, so that a test decides what lies beside them.
class KestrinProgram : public Test {
  protected:
    void SetUp() override {
        fs::create_directories(bin + "/caja");
        for (const std::string name : {"Kestrin", "libKestrinShell.so", "caja/libcaja-kestrin.so"}) {
            std::error_code isOnAnotherDisc;
            fs::create_hard_link(ProgramPath(name), bin + "/" + name, isOnAnotherDisc);
            if (isOnAnotherDisc) fs::copy_file(ProgramPath(name), bin + "/" + name);
        }
    }

    // In the folder of the files, and with a home of its own.
    std::string Run(const std::vector<std::string>& arguments, int exitCode = 0) {
        std::vector<std::string> line = {"--chdir=" + files.Path(),
                                         "--unset=XDG_CONFIG_HOME",
                                         "--unset=XDG_DATA_HOME",
                                         "HOME=" + home.Path(),
                                         "KESTRIN_EXTENSION_DIR=" + extensionFolder,
                                         bin + "/Kestrin"};
        line.insert(line.end(), arguments.begin(), arguments.end());
        const Platform::CapturedRun run = Platform::RunAndCapture("env", line);
        EXPECT_EQ(run.exitCode, exitCode) << run.output;
        return run.output;
    }

    std::string RunInFolder(const std::string& commandLine) {
        return RunTool("cd " + Quote(files.Path()) + " && " + commandLine);
    }

    TempFolder home;
    TempFolder files;
    const std::string bin = home.File("Jo's 100% \\ programs");
    std::string extensionFolder = home.File("extensions");
};

TEST_F(KestrinProgram, RegistersWithTheDesktopAndUnregistersOnce) {
    const std::string entry = home.File(".local/share/thumbnailers/Kestrin.thumbnailer");
    const std::string link = extensionFolder + "/libcaja-kestrin.so";
    EXPECT_THAT(Run({"register"}), Not(HasSubstr("export")));
    EXPECT_THAT(ReadBytes(home.File(".config/dental-dicom-suite/registry.ini")),
                HasSubstr("\n@=" + bin + "/libKestrinShell.so\n"));
    EXPECT_EQ(fs::read_symlink(link), bin + "/caja/libcaja-kestrin.so");
    EXPECT_TRUE(fs::exists(entry));
    Run({"unregister"});
    EXPECT_FALSE(fs::exists(entry) || fs::is_symlink(link));
    EXPECT_THAT(Run({"unregister"}, 1), HasSubstr("E_ACCESSDENIED"));

    extensionFolder = bin + "/Kestrin/no folder";
    const std::string advice = Run({"register"});
    const std::string listModules =
        advice.substr(advice.find("export")) + "find \"$CAJA_EXTENSION_DIRS\" -name '*.so' -printf %l";
    EXPECT_EQ(RunTool(listModules), bin + "/caja/libcaja-kestrin.so");
    Run({"unregister"});
    EXPECT_EQ(RunTool(listModules), "");
}

TEST_F(KestrinProgram, ExplainsItself) {
    EXPECT_THAT(Run({}), HasSubstr("Usage: "));
    EXPECT_THAT(Run({"run", "one", "a.dcm"}, 2), HasSubstr("Usage: "));
    EXPECT_THAT(Run({"thumbnail", "96"}, 2), HasSubstr("Usage: "));
    EXPECT_THAT(Run({"columns", "missing"}, 1), HasSubstr("'missing' is no readable DICOM file"));
}

TEST_F(KestrinProgram, VerbsWriteBesideEachFileAndGoOnAfterABrokenOne) {
    MakeRadiograph(files.File("a"));
    WriteBytes(files.File("cut"), ReadBytes(files.File("a")).substr(0, 400));
    for (int verb = 0; verb <= 11; ++verb) Run({"run", std::to_string(verb), "cut", "a"});
    EXPECT_THAT(
        files.Names(),
        ElementsAre("a", "a.bmp", "a.compressed.lossless.dcm", "a.compressed.lossy.dcm", "a.decompressed.dcm",
                    "a.icon.bmp", "a.icon.jpg", "a.icon.tif", "a.jpg", "a.offsets.txt", "a.tif", "a.txt",
                    "a.xml", "cut", "cut.compressed.lossless.txt", "cut.compressed.lossy.txt",
                    "cut.decompressed.txt", "cut.offsets.txt", "cut.txt", "cut.xml"));

    EXPECT_EQ(RunInFolder("identify -format '%m %wx%h %z, ' a.jpg a.tif a.bmp a.icon.*"),
              "JPEG 64x48 8, TIFF 64x48 8, BMP3 64x48 8, BMP3 40x20 8, JPEG 40x20 8, TIFF 40x20 8, ");
    EXPECT_THAT(RunInFolder("tiffinfo a.tif && xmllint --noout a.xml"), HasSubstr("Bits/Sample: 8"));
    EXPECT_THAT(RunInFolder("dcmdjpeg a.compressed.lossy.dcm lossy && dcmdump a.compressed.lossy.dcm"),
                HasSubstr("JPEGExtended"));
    RunInFolder("dcmdjpeg a.compressed.lossless.dcm back");
    const std::string original = ReadBytes(files.File("a"));
    EXPECT_THAT(ReadBytes(files.File("back")), EndsWith(original.substr(original.size() - 64 * 48 * 2)));

    EXPECT_EQ(RunInFolder("grep -cv '\r$' a.txt a.offsets.txt a.xml; true"),
              "a.txt:0\na.offsets.txt:0\na.xml:0\n");
    EXPECT_GT(fs::file_size(files.File("a.offsets.txt")), fs::file_size(files.File("a.txt")));
    const std::string cut = files.File("cut");
    EXPECT_EQ(ReadBytes(cut + ".compressed.lossy.txt"),
              "Cannot compress '" + cut + "' to '" + cut + ".compressed.lossy.dcm'.");
    EXPECT_EQ(ReadBytes(cut + ".decompressed.txt"),
              "Cannot decompress '" + cut + "' to '" + cut + ".decompressed.dcm'.");
}

TEST_F(KestrinProgram, LaunchesWhatLiesBesideItWithAnArgumentForEachFile) {
    const std::string odd = "a \"b\" 'c' \\ $d";
    for (const std::string& name : {odd, std::string("-v")})
        fs::copy_file(SampleFolder() + "/test_files/MR_small.dcm", files.File(name));
    WriteBytes(bin + "/Lumivo", "#!/bin/sh\nprintf '<%s>' \"$@\"\n");
    fs::permissions(bin + "/Lumivo", fs::perms::owner_all);
    WriteBytes(bin + "/Oravex", "may not be run");
    EXPECT_EQ(Run({"menu", odd}), R"(Dicom Tools...
1	Dump as Text (without offsets)
0	Dump as Text (with offsets)
2	Dump as XML
-
3	Export image as JPEG
4	Export image as TIFF
5	Export image as BMP
-
6	Decompress
7	Compress (JPEG Lossless)
8	Compress (JPEG Lossy)
-
9	Extract icon as JPEG
10	Extract icon as TIFF
11	Extract icon as BMP
-
12	Launch Lumivo
13	Launch Mordal (greyed)
14	Launch Oravex
-
15	Launch DicomVerify (greyed)
16	Launch DicomVerify verbosely (greyed)
)");
    // The script inherits the pipe, which so stays open until it has ended.
    EXPECT_EQ(Run({"run", "12", odd, "missing", "-v"}),
              "<" + files.File(odd) + "><" + files.File("-v") + ">");
    Run({"run", "13", odd}, 1);
    Run({"run", "14", odd}, 1);
    Run({"run", "15", odd});
    EXPECT_EQ(files.Names().size(), 2u);
}

TEST_F(KestrinProgram, KeepsTheValidatorsReport) {
    const std::string path = files.File("it's \"a\".dcm");
    MakeRadiograph(path);
    fs::create_symlink("/usr/bin/dciodvfy", bin + "/dciodvfy");
    Run({"run", "15", path});
    Run({"run", "16", path});
    const auto direct = [&](const std::string& option) {
        return RunTool("dciodvfy " + option + " " + Quote(path) + " 2>&1 | sed 's/$/\r/'");
    };
    EXPECT_EQ(ReadBytes(path + ".verify.txt"), direct(""));
    EXPECT_TRUE(ReadBytes(path + ".verify.verbosely.txt") == direct("-v"));
}

TEST_F(KestrinProgram, ColumnsTipAndPageTellWhatPydicomWrote) {
    MakeRadiograph(files.File("a.dcm"));
    const std::string tooth = "'T-54210' (Third molar [SRT])";
    EXPECT_EQ(Run({"columns", "a.dcm"}),
              "DICOM Patient Given Name\tJörg\n"
              "DICOM Patient Family Name\tMüller\n"
              "DICOM Patient ID\tP-17\n"
              "DICOM Patient Birth Date\t1899-12-01\n"
              "DICOM Study Date\t\n"
              "DICOM Acquisition Date\t2024-03-05 14:30:59\n"
              "DICOM Modality\t'IO' (Intra_oral Radiography)\n"
              "DICOM Image columns\t64\n"
              "DICOM Image rows\t48\n"
              "DICOM Image stored bits\t12\n"
              "DICOM Image number of frames\t-1\n"
              "DICOM Image comments\tleft  side\n"
              "DICOM KVP\t70\n"
              "DICOM XRay Tube Current\t7000\n"
              "DICOM Exposure Time\t125\n"
              "DICOM SOP Class\t'1.2.840.10008.5.1.4.1.1.1.3' "
              "(Digital Intra-oral X-Ray Image Storage - For Presentation)\n"
              "DICOM Instance number\t7\n"
              "DICOM Implementation Version Name\tWITNESS\n"
              "DICOM Manufacturer Model Name\tRöntgen 1\n"
              "DICOM Device Serial Number\tS-9\n"
              "DICOM Software Versions\t1.0, 2.1\n"
              "DICOM Imager Pixel Spacing\t0.02|0.03\n"
              "DICOM Acquisition Device Processing Code\tHD\n"
              "DICOM Transfer Syntax\t'1.2.840.10008.1.2.1' (Explicit VR Little Endian)\n"
              "DICOM Area Dose Product\t0.25\n"
              "DICOM Relative XRay Exposure\t311\n"
              "DICOM Dose Width Product\t12.5\n"
              "DICOM Tooth Numbers\t" +
                  tooth + "," + tooth +
                  "\n"
                  "Vornex equipment identifier\tKNOWN_IO 'IO'\n"
                  "Vornex image family identifier\tINTRAORAL\n"
                  "Vornex image subfamily identifier\tIO\n"
                  "Vornex program number\tchild panoramic\n"
                  "Vornex pixel size\t0.02 \\ 0.03\n");
    EXPECT_EQ(Run({"tip", "a.dcm"}),
              "DICOM file: " + files.File("a.dcm") +
                  "\n"
                  "Patient Given Name: Jörg\n"
                  "Patient Family Name: Müller\n"
                  "Full Patient Name: Müller^Jörg^^Dr\n"
                  "Patient ID: P-17\n"
                  "Patient Birth Date: Friday, December 01, 1899 00:00:00\n"
                  "Study Date: \n"
                  "Image: 64 width x 48 height x 12 bits\n"
                  "Modality: 'IO' (Intra_oral Radiography)\n"
                  "Transfer Syntax: '1.2.840.10008.1.2.1' (Explicit VR Little Endian)\n"
                  "Comments: left \nside\n"
                  "Instance Family Identifier: IMAGE\n"
                  "Equipment Identifier: KNOWN_IO 'IO'\n"
                  "Manufacturer Model Name: Röntgen 1\n");
    EXPECT_THAT(Run({"page", "a.dcm"}),
                AllOf(StartsWith("a\n" + files.File("a.dcm") + "\nDicom Data Set \n  (0002,0000)  UL 4  "),
                      HasSubstr("\n    Item #2\n      (0008,0100)  SH 8  Code Value T-54210\n"),
                      HasSubstr("\n  (0010,0010)  PN 16  Patient's Name Müller^Jörg^^Dr\n")));
}

TEST_F(KestrinProgram, ThumbnailIsUprightAndRedWhereTheIconIs) {
    MakeRadiograph(files.File("a.dcm"));
    Run({"thumbnail", "96", "out", "a.dcm"});
    EXPECT_EQ(RunInFolder("identify -format '%m %wx%h %[hex:p{9,9}] %[hex:p{9,40}] %[hex:p{90,9}]' out"),
              "PNG 96x48 FF0000 0000FF 0000FF");
    Run({"thumbnail", "96", "a.dcm", "./a.dcm"}, 1);
    Run({"thumbnail", "96", "none", SampleFolder() + "/test_files/MR_small.dcm"}, 1);
    EXPECT_THAT(files.Names(), ElementsAre("a.dcm", "out"));
}

TEST_F(KestrinProgram, WorksInCaja) {
    MakeRadiograph(files.File("radiograph"));
    // Caja waits some seconds before it makes the thumbnail of a new file.
    RunInFolder("touch -d yesterday radiograph && cp -p radiograph x.sc && cp -p radiograph x.cr");
    Run({"register"});
    RunTool("/usr/bin/python3 -B shell/caja/use_caja.py " + Quote(home.Path()) + " " +
            Quote(extensionFolder) + " " + Quote(files.File("radiograph")));
}

}  // namespace
