// Stands in for the outside engine. It knows the names of the ready-made looks, but every look is a plain
// copy: its pictures must never reach a reader under those names.

#include <algorithm>
#include <array>
#include <memory>
#include <new>
#include <numeric>
#include <string>

#include "platform/DynamicLibrary.h"
#include "platform/FileIo.h"
#include "platform/ProgramFolder.h"
#include "processing/engines/standin/utility/UtilityStandIn.h"

using namespace Zephane_IPL;

namespace {

constexpr int kDone = 0;
constexpr int kRefused = 1;

constexpr std::array kLooks{"CEPH_MED_SHARPNESS_1", "CEPH_HIGH_SHARPNESS_2", "CEPH_HIGH_CT_RADIO_3",
                            "PANO_STANDARD_+", "PANO_HIGH_SHARPNESS_++"};
constexpr std::array kBodyParts{"CEPH", "PANO"};
constexpr std::array kProjections{"LATERAL", "PANORAMIC"};  // one for each body part

template <class Object, class Interface, class... Arguments>
int HandOut(Interface*& out, Arguments&&... arguments) try {
    out = new Object(std::forward<Arguments>(arguments)...);
    return kDone;
} catch (const std::bad_alloc&) {
    return kRefused;
}

int Answer(double& out, double value) {
    out = value;
    return kDone;
}

void Log(const std::string& message) {
    Platform::DynamicLibrary utility;
    decltype(&QRB_LogInfo) logInfo = nullptr;
    const std::string path =
        Platform::ModuleFolder(&kLooks) + "/" + Platform::LibraryFileName(QRB::kUtilityLibrary);
    if (utility.Open(path) && utility.Bind(logInfo, "QRB_LogInfo")) logInfo("stand-in", 0, message.c_str());
}

class Collection : public Names {
  public:
    explicit Collection(std::span<const char* const> names) : m_names(names) {}

    int GetCount(int& count) override {
        count = static_cast<int>(m_names.size());
        return kDone;
    }
    const char* GetAt(int index) override {
        return index >= 0 && index < std::ssize(m_names) ? m_names[index] : nullptr;
    }

  private:
    const std::span<const char* const> m_names;
};

class SystemManager : public IZephane_SystemManager {
  public:
    int Initialise(const char* connection) override {
        constexpr std::string_view key = "Dbq=";
        std::string_view text = connection;
        text = text.substr(0, text.rfind(';'));
        const std::size_t start = text.find(key);
        m_ready =
            start != text.npos && Platform::OpenFile(std::string(text.substr(start + key.size())), "rb");
        return m_ready ? kDone : kRefused;
    }
    int GetLooks(Names*& names) override { return List(names, kLooks); }
    int GetBodyParts(Names*& names) override { return List(names, kBodyParts); }
    int GetProjections(Names*& names) override { return List(names, kProjections); }
    int GetProjectionsOf(const char* bodyPart, Names*& names) override {
        const auto found = std::ranges::find(kBodyParts, std::string_view(bodyPart));
        if (found == kBodyParts.end()) return kRefused;
        return List(names, std::span(kProjections).subspan(found - kBodyParts.begin(), 1));
    }

  private:
    int List(Names*& names, std::span<const char* const> list) const {
        return m_ready ? HandOut<Collection>(names, list) : kRefused;
    }

    bool m_ready = false;
};

class Params : public IZephane_Params {
  public:
    int GetValue(double& value) override { return Answer(value, 0); }
    int GetDensityMin(double& value) override { return Answer(value, 0.21); }
    int GetDensityMax(double& value) override { return Answer(value, 3.0); }
    int GetIllumination(double& value) override { return Answer(value, 2000); }
    int GetAmbientLight(double& value) override { return Answer(value, 10); }
};

class ExposureField : public IZephane_ExposureField {
  public:
    int GetParams(IZephane_Params*& parameters) override { return HandOut<Params>(parameters); }
};

// The engine's samples are densities, so the table falls.
class FallingLut : public LutBuffer {
  public:
    FallingLut() { std::iota(m_entries.rbegin(), m_entries.rend(), 0); }
    std::uint16_t* GetData() override { return m_entries.data(); }

  private:
    std::array<std::uint16_t, kLutSize> m_entries;
};

// What an operation shares with its state; either may be released first.
struct Job {
    std::string look;
    const std::uint16_t* pixels = nullptr;
    int width = 0;
    int height = 0;
    int stride = 0;
    std::unique_ptr<StandInImage> result;
};

class State : public IZephane_State {
  public:
    explicit State(std::shared_ptr<Job> job) : m_job(std::move(job)) {}

    int SetLook(const char* name) override {
        m_job->look = name;
        return kDone;
    }
    int SetBodyPart(const char*) override { return kDone; }
    int SetProjection(const char*) override { return kDone; }
    int SetParameter(int number, double) override { return number >= 1 && number <= 20 ? kDone : kRefused; }

    int SetImageData(const std::uint16_t* pixels, int width, int height, int stride, int bits, int,
                     int) override {
        if (!pixels || width < 1 || height < 1 || stride < width || bits != kBits) return kRefused;
        *m_job = {m_job->look, pixels, width, height, stride, nullptr};
        return kDone;
    }
    int SetImage(Image& image) override {
        const auto* own = dynamic_cast<StandInImage*>(&image);
        return own ? SetImageData(image.GetData(), own->width, own->height, image.GetStride(), kBits, 0, 0)
                   : kRefused;
    }

    int GetImage(Image*& image) override {
        return m_job->result ? HandOut<StandInImage>(image, *m_job->result) : kRefused;
    }
    int GetLutBuffer(LutBuffer*& buffer) override {
        return m_job->result ? HandOut<FallingLut>(buffer) : kRefused;
    }
    int GetExposureField(int index, IZephane_ExposureField*& field) override {
        return m_job->result && index == 0 ? HandOut<ExposureField>(field) : kRefused;
    }

  private:
    const std::shared_ptr<Job> m_job;
};

template <class Interface>
class Operation : public Interface {
  public:
    int CreateState(IZephane_State*& state) override { return HandOut<State>(state, m_job); }
    int Run() override try {
        Job& job = *m_job;
        if (!job.pixels) return kRefused;
        job.result = std::make_unique<StandInImage>(job.width, job.height, job.width);
        std::uint16_t* to = job.result->GetData();
        for (std::ptrdiff_t row = 0; row < job.height; ++row) {
            const std::uint16_t* from = job.pixels + row * job.stride;
            to = std::transform(from, from + job.width, to, [](std::uint16_t sample) {
                return std::min<std::uint16_t>(sample, kLutSize - 1);
            });
        }
        Log("copied an image in place of " + job.look);
        return kDone;
    } catch (const std::bad_alloc&) {
        return kRefused;
    }

  private:
    const std::shared_ptr<Job> m_job = std::make_shared<Job>();
};

class Pneumothorax : public Operation<IZephane_Pneumothorax> {
  public:
    int SetParameters(double, double, double) override { return kDone; }
};

}  // namespace

QRB::IZephane_Object* Zephane_IPL_Create(const char* kind) {
    const std::string_view name = kind ? kind : "";
    QRB::IZephane_Object* object = nullptr;
    if (name == "system") HandOut<SystemManager>(object);
    if (name == "imagechain") HandOut<Operation<IZephane_Operation>>(object);
    if (name == "pneumothorax") HandOut<Pneumothorax>(object);
    return object;
}

int ReleaseObject(QRB::IZephane_Object* object) {
    delete object;
    return kDone;
}
