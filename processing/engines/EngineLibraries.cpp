#include "processing/engines/EngineLibraries.h"

#include "datamodel/values/Paths.h"
#include "processing/engines/EnginePlaces.h"

using namespace BrelmontDental::DataModule;

bool myExternalLibraryUTF8::Load(const std::string& path) {
    std::string requestedPath = path;
    std::string modulePath = path;
    Unload();
    if (!ResolveConfiguredFile({}, modulePath) || !m_library.Open(modulePath)) return false;
    m_requestedPath = std::move(requestedPath);
    m_modulePath = std::move(modulePath);
    return true;
}

bool myExternalLibraryUTF8::Unload() {
    if (!IsLoaded()) return false;
    *this = {};
    return true;
}

Zephane_DLL::Zephane_DLL(const std::string& enginePath) {
    Load(enginePath);
    Require(create, "Zephane_IPL_Create");
    Require(releaseObject, "ReleaseObject");
}

Zephane_Utility_DLL::Zephane_Utility_DLL(const std::string& enginePath) {
    const std::string engine = GetConfiguredPath({}, enginePath);
    if (engine.empty()) return;
    Load(JoinPath(GetDirectoryPart(engine), Platform::LibraryFileName(QRB::kUtilityLibrary)));
    Require(enableLog, "EnableLog");
    Require(enableDebug, "EnableDebug");
    Require(setDebugCallback, "SetDebugCallback");
    Require(setErrorCallback, "SetErrorCallback");
    Require(setInfoCallback, "SetInfoCallback");
    Require(setWarningCallback, "SetWarningCallback");
    Require(create, "QRB_Create");
}
