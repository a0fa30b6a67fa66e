#pragma once

// The outside DICOM toolkit, "dcmacc32.dll", loaded when somebody first needs it. Everything else works
// without it; what needs it fails.
//
//     const DcmAcc32* const toolkit = GetDcmAcc32();
//     if (!toolkit) return false;
//     DcmNode* const root = toolkit->dcAccOpenDataSetFile(path, openOptions);

#include <mutex>
#include <string>

#include "datamodel/toolkit/dcmacc32/DcmAcc32.h"
#include "platform/DynamicLibrary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// What the library's functions take where it has options.
inline constexpr int openOptions = 1024;
inline constexpr int saveOptions = 4;

// The functions of the library by their names.
struct DcmAcc32 {
#define DCM_POINTER(result, name, parameters) result(*name) parameters = nullptr;
#define DCM_POINTER_UNUSED(name) void* (*name)() = nullptr;
    DCM_ACC32_FUNCTIONS(DCM_POINTER, DCM_POINTER_UNUSED)
#undef DCM_POINTER
#undef DCM_POINTER_UNUSED

    // False when the library lacks one of them; that one and all behind it stay null.
    bool Bind(const Platform::DynamicLibrary& library);
};

class ToolkitLibrary {
  public:
    explicit ToolkitLibrary(std::string name) : m_name(std::move(name)) {}

    // Null while the library cannot be found; each call looks again. Null for good once a library was found
    // that lacks a function.
    const DcmAcc32* GetFunctions();

  private:
    const std::string m_name;
    std::mutex m_mutex;
    Platform::DynamicLibrary m_library;
    DcmAcc32 m_functions;
    bool m_isBound = false;
};

// The functions of the toolkit that is installed here.
const DcmAcc32* GetDcmAcc32();
// The library is there, whether or not it has all functions.
bool IsDcmAcc32Available();

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
