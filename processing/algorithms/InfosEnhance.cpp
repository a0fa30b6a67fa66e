#include "processing/algorithms/InfosEnhance.h"

#include <algorithm>
#include <typeinfo>

#include "processing/algorithms/ParameterTable.h"

namespace {

using Name = InfosWithStrength::Name;
using Kind = InfosWithStrength::Kind;

constexpr Name kEnhanceModes[] = {{0, "DEFAULT"}, {1, "FINE", false}, {2, "LIGHT"},
                                  {3, "MEDIUM"},  {4, "HEAVY"},       {11, "TUNING"}};
constexpr Name kDenoisingStrengths[] = {{0, "FINE"}, {1, "LIGHT"}, {2, "STANDARD"}, {3, "HEAVY"}};
constexpr Name kMultiResolutionPresets[] = {
    {0, "GENERIC_SHARPEN_0"}, {1, "GENERIC_SHARPEN_1"}, {2, "GENERIC_SHARPEN_2"}, {3, "GENERIC_SHARPEN_3"},
    {4, "GENERIC_SHARPEN_4"}, {5, "GENERIC_SHARPEN_5"}, {6, "DEFAULT"},           {7, "QVT7_SHARPEN"},
    {8, "QVT8_SHARPEN"},      {9, "CRPANO_SHARPEN"},    {10, "CRPANO_CONTRAST"},  {11, "CRIO_ENHANCE"},
    {12, "PANOV8_BEST"},      {13, "PANOV8_HIGH"},      {14, "CUSTOM_MODE"}};

constexpr Kind kEnhance{ParameterId::ENHANCEFILTERSTRENGTH, kEnhanceModes, false};
constexpr Kind kDenoising{ParameterId::DENOISINGFILTERSTRENGTH, kDenoisingStrengths};
constexpr Kind kMultiResolution{ParameterId::MULTIRESOLUTIONFILTERPRESET, kMultiResolutionPresets};
constexpr Kind kNumber{ParameterId::FILTERSTRENGTH};

constexpr ParameterId::Enum kSubbands[] = {ParameterId::SUBBAND1, ParameterId::SUBBAND2,
                                           ParameterId::SUBBAND3, ParameterId::SUBBAND4,
                                           ParameterId::SUBBAND5, ParameterId::SUBBAND6};
constexpr ParameterId::Enum kCommon[] = {ParameterId::MONOCHROMETYPE, ParameterId::PIXELSIZEX,
                                         ParameterId::PIXELSIZEY};

bool IsSubband(int id) { return id >= ParameterId::SUBBAND1 && id <= ParameterId::SUBBAND6; }

}  // namespace

InfosWithStrength::InfosWithStrength(const Kind& kind, int strength)
    : m_kind(kind), m_strength(strength), m_defaultStrength(strength) {}

const InfosWithStrength* InfosWithStrength::Find(const InfosBase& other) const {
    return typeid(other) == typeid(*this) ? static_cast<const InfosWithStrength*>(&other) : nullptr;
}

bool InfosWithStrength::IsSameKind(const InfosBase& other) const { return Find(other) != nullptr; }

void InfosWithStrength::CopyFrom(const InfosBase& other) {
    InfosBase::CopyFrom(other);
    if (const InfosWithStrength* same = Find(other)) {
        m_strength = same->m_strength;
    } else {
        SetValid(false);
    }
}

void InfosWithStrength::CopyWithDefaults(const InfosBase& other) {
    CopyFrom(other);
    if (const InfosWithStrength* same = Find(other)) m_defaultStrength = same->m_defaultStrength;
}

bool InfosWithStrength::IsEqual(const InfosBase& other) const {
    const InfosWithStrength* same = Find(other);
    return same && InfosBase::IsEqual(other) && m_strength == same->m_strength;
}

bool InfosWithStrength::ClearList() {
    InfosBase::ClearList();
    m_strength = m_defaultStrength;
    return Validate();
}

std::string InfosWithStrength::GetStrengthText() const {
    if (m_kind.names.empty()) return FormatIntValue(m_strength);
    for (const Name& entry : m_kind.names) {
        if (entry.strength == m_strength) return entry.name;
    }
    return "???";
}

std::string InfosWithStrength::GetSummary() const { return FormatPair(m_kind.parameter, GetStrengthText()); }

bool InfosWithStrength::SetFamilyValue(int id, const std::string& text) {
    if (id != m_kind.parameter) return false;
    if (m_kind.names.empty()) {
        m_strength = ParseIntValue(text);
        return true;
    }
    for (const Name& entry : m_kind.names) {
        const bool isNumber = m_kind.numberAsText && text == FormatIntValue(entry.strength);
        if (!entry.accepted || (text != entry.name && !isNumber)) continue;
        m_strength = entry.strength;
        return true;
    }
    return false;
}

bool InfosWithStrength::GetFamilyValue(int id, std::string& text) const {
    if (id != m_kind.parameter) return false;
    text = m_kind.numberAsText ? FormatIntValue(m_strength) : GetStrengthText();
    return true;
}

InfosEnhanceFilter::InfosEnhanceFilter(int mode) : InfosWithStrength(kEnhance, mode) {}
InfosDenoisingFilter::InfosDenoisingFilter(int strength) : InfosWithStrength(kDenoising, strength) {}
InfosMultiResolutionFilter::InfosMultiResolutionFilter(int preset)
    : InfosWithStrength(kMultiResolution, preset) {}
InfosZephane::InfosZephane(int look) : InfosWithStrength(kNumber, look) {}
InfosSoftenSharpenStrength::InfosSoftenSharpenStrength(int strength) : InfosWithStrength(kNumber, strength) {}
InfosEmbossColorStrength::InfosEmbossColorStrength(int strength) : InfosWithStrength(kNumber, strength) {}
InfosPanoV1Strength::InfosPanoV1Strength(int strength) : InfosWithStrength(kNumber, strength) {}

InfosTunedEnhanceFilter::InfosTunedEnhanceFilter(const SubbandGains& gains)
    : InfosOf(gains), m_defaults(gains) {}

void InfosTunedEnhanceFilter::CopyWithDefaults(const InfosBase& other) {
    CopyFrom(other);
    if (const auto* same = dynamic_cast<const InfosTunedEnhanceFilter*>(&other))
        m_defaults = same->m_defaults;
}

bool InfosTunedEnhanceFilter::ClearList() {
    InfosBase::ClearList();
    m_values = m_defaults;
    return Validate();
}

std::span<const ParameterId::Enum> InfosTunedEnhanceFilter::GetParameters() const { return kSubbands; }

std::string InfosTunedEnhanceFilter::GetSummary() const {
    std::string summary;
    for (std::size_t band = 0; band < m_values.size(); ++band) {
        if (band) summary += "|";
        summary += FormatPair(kSubbands[band], FloatToString(m_values[band]));
    }
    return summary;
}

void InfosTunedEnhanceFilter::SetSubband(std::size_t band, double gain) {
    // A NaN becomes 0.
    if (band < m_values.size()) m_values[band] = static_cast<float>(gain > 0 ? std::min(gain, 10.0) : 0.0);
}

bool InfosTunedEnhanceFilter::SetFamilyValue(int id, const std::string& text) {
    if (!IsSubband(id)) return false;
    SetSubband(static_cast<std::size_t>(id - ParameterId::SUBBAND1), ParseIntValue(text) / 100.0);
    return true;
}

bool InfosTunedEnhanceFilter::GetFamilyValue(int id, std::string& text) const {
    if (!IsSubband(id)) return false;
    const double gain = m_values[static_cast<std::size_t>(id - ParameterId::SUBBAND1)];
    // 1.15 in single precision lies below 1.15 and reads 114.
    text = FormatIntValue(static_cast<int>(gain * 100));
    return true;
}

bool InfosCommon::IsSameKind(const InfosBase& other) const {
    return dynamic_cast<const InfosCommon*>(&other) != nullptr;
}

std::span<const ParameterId::Enum> InfosCommon::GetParameters() const { return kCommon; }

std::string InfosCommon::GetSummary() const {
    return FormatPair(ParameterId::MONOCHROMETYPE, GetMonochromeType()) +
           FormatPair(ParameterId::PIXELSIZEX, FloatToString(GetPixelSizeX())) +
           FormatPair(ParameterId::PIXELSIZEY, FloatToString(GetPixelSizeY()));
}
