#include "processing/engines/EngineCall.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "imaging/buffertools/RowBands.h"
#include "processing/engines/LutManager.h"

using namespace Zephane_IPL;
using QRB::QRB_Ptr;

namespace {

constexpr int kHighestCode = kLutSize - 1;
constexpr int kLinearBits = 14;

using OutputLut = std::array<std::uint16_t, kLutSize>;

// 0 for a size that makes no sense.
int ToMicrometres(float millimetres) {
    // In single precision: widened first, 0.02 would give 19.
    const float micrometres = millimetres * 1000.0f;
    return micrometres >= 1 && micrometres < 2e9f ? static_cast<int>(micrometres) : 0;
}

// The objects of one run. They are released in reverse order, the system manager last.
class EngineRun {
  public:
    EngineRun(const Zephane_Engine& engine, const EngineRunConfiguration& configuration,
              const BDBuffer2D& input)
        : m_engine(engine),
          m_configuration(configuration),
          m_input(input),
          m_maximum((1 << input.bits) - 1) {}

    bool Prepare();
    bool HandOver(const EngineSwitches& switches, int micrometres);
    bool Run(double& resultValue);
    bool WriteOutput(const BDBuffer2D& output, bool engineLut) const;

  private:
    bool SetNames() const;
    bool SetClahe() const;
    bool GetEngineLut(OutputLut& lut) const;
    bool GetDisplayLut(OutputLut& lut) const;

    const Zephane_Engine& m_engine;
    const EngineRunConfiguration& m_configuration;
    const BDBuffer2D& m_input;
    const int m_maximum;

    QRB_Ptr<IZephane_SystemManager> m_manager;
    QRB_Ptr<Image> m_image;
    QRB_Ptr<IZephane_Operation> m_operation;
    QRB_Ptr<IZephane_State> m_state;
    QRB_Ptr<IZephane_Params> m_parameters;
};

bool EngineRun::Prepare() {
    m_manager = m_engine.AcquireSystemManager();
    if (!m_manager) return false;
    m_operation = m_engine.CreateOperation(m_configuration.clahe.enabled ? "pneumothorax" : "imagechain");
    if (!m_operation) return false;
    m_state = m_engine.Fetch<IZephane_State>([&](auto*& state) { return m_operation->CreateState(state); });
    return m_state && SetNames() && m_engine.SetDefaultParams(*m_state) && SetClahe();
}

bool EngineRun::SetNames() const {
    const std::string& bodyPart = m_configuration.bodyPart;
    const std::string& projection = m_configuration.projection;
    if (m_state->SetLook(m_configuration.look.c_str()) != 0) return false;
    if (!bodyPart.empty() &&
        (!m_engine.HasBodyPart(bodyPart) || m_state->SetBodyPart(bodyPart.c_str()) != 0)) {
        return false;
    }
    return projection.empty() ||
           (m_engine.HasProjection(projection, bodyPart) && m_state->SetProjection(projection.c_str()) == 0);
}

bool EngineRun::SetClahe() const {
    const ClaheParameters& clahe = m_configuration.clahe;
    if (!(clahe.enabled && clahe.tileWidth > 0 && clahe.tileHeight > 0)) return true;
    auto* operation = dynamic_cast<IZephane_Pneumothorax*>(m_operation.get());
    return operation && operation->SetParameters(clahe.tileWidth, clahe.tileHeight, clahe.clipLimit) == 0;
}

bool EngineRun::HandOver(const EngineSwitches& switches, int micrometres) {
    const int width = m_input.width;
    const int stride = m_input.stride / 2;
    if (m_input.bits == kBits && !switches.conversion && !switches.inversion) {
        const auto* pixels = m_input.GetRowAs<std::uint16_t>(0, 0);
        return m_state->SetImageData(pixels, width, m_input.height, stride, kBits, micrometres, 0) == 0;
    }

    m_image = m_engine.CreateImage(width, m_input.height, stride, micrometres);
    std::uint16_t* const pixels = m_image ? m_image->GetData() : nullptr;
    if (!pixels || m_image->GetStride() != stride) return false;

    const bool isLinear = switches.conversion && m_input.bits == kLinearBits;
    std::vector<std::uint16_t> table(0x10000);
    for (int value = 0; value < std::ssize(table); ++value) {
        const auto sample = static_cast<std::uint16_t>(switches.inversion ? m_maximum - value : value);
        table[value] = isLinear ? LinToLog(sample, m_configuration.linToLog) : sample;
    }
    ForRows(m_input.height, [&](int row) {
        Kernels::LookUpRow(m_input.GetRowAs<std::uint16_t>(0, row), pixels + std::ptrdiff_t{row} * stride,
                           width, table.data(), 0xFFFF);
    });
    return m_state->SetImage(*m_image) == 0;
}

bool EngineRun::Run(double& resultValue) {
    if (m_operation->Run() != 0) return false;
    const auto field = m_engine.Fetch<IZephane_ExposureField>(
        [&](auto*& first) { return m_state->GetExposureField(0, first); });
    if (!field) return false;
    m_parameters = m_engine.Fetch<IZephane_Params>([&](auto*& values) { return field->GetParams(values); });
    double value = 0;
    if (!m_parameters || m_parameters->GetValue(value) != 0) return false;
    resultValue = value;
    return true;
}

bool EngineRun::GetEngineLut(OutputLut& lut) const {
    const auto buffer = m_engine.Fetch<LutBuffer>([&](auto*& table) { return m_state->GetLutBuffer(table); });
    const std::uint16_t* const entries = buffer ? buffer->GetData() : nullptr;
    if (!entries) return false;
    const auto scale = [this](int value) { return (value * m_maximum + kHighestCode / 2) / kHighestCode; };
    // Deeper samples are whole multiples of the engine's.
    const int factor = scale(1);
    std::transform(entries, entries + kLutSize, lut.begin(), [&](int entry) {
        entry = std::min(entry, kHighestCode);
        return static_cast<std::uint16_t>(m_input.bits < kBits ? scale(entry) : entry * factor);
    });
    return true;
}

bool EngineRun::GetDisplayLut(OutputLut& lut) const {
    DisplayConditions conditions;
    if (m_parameters->GetDensityMin(conditions.minimumDensity) != 0 ||
        m_parameters->GetDensityMax(conditions.maximumDensity) != 0 ||
        m_parameters->GetIllumination(conditions.illumination) != 0 ||
        m_parameters->GetAmbientLight(conditions.ambientLight) != 0) {
        return false;
    }
    CLutManager manager(conditions);
    manager.Resize(kLutSize);
    manager.ComputeDensityRamp();
    std::ranges::transform(manager.GetDisplayLut(), lut.begin(), [this](int entry) {
        return static_cast<std::uint16_t>(entry * m_maximum / 65535);
    });
    return true;
}

bool EngineRun::WriteOutput(const BDBuffer2D& output, bool engineLut) const {
    const auto image = m_engine.Fetch<Image>([&](auto*& processed) { return m_state->GetImage(processed); });
    if (!image) return false;
    const std::uint16_t* const pixels = image->GetData();
    const std::ptrdiff_t stride = image->GetStride();
    OutputLut lut;
    if (!pixels || stride < output.width || !(engineLut ? GetEngineLut(lut) : GetDisplayLut(lut)))
        return false;
    return ForRows(output.height, [&](int row) {
        const std::uint16_t* const from = pixels + row * stride;
        std::transform(from, from + output.width, output.GetRowAs<std::uint16_t>(0, row),
                       [&](int sample) { return lut[std::min(sample, kHighestCode)]; });
    });
}

bool HasWholeRows(const BDBuffer2D& buffer) {
    return IsSixteenBitGray(buffer) && buffer.width >= 1 && buffer.height >= 1 && buffer.stride % 2 == 0 &&
           buffer.stride / 2 >= buffer.width;
}

}  // namespace

bool IsSixteenBitGray(const BDBuffer2D& buffer) {
    return buffer.IsValid() && buffer.GetBytesPerSample() == 2 && buffer.components == 1;
}

std::uint16_t LinToLog(int sample, const LinToLogParameters& parameters) {
    double linear =
        (sample - parameters.offsetCorrection) * parameters.scaleFactor + parameters.offsetCorrection2;
    if (!(linear >= 6.5536)) linear = 7;
    const double code = 1000 * (std::log10(linear / 65535) + 4) + 0.5;
    return static_cast<std::uint16_t>(std::min<double>(code, kHighestCode));
}

bool ProcessWithEngine(const Zephane_Engine& engine, const EngineRunConfiguration& configuration,
                       const EngineSwitches& switches, const BDBuffer2D& input, const BDBuffer2D& output,
                       double& resultValue) try {
    resultValue = 0;
    const int micrometres = ToMicrometres(configuration.pixelSizeX);
    if (!HasWholeRows(input) || !HasWholeRows(output) || input.width != output.width ||
        input.height != output.height || input.bits > kLinearBits || micrometres == 0 ||
        !engine.HasLook(configuration.look)) {
        return false;
    }
    EngineRun run(engine, configuration, input);
    return run.Prepare() && run.HandOver(switches, micrometres) && run.Run(resultValue) &&
           run.WriteOutput(output, switches.engineLut);
} catch (...) {
    return false;
}

bool RunEngineOnBuffers(const BDBuffer2D& input, const BDBuffer2D& output, const Zephane_Engine& engine,
                        const EngineRunConfiguration& configuration) {
    double resultValue = 0;
    const auto process = [&] {
        return ProcessWithEngine(engine, configuration, {}, input, output, resultValue);
    };
    return configuration.HasImageValues() && (process() || process());
}
