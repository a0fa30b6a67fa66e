#include "processing/filters/EnhanceFilters.h"

#include <iterator>

#include "datamodel/values/TextUtils.h"

namespace {

constexpr const char* kModeNames[] = {"DEFAULT",         "FINE",         "LIGHT",        "MEDIUM",
                                      "HEAVY",           "QVT7_SHARPEN", "QVT8_SHARPEN", "CRPANO_SHARPEN",
                                      "CRPANO_CONTRAST", "CRIO_ENHANCE"};
constexpr int kModeCount = std::size(kModeNames);

constexpr int kCrioEnhancePreset = 11;
constexpr int kCustomPreset = 14;
constexpr SubbandGains kNoChange = {1, 1, 1, 1, 1, 1};

}  // namespace

Algorithm_EnhanceFilter::Algorithm_EnhanceFilter(const BufferTools* tools, int mode)
    : AlgorithmFilter(tools), m_gains(kNoChange), m_mode(mode) {
    m_infos = std::make_unique<InfosEnhanceFilter>(mode);
    m_infos->Validate();
}

bool Algorithm_EnhanceFilter::Process(BDBuffer2D& output) {
    return CanProcessInto(output) && EnhancePlane(m_tools, *m_input, output, m_mode, m_gains);
}

bool Algorithm_EnhanceFilter::SetInfos(const InfosBase& infos) {
    const auto* enhance = dynamic_cast<const InfosEnhanceFilter*>(&infos);
    if (enhance) m_mode = enhance->GetStrength();
    return enhance != nullptr;
}

Algorithm_EnhanceFilterForTuning::Algorithm_EnhanceFilterForTuning(const BufferTools* tools)
    : Algorithm_EnhanceFilter(tools, EnhanceMode::TUNING) {
    m_infos = std::make_unique<InfosTunedEnhanceFilter>(kNoChange);
    m_infos->Validate();
}

bool Algorithm_EnhanceFilterForTuning::SetInfos(const InfosBase& infos) {
    const auto* tuned = dynamic_cast<const InfosTunedEnhanceFilter*>(&infos);
    if (tuned) SetGains(tuned->GetSubbands());
    return tuned != nullptr;
}

Algorithm_MultiResolutionFilter::Algorithm_MultiResolutionFilter(const BufferTools* tools, int preset)
    : AlgorithmFilter(tools), m_preset(preset), m_keepsPreset(preset == kCrioEnhancePreset) {
    m_infos = std::make_unique<InfosMultiResolutionFilter>(preset);
    m_infos->Validate();
}

bool Algorithm_MultiResolutionFilter::Process(BDBuffer2D& output) {
    return CanProcessInto(output) && m_input->components == output.components &&
           MultiResolutionEnhance(m_tools, *m_input, output, m_preset, m_parameters);
}

bool Algorithm_MultiResolutionFilter::SetInfos(const InfosBase& infos) {
    const auto* preset = dynamic_cast<const InfosMultiResolutionFilter*>(&infos);
    if (preset && !m_keepsPreset) m_preset = preset->GetStrength();
    return preset != nullptr;
}

bool Algorithm_MultiResolutionFilter::SetParameters(const MultiResolutionParameters& parameters) {
    if (m_preset != kCustomPreset) return false;
    m_parameters = parameters;
    return true;
}

std::string EnhanceModeToName(int mode, const std::string& defaultText) {
    return mode >= 0 && mode < kModeCount ? kModeNames[mode] : defaultText;
}

int EnhanceModeFromName(std::string_view name) {
    for (int mode = 0; mode < kModeCount; ++mode) {
        if (BrelmontDental::DataModule::EqualsNoCase(name, kModeNames[mode])) return mode;
    }
    return -1;
}
