#pragma once

// The rules by which a file manager and its extension talk: objects that count their references and are asked
// for their interfaces by identifier, and operations that answer with a result code. Nothing throws across
// them.

#include <cinttypes>
#include <cstdint>
#include <cstdio>
#include <string>
#include <utility>

namespace Kestrin {

// Negative for a failure. A success may carry a number in its low 16 bits.
using HRESULT = std::int32_t;

inline constexpr HRESULT S_OK = 0;
inline constexpr HRESULT S_FALSE = 1;
inline constexpr HRESULT E_PENDING = static_cast<HRESULT>(0x8000000A);
inline constexpr HRESULT E_NOTIMPL = static_cast<HRESULT>(0x80004001);
inline constexpr HRESULT E_NOINTERFACE = static_cast<HRESULT>(0x80004002);
inline constexpr HRESULT E_POINTER = static_cast<HRESULT>(0x80004003);
inline constexpr HRESULT E_FAIL = static_cast<HRESULT>(0x80004005);
inline constexpr HRESULT CLASS_E_CLASSNOTAVAILABLE = static_cast<HRESULT>(0x80040111);
inline constexpr HRESULT E_ACCESSDENIED = static_cast<HRESULT>(0x80070005);
inline constexpr HRESULT E_OUTOFMEMORY = static_cast<HRESULT>(0x8007000E);
inline constexpr HRESULT E_INVALIDARG = static_cast<HRESULT>(0x80070057);

constexpr bool Failed(HRESULT result) { return result < 0; }

// Names a class or an interface.
struct Guid {
    std::uint64_t high = 0;
    std::uint64_t low = 0;

    bool operator==(const Guid&) const = default;

    // {00112233-4455-6677-8899-AABBCCDDEEFF}
    std::string ToString() const {
        char text[40];
        std::snprintf(text, sizeof text,
                      "{%08" PRIX64 "-%04" PRIX64 "-%04" PRIX64 "-%04" PRIX64 "-%012" PRIX64 "}", high >> 32,
                      high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48, low & 0xFFFFFFFFFFFF);
        return text;
    }
};

struct IUnknown {
    static constexpr Guid iid{0x0000000000000000, 0xC000000000000046};

    // What it hands out has a reference of its own; null on failure.
    virtual HRESULT QueryInterface(const Guid& interface, void** object) noexcept = 0;
    // Both give the new count. The object ends with its last reference.
    virtual std::uint32_t AddRef() noexcept = 0;
    virtual std::uint32_t Release() noexcept = 0;

  protected:
    virtual ~IUnknown() = default;
};

struct IClassFactory : IUnknown {
    static constexpr Guid iid{0x0000000100000000, 0xC000000000000046};

    virtual HRESULT CreateInstance(const Guid& interface, void** object) noexcept = 0;
    // Keeps the library in use while there is no object.
    virtual HRESULT LockServer(bool lock) noexcept = 0;
};

// One reference to an object.
template <typename Interface>
class ComPtr {
  public:
    ComPtr() = default;
    explicit ComPtr(Interface* object) : m_object(object) {
        if (m_object) m_object->AddRef();
    }
    ComPtr(const ComPtr& other) : ComPtr(other.m_object) {}
    ComPtr(ComPtr&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    ComPtr& operator=(ComPtr other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~ComPtr() {
        if (m_object) m_object->Release();
    }

    // Takes the reference that source(iid, &object) hands out; null when it has none.
    template <typename Source>
    static ComPtr From(Source source) {
        void* object = nullptr;
        ComPtr pointer;
        if (!Failed(source(Interface::iid, &object))) pointer.m_object = static_cast<Interface*>(object);
        return pointer;
    }

    // Another interface of the same object, or null.
    template <typename Other>
    ComPtr<Other> As() const {
        return ComPtr<Other>::From([this](const Guid& interface, void** object) {
            return m_object ? m_object->QueryInterface(interface, object) : E_POINTER;
        });
    }

    Interface* operator->() const { return m_object; }
    explicit operator bool() const { return m_object != nullptr; }

  private:
    Interface* m_object = nullptr;
};

}  // namespace Kestrin
