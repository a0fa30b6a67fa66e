#include "processing/algorithms/InfosIntraOral.h"

#include <algorithm>
#include <iterator>

#include "processing/algorithms/ParameterTable.h"
#include "processing/engines/TaviskSettingsWord.h"

namespace {

constexpr IntParameter<QvtValues> kQvt[] = {
    {ParameterId::DARKVALUE, &QvtValues::darkValue},
    {ParameterId::SATURATIONVALUE, &QvtValues::saturationValue},
    {ParameterId::PIXELPADDINGVALUE, &QvtValues::pixelPaddingValue},
};

constexpr ParameterId::Enum kQvtParameters[] = {ParameterId::DARKVALUE, ParameterId::SATURATIONVALUE,
                                                ParameterId::PIXELPADDINGVALUE, ParameterId::TIMESHIFTINDEX};

constexpr int kQvtModes = 3;
constexpr int kQvtJobs[][kQvtModes] = {
    {AlgorithmId::QVT5PERIO, AlgorithmId::QVT5ENDO, AlgorithmId::QVT5DEJ},
    {AlgorithmId::QVT6PERIO, AlgorithmId::QVT6ENDO, AlgorithmId::QVT6DEJ},
    {AlgorithmId::QVT7PERIO, AlgorithmId::QVT7ENDO, AlgorithmId::QVT7DEJ},
    {AlgorithmId::QVT8PERIO, AlgorithmId::QVT8ENDO, AlgorithmId::QVT8DEJ},
    {AlgorithmId::QVT9PERIO, AlgorithmId::QVT9ENDO, AlgorithmId::QVT9DEJ},
};
constexpr int kQvtRows = static_cast<int>(std::size(kQvtJobs));

constexpr IntParameter<CrioValues> kCrio[] = {
    {ParameterId::ECARTTYPE100, &CrioValues::ecartType100},
    {ParameterId::MARGIN, &CrioValues::margin},
    {ParameterId::MINTHRESHOLD, &CrioValues::minThreshold},
    {ParameterId::MAXTHRESHOLD, &CrioValues::maxThreshold},
    {ParameterId::LUTCOMPUTEDMIN, &CrioValues::lutComputedMin},
    {ParameterId::LUTCOMPUTEDMAX, &CrioValues::lutComputedMax},
};

constexpr ParameterId::Enum kCrioParameters[] = {
    ParameterId::FILTERTYPE, ParameterId::ECARTTYPE100, ParameterId::TAVISKEXTENSIONCODE,
    ParameterId::TAVISKVERSIONNUMBER, ParameterId::TAVISKPRESENTATIONSTATE};

}  // namespace

InfosQVT::InfosQVT(int darkValue, int saturationValue, int pixelPaddingValue)
    : InfosOf({darkValue, saturationValue, pixelPaddingValue}) {}

bool InfosQVT::ClearList() {
    InfosBase::ClearList();
    SetType(0);
    return Validate();
}

std::span<const ParameterId::Enum> InfosQVT::GetParameters() const { return kQvtParameters; }

std::string InfosQVT::GetSummary() const {
    return FormatPair(ParameterId::DARKVALUE, m_values.darkValue) + "|" +
           FormatPair(ParameterId::SATURATIONVALUE, m_values.saturationValue) +
           FormatPair(ParameterId::PIXELPADDINGVALUE, m_values.pixelPaddingValue) +
           FormatPair(ParameterId::TIMESHIFTINDEX, GetType());
}

bool InfosQVT::SetFamilyValue(int id, const std::string& text) {
    if (id == ParameterId::TIMESHIFTINDEX) return SetType(ParseIntValue(text));
    return SetIntParameter(kQvt, m_values, id, text);
}

bool InfosQVT::GetFamilyValue(int id, std::string& text) const {
    if (id != ParameterId::TIMESHIFTINDEX) return GetIntParameter(kQvt, m_values, id, text);
    text = FormatIntValue(GetType());
    return true;
}

bool InfosQVT::ShiftLutJob(int job, int shift, int& shiftedJob) const {
    if (shift == 0) {
        shiftedJob = job;
        return true;
    }
    int row = 0;
    int column = 0;
    return shift > -kQvtRows && shift < kQvtRows && QvtLutJobToSensorIndex(job, row) &&
           QvtLutJobToMode(job, row, column) && QvtModeToLutJob(column, row + shift, shiftedJob);
}

bool InfosQVT::GetLutJobShiftRange(int job, int& lowest, int& highest) const {
    lowest = QvtLutJobValueMin(job);
    highest = QvtLutJobValueMax(job);
    return true;
}

bool QvtLutJobToSensorIndex(int job, int& row) {
    int column = 0;
    for (int i = 0; i < kQvtRows; ++i) {
        if (!QvtLutJobToMode(job, i, column)) continue;
        row = i;
        return true;
    }
    return false;
}

bool QvtLutJobToMode(int job, int row, int& column) {
    if (row < 0 || row >= kQvtRows) return false;
    const int* found = std::find(kQvtJobs[row], kQvtJobs[row] + kQvtModes, job);
    if (found == kQvtJobs[row] + kQvtModes) return false;
    column = static_cast<int>(found - kQvtJobs[row]);
    return true;
}

bool QvtModeToLutJob(int column, int row, int& job) {
    if (column < 0 || column >= kQvtModes || row < 0 || row >= kQvtRows) return false;
    job = kQvtJobs[row][column];
    return true;
}

int QvtLutJobValueMin(int job) {
    int row = 0;
    return QvtLutJobToSensorIndex(job, row) ? -row : 0;
}

int QvtLutJobValueMax(int job) {
    int row = 0;
    return QvtLutJobToSensorIndex(job, row) ? kQvtRows - 1 - row : 0;
}

InfosCRIO::InfosCRIO(int lutJobIndex, int ecartType100) : m_defaultEcartType100(ecartType100) {
    m_values.filterType = lutJobIndex;
    m_values.ecartType100 = ecartType100;
}

void InfosCRIO::CopyWithDefaults(const InfosBase& other) {
    CopyFrom(other);
    if (const auto* crio = dynamic_cast<const InfosCRIO*>(&other)) {
        m_defaultEcartType100 = crio->m_defaultEcartType100;
    }
}

bool InfosCRIO::ClearList() {
    InfosBase::ClearList();
    m_values.ecartType100 = m_defaultEcartType100;
    return Validate();
}

std::span<const ParameterId::Enum> InfosCRIO::GetParameters() const { return kCrioParameters; }

std::string InfosCRIO::GetSummary() const {
    std::string summary = FormatPair(ParameterId::FILTERTYPE, m_values.filterType) + "|";
    for (const auto& entry : kCrio) summary += FormatPair(entry.id, m_values.*entry.value) + "|";
    for (const int id : {ParameterId::POWERx100, ParameterId::TAVISKEXTENSIONCODE,
                         ParameterId::TAVISKVERSIONNUMBER, ParameterId::TAVISKPRESENTATIONSTATE}) {
        std::string text;
        if (!GetFamilyValue(id, text)) GetDerivedValue(id, text);
        summary += FormatPair(id, text) + "|";
    }
    return summary;
}

int InfosCRIO::GetPowerX100() const {
    return static_cast<int>(static_cast<double>(m_values.power) * 100 + 0.5);
}

bool InfosCRIO::ComputeDerived() {
    const bool perio =
        m_values.filterType == LutJobIndex::CRIOPERIO || m_values.filterType == LutJobIndex::CRIOV2PERIO;
    const bool endo =
        m_values.filterType == LutJobIndex::CRIOENDO || m_values.filterType == LutJobIndex::CRIOV2ENDO;
    if (m_values.filterType < LutJobIndex::CRIOPERIO || m_values.filterType > LutJobIndex::CRIOV2DEJ)
        return false;

    m_values.margin = perio ? 30 : 200;
    m_values.minThreshold = m_values.maxThreshold = perio ? 40 : 20;
    m_values.lutComputedMin = m_values.lutComputedMax = 0;
    m_values.power = perio ? 0.0f : endo ? 2.3f : 3.5f;
    m_values.preprocessingLevel = 255;
    return true;
}

int InfosCRIO::ResolveExtensionCode() const {
    if (m_values.extensionCode >= 0) return m_values.extensionCode;
    int word = 0;
    if (IsTaviskVersionSupported(m_values.versionNumber)) {
        const std::string& state = m_values.presentationState;
        if (state.empty() ? GetTaviskDefaultWord(word) : ParseTaviskSettingsWord(state, word)) return word;
    }
    word = 0;
    GetTaviskDecoderVersion(word);
    return word;
}

bool InfosCRIO::SetFamilyValue(int id, const std::string& text) {
    if (id == ParameterId::FILTERTYPE) {
        const int job = LutJobNameToIndex(text);
        if (!IsValidLutJobIndex(job)) return false;
        m_values.filterType = job;
        return ComputeDerived();
    }
    // Only the second generation knows the external processing.
    if (!IsCrioV2LutJob(LutJobIndexToId(m_values.filterType))) return false;
    switch (id) {
        case ParameterId::TAVISKEXTENSIONCODE:
            m_values.extensionCode = ParseIntValue(text);
            break;
        case ParameterId::TAVISKVERSIONNUMBER:
            m_values.versionNumber = text;
            break;
        case ParameterId::TAVISKPRESENTATIONSTATE:
            m_values.presentationState = text;
            break;
        default:
            return false;
    }
    return ComputeDerived();
}

bool InfosCRIO::GetFamilyValue(int id, std::string& text) const {
    switch (id) {
        case ParameterId::FILTERTYPE:
            text = GetFilterTypeText();
            return true;
        case ParameterId::ECARTTYPE100:
            text = FormatIntValue(m_values.ecartType100);
            return true;
        case ParameterId::TAVISKEXTENSIONCODE:
            text = FormatIntValue(m_values.extensionCode);
            return true;
        case ParameterId::TAVISKVERSIONNUMBER:
            text = m_values.versionNumber;
            return true;
        case ParameterId::TAVISKPRESENTATIONSTATE:
            text = m_values.presentationState;
            return true;
        default:
            return false;
    }
}

bool InfosCRIO::SetDerivedValue(int id, const std::string& text) {
    if (id == ParameterId::POWERx100) {
        m_values.power = static_cast<float>(ParseIntValue(text) / 100.0);
        return true;
    }
    return SetIntParameter(kCrio, m_values, id, text);
}

bool InfosCRIO::GetDerivedValue(int id, std::string& text) const {
    if (id == ParameterId::POWERx100) {
        // 2.3 in single precision lies below 2.3 and reads 229.
        text = FormatIntValue(static_cast<int>(static_cast<double>(m_values.power) * 100));
        return true;
    }
    return GetIntParameter(kCrio, m_values, id, text);
}
