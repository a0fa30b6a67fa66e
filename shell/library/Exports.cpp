// The doors of libKestrinShell.so; ShellInterfaces.h declares them.

#include "platform/DynamicLibrary.h"
#include "platform/ProgramFolder.h"
#include "shell/Module.h"
#include "shell/Registration.h"
#include "shell/com/ShellInterfaces.h"

using namespace Kestrin;

namespace {

const char inThisLibrary = 0;
// Made when the library is loaded, before the host can change its working folder, and ended with the process.
Module thisModule(Platform::ModuleFolder(&inThisLibrary) + "/" + Platform::LibraryFileName(libraryName));

}  // namespace

HRESULT DllGetClassObject(const Guid& classId, const Guid& interface, void** object) noexcept {
    return thisModule.GetClassObject(classId, interface, object);
}

HRESULT DllCanUnloadNow() noexcept { return thisModule.CanUnloadNow(); }

HRESULT DllRegisterServer() noexcept {
    return Guard([] { return RegisterServer(GetRegistryFile(), thisModule.GetPath()); });
}

HRESULT DllUnregisterServer() noexcept {
    return Guard([] { return UnregisterServer(GetRegistryFile()); });
}
