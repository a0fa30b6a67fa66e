#pragma once

// The toolkit's network library, "dcmscu32.dll". Nothing in the suite sends or receives by way of it, so that
// it is never loaded; this is the list of what it offers.

#include <array>
#include <cstddef>

#include "platform/DynamicLibrary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

struct DcmScu32 {
    // In the order in which they are bound. Two services share their functions for messages.
    static constexpr std::array names = {
        "etDcmGetSvcErrorString",
        "etDcmGetErrorString",
        "etDcmSetTimeout",
        "etDcmSetConnectionTimeout",
        "etDcmSetLogPath",
        "etDcmCleanupLogFiles",
        "etDcmStoreSetAuditFilename",
        "etDcmSetVerbose",
        "etDcmSetDebug",
        "etDcmEchoEx",
        "etDcmSetVerbose",
        "etDcmSetDebug",
        "etDcmStoreFilesEx",
        "etDcmEnhancedStoreFiles",
        "etDcmBwlmSetVerbose",
        "etDcmBwlmSetDebug",
        "etDcmBwlmGetWorklistEx",
        "etDcmBwlmFreeRspList",
    };
    std::array<void*, names.size()> functions{};

    // False when the library lacks one of them; that one and all behind it stay null.
    bool Bind(const Platform::DynamicLibrary& library) {
        functions = {};
        for (std::size_t i = 0; i < names.size(); ++i)
            if (!(functions[i] = library.FindSymbol(names[i]))) return false;
        return true;
    }
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
