#include <gtest/gtest.h>

#include "platform/Process.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"

namespace {

TEST(Dravin, ListsWhatIsInTheFile) {
    const Testing::TempFolder folder;
    const std::string source = folder.File("Zähne.dcm");
    Testing::MakeRichDicomFile(source);
    const Platform::CapturedRun run =
        Platform::RunAndCapture(Testing::ProgramPath("Dravin"), {"-OFFSET", source});
    EXPECT_EQ(run.output, "Dump of '" + source + "' to '" + source + ".txt'...\nOk\n");
    EXPECT_EQ(run.exitCode, 0);

    // Tags, representations and lengths as dcmdump has them, and every tag where the dump says.
    EXPECT_EQ(Testing::RunPython(R"(
import re, subprocess, sys
source = open(sys.argv[1], 'rb').read()
dump = subprocess.run(['dcmdump', sys.argv[1]], capture_output=True).stdout.decode('latin1')
theirs = re.findall(r'^ *\((?!fffe)(....,....)\) (..) .*# *(u/l|\d+),', dump, re.M)
ours = []
for line in open(sys.argv[1] + '.txt', encoding='latin1'):
    found = re.match(r'0x(\w{8})  \t*\((\w{4}),(\w{4})\)  .{37}(..)  .{6}(\d+)', line)
    if not found: continue
    offset, group, element, vr, length = found.groups()
    place = int(offset, 16)
    if source[place:place + 4] != bytes.fromhex(group)[::-1] + bytes.fromhex(element)[::-1]: print(line)
    ours.append((f'{group},{element}'.lower(), vr, 'u/l' if length == '4294967295' else length))
if ours != theirs: print(set(ours) ^ set(theirs))
print(len(ours) > 60)
)",
                                 {source}),
              "True\n");
}

TEST(Dravin, WritesXmlForEveryParser) {
    const Testing::TempFolder folder;
    const std::string source = folder.File("a.dcm");
    Testing::MakeRichDicomFile(source);
    std::string bytes = Testing::ReadBytes(source);
    // A form feed in a text, and an accent where only ASCII may be
    bytes.replace(bytes.find("Gr\xF6\xDF"), 2, "\f&");
    bytes.replace(bytes.find("DERIVED"), 1, "\xC4");
    Testing::WriteBytes(source, bytes);
    EXPECT_EQ(
        Platform::RunAndCapture(Testing::ProgramPath("Dravin"), {source, "-xml", folder.File("b")}).exitCode,
        0);
    const std::string name = R"('string(//DataElement[@group="0010" and @element="0010"]/Value)' )";
    EXPECT_EQ(Testing::RunTool("xmllint --xpath " + name + Testing::Quote(folder.File("b"))),
              "Äneas^Rüdiger\n");
}

TEST(Dravin, SaysThatADumpLacksARepeatedElement) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("twice.dcm");
    const std::string bytes = Testing::ReadBytes("samples/radiograph.dcm");
    for (const std::string& element :
         {std::string("\x10\0\x20\0LO\2\0ID", 10), std::string("\2\0\x13\0SH\2\0ID", 10)}) {
        Testing::WriteBytes(path, std::string(bytes).insert(bytes.find(element.substr(0, 6)), element));
        const Platform::CapturedRun run = Platform::RunAndCapture(Testing::ProgramPath("Dravin"), {path});
        EXPECT_TRUE(run.output.ends_with("Not Ok\n")) << run.output;
        EXPECT_NE(Testing::ReadBytes(path + ".txt").find("Pixel Data"), std::string::npos);
    }
}

TEST(Dravin, DumpsEverySample) {
    const Testing::TempFolder folder;
    EXPECT_EQ(Testing::RunPython(R"(
import os, subprocess, sys
dravin, samples, folder = sys.argv[1:]
dumps = []
for group in ('test_files', 'charset_files', 'palettes'):
    for name in sorted(os.listdir(f'{samples}/{group}')):
        if not name.endswith('.dcm'): continue
        dumps.append(f'{folder}/{name}.xml')
        if subprocess.run([dravin, '-xml', f'{samples}/{group}/{name}', dumps[-1]], capture_output=True).returncode != 0:
            print(name, 'in part' if os.path.exists(dumps[-1]) else 'not at all')
            if not os.path.exists(dumps[-1]): dumps.pop()
print(len(dumps) > 80, subprocess.run(['xmllint', '--noout'] + dumps).returncode)
)",
                                 {Testing::ProgramPath("Dravin"), Testing::SampleFolder(), folder.Path()}),
              "MR_truncated.dcm in part\n"
              "no_meta.dcm not at all\n"
              "rtplan_truncated.dcm in part\n"
              "True 0\n");
}

}  // namespace
