#pragma once

// The library as a whole: where it lies, how many of its objects live, and the factory that makes them.

#include <atomic>
#include <cstdint>
#include <new>
#include <string>

#include "shell/com/Com.h"

namespace Kestrin {

// Must outlive its objects.
class Module {
  public:
    // The full path of the library; the programs that it starts lie beside it.
    explicit Module(std::string path) : m_path(std::move(path)) {}

    const std::string& GetPath() const { return m_path; }
    // With the slash at its end; empty when the path names no folder.
    std::string GetFolder() const { return m_path.substr(0, m_path.rfind('/') + 1); }

    HRESULT GetClassObject(const Guid& classId, const Guid& interface, void** object) noexcept;

    void Lock() { ++m_lockCount; }
    void Unlock() { --m_lockCount; }
    HRESULT CanUnloadNow() const { return m_lockCount == 0 ? S_OK : S_FALSE; }

  private:
    const std::string m_path;
    std::atomic<std::int32_t> m_lockCount = 0;
};

// Every operation that a host calls runs through this: a foreign process must never see our exceptions.
template <typename Operation>
HRESULT Guard(Operation operation) noexcept {
    try {
        return operation();
    } catch (const std::bad_alloc&) {
        return E_OUTOFMEMORY;
    } catch (...) {
        return E_FAIL;
    }
}

// Counts the references to an object on the heap, and keeps the module in use as long as the object lives.
template <typename First, typename... Others>
class ComObject : public First, public Others... {
  public:
    ComObject(const ComObject&) = delete;
    ComObject& operator=(const ComObject&) = delete;

    HRESULT QueryInterface(const Guid& interface, void** object) noexcept final {
        if (!object) return E_POINTER;
        *object = FindInterface(interface);
        if (!*object) return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }
    std::uint32_t AddRef() noexcept final { return ++m_references; }
    // Inlined, the deletion looks to the compiler as if the next reference could use freed memory.
    [[gnu::noinline]] std::uint32_t Release() noexcept final {
        const std::uint32_t left = --m_references;
        if (left == 0) delete this;
        return left;
    }

  protected:
    explicit ComObject(Module& module) : m_module(module) { m_module.Lock(); }
    ~ComObject() override { m_module.Unlock(); }

    virtual void* FindInterface(const Guid& interface) {
        if (interface == IUnknown::iid) return static_cast<IUnknown*>(static_cast<First*>(this));
        void* found = PartIf<First>(interface);
        ((found = found ? found : PartIf<Others>(interface)), ...);
        return found;
    }

    Module& m_module;

  private:
    template <typename Interface>
    void* PartIf(const Guid& interface) {
        return interface == Interface::iid ? static_cast<Interface*>(this) : nullptr;
    }

    std::uint32_t m_references = 0;
};

}  // namespace Kestrin
