#pragma once

// The two libraries of the outside engine, with the entry points that EngineApi.h describes. One that lacks
// an entry point counts as not loaded.

#include <string>

#include "platform/DynamicLibrary.h"
#include "processing/engines/EngineApi.h"

class myExternalLibraryUTF8 {
  public:
    // Lets go of what was loaded before. A relative path counts from the program's folder; the system
    // searches nothing.
    bool Load(const std::string& path);
    // False when nothing is loaded.
    bool Unload();
    bool IsLoaded() const { return m_library.IsOpen(); }

    // As Load was given it, and in full; empty while nothing is loaded.
    const std::string& GetRequestedPath() const { return m_requestedPath; }
    const std::string& GetModulePath() const { return m_modulePath; }

    // A library without this entry point is unloaded.
    template <class Function>
    void Require(Function*& function, const char* name) {
        if (!m_library.Bind(function, name)) Unload();
    }

  private:
    Platform::DynamicLibrary m_library;
    std::string m_requestedPath;
    std::string m_modulePath;
};

// Call the entry points only when the library is loaded.
struct Zephane_DLL : private myExternalLibraryUTF8 {
    explicit Zephane_DLL(const std::string& enginePath);
    using myExternalLibraryUTF8::IsLoaded;

    decltype(&Zephane_IPL_Create) create = nullptr;
    decltype(&ReleaseObject) releaseObject = nullptr;
};

struct Zephane_Utility_DLL : private myExternalLibraryUTF8 {
    // The one beside the engine library.
    explicit Zephane_Utility_DLL(const std::string& enginePath);
    using myExternalLibraryUTF8::IsLoaded;

    decltype(&EnableLog) enableLog = nullptr;
    decltype(&EnableDebug) enableDebug = nullptr;
    decltype(&SetDebugCallback) setDebugCallback = nullptr;
    decltype(&SetErrorCallback) setErrorCallback = nullptr;
    decltype(&SetInfoCallback) setInfoCallback = nullptr;
    decltype(&SetWarningCallback) setWarningCallback = nullptr;
    decltype(&QRB_Create) create = nullptr;
};
