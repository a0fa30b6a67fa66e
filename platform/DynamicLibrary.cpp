#include "platform/DynamicLibrary.h"

#include <dlfcn.h>

#include <utility>

#include "platform/ProgramFolder.h"

namespace Platform {

DynamicLibrary::DynamicLibrary(DynamicLibrary&& other) noexcept
    : m_handle(std::exchange(other.m_handle, nullptr)) {}

DynamicLibrary& DynamicLibrary::operator=(DynamicLibrary&& other) noexcept {
    std::swap(m_handle, other.m_handle);
    return *this;
}

bool DynamicLibrary::Open(const std::string& path) {
    Close();
    m_handle = ::dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
    return IsOpen();
}

bool DynamicLibrary::OpenInstalled(const std::string& name) {
    static const char inThisModule = 0;
    const std::string file = LibraryFileName(name);
    return Open(file) || Open(ModuleFolder(&inThisModule) + "/" + file);
}

void DynamicLibrary::Close() {
    if (m_handle) ::dlclose(std::exchange(m_handle, nullptr));
}

void* DynamicLibrary::FindSymbol(const char* name) const {
    return m_handle ? ::dlsym(m_handle, name) : nullptr;
}

std::string LibraryFileName(const std::string& name) {
    const std::size_t base = name.rfind('/') + 1;
    return name.substr(0, base) + "lib" + name.substr(base, name.rfind('.') - base) + ".so";
}

}  // namespace Platform
