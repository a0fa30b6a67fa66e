#pragma once

// The keys by which a host finds the extension, and learns for which files and uses to ask it.

#include <string>

#include "shell/com/Com.h"

namespace Kestrin {

// In the user's configuration folder.
std::string GetRegistryFile();

// E_ACCESSDENIED, and nothing has changed, when the file cannot be written.
HRESULT RegisterServer(const std::string& registryFile, const std::string& modulePath);
// The same also when the extension is not registered. Keys that others may use too stay.
HRESULT UnregisterServer(const std::string& registryFile);

}  // namespace Kestrin
