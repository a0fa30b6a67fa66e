#pragma once

// The two libraries of the outside engine, with the entry points that EngineApi.h describes. One that lacks
// an entry point counts as not loaded.

#include <string>

#include "platform/DynamicLibrary.h"
#include "processing/engines/EngineApi.h"

class myExternalLibraryUTF8 {
  public:
    bool IsLoaded() const { return m_library.IsOpen(); }

  protected:
    // A relative path counts from the folder, as for GetConfiguredPath. The system searches nothing.
    myExternalLibraryUTF8(const std::string& folder, std::string path);

    template <class Function>
    void Require(Function*& function, const char* name) {
        if (!m_library.Bind(function, name)) m_library.Close();
    }

  private:
    Platform::DynamicLibrary m_library;
};

// Call the entry points only when the library is loaded.
struct Zephane_DLL : myExternalLibraryUTF8 {
    explicit Zephane_DLL(const std::string& enginePath);

    decltype(&Zephane_IPL_Create) create = nullptr;
    decltype(&ReleaseObject) releaseObject = nullptr;
};

struct Zephane_Utility_DLL : myExternalLibraryUTF8 {
    // The one beside the engine library.
    explicit Zephane_Utility_DLL(const std::string& enginePath);

    decltype(&EnableLog) enableLog = nullptr;
    decltype(&EnableDebug) enableDebug = nullptr;
    decltype(&SetDebugCallback) setDebugCallback = nullptr;
    decltype(&SetErrorCallback) setErrorCallback = nullptr;
    decltype(&SetInfoCallback) setInfoCallback = nullptr;
    decltype(&SetWarningCallback) setWarningCallback = nullptr;
    decltype(&QRB_Create) create = nullptr;
};
