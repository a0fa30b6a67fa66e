// Zorbel: makes the DICOMDIR of a folder.

#include "datamodel/toolkit/EtiamDirDataAdapter.h"
#include "tools/console/ConsoleFrame.h"

namespace {

using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomDirProfile;
using BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::EtiamDirDataAdapter;

int RunZorbel(const Console::Arguments& arguments) {
    constexpr Console::Program program{"Zorbel Version 2.2", "pathname", ""};
    if (arguments.size() != 2) return Console::PrintUsage(program, arguments);
    const std::string& folder = arguments[1];
    Console::Print("DicomDir creation of '" + folder + "'...\n");
    EtiamDirDataAdapter adapter(folder);
    return Console::PrintResult(adapter.Execute(DicomDirProfile::AnyNames));
}

}  // namespace

int main(int argc, char** argv) { return RunZorbel(Console::ToArguments(argc, argv)); }
