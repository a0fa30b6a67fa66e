#include "processing/engines/EngineLibraries.h"

#include "datamodel/values/Paths.h"
#include "processing/engines/EnginePlaces.h"

using namespace BrelmontDental::DataModule;

myExternalLibraryUTF8::myExternalLibraryUTF8(const std::string& folder, std::string path) {
    if (ResolveConfiguredFile(folder, path)) m_library.Open(path);
}

Zephane_DLL::Zephane_DLL(const std::string& enginePath) : myExternalLibraryUTF8({}, enginePath) {
    Require(create, "Zephane_IPL_Create");
    Require(releaseObject, "ReleaseObject");
}

Zephane_Utility_DLL::Zephane_Utility_DLL(const std::string& enginePath)
    : myExternalLibraryUTF8(GetDirectoryPart(GetConfiguredPath({}, enginePath)),
                            enginePath.empty() ? "" : Platform::LibraryFileName(QRB::kUtilityLibrary)) {
    Require(enableLog, "EnableLog");
    Require(enableDebug, "EnableDebug");
    Require(setDebugCallback, "SetDebugCallback");
    Require(setErrorCallback, "SetErrorCallback");
    Require(setInfoCallback, "SetInfoCallback");
    Require(setWarningCallback, "SetWarningCallback");
    Require(create, "QRB_Create");
}
