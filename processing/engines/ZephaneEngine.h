#pragma once

// The binding to the outside engine: its libraries, the handles of its objects, and the names that it offers.
//
//     Zephane_Engine engine(enginePath, "", true);
//     engine.MakeConnectionString(databasePath);
//     if (engine.HasLook("PANO_STANDARD_+")) ...
//
// A missing engine is no error: it is not loaded, creates nothing and offers no names. EngineCall.h runs an
// image through it.

#include <memory>
#include <string>
#include <vector>

#include "processing/engines/EngineApi.h"

namespace QRB {

// The last handle of an object gives it back to the engine. Until then both libraries stay loaded, so a
// handle may outlive its Zephane_Engine.
template <class Object>
using QRB_Ptr = std::shared_ptr<Object>;

}  // namespace QRB

class Zephane_Engine {
  public:
    using NameList = std::vector<std::string>;

    // A relative path counts from the program's folder. With logging the engine's log goes to standard error.
    Zephane_Engine(const std::string& enginePath, const std::string& name, bool logging);
    virtual ~Zephane_Engine() = default;

    // Both libraries are.
    bool IsLoaded() const { return m_libraries != nullptr; }

    // The text that system managers are initialised with: a name, "Zephane" for an empty one, or the
    // connection to a database.
    void SetName(const std::string& name) { m_name = name.empty() ? "Zephane" : name; }
    void MakeConnectionString(const std::string& databasePath);
    const std::string& GetName() const { return m_name; }

    // Sets all of them, and is false when the state refused one.
    virtual bool SetDefaultParams(Zephane_IPL::IZephane_State& state) const;

    // Objects; an empty handle for any failure. What the engine throws passes through these four.
    QRB::QRB_Ptr<Zephane_IPL::IZephane_SystemManager> AcquireSystemManager() const;
    QRB::QRB_Ptr<Zephane_IPL::IZephane_Operation> CreateOperation(const char* kind) const;
    QRB::QRB_Ptr<Zephane_IPL::Image> CreateImage(int width, int height, int stride, int micrometres) const;
    // What handOut(Object*&) hands out. Only for a loaded engine.
    template <class Object, class HandOut>
    QRB::QRB_Ptr<Object> Fetch(HandOut handOut) const {
        Object* object = nullptr;
        const int status = handOut(object);
        QRB::QRB_Ptr<Object> handle = std::static_pointer_cast<Object>(Adopt(object));
        return status == 0 ? handle : nullptr;
    }

    // Each query asks the engine anew. An empty body part stands for all.
    NameList GetLookNames() const;
    NameList GetBodyPartNames() const;
    NameList GetProjectionNames(const std::string& bodyPart) const;
    // Letter case counts.
    bool HasLooks(const NameList& names) const;
    bool HasBodyParts(const NameList& names) const;
    bool HasProjections(const NameList& names, const std::string& bodyPart) const;
    bool HasLook(const std::string& name) const { return HasLooks({name}); }
    bool HasBodyPart(const std::string& name) const { return HasBodyParts({name}); }
    bool HasProjection(const std::string& name, const std::string& bodyPart) const {
        return HasProjections({name}, bodyPart);
    }

  private:
    struct Libraries;

    QRB::QRB_Ptr<QRB::IZephane_Object> Adopt(QRB::IZephane_Object* object) const;
    template <class Query>
    NameList GetNames(Query query) const;

    std::shared_ptr<const Libraries> m_libraries;
    std::string m_name;
};

// With the parameters that the looks of the engine LUT jobs were made for.
class Zephane_EngineEx : public Zephane_Engine {
  public:
    using Zephane_Engine::Zephane_Engine;

    bool SetDefaultParams(Zephane_IPL::IZephane_State& state) const override;
};
