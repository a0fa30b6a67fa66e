#pragma once

// The extension from the outside, as every host uses it: the library is loaded while the host runs and
// reached through its exports alone. Nothing here knows DICOM.

#include <string>
#include <string_view>
#include <vector>

#include "platform/DynamicLibrary.h"
#include "shell/com/ShellInterfaces.h"

namespace Kestrin {

class Extension {
  public:
    // Loads the library that lies in the folder. Nothing else may be called when that fails.
    bool Open(const std::string& folder);

    HRESULT Register() const { return m_register(); }
    HRESULT Unregister() const { return m_unregister(); }
    HRESULT CanUnloadNow() const { return m_canUnloadNow(); }

    // A new object each, for its menu and pages or for its thumbnail and infotip; null when the files are
    // nothing for the extension.
    ComPtr<IShellExtInit> Select(const std::vector<std::string>& paths) const;
    ComPtr<IPersistFile> Load(const std::string& path) const;

    // Empty when the files are nothing for the extension.
    std::vector<ComPtr<IPropertyPage>> GetPages(const std::vector<std::string>& paths) const;

    const std::vector<ColumnInfo>& GetColumns() const { return m_columns; }
    // One line of text for each column; none for a file that the extension cannot read. Dates are written so
    // that they sort as texts. Any thread may ask.
    std::vector<std::string> ReadColumns(const ColumnData& file) const;

  private:
    template <typename Interface>
    ComPtr<Interface> Create() const;

    Platform::DynamicLibrary m_library;
    decltype(DllGetClassObject)* m_getClassObject = nullptr;
    decltype(DllCanUnloadNow)* m_canUnloadNow = nullptr;
    decltype(DllRegisterServer)* m_register = nullptr;
    decltype(DllUnregisterServer)* m_unregister = nullptr;
    std::vector<ColumnInfo> m_columns;
};

// The extension's entries alone, with the numbers of their verbs as ids.
Menu GetMenu(const ComPtr<IContextMenu>& tools);
std::string GetHelpText(const ComPtr<IContextMenu>& tools, std::uint32_t verb);

// Control characters become blanks: a value from a file must neither break a row nor command a terminal.
std::string ToOneLine(std::string_view text);

}  // namespace Kestrin
