#include "processing/algorithms/InfosCeph.h"

#include "processing/algorithms/ParameterTable.h"

namespace {

constexpr IntParameter<CephTuning> kTuning[] = {
    {ParameterId::CLIP128, &CephTuning::clip128},
    {ParameterId::LEVEL, &CephTuning::level},
    {ParameterId::K100, &CephTuning::k100},
    {ParameterId::SAMPLEFREQUENCY, &CephTuning::sampleFrequency},
    {ParameterId::GAUSS1FILTERSIZE, &CephTuning::gauss1FilterSize},
    {ParameterId::SIGMA1X100, &CephTuning::sigma1x100},
    {ParameterId::S100, &CephTuning::s100},
    {ParameterId::S200, &CephTuning::s200},
    {ParameterId::HISTOBORDER, &CephTuning::histoBorder},
};

constexpr ParameterId::Enum kParameters[] = {ParameterId::FILTERTYPE, ParameterId::PROGNUMBER,
                                             ParameterId::FILTERSTRENGTH};
constexpr ParameterId::Enum kCrParameters[] = {ParameterId::FILTERTYPE, ParameterId::ECARTTYPE,
                                               ParameterId::PROGNUMBER, ParameterId::FILTERSTRENGTH};

// Views from the front or the back and from below show skull that views from the side do not.
bool IsFrontalProgram(int program) {
    return program == CrFamily::ANTEROPOSTERIEUR || program == CrFamily::POSTEROANTERIEUR ||
           program == CrFamily::SUBMENTOVERTEX;
}

// What both generations of the tuning have in common.
CephTuning StartTuning(int program) {
    CephTuning tuning;
    tuning.gauss1FilterSize = 7;
    tuning.sigma1x100 = 100;
    tuning.histoBorder = program == CrFamily::CRFAMILY ? 100 : 0;
    tuning.submentoVertex = IsFrontalProgram(program);
    return tuning;
}

}  // namespace

InfosCEPHV2::InfosCEPHV2(int lutJobIndex, int program, int strength)
    : InfosOf({lutJobIndex, program, strength, 0, {}}), m_defaultStrength(strength) {}

bool InfosCEPHV2::Validate() {
    m_values.tuning = ComputeTuning();
    ComputeCoeffs(m_values.tuning);
    return SetValid(true);
}

bool InfosCEPHV2::IsSameKind(const InfosBase& other) const {
    const auto* ceph = dynamic_cast<const InfosCEPHV2*>(&other);
    return ceph && ceph->GetFilterType() == GetFilterType();
}

void InfosCEPHV2::CopyWithDefaults(const InfosBase& other) {
    CopyFrom(other);
    if (const auto* ceph = dynamic_cast<const InfosCEPHV2*>(&other))
        m_defaultStrength = ceph->m_defaultStrength;
}

bool InfosCEPHV2::ClearList() {
    InfosBase::ClearList();
    m_values.strength = m_defaultStrength;
    return Validate();
}

std::span<const ParameterId::Enum> InfosCEPHV2::GetParameters() const { return kParameters; }

std::string InfosCEPHV2::GetSummary() const {
    std::string summary;
    for (const int id : GetParameters()) {
        std::string text = FormatIntValue(m_values.filterType);
        if (id != ParameterId::FILTERTYPE) GetFamilyValue(id, text);
        summary += FormatPair(id, text) + "|";
    }
    for (const auto& entry : kTuning) summary += FormatPair(entry.id, m_values.tuning.*entry.value) + "|";
    return summary + FormatPair(ParameterId::SUBMENTOVERTEX, BoolToString(m_values.tuning.submentoVertex));
}

bool InfosCEPHV2::SetFilterStrength(int strength) {
    if (!IsValidCephStrength(strength)) return false;
    m_values.strength = strength;
    return true;
}

CephTuning InfosCEPHV2::ComputeTuning() const {
    const int job = m_values.filterType;
    const int program = m_values.program;
    const bool bone = job == LutJobIndex::CEPHV2BONE || job == LutJobIndex::CRCEPHBONE;
    const bool edges = job == LutJobIndex::CEPHV2EDGES || job == LutJobIndex::CRCEPHEDGES;
    if (!bone && !edges) return {};

    CephTuning tuning = StartTuning(program);
    tuning.k100 = 140;
    tuning.sampleFrequency = 2;
    if (bone) {
        tuning.clip128 = (9 - m_values.strength) * 6400 / 100;
        tuning.level = 8;
        tuning.s100 = IsFrontalProgram(program) ? 70 : 85;
        tuning.s200 = program == CrFamily::CARPUS ? 0 : 50;
    } else {
        tuning.clip128 = (16 - m_values.strength) * 2560 / 100;
        tuning.level = 4;
        tuning.s100 = 70;
        tuning.s200 = -50;
    }
    return tuning;
}

void InfosCEPHV2::ComputeCoeffs(CephTuning& tuning) const {
    const auto count = static_cast<std::size_t>(tuning.level);
    tuning.clip128Coeffs.assign(count, tuning.clip128);
    tuning.deCoeffs.assign(count, 1.0);
    tuning.k100Coeffs.clear();
    for (int i = 0; i < tuning.level; ++i) {
        tuning.k100Coeffs.push_back(
            static_cast<int>((1.0 - static_cast<double>(i) / tuning.level) * tuning.k100));
    }
}

bool InfosCEPHV2::SetFamilyValue(int id, const std::string& text) {
    switch (id) {
        case ParameterId::FILTERTYPE: {
            const int job = LutJobNameToIndex(text);
            if (!IsValidLutJobIndex(job)) return false;
            m_values.filterType = job;
            break;
        }
        case ParameterId::PROGNUMBER: {
            const int program = ParseCrFamily(text);
            if (!IsCrFamilyId(program)) return false;
            m_values.program = program;
            break;
        }
        case ParameterId::FILTERSTRENGTH:
            if (!SetFilterStrength(static_cast<std::uint16_t>(ParseIntValue(text)))) return false;
            break;
        default:
            return false;
    }
    m_values.tuning = ComputeTuning();
    ComputeCoeffs(m_values.tuning);
    return true;
}

bool InfosCEPHV2::GetFamilyValue(int id, std::string& text) const {
    switch (id) {
        case ParameterId::FILTERTYPE:
            text = GetFilterTypeText();
            return true;
        case ParameterId::PROGNUMBER:
            text = GetProgramText();
            return true;
        case ParameterId::FILTERSTRENGTH:
            text = FormatIntValue(m_values.strength);
            return true;
        default:
            return false;
    }
}

void InfosCEPHV2::SetTuning(const CephTuning& tuning) {
    m_values.tuning = tuning;
    KeepIn16Bits(kTuning, m_values.tuning);
}

bool InfosCEPHV2::SetDerivedValue(int id, const std::string& text) {
    if (id == ParameterId::SUBMENTOVERTEX) return StringToBool(text, m_values.tuning.submentoVertex);
    if (!SetIntParameter(kTuning, m_values.tuning, id, text)) return false;
    KeepIn16Bits(kTuning, m_values.tuning);
    return true;
}

bool InfosCEPHV2::GetDerivedValue(int id, std::string& text) const {
    if (id == ParameterId::SUBMENTOVERTEX) {
        text = BoolToString(m_values.tuning.submentoVertex);
        return true;
    }
    return GetIntParameter(kTuning, m_values.tuning, id, text);
}

bool InfosCEPHV3::IsSameKind(const InfosBase& other) const {
    return dynamic_cast<const InfosCEPHV3*>(&other) && InfosCEPHV2::IsSameKind(other);
}

CephTuning InfosCEPHV3::ComputeTuning() const {
    const bool bone = m_values.filterType == LutJobIndex::CEPHV3BONE;
    if (!bone && m_values.filterType != LutJobIndex::CEPHV3EDGES) return {};

    const int program = m_values.program;
    CephTuning tuning = StartTuning(program);
    tuning.clip128 = 256;
    tuning.level = 5;
    tuning.k100 = 16;
    tuning.sampleFrequency = 4;
    if (bone) {
        tuning.s100 = IsFrontalProgram(program) ? 70 : 20;
        tuning.s200 = program == CrFamily::CARPUS ? 0 : 20;
    } else {
        tuning.s100 = 30;
        tuning.s200 = -30;
    }
    return tuning;
}

void InfosCEPHV3::ComputeCoeffs(CephTuning& tuning) const {
    InfosCEPHV2::ComputeCoeffs(tuning);
    for (int& k100 : tuning.k100Coeffs) k100 = 150;
    if (!tuning.k100Coeffs.empty()) tuning.k100Coeffs.front() = tuning.k100;
}

InfosCEPHV4::InfosCEPHV4() : InfosCEPHV3(LutJobIndex::CEPHV4LINEAR, CrFamily::ANTEROPOSTERIEUR, 4) {}

void InfosCEPHV4::ComputeCoeffs(CephTuning& tuning) const { InfosCEPHV2::ComputeCoeffs(tuning); }

InfosCRCEPH::InfosCRCEPH(int lutJobIndex, int ecartType, int strength)
    : InfosCEPHV2(lutJobIndex, CrFamily::CRFAMILY, strength) {
    m_values.ecartType = ecartType;
}

bool InfosCRCEPH::IsSameKind(const InfosBase& other) const {
    return dynamic_cast<const InfosCRCEPH*>(&other) != nullptr;
}

void InfosCRCEPH::CopyFrom(const InfosBase& other) {
    const int ownEcartType = m_values.ecartType;
    InfosCEPHV2::CopyFrom(other);
    if (dynamic_cast<const InfosCRCEPH*>(&other)) return;
    m_values.ecartType = ownEcartType;
    SetValid(false);
}

bool InfosCRCEPH::IsEqual(const InfosBase& other) const {
    return dynamic_cast<const InfosCRCEPH*>(&other) && InfosCEPHV2::IsEqual(other);
}

std::span<const ParameterId::Enum> InfosCRCEPH::GetParameters() const { return kCrParameters; }

bool InfosCRCEPH::SetFamilyValue(int id, const std::string& text) {
    if (id != ParameterId::ECARTTYPE) return InfosCEPHV2::SetFamilyValue(id, text);
    m_values.ecartType = ParseIntValue(text);
    return true;
}

bool InfosCRCEPH::GetFamilyValue(int id, std::string& text) const {
    if (id != ParameterId::ECARTTYPE) return InfosCEPHV2::GetFamilyValue(id, text);
    text = FormatIntValue(m_values.ecartType);
    return true;
}

// Its tuning cannot be set by name.
bool InfosCRCEPH::SetDerivedValue(int, const std::string&) { return false; }
