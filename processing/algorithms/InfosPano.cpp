#include "processing/algorithms/InfosPano.h"

#include <array>

#include "datamodel/codes/PanoPrograms.h"
#include "processing/algorithms/ParameterTable.h"

namespace {

constexpr IntParameter<PanoTuning> kTuning[] = {
    {ParameterId::LEVEL, &PanoTuning::level},
    {ParameterId::SAMPLEFREQUENCY, &PanoTuning::sampleFrequency},
    {ParameterId::GAUSS1FILTERSIZE, &PanoTuning::gauss1FilterSize},
    {ParameterId::GAUSS2FILTERSIZE, &PanoTuning::gauss2FilterSize},
    {ParameterId::SIGMA1X100, &PanoTuning::sigma1x100},
    {ParameterId::SIGMA2X100, &PanoTuning::sigma2x100},
    {ParameterId::HISTOBORDER, &PanoTuning::histoBorder},
};

constexpr ParameterId::Enum kParameters[] = {ParameterId::FILTERTYPE, ParameterId::PROGNUMBER};

using Gains = std::array<int, 8>;
constexpr Gains kGainsA = {10, 50, 59, 49, 39, 29, 19, 9};
constexpr Gains kGainsB = {0, 60, 59, 49, 39, 29, 19, 9};
constexpr Gains kGainsC = {0, 70, 50, 40, 30, 20, 10, 1};
constexpr Gains kGainsD = {0, 80, 59, 49, 39, 29, 19, 9};
constexpr Gains kClips = {576, 576, 672, 768, 864, 960, 1056, 1152};

// How the BEST and the HIGH job of a generation sharpen.
struct Generation {
    int bestLevel;
    const Gains& bestGains;
    int highLevel;
    const Gains& highGains;
};

constexpr int kFirstGeneration = 2;
constexpr Generation kGenerations[] = {
    {5, kGainsA, 3, kGainsD},  // PANOV2
    {5, kGainsA, 4, kGainsB},  // PANOV3
    {5, kGainsA, 3, kGainsD},  // PANOV4
    {4, kGainsC, 3, kGainsD},  // PANOV5
    {4, kGainsC, 3, kGainsD},  // PANOV6
    {5, kGainsA, 3, kGainsD},  // PANOV7
    {4, kGainsC, 3, kGainsD},  // PANOV8
};
constexpr int kJobsOfGeneration = 3;

// 2 to 8; 0 for a job that the set does not serve.
int GetGeneration(int lutJobIndex) {
    if (lutJobIndex < LutJobIndex::PANOV2LINEAR || lutJobIndex > LutJobIndex::PANOV8HIGH) return 0;
    return kFirstGeneration + (lutJobIndex - LutJobIndex::PANOV2LINEAR) / kJobsOfGeneration;
}

}  // namespace

InfosPANOV2::InfosPANOV2(int lutJobIndex)
    : InfosOf({lutJobIndex, -1, {}, {}}), m_generation(GetGeneration(lutJobIndex)) {}

bool InfosPANOV2::Validate() { return SetValid(ComputeDerived()); }

bool InfosPANOV2::IsSameKind(const InfosBase& other) const {
    const auto* pano = dynamic_cast<const InfosPANOV2*>(&other);
    return pano && pano->GetFilterType() == GetFilterType();
}

bool InfosPANOV2::ClearList() {
    InfosBase::ClearList();
    return Validate();
}

std::span<const ParameterId::Enum> InfosPANOV2::GetParameters() const { return kParameters; }

std::string InfosPANOV2::GetSummary() const {
    std::string summary = FormatPair(ParameterId::FILTERTYPE, m_values.filterType) + "|" +
                          FormatPair(ParameterId::PROGNUMBER, m_values.program) + "|";
    for (const auto& entry : kTuning) summary += FormatPair(entry.id, m_values.tuning.*entry.value) + "|";
    return summary;
}

bool InfosPANOV2::ComputeDerived() {
    PanoTuning& tuning = m_values.tuning;
    tuning = {};
    if (m_generation == 0 || GetGeneration(m_values.filterType) != m_generation) return false;

    const int mode = (m_values.filterType - LutJobIndex::PANOV2LINEAR) % kJobsOfGeneration;
    if (mode == 0) return true;  // LINEAR sharpens nothing
    const bool best = mode == 1;
    const Generation& generation = kGenerations[m_generation - kFirstGeneration];
    const Gains& gains = best ? generation.bestGains : generation.highGains;
    tuning.level = best ? generation.bestLevel : generation.highLevel;
    tuning.sampleFrequency = 2;
    tuning.gauss1FilterSize = 1;
    tuning.gauss2FilterSize = 3;
    tuning.sigma1x100 = 100;
    tuning.sigma2x100 = 200;
    tuning.histoBorder = 16;
    tuning.k100Coeffs.assign(gains.begin(), gains.end());
    tuning.clip128Coeffs.assign(kClips.begin(), kClips.end());
    return true;
}

bool InfosPANOV2::StoreValue(int id, const std::string& text) {
    if (id == ParameterId::FILTERTYPE) {
        const int job = LutJobNameToIndex(text);
        if (!IsValidLutJobIndex(job)) return false;
        m_values.filterType = job;
        return true;
    }
    if (id == ParameterId::PROGNUMBER) {
        const int program = ParseIntValue(text);
        if (PanoProgramIdToName(program, {}).empty()) return false;
        m_values.program = program;
        return true;
    }
    return false;
}

bool InfosPANOV2::SetFamilyValue(int id, const std::string& text) {
    return StoreValue(id, text) && ComputeDerived();
}

bool InfosPANOV2::GetFamilyValue(int id, std::string& text) const {
    switch (id) {
        case ParameterId::FILTERTYPE:
            text = GetFilterTypeText();
            return true;
        case ParameterId::PROGNUMBER:
            text = PanoProgramIdToName(m_values.program, "(n/a)");
            return true;
        default:
            return false;
    }
}

void InfosPANOV2::SetTuning(const PanoTuning& tuning) {
    m_values.tuning = tuning;
    KeepIn16Bits(kTuning, m_values.tuning);
}

bool InfosPANOV2::SetDerivedValue(int id, const std::string& text) {
    if (StoreValue(id, text)) return true;
    if (!SetIntParameter(kTuning, m_values.tuning, id, text)) return false;
    KeepIn16Bits(kTuning, m_values.tuning);
    return true;
}

bool InfosPANOV2::GetDerivedValue(int id, std::string& text) const {
    return GetIntParameter(kTuning, m_values.tuning, id, text);
}
