#include "platform/ProgramFolder.h"

#include <dlfcn.h>

#include <filesystem>

namespace Platform {
namespace {

std::string ProgramPath() {
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).string();
}

}  // namespace

std::string ProgramFolder() { return std::filesystem::path(ProgramPath()).parent_path().string(); }

std::string ModuleFolder(const void* addressInModule) {
    Dl_info info{};
    if (::dladdr(addressInModule, &info) == 0 || !info.dli_fname) return ProgramFolder();
    // For the program itself the name is the one it was started by, which may be relative or found in PATH.
    std::error_code error;
    const std::filesystem::path module = std::filesystem::canonical(info.dli_fname, error);
    if (error || module == ProgramPath()) return ProgramFolder();
    return module.parent_path().string();
}

}  // namespace Platform
