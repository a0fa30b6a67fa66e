#include "processing/algorithms/AlgorithmInfosFactory.h"

#include <algorithm>
#include <map>

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/algorithms/InfosCeph.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/algorithms/InfosPano.h"
#include "processing/algorithms/InfosTone.h"
#include "processing/algorithms/ParameterText.h"

namespace {

std::unique_ptr<InfosBase> CreateFilterInfos(int id, int deviceFamily) {
    switch (id) {
        case AlgorithmId::ENHANCEFILTER: {
            const int sensor = DeviceFamilyToSensorClass(deviceFamily);
            if (sensor == 7) return nullptr;
            return std::make_unique<InfosMultiResolutionFilter>(sensor >= 8 ? 1 : 2);
        }
        case AlgorithmId::ENHANCEFILTEREX:
            return std::make_unique<InfosTunedEnhanceFilter>(SubbandGains{1, 1, 1, 1, 1, 1});
        case AlgorithmId::ENHANCEFILTERPANOV1:
            return std::make_unique<InfosPanoV1Strength>(2);
        case AlgorithmId::SOFTENSHARPENFILTER:
            return std::make_unique<InfosSoftenSharpenStrength>(0);
        case AlgorithmId::EMBOSSCOLORFILTER:
            return std::make_unique<InfosEmbossColorStrength>(0);
        case AlgorithmId::HUE:
            return std::make_unique<InfosHue>(0);
        case AlgorithmId::LIGHTNESS:
            return std::make_unique<InfosLightness>(0);
        case AlgorithmId::SATURATION:
            return std::make_unique<InfosSaturation>(0);
        case AlgorithmId::DENOISING:
            if (deviceFamily != DeviceFamily::QVT_9) return nullptr;
            return std::make_unique<InfosDenoisingFilter>(2);
        default:
            return nullptr;
    }
}

std::unique_ptr<InfosBase> CreateLutInfos(int id) {
    const int job = LutJobIdToIndex(id);
    if (IsIntraOralLutJob(id)) return std::make_unique<InfosQVT>(-1, -1, -1);
    if (IsCrioLutJob(id)) return std::make_unique<InfosCRIO>(job, 70);
    if (IsPanoV1LutJob(id) || IsCephV1LutJob(id)) return std::make_unique<InfosCommon>();
    if (IsPanoLutJob(id)) return std::make_unique<InfosPANOV2>(job);
    if (IsCrCephLutJob(id)) return std::make_unique<InfosCRCEPH>(job, 0, 4);
    if (id == AlgorithmId::CEPHV4LINEAR) return std::make_unique<InfosCEPHV4>();
    if (IsCephLutJob(id) && id <= AlgorithmId::CEPHV2EDGES) {
        return std::make_unique<InfosCEPHV2>(job, CrFamily::ANTEROPOSTERIEUR, 3);
    }
    if (IsCephLutJob(id)) return std::make_unique<InfosCEPHV3>(job, CrFamily::ANTEROPOSTERIEUR, 4);
    if (IsEngineLutJob(id)) return std::make_unique<InfosZephane>(0);
    switch (id) {
        case AlgorithmId::BRIGHTNESS:
            return std::make_unique<InfosBrightnessEx>(0);
        case AlgorithmId::CONTRAST:
            return std::make_unique<InfosContrastEx>(0);
        case AlgorithmId::GAMMA:
            return std::make_unique<InfosGammaEx>(0);
        default:
            return nullptr;
    }
}

const std::string* FindSettingValue(const AlgorithmSettingItem& item, std::string_view key) {
    const auto found = std::find_if(item.values.begin(), item.values.end(),
                                    [key](const auto& value) { return value.first == key; });
    return found == item.values.end() ? nullptr : &found->second;
}

// Keys and the members of a record that they set.
template <class Record, class Value>
struct Setting {
    const char* key;
    Value Record::*value;
};

void Parse(const std::string& text, int& value) { value = ParseIntValue(text); }
void Parse(const std::string& text, double& value) { value = ParseDoubleValue(text); }
void Parse(const std::string& text, bool& value) { StringToBool(text, value); }

template <class Record, class Value, std::size_t N>
void ReadSettings(const AlgorithmSettingItem& item, const Setting<Record, Value> (&settings)[N],
                  Record& record) {
    for (const Setting<Record, Value>& setting : settings) {
        if (const std::string* text = FindSettingValue(item, setting.key))
            Parse(*text, record.*setting.value);
    }
}

// The values of prefix1 .. prefixN, in that order, as far as they are there. The count comes from the file
// and may be anything, so it only bounds the keys that are.
template <class Value>
void ReadList(const AlgorithmSettingItem& item, std::string_view prefix, int count,
              std::vector<Value>& list) {
    std::map<int, Value> found;
    for (const auto& [key, text] : item.values) {
        if (!key.starts_with(prefix)) continue;
        const int index = ParseIntValue(key.substr(prefix.size()));
        if (index < 1 || index > count || key != std::string(prefix) + FormatIntValue(index)) continue;
        Value value{};
        Parse(text, value);
        found.emplace(index, value);
    }
    if (found.empty()) return;
    list.clear();
    for (const auto& entry : found) list.push_back(entry.second);
}

constexpr Setting<CephTuning, int> kCephSettings[] = {
    {"clip128", &CephTuning::clip128},
    {"level", &CephTuning::level},
    {"k100", &CephTuning::k100},
    {"samplefrequency", &CephTuning::sampleFrequency},
    {"gauss1filtersize", &CephTuning::gauss1FilterSize},
    {"sigma1x100", &CephTuning::sigma1x100},
    {"s100", &CephTuning::s100},
    {"s200", &CephTuning::s200},
    {"histoborderpixelsize", &CephTuning::histoBorder},
};
constexpr Setting<CephTuning, bool> kCephFlags[] = {{"issubmentovertex", &CephTuning::submentoVertex}};

void ReadCephSettingItems(const AlgorithmSettingItem& item, InfosCEPHV2& infos) {
    // The key lacks a letter in the settings files.
    if (const std::string* text = FindSettingValue(item, "programidentifer")) {
        const int program = CrFamilyNameToId(*text);
        if (IsCrFamilyId(program)) infos.SetProgram(program);
    }
    if (const std::string* text = FindSettingValue(item, "filterstrength")) {
        infos.SetFilterStrength(static_cast<std::uint16_t>(ParseIntValue(*text)));
    }
    CephTuning tuning = infos.GetTuning();
    ReadSettings(item, kCephSettings, tuning);
    ReadSettings(item, kCephFlags, tuning);
    if (const std::string* text = FindSettingValue(item, "sizeofcoeffs")) {
        const int count = ParseIntValue(*text);
        ReadList(item, "clip128_coeff", count, tuning.clip128Coeffs);
        ReadList(item, "k100_coeff", count, tuning.k100Coeffs);
        ReadList(item, "de_coeff", count, tuning.deCoeffs);
    }
    infos.SetTuning(tuning);
}

constexpr Setting<PanoTuning, int> kPanoSettings[] = {
    {"level", &PanoTuning::level},
    {"samplefrequency", &PanoTuning::sampleFrequency},
    {"gauss1filtersize", &PanoTuning::gauss1FilterSize},
    {"gauss2filtersize", &PanoTuning::gauss2FilterSize},
    {"sigma1x100", &PanoTuning::sigma1x100},
    {"sigma2x100", &PanoTuning::sigma2x100},
    {"histoborderpixelsize", &PanoTuning::histoBorder},
};
constexpr Setting<PanoLutParameters, int> kPanoLutNumbers[] = {
    {"HistoMarginTop", &PanoLutParameters::histoMarginTop},
    {"HistoMarginLeft", &PanoLutParameters::histoMarginLeft},
    {"HistoMarginBottom", &PanoLutParameters::histoMarginBottom},
    {"HistoMarginRight", &PanoLutParameters::histoMarginRight},
};
constexpr Setting<PanoLutParameters, double> kPanoLutReals[] = {
    {"AutoPopBlackThreshold", &PanoLutParameters::autoPopBlackThreshold},
    {"AutoPopBlackMinThreshold", &PanoLutParameters::autoPopBlackMinThreshold},
    {"AutoLowPercent", &PanoLutParameters::autoLowPercent},
    {"AutoHighPercent", &PanoLutParameters::autoHighPercent},
    {"AutoMinRatio", &PanoLutParameters::autoMinRatio},
    {"AutoMaxRatio", &PanoLutParameters::autoMaxRatio},
    {"LowPercent", &PanoLutParameters::lowPercent},
    {"HighPercent", &PanoLutParameters::highPercent},
    {"CoeffGamma", &PanoLutParameters::coeffGamma},
};
constexpr Setting<PanoLutParameters, bool> kPanoLutFlags[] = {
    {"OldProcessing", &PanoLutParameters::oldProcessing},
    {"AutoBlackValueClipping", &PanoLutParameters::autoBlackValueClipping},
    {"InsertMarkersLR", &PanoLutParameters::insertMarkersLR},
    {"EnableLogging", &PanoLutParameters::enableLogging},
    {"OldSharpenization", &PanoLutParameters::oldSharpenization},
};

void ReadPanoSettingItems(const AlgorithmSettingItem& item, InfosPANOV2& infos) {
    PanoTuning tuning = infos.GetTuning();
    ReadSettings(item, kPanoSettings, tuning);
    if (const std::string* text = FindSettingValue(item, "sizeofcoeffs")) {
        const int count = ParseIntValue(*text);
        ReadList(item, "clip128_coeff", count, tuning.clip128Coeffs);
        ReadList(item, "k100_coeff", count, tuning.k100Coeffs);
    }
    infos.SetTuning(tuning);

    PanoLutParameters lut = infos.GetPanoLutParameters();
    ReadSettings(item, kPanoLutNumbers, lut);
    ReadSettings(item, kPanoLutReals, lut);
    ReadSettings(item, kPanoLutFlags, lut);
    if (const std::string* text = FindSettingValue(item, "LutModeUsed")) {
        const int mode = ParseIntValue(*text);
        if (mode >= PanoLutParameters::Linear && mode <= PanoLutParameters::SinglePowerGamma)
            lut.lutModeUsed = mode;
    }
    for (std::size_t band = 0; band < lut.subbands.size(); ++band) {
        const std::string* text = FindSettingValue(item, "Subband" + std::to_string(band + 1));
        if (text) lut.subbands[band] = ParseDoubleValue(*text);
    }
    infos.SetPanoLutParameters(lut);
}

void ReadSubbandSettingItems(const AlgorithmSettingItem& item, InfosTunedEnhanceFilter& infos) {
    for (std::size_t band = 0; band < infos.GetSubbands().size(); ++band) {
        const std::string* text = FindSettingValue(item, "subband" + std::to_string(band + 1));
        if (text) infos.SetSubband(band, ParseDoubleValue(*text));
    }
}

// Settings change the jobs that sharpen, and the linear ones of the generations with automatic curves.
bool TakesSettings(int id) {
    switch (id) {
        case AlgorithmId::ENHANCEFILTEREX:
        case AlgorithmId::CEPHV2BONE:
        case AlgorithmId::CEPHV2EDGES:
        case AlgorithmId::CEPHV3BONE:
        case AlgorithmId::CEPHV3EDGES:
            return true;
        case AlgorithmId::PANOV2LINEAR:
        case AlgorithmId::PANOV3LINEAR:
        case AlgorithmId::PANOV5LINEAR:
        case AlgorithmId::PANOV6LINEAR:
            return false;
        default:
            return IsPanoLutJob(id) && !IsPanoV1LutJob(id);
    }
}

}  // namespace

AlgorithmInfosGallery& AlgorithmInfosGallery::GetInstance() {
    static AlgorithmInfosGallery gallery(false);
    return gallery;
}

bool AlgorithmInfosGallery::Add(std::unique_ptr<InfosBase> infos) {
    if (!infos) return false;
    if (!m_allowDuplicates) {
        std::erase_if(m_entries, [&](const auto& entry) { return entry->IsSameKind(*infos); });
    }
    m_entries.push_back(std::move(infos));
    return true;
}

const InfosBase* AlgorithmInfosGallery::FindSameKind(const InfosBase& infos) const {
    for (const auto& entry : m_entries) {
        if (entry->IsSameKind(infos)) return entry.get();
    }
    return nullptr;
}

std::vector<const InfosBase*> AlgorithmInfosGallery::FindAll(int algorithmId) const {
    std::vector<const InfosBase*> found;
    const std::unique_ptr<InfosBase> probe = AlgorithmInfosFactory::CreateInfos(algorithmId, 0);
    for (const auto& entry : m_entries) {
        if (probe && entry->IsSameKind(*probe)) found.push_back(entry.get());
    }
    return found;
}

const InfosBase* AlgorithmInfosGallery::GetInfos(int algorithmId) const {
    const std::unique_ptr<InfosBase> probe = AlgorithmInfosFactory::CreateInfos(algorithmId, 0);
    return probe ? FindSameKind(*probe) : nullptr;
}

const InfosBase* AlgorithmInfosGallery::FindByName(std::string_view codeName) const {
    const int filter = FilterNameToId(codeName);
    return GetInfos(filter != AlgorithmId::None ? filter : LutJobNameToId(codeName));
}

std::unique_ptr<InfosBase> AlgorithmInfosFactory::CreateInfos(int algorithmId, int deviceFamily) {
    std::unique_ptr<InfosBase> infos = CreateFilterInfos(algorithmId, deviceFamily);
    if (!infos) infos = CreateLutInfos(algorithmId);
    return infos && infos->Validate() ? std::move(infos) : nullptr;
}

bool AlgorithmInfosFactory::HasFamilyInfos(int algorithmId) {
    const std::unique_ptr<InfosBase> infos = CreateInfos(algorithmId, 0);
    return infos && !dynamic_cast<const InfosCommon*>(infos.get());
}

std::unique_ptr<InfosBase> AlgorithmInfosFactory::CreateInfosFromSettings(const AlgorithmSettingItem& item) {
    if (!TakesSettings(item.algorithmId)) return nullptr;
    std::unique_ptr<InfosBase> infos = CreateInfos(item.algorithmId, 0);
    if (auto* ceph = dynamic_cast<InfosCEPHV2*>(infos.get())) ReadCephSettingItems(item, *ceph);
    if (auto* pano = dynamic_cast<InfosPANOV2*>(infos.get())) ReadPanoSettingItems(item, *pano);
    if (auto* tuned = dynamic_cast<InfosTunedEnhanceFilter*>(infos.get()))
        ReadSubbandSettingItems(item, *tuned);
    return infos;
}

void AlgorithmInfosFactory::ApplySettingItems(const std::vector<AlgorithmSettingItem>& items,
                                              AlgorithmInfosGallery& gallery,
                                              const std::function<bool(int deviceFamily)>& accepts,
                                              bool clearFirst) {
    if (clearFirst) gallery.Clear();
    for (const AlgorithmSettingItem& item : items) {
        if (accepts(item.deviceFamily)) gallery.Add(CreateInfosFromSettings(item));
    }
}
