// Ulvane decompresses the pixels of a DICOM file.

#include "platform/LargeBlocks.h"
#include "tools/console/ConsoleFrame.h"
#include "tools/filetools/DicomFileUpdateHelper.h"

namespace {

using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomFileCompressionHelper;

constexpr Console::Program program{"Ulvane Version 2.1", "srcfile [dstfile]",
                                   "if dstfile is not specified, it is set by default to "
                                   "srcfile.decompressed.dcm \n"};

int RunDecompress(const Console::Arguments& arguments) {
    const Console::FileArguments files(arguments, {});
    if (files.tooManyFiles) return Console::PrintUsage(program, arguments);
    const std::string destination =
        files.destination.empty() ? files.source + ".decompressed.dcm" : files.destination;
    Console::Print("Decompression of '" + files.source + "' to '" + destination + "'...\n");
    return Console::PrintResult(DicomFileCompressionHelper().Decompress(files.source, destination));
}

}  // namespace

int main(int argc, char** argv) {
    Platform::KeepFreedBlocks();
    return RunDecompress(Console::ToArguments(argc, argv));
}
