// Dravin dumps a DICOM file as text or XML.

#include "platform/FileIo.h"
#include "tools/console/ConsoleFrame.h"
#include "tools/filetools/DicomFileDumper.h"

namespace {

using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomFileDumperTxt;
using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomFileDumperXml;
using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomFileDumpExtent;

constexpr Console::Program program{"Dravin Version 3.3", "[-xml] [-offset] srcfile [dstfile]",
                                   "if dstfile is not specified, it is set by default\n"
                                   "  - to srcfile.xml if xml option is set\n"
                                   "  - to srcfile.txt otherwise\n"};

int RunDump(const Console::Arguments& arguments) {
    const Console::FileArguments files(arguments, {"-xml", "-offset"});
    if (files.source.empty() || files.tooManyFiles) return Console::PrintUsage(program, arguments);
    const bool asXml = files.HasOption("-xml");
    const std::string destination =
        files.destination.empty() ? files.source + (asXml ? ".xml" : ".txt") : files.destination;

    DicomFileDumpExtent extent;
    const std::string dump = asXml
                                 ? DicomFileDumperXml(files.source).Dump(&extent)
                                 : DicomFileDumperTxt(files.source, files.HasOption("-offset")).Dump(&extent);
    Console::Print("Dump of '" + files.source + "' to '" + destination + "'...\n");
    // What could be read of a damaged file is worth having, but it is not the whole dump.
    const bool written = extent != DicomFileDumpExtent::Nothing &&
                         !Platform::IsSameFile(files.source, destination) &&
                         Platform::WriteFileSafely(destination, dump);
    return Console::PrintResult(written && extent == DicomFileDumpExtent::Everything);
}

}  // namespace

int main(int argc, char** argv) { return RunDump(Console::ToArguments(argc, argv)); }
