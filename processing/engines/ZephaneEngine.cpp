#include "processing/engines/ZephaneEngine.h"

#include <algorithm>
#include <cstdio>
#include <span>

#include "imaging/buffertools/Debugger.h"
#include "processing/engines/EngineLibraries.h"

using namespace Zephane_IPL;

namespace {

constexpr int kLogCategory = 23;

struct Parameter {
    int number;
    double value;
};

// In the order in which the engine must get them.
// clang-format off
constexpr Parameter kParameters[] = {
    {12, 2}, {9, -1}, {10, 8}, {1, 0}, {11, 0}, {4, -2}, {16, 1}, {13, 0}, {14, 0},
    {15, 0}, {5, 0}, {6, 1.0}, {19, 0}, {7, 1.0}, {8, 4095.0}, {18, 1}, {3, 0}, {2, 1},
};
constexpr Parameter kParametersEx[] = {
    {9, 1}, {12, 2}, {10, 8}, {1, 0}, {2, 1}, {13, 0}, {16, 1}, {5, 0},
    {6, 0.0}, {14, 0}, {15, 2}, {17, 0}, {20, 0}, {18, 1}, {11, 0},
};
// clang-format on

bool SetParameters(IZephane_State& state, std::span<const Parameter> parameters) try {
    bool taken = true;
    for (const auto& [number, value] : parameters) taken = state.SetParameter(number, value) == 0 && taken;
    return taken;
} catch (...) {
    return false;
}

class BDDebuggerStringUTF8 : public BDDebuggerString {
  public:
    using BDDebuggerString::BDDebuggerString;

  protected:
    void Output(const std::string& text) override { std::fputs(text.c_str(), stderr); }
};

constexpr char kError[] = "error";
constexpr char kInfo[] = "info";
constexpr char kWarning[] = "warning";
constexpr char kDebug[] = "debug";

template <const char* level>
void Log(const char* source, int number, const char* message) {
    if (!message || !*message) return;
    const std::string prefix = source && *source ? std::string(source) + ": " : std::string();
    BDDebuggerStringUTF8(nullptr, -1, "ZephaneLog")("%s%s:%d: %s", prefix.c_str(), level, number, message);
}

bool AreAmong(const Zephane_Engine::NameList& names, const Zephane_Engine::NameList& offered) {
    return std::ranges::all_of(names,
                               [&](const auto& name) { return std::ranges::count(offered, name) > 0; });
}

}  // namespace

struct Zephane_Engine::Libraries {
    explicit Libraries(const std::string& enginePath) : utility(enginePath), engine(enginePath) {}

    // First in and last out: an engine library that is linked to it finds it without a search path.
    Zephane_Utility_DLL utility;
    Zephane_DLL engine;
};

Zephane_Engine::Zephane_Engine(const std::string& enginePath, const std::string& name, bool logging) {
    SetName(name);
    const auto libraries = std::make_shared<Libraries>(enginePath);
    const Zephane_Utility_DLL& utility = libraries->utility;
    if (!utility.IsLoaded() || !libraries->engine.IsLoaded()) return;
    m_libraries = libraries;
    if (!logging) return;
    utility.setErrorCallback(Log<kError>);
    utility.setInfoCallback(Log<kInfo>);
    utility.setWarningCallback(Log<kWarning>);
    utility.setDebugCallback(Log<kDebug>);
    utility.enableLog(kLogCategory, true);
}

void Zephane_Engine::MakeConnectionString(const std::string& databasePath) {
    SetName("Driver={Microsoft Access Driver (*.mdb)};Dbq=" + databasePath + ";");
}

bool Zephane_Engine::SetDefaultParams(IZephane_State& state) const {
    return SetParameters(state, kParameters);
}

bool Zephane_EngineEx::SetDefaultParams(IZephane_State& state) const {
    return SetParameters(state, kParametersEx);
}

QRB::QRB_Ptr<QRB::IZephane_Object> Zephane_Engine::Adopt(QRB::IZephane_Object* object) const {
    if (!object) return nullptr;
    return {object, [libraries = m_libraries](auto* last) { libraries->engine.releaseObject(last); }};
}

QRB::QRB_Ptr<IZephane_SystemManager> Zephane_Engine::AcquireSystemManager() const {
    if (!IsLoaded()) return nullptr;
    auto manager =
        std::dynamic_pointer_cast<IZephane_SystemManager>(Adopt(m_libraries->engine.create("system")));
    return manager && manager->Initialise(m_name.c_str()) == 0 ? manager : nullptr;
}

QRB::QRB_Ptr<IZephane_Operation> Zephane_Engine::CreateOperation(const char* kind) const {
    if (!IsLoaded()) return nullptr;
    return std::dynamic_pointer_cast<IZephane_Operation>(Adopt(m_libraries->engine.create(kind)));
}

QRB::QRB_Ptr<Image> Zephane_Engine::CreateImage(int width, int height, int stride, int micrometres) const {
    if (!IsLoaded()) return nullptr;
    std::string description = "image.ushort";
    for (const int number : {width, height, stride, kBits, micrometres}) {
        description += "." + std::to_string(number);
    }
    return std::dynamic_pointer_cast<Image>(Adopt(m_libraries->utility.create(description.c_str())));
}

template <class Query>
Zephane_Engine::NameList Zephane_Engine::GetNames(Query query) const try {
    const auto manager = AcquireSystemManager();
    if (!manager) return {};
    const auto collection = Fetch<Names>([&](Names*& names) { return query(*manager, names); });
    int count = 0;
    if (!collection || collection->GetCount(count) != 0) return {};
    NameList list;
    for (int index = 0; index < count; ++index) {
        if (const char* name = collection->GetAt(index); name && *name) list.emplace_back(name);
    }
    return list;
} catch (...) {
    return {};
}

Zephane_Engine::NameList Zephane_Engine::GetLookNames() const {
    return GetNames([](auto& manager, Names*& names) { return manager.GetLooks(names); });
}

Zephane_Engine::NameList Zephane_Engine::GetBodyPartNames() const {
    return GetNames([](auto& manager, Names*& names) { return manager.GetBodyParts(names); });
}

Zephane_Engine::NameList Zephane_Engine::GetProjectionNames(const std::string& bodyPart) const {
    return GetNames([&](auto& manager, Names*& names) {
        return bodyPart.empty() ? manager.GetProjections(names)
                                : manager.GetProjectionsOf(bodyPart.c_str(), names);
    });
}

bool Zephane_Engine::HasLooks(const NameList& names) const { return AreAmong(names, GetLookNames()); }

bool Zephane_Engine::HasBodyParts(const NameList& names) const { return AreAmong(names, GetBodyPartNames()); }

bool Zephane_Engine::HasProjections(const NameList& names, const std::string& bodyPart) const {
    return AreAmong(names, GetProjectionNames(bodyPart));
}
