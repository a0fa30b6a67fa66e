#pragma once

// A shared library loaded while the program runs, for parts that need not be installed.

#include <string>

namespace Platform {

class DynamicLibrary {
  public:
    DynamicLibrary() = default;
    ~DynamicLibrary() { Close(); }
    DynamicLibrary(DynamicLibrary&& other) noexcept;
    DynamicLibrary& operator=(DynamicLibrary&& other) noexcept;

    // Loads the library of the given path; a name without a slash is searched where the system keeps its
    // libraries. Symbols stay private to this object. False when it cannot be loaded.
    bool Open(const std::string& path);
    // The same by a name as LibraryFileName takes it: from where the system keeps its libraries, else from
    // the folder of the program or plug-in that this code is part of.
    bool OpenInstalled(const std::string& name);
    void Close();
    bool IsOpen() const { return m_handle != nullptr; }

    // Address of an exported name; null when the library has no such name.
    void* FindSymbol(const char* name) const;

    template <typename Function>
    bool Bind(Function*& function, const char* name) const {
        function = reinterpret_cast<Function*>(FindSymbol(name));
        return function != nullptr;
    }

  private:
    void* m_handle = nullptr;
};

// File name under which a library is installed here: "dcmacc32.dll" gives "libdcmacc32.so".
std::string LibraryFileName(const std::string& name);

}  // namespace Platform
