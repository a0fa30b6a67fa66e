// The implementations of the kernels and the choice between them. All run the same portable code, which the
// compiler turns into vector code, and give the same results; they differ in how they call themselves.

#include <atomic>
#include <string>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/Debugger.h"

namespace {

enum Type { kGeneric = 0, kMMX = 1, kIPP = 2 };

class BufferToolsGeneric final : public BufferTools {
  public:
    const char* GetDescription() const override { return "Generic C BufferTools library 0.1"; }
    const char* GetName() const override { return "Generic C"; }
    int GetType() const override { return kGeneric; }
    const char* GetBuildKind() const override { return "Static Lib"; }
    bool IsAvailable() const override { return true; }
};

class BufferToolsMMX final : public BufferTools {
  public:
    const char* GetDescription() const override {
        return HasSSEInteger() ? "MMX (with SSE extension) BufferTools library 0.1"
                               : "MMX BufferTools library 0.1";
    }
    const char* GetName() const override { return "MMX"; }
    int GetType() const override { return kMMX; }
    const char* GetBuildKind() const override { return "Static lib"; }
    bool IsAvailable() const override { return HasMMX(); }
};

// Stands for a kit of image primitives that this system does not come with.
class BufferToolsIPP final : public BufferTools {
  public:
    const char* GetDescription() const override { return ""; }
    const char* GetName() const override { return "IPP"; }
    int GetType() const override { return kIPP; }
    const char* GetBuildKind() const override { return ""; }
    bool IsAvailable() const override { return false; }
};

BufferToolsGeneric g_generic;
BufferToolsMMX g_mmx;
BufferToolsIPP g_ipp;

std::atomic<BufferTools*> g_chosen{nullptr};

void Log(int line, const char* message) {
    BDDebuggerString(".\\Implementation_Instance", line, "BufferTools")("%s", message);
}

}  // namespace

BufferTools* BufferTools::CreateByType(int type) {
    BufferTools* tools = type == kGeneric ? &g_generic
                         : type == kMMX   ? &g_mmx
                         : type == kIPP   ? static_cast<BufferTools*>(&g_ipp)
                                          : nullptr;
    return tools && tools->IsAvailable() ? tools : nullptr;
}

BufferTools* BufferTools::CreateInstance(int type) {
    BufferTools* chosen = g_chosen;
    if (type < kGeneric || type > kIPP) {
        if (chosen) return chosen;
        type = kIPP;
    }
    if (chosen && chosen->GetType() == type) return chosen;
    chosen = CreateByType(type);
    if (!chosen && (chosen = CreateByType(kMMX))) Log(84, "Downgrade to MMX BufferTools instance");
    if (!chosen) {
        chosen = CreateByType(kGeneric);
        Log(94, "Downgrade to default BufferTools instance");
    }
    g_chosen = chosen;
    return chosen;
}

BufferTools* GetBufferTools(int type) { return BufferTools::CreateInstance(type); }

void ReleaseBufferTools() { g_chosen = nullptr; }

bool HasMMX() {
#if defined(__x86_64__) || defined(__i386__)
    return __builtin_cpu_supports("mmx");
#else
    return false;
#endif
}

bool HasSSEInteger() {
#if defined(__x86_64__) || defined(__i386__)
    return __builtin_cpu_supports("sse");
#else
    return false;
#endif
}
