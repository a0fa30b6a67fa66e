#include "datamodel/toolkit/ToolkitLibrary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

constexpr const char* toolkitName = "dcmacc32.dll";

}  // namespace

bool DcmAcc32::Bind(const Platform::DynamicLibrary& library) {
    *this = {};
    return library.IsOpen()
#define DCM_BIND(result, name, parameters) &&library.Bind(name, #name)
#define DCM_BIND_UNUSED(name) &&library.Bind(name, #name)
        DCM_ACC32_FUNCTIONS(DCM_BIND, DCM_BIND_UNUSED);
#undef DCM_BIND
#undef DCM_BIND_UNUSED
}

const DcmAcc32* ToolkitLibrary::GetFunctions() {
    const std::lock_guard lock(m_mutex);
    if (!m_library.IsOpen() && m_library.OpenInstalled(m_name)) m_isBound = m_functions.Bind(m_library);
    return m_isBound ? &m_functions : nullptr;
}

const DcmAcc32* GetDcmAcc32() {
    static ToolkitLibrary toolkit(toolkitName);
    return toolkit.GetFunctions();
}

bool IsDcmAcc32Available() { return Platform::DynamicLibrary().OpenInstalled(toolkitName); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
