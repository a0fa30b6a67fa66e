// Pellin compresses the pixels of a DICOM file.

#include "platform/LargeBlocks.h"
#include "tools/console/ConsoleFrame.h"
#include "tools/filetools/DicomFileUpdateHelper.h"

namespace {

using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomFileCompressionHelper;

constexpr Console::Program program{"Pellin Version 2.1", "[-lossy] srcfile [dstfile]",
                                   "if dstfile is not specified, it is set by default\n"
                                   "  - to srcfile.compressed.lossy.dcm if lossy option is set\n"
                                   "  - to srcfile.compressed.lossless.dcm otherwise\n"};

int RunCompress(const Console::Arguments& arguments) {
    const Console::FileArguments files(arguments, {"-lossy"});
    if (files.tooManyFiles) return Console::PrintUsage(program, arguments);
    const bool lossy = files.HasOption("-lossy");
    const std::string mode = lossy ? "lossy" : "lossless";
    const std::string destination =
        files.destination.empty() ? files.source + ".compressed." + mode + ".dcm" : files.destination;
    Console::Print("Compression " + mode + " of '" + files.source + "' to '" + destination + "'...\n");
    return Console::PrintResult(DicomFileCompressionHelper().Compress(files.source, destination, lossy));
}

}  // namespace

int main(int argc, char** argv) {
    Platform::KeepFreedBlocks();
    return RunCompress(Console::ToArguments(argc, argv));
}
