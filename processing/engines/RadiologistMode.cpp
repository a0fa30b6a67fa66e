#include "processing/engines/RadiologistMode.h"

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/values/Paths.h"
#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/engines/EngineCall.h"
#include "processing/engines/EnginePlaces.h"
#include "processing/filters/LateralityMarker.h"

using BrelmontDental::DataModule::FileExistsUtf8;

std::unique_ptr<AlgorithmLut> CreateRadiologistAlgorithm(int algorithmId, const BufferTools* tools) {
    if (!IsRadiologistLutJob(algorithmId)) return nullptr;
    RadiologistProcessingBox box;
    const auto isOnIn = [&](const std::string& folder) {
        return box.Load(folder, kRadiologistConfigurationFile) && box.IsEnabled();
    };
    if (!isOnIn(GetRadiologistFolderBesideProgram()) && !isOnIn(GetRadiologistFolder())) return nullptr;

    EngineLookMapping mapping;
    RadiologistConfiguration installed;
    if (!box.FindMapping(AlgorithmIdToEngineName(algorithmId), mapping) || !mapping.enabled ||
        !box.GetConfiguration(installed)) {
        return nullptr;
    }
    // Only a parameter set could tell the filter the size of the pixels.
    if (!AlgorithmInfosFactory::CreateInfos(algorithmId, DeviceFamily::UNKNOWN)) return nullptr;

    EngineRunConfiguration run;
    run.enginePath = installed.enginePath;
    run.databasePath = installed.databasePath;
    run.look = mapping.look;
    run.bodyPart = mapping.bodyPart;
    run.projection = mapping.projection;
    return WrapAtEngineDepth(tools, std::make_unique<Algorithm_RadiologistFilter>(tools, run, algorithmId));
}

bool IsRadiologistAlgorithmAvailable(int algorithmId) {
    return CreateRadiologistAlgorithm(algorithmId, nullptr) != nullptr;
}

std::unique_ptr<AlgorithmLutWithAdapter> WrapAtEngineDepth(
    const BufferTools* tools, std::unique_ptr<Algorithm_RadiologistFilter> filter) {
    return std::make_unique<AlgorithmLutWithAdapter>(tools, std::move(filter), 14);
}

bool RadiologistProcessingBox::Load(const std::string& folder, const std::string& fileName) {
    return !folder.empty() &&
           ReadRadiologistConfigurationFile(GetConfiguredPath(folder, fileName), m_configuration) &&
           ResolveConfiguredFile(folder, m_configuration.databasePath) &&
           ResolveConfiguredFile(folder, m_configuration.mappingPath) &&
           ResolveConfiguredFile(folder, m_configuration.enginePath) &&
           ReadRadiologistMappingFile(m_configuration.mappingPath, m_mappings);
}

bool RadiologistProcessingBox::IsValid() const {
    return FileExistsUtf8(m_configuration.databasePath) && FileExistsUtf8(m_configuration.mappingPath) &&
           FileExistsUtf8(m_configuration.enginePath);
}

bool RadiologistProcessingBox::GetConfiguration(RadiologistConfiguration& configuration) const {
    if (!IsValid()) return false;
    configuration = m_configuration;
    return true;
}

bool RadiologistProcessingBox::FindMapping(const std::string& algorithmName,
                                           EngineLookMapping& mapping) const {
    const auto found = m_mappings.find(algorithmName);
    if (found == m_mappings.end() || !IsValid()) return false;
    mapping = found->second;
    return true;
}

Algorithm_RadiologistFilter::Algorithm_RadiologistFilter(const BufferTools* tools,
                                                         const EngineRunConfiguration& configuration,
                                                         int lutJob)
    : AlgorithmLut(tools, LutJobIndex::RADIOLOGIST), m_configuration(configuration), m_lutJob(lutJob) {}

bool Algorithm_RadiologistFilter::Init(const BDBuffer2D& input) {
    m_engine.reset();
    m_input = nullptr;
    if (!IsSixteenBitGray(input) || !m_configuration.IsValid() || !AlgorithmSingleInputEx::Init(input))
        return false;
    auto engine = CreateEngine(m_configuration.enginePath);
    if (!engine || !engine->IsLoaded()) return false;
    engine->MakeConnectionString(m_configuration.databasePath);
    m_engine = std::move(engine);
    return true;
}

bool Algorithm_RadiologistFilter::SetInput(const BDBuffer2D& input) {
    m_input = nullptr;
    return m_engine && IsSixteenBitGray(input) && AlgorithmSingleInputEx::SetInput(input);
}

bool Algorithm_RadiologistFilter::Process(BDBuffer2D& output) {
    if (!m_input || !RunEngineOnBuffers(*m_input, output, *m_engine, m_configuration)) return false;
    return !ShouldInsertLateralityMarkers(m_lutJob) ||
           LateralityMarkerProcessor(m_tools, m_lutJob, output).Process();
}

bool Algorithm_RadiologistFilter::SetInfos(const InfosBase& infos) {
    return SetMonochromeType(infos.GetMonochromeType()) &&
           SetPixelSize(infos.GetPixelSizeX(), infos.GetPixelSizeY());
}

bool Algorithm_RadiologistFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned) {
    low = 0;
    high = input.GetMaxValue();
    return true;
}

bool Algorithm_RadiologistFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return lut.FillSpan(value, value2, static_cast<int>(channel));
}

bool Algorithm_RadiologistFilter::SetText(std::string& field, const std::string& text) {
    if (text.empty()) return false;
    field = text;
    return true;
}

bool Algorithm_RadiologistFilter::SetMonochromeType(int type) {
    if (type != 1 && type != 2) return false;
    m_configuration.monochromeType = type;
    return true;
}

bool Algorithm_RadiologistFilter::SetPixelSize(float x, float y) {
    if (!(x > 0 && y > 0)) return false;
    m_configuration.pixelSizeX = x;
    m_configuration.pixelSizeY = y;
    return true;
}

bool Algorithm_RadiologistFilter::SetConfiguration(const EngineRunConfiguration& configuration) {
    if (!configuration.IsValid()) return false;
    m_configuration = configuration;
    return true;
}

std::unique_ptr<Zephane_Engine> Algorithm_RadiologistFilter::CreateEngine(
    const std::string& enginePath) const {
    return std::make_unique<Zephane_Engine>(enginePath, "", true);
}

std::unique_ptr<Zephane_Engine> Algorithm_RadiologistFilterEx::CreateEngine(
    const std::string& enginePath) const {
    return std::make_unique<Zephane_EngineEx>(enginePath, "", true);
}
