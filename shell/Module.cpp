#include "shell/Module.h"

#include "shell/KestrinShell.h"

namespace Kestrin {
namespace {

// An object that lacks the interface ends at once.
template <typename Object>
HRESULT CreateObject(Module& module, const Guid& interface, void** object) noexcept {
    if (!object) return E_POINTER;
    *object = nullptr;
    return Guard([&] { return ComPtr(new Object(module))->QueryInterface(interface, object); });
}

class ClassFactory final : public ComObject<IClassFactory> {
  public:
    explicit ClassFactory(Module& module) : ComObject(module) {}

    HRESULT CreateInstance(const Guid& interface, void** object) noexcept override {
        return CreateObject<CKestrinShell>(m_module, interface, object);
    }
    HRESULT LockServer(bool lock) noexcept override {
        lock ? m_module.Lock() : m_module.Unlock();
        return S_OK;
    }
};

}  // namespace

HRESULT Module::GetClassObject(const Guid& classId, const Guid& interface, void** object) noexcept {
    if (classId == CLSID_KestrinShell) return CreateObject<ClassFactory>(*this, interface, object);
    if (object) *object = nullptr;
    return CLASS_E_CLASSNOTAVAILABLE;
}

}  // namespace Kestrin
