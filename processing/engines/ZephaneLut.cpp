#include "processing/engines/ZephaneLut.h"

#include <algorithm>

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/values/Paths.h"
#include "processing/algorithms/ParameterText.h"
#include "processing/engines/EnginePlaces.h"
#include "processing/engines/RadiologistMode.h"
#include "processing/filters/LogoStamper.h"

using BrelmontDental::DataModule::FileExistsUtf8;

namespace {

struct EngineJob {
    int id;
    int deviceFamily;
    int linearJob;
};

constexpr EngineJob kEngineJobs[] = {
    {AlgorithmId::CEPHV1ZEPHANE, DeviceFamily::CEPHV1, AlgorithmId::CEPHV1LINEAR},
    {AlgorithmId::CEPHV2ZEPHANE, DeviceFamily::CEPHV2, AlgorithmId::CEPHV2LINEAR},
    {AlgorithmId::CEPHV3ZEPHANE, DeviceFamily::CEPHV3, AlgorithmId::CEPHV3LINEAR},
    {AlgorithmId::CEPHV4ZEPHANE, DeviceFamily::CEPHV4, AlgorithmId::CEPHV4LINEAR},
    {AlgorithmId::PANOV2ZEPHANE, DeviceFamily::PANOV2, AlgorithmId::PANOV2LINEAR},
    {AlgorithmId::PANOV3ZEPHANE, DeviceFamily::PANOV3, AlgorithmId::PANOV3LINEAR},
    {AlgorithmId::PANOV4ZEPHANE, DeviceFamily::PANOV4, AlgorithmId::PANOV4LINEAR},
    {AlgorithmId::PANOV5ZEPHANE, DeviceFamily::PANOV5, AlgorithmId::PANOV5LINEAR},
    {AlgorithmId::PANOV6ZEPHANE, DeviceFamily::PANOV6, AlgorithmId::PANOV6LINEAR},
    {AlgorithmId::PANOV7ZEPHANE, DeviceFamily::PANOV7, AlgorithmId::PANOV7LINEAR},
    {AlgorithmId::PANOV8ZEPHANE, DeviceFamily::PANOV8, AlgorithmId::PANOV8LINEAR},
};

struct ReadyMadeLook {
    const char* bodyPart;
    int kind;
    const char* look;
    int program;
};

constexpr ReadyMadeLook kReadyMadeLooks[] = {
    {"CEPH", 3, "CEPH_MED_SHARPNESS_1", 1},   //
    {"CEPH", 3, "CEPH_HIGH_SHARPNESS_2", 2},  //
    {"CEPH", 3, "CEPH_HIGH_CT_RADIO_3", 3},   //
    {"PANO", 1, "PANO_STANDARD_+", 1},        //
    {"PANO", 1, "PANO_HIGH_SHARPNESS_++", 1},
};

}  // namespace

bool EngineLutJobToImageType(int algorithmId, int& deviceFamily) {
    const auto job = std::ranges::find(kEngineJobs, algorithmId, &EngineJob::id);
    if (job == std::end(kEngineJobs)) return false;
    deviceFamily = job->deviceFamily;
    return true;
}

int FirstLutJobOfFamily(int deviceFamily) {
    const auto job = std::ranges::find(kEngineJobs, deviceFamily, &EngineJob::deviceFamily);
    return job == std::end(kEngineJobs) ? 0 : job->linearJob;
}

std::unique_ptr<Algorithm_ZephaneFilter> CreateEngineAlgorithm(int algorithmId, const BufferTools* tools,
                                                               bool allowFallback) {
    int family = DeviceFamily::UNKNOWN;
    if (!EngineLutJobToImageType(algorithmId, family)) return nullptr;

    ZephaneProcessingBox box;
    ZephaneLooksMapping mapping;
    const bool loaded = box.Load(GetEngineDatabaseFolderBesideProgram("", family), kEngineMappingFile) ||
                        box.Load(GetEngineDatabaseFolder("", family), kEngineMappingFile);
    if (!loaded || !box.GetMapping(mapping) || mapping.header.imageType != family) {
        mapping = {};
    } else if (box.IsEnabled()) {
        return std::make_unique<Algorithm_ZephaneFilter>(tools, mapping);
    }
    return allowFallback ? std::make_unique<Algorithm_FallbackZephaneFilter>(tools, mapping) : nullptr;
}

bool IsEngineLutJobSupported(int algorithmId) {
    return CreateEngineAlgorithm(algorithmId, nullptr, false) != nullptr;
}

bool GetEngineParameterRange(int algorithmId, int& minimum, int& maximum) {
    const auto algorithm = CreateEngineAlgorithm(algorithmId, nullptr, true);
    return algorithm && algorithm->GetParameterRange(minimum, maximum);
}

bool ZephaneProcessingBox::Load(const std::string& folder, const std::string& fileName) {
    // Looks of an earlier file must not pass for those of one that has none in order.
    m_mapping = {};
    return !folder.empty() && ReadLooksMappingFile(GetConfiguredPath(folder, fileName), m_mapping) &&
           ResolveConfiguredFile(folder, m_mapping.header.databasePath) &&
           ResolveConfiguredFile(folder, m_mapping.header.enginePath);
}

bool ZephaneProcessingBox::IsValid() const {
    const ZephaneMappingHeader& header = m_mapping.header;
    return !IsGenericFamily(header.imageType) && FileExistsUtf8(header.databasePath) &&
           FileExistsUtf8(header.enginePath);
}

bool ZephaneProcessingBox::GetMapping(ZephaneLooksMapping& mapping) const {
    if (!IsValid()) return false;
    mapping = m_mapping;
    return true;
}

bool Algorithm_ZephaneFilter::Init(const BDBuffer2D& input) {
    m_engineAlgorithm.reset();
    m_inputSet = false;
    m_pixelSizeClamped = false;
    ZephaneLookMapping look;
    if (!SelectLook(m_choice.GetStrength(), look)) return false;

    const EngineRunConfiguration run{
        .enginePath = m_mapping.header.enginePath,
        .databasePath = m_mapping.header.databasePath,
        .look = look.look,
        .bodyPart = look.bodyPart,
        .projection = look.projection,
        .monochromeType = m_choice.GetMonochromeType() == -1 ? 2 : m_choice.GetMonochromeType(),
        .pixelSizeX = LimitPixelSize(m_choice.GetImagerPixelSizeX()),
        .pixelSizeY = LimitPixelSize(m_choice.GetImagerPixelSizeY()),
        .clahe = look.clahe,
        .linToLog = m_mapping.linToLog,
    };
    const int job = FirstLutJobOfFamily(m_mapping.header.imageType);
    auto algorithm =
        WrapAtEngineDepth(m_tools, std::make_unique<Algorithm_RadiologistFilterEx>(m_tools, run, job));
    if (!algorithm->Init(input)) return false;
    m_engineAlgorithm = std::move(algorithm);
    return true;
}

float Algorithm_ZephaneFilter::LimitPixelSize(float millimetres) {
    const auto lowest = static_cast<float>(m_mapping.pixelSizeRange.min * 0.001);
    const auto highest = static_cast<float>(m_mapping.pixelSizeRange.max * 0.001);
    if (millimetres >= lowest && millimetres <= highest) return millimetres;
    m_pixelSizeClamped = true;
    return millimetres > highest ? highest : lowest;
}

bool Algorithm_ZephaneFilter::SetInput(const BDBuffer2D& input) {
    m_inputSet = m_engineAlgorithm && m_engineAlgorithm->SetInput(input);
    return m_inputSet;
}

bool Algorithm_ZephaneFilter::Process(BDBuffer2D& output) {
    if (!m_inputSet || !m_engineAlgorithm->Process(output)) return false;
    m_lastOutput = &output;
    // The spanner would cover the warning, and pass the raw image off as the engine's picture.
    return !m_pixelSizeClamped || m_engineAlgorithm->HasWarned() ||
           StampCorners(output, output, StampId::Spanner);
}

bool Algorithm_ZephaneFilter::StampCorners(const BDBuffer2D& input, BDBuffer2D& output, int stampId) const {
    Algorithm_LogoStamper stamper(m_tools, StampCorner::All, 0, 25, 25);
    return stamper.SetStamp(stampId) && stamper.Run(input, output);
}

bool Algorithm_ZephaneFilter::SetInfos(const InfosBase& infos) {
    if (!dynamic_cast<const InfosZephane*>(&infos)) return false;
    m_choice.CopyWithDefaults(infos);
    return true;
}

bool Algorithm_ZephaneFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) {
    return m_engineAlgorithm && m_engineAlgorithm->GetValueRange(input, low, high, channel);
}

bool Algorithm_ZephaneFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return m_engineAlgorithm && m_engineAlgorithm->FillLutChannel(value, value2, lut, channel);
}

bool Algorithm_ZephaneFilter::GetParameterRange(int& minimum, int& maximum) const {
    if (GetLookCount() == 0) return false;
    minimum = 0;
    maximum = GetLookCount() - 1;
    return true;
}

bool Algorithm_ZephaneFilter::SelectLook(int value, ZephaneLookMapping& look) const {
    const auto found = m_mapping.looks.find(FormatIntValue(value));
    if (value < 0 || value >= GetLookCount() || found == m_mapping.looks.end()) return false;
    look = found->second;
    return true;
}

bool Algorithm_ZephaneFilter::GetCurrentLook(int& program, int& variant, int& kind) const {
    ZephaneLookMapping selected;
    if (!SelectLook(m_choice.GetStrength(), selected)) return false;
    for (const ReadyMadeLook& look : kReadyMadeLooks) {
        if (selected.bodyPart != look.bodyPart) continue;
        variant = 0;
        kind = look.kind;
        if (selected.look != look.look) continue;
        program = look.program;
        return true;
    }
    return false;
}

bool Algorithm_FallbackZephaneFilter::Process(BDBuffer2D& output) {
    m_lastOutput = &output;
    return m_input && StampCorners(*m_input, output, StampId::Notice);
}

bool Algorithm_FallbackZephaneFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned) {
    low = 0;
    high = input.GetMaxValue();
    return true;
}

bool Algorithm_FallbackZephaneFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return lut.FillSpan(value, value2, static_cast<int>(channel));
}
