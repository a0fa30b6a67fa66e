#include "processing/chain/ImageProcessor.h"

#include <algorithm>

#include "datamodel/values/Paths.h"
#include "platform/ProgramFolder.h"
#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/chain/LookPresets.h"

using BrelmontDental::DataModule::JoinPath;

namespace {

constexpr const char* kSettingsFolder = "processings2DCustomSettings";

bool IsColorParameter(int algorithmId) {
    return algorithmId >= AlgorithmId::BRIGHTNESS && algorithmId <= AlgorithmId::GAMMA;
}

}  // namespace

ImageProcessor::~ImageProcessor() { ForgetNotifier(); }

void ImageProcessor::Reset() {
    ForgetNotifier();
    m_input = nullptr;
    m_deviceFamily = 0;
    m_defaultSelections.clear();
    m_needsUpdate = true;
    m_manager.reset();
    m_workImage.Release();
}

bool ImageProcessor::SetImage(const BDBuffer2D* input, int deviceFamily, const ChainOptions& options) {
    if (!input || !input->IsValid()) {
        Log("SetImage() failed! (Invalid source image)\n");
        return false;
    }
    // From here on there is no notifier to tell.
    Reset();
    m_input = input;
    m_deviceFamily = deviceFamily;
    if (!options.noDefaults) {
        AlgorithmInfosGallery& gallery = AlgorithmInfosGallery::GetInstance();
        gallery.Clear();
        std::vector<std::string> paths;
        if (LoadSettingsFolder(JoinPath(Platform::ProgramFolder(), kSettingsFolder), paths)) {
            ApplySettings(paths, gallery);
        }
    }

    const ChainConfiguration configuration = ProgramDefaultConfiguration(deviceFamily, *input, options);
    m_defaultSelections = configuration.defaultSelections;
    m_manager = std::make_unique<StepManager>(deviceFamily);
    m_manager->SetInput(input);
    BuildSteps(configuration, *m_manager);
    return ApplyDefaultSelections();
}

bool ImageProcessor::LoadSettingsFolder(const std::string&, std::vector<std::string>&) const { return false; }
bool ImageProcessor::ApplySettings(const std::vector<std::string>&, AlgorithmInfosGallery&) { return false; }
void ImageProcessor::FillGallery() const { AlgorithmInfosGallery::GetInstance().Clear(); }

bool ImageProcessor::ApplyDefaultSelections() {
    if (!IsReady()) return false;
    for (const auto& step : m_manager->GetSteps()) {
        if (!step->IsValid() || !step->ClearRegions()) return false;
        step->Invalidate();
        for (const AlgoInfo& entry : GetDefaultAlgorithms(step->GetStepId())) {
            if (!m_manager->SetAlgorithm(step->GetStepId(), entry.GetAlgorithmId(), true, entry.GetInfos())) {
                return false;
            }
        }
    }
    return true;
}

AlgoInfoList ImageProcessor::GetDefaultAlgorithms(int stepId) const {
    AlgoInfoList entries;
    for (const StepAlgorithm& selection : m_defaultSelections) {
        if (selection.stepId == stepId && HasStepAlgorithm(stepId, selection.algorithmId)) {
            entries.emplace_back(m_deviceFamily, selection.algorithmId, true);
        }
    }
    return entries;
}

bool ImageProcessor::Update(bool notify) {
    if (!IsReady()) {
        Log("Update() failed! (ImageProcessor integrity problem)\n");
        NotifyReset();
        return false;
    }
    EnforceExclusiveSteps();
    // Another image may have filled the gallery since.
    if (!m_manager->AreAllStepsUpToDate()) FillGallery();
    if (!m_manager->ApplySteps()) {
        Log("Update() failed! (Unable to apply the cascaded step treatments)\n");
        NotifyReset();
        return false;
    }
    m_needsUpdate = false;
    if (notify) NotifyLutWindow();
    Log("Update() successfully done.\n");
    return true;
}

// Whoever switches the only LUT job off gets the first one back.
void ImageProcessor::EnforceExclusiveSteps() {
    for (const auto& step : m_manager->GetSteps()) {
        if (!step->IsExclusive() || step->CountEnabledAlgorithms() == 1 || !step->DisableAll()) continue;
        m_manager->SetAlgorithm(step->GetStepId(), step->GetAlgorithmAt(0)->GetAlgorithmId(), true, nullptr);
    }
}

const BDBuffer2D* ImageProcessor::GetProcessedImage(bool* unprocessed) {
    const bool processed =
        IsReady() && ((!m_needsUpdate && m_manager->AreAllStepsUpToDate()) || Update(true));
    if (unprocessed) *unprocessed = !processed;
    return processed ? m_manager->GetOutput() : GetWorkImage();
}

const BDBuffer2D* ImageProcessor::GetWorkImage() {
    if (m_workImage.IsValid()) return &m_workImage;
    return m_input && m_input->IsValid() && m_input->CloneTo(m_workImage) ? &m_workImage : nullptr;
}

void ImageProcessor::ReleaseStepOutputs(int stepId) {
    if (IsReady()) m_manager->ReleaseStepOutputs(stepId);
}

void ImageProcessor::InvalidateStepsFrom(int stepId, bool all) {
    if (IsReady()) m_manager->InvalidateStepsFrom(stepId, all);
}

bool ImageProcessor::SetStepParameter(int stepId, int algorithmId, int value) {
    return LogChange(m_manager && m_manager->SetAlgorithmValue(stepId, algorithmId, value),
                     "SetStepParameter()", "successfully done.");
}

bool ImageProcessor::SetStepParameter(int stepId, int algorithmId, bool enabled, const InfosBase* infos) {
    return LogChange(m_manager && m_manager->SetAlgorithm(stepId, algorithmId, enabled, infos),
                     "SetStepParameter()", "successfully done.");
}

bool ImageProcessor::SetStepParameterEx(int stepId, int low, int high) {
    return LogChange(m_manager && m_manager->SetStepValues(stepId, low, high), "SetStepParameterEx()",
                     "succesfully done.");
}

bool ImageProcessor::SetStepParameters(int stepId, int algorithmId, bool enabled, int value) {
    return SetStepParameter(stepId, algorithmId, enabled, nullptr) &&
           SetStepParameter(stepId, algorithmId, value);
}

bool ImageProcessor::EnableStepAlgorithms(int stepId, bool enabled) {
    if (!m_manager || !IsValidProcessingStepId(stepId)) return false;
    for (int i = 0; i < m_manager->GetAlgorithmCount(stepId); ++i) {
        if (!SetStepParameter(stepId, m_manager->GetAlgorithmIdAt(stepId, i), enabled, nullptr)) return false;
    }
    return true;
}

bool ImageProcessor::SetColorParameter(int algorithmId, signed char value) {
    return IsReady() && IsColorParameter(algorithmId) &&
           m_manager->SetAlgorithmValue(ProcessingStepId::COLORS, algorithmId, value);
}

bool ImageProcessor::GetColorParameter(int algorithmId, signed char& value) const {
    int found = 0;
    if (!IsReady() || !IsColorParameter(algorithmId) ||
        !m_manager->GetAlgorithmValue(ProcessingStepId::COLORS, algorithmId, found)) {
        return false;
    }
    value = static_cast<signed char>(std::clamp(found, -128, 127));
    return true;
}

bool ImageProcessor::SetStepAlgorithmInfos(int stepId, int algorithmId, const InfosBase& infos) {
    StepInfo* step = FindStep(stepId);
    return step && step->SetAlgorithm(algorithmId, step->IsAlgorithmEnabled(algorithmId), &infos);
}

InfosBase* ImageProcessor::GetStepAlgorithmInfos(int stepId, int algorithmId) const {
    StepInfo* step = FindStep(stepId);
    return step ? step->GetAlgorithmInfos(algorithmId) : nullptr;
}

int ImageProcessor::ApplyStepOverride(int stepId, const std::string& parameter, const std::string& value) {
    StepInfo* step = FindStep(stepId);
    if (!step) return 0;
    int accepted = 0;
    for (const AlgoInfo& entry : step->GetAlgorithms()) {
        InfosBase* infos = step->GetAlgorithmInfos(entry.GetAlgorithmId());
        if (infos && infos->SetByName(parameter, value, m_input)) ++accepted;
    }
    return accepted;
}

int ImageProcessor::FindStepOfAlgorithm(int algorithmId) const {
    return m_manager ? m_manager->FindStepOfAlgorithm(algorithmId) : ProcessingStepId::None;
}

bool ImageProcessor::HasStepAlgorithm(int stepId, int algorithmId) const {
    return m_manager && m_manager->HasStepAlgorithm(stepId, algorithmId);
}

bool ImageProcessor::IsStepAlgorithmEnabled(int stepId, int algorithmId) const {
    return m_manager && m_manager->IsStepAlgorithmEnabled(stepId, algorithmId);
}

bool ImageProcessor::HasAdjustableValue(int algorithmId) const {
    return m_manager && StepManager::HasAdjustableValue(m_deviceFamily, algorithmId);
}

bool ImageProcessor::HasEngineLut(bool engineOnly, int* algorithmId) const {
    return m_manager && m_manager->HasEngineLut(engineOnly, algorithmId);
}

bool ImageProcessor::GetFlipState(int& state) const {
    if (!IsReady()) return false;
    state = GetPostProcessor()->GetState(AlgorithmId::FLIP_V) ? 1 : 0;
    return true;
}

bool ImageProcessor::GetRotationState(int& state) const {
    if (!IsReady()) return false;
    state = (GetPostProcessor()->GetState(AlgorithmId::ROTATE_180) ? 2 : 0) +
            (GetPostProcessor()->GetState(AlgorithmId::ROTATE_90R) ? 1 : 0);
    return true;
}

int ImageProcessor::GetLookPreset(int* reserved, int* presetCount) const {
    if (!IsReady()) return -1;
    const LookPreset look = FindLookPreset(*m_manager);
    if (reserved) *reserved = look.variant;
    if (presetCount) *presetCount = look.count;
    return look.number;
}

bool ImageProcessor::GetLookPresetInfo(int* reserved, int* presetCount) const {
    return GetLookPreset(reserved, presetCount) >= 0;
}

bool ImageProcessor::SetNotifier(NotifierCallback* notifier) {
    if (notifier) m_notifier = notifier;
    return notifier != nullptr;
}

void ImageProcessor::ForgetNotifier() {
    if (m_notifier) m_notifier->SetLut(nullptr);
    m_notifier = nullptr;
}

void ImageProcessor::NotifyLutWindow() {
    if (!m_notifier) return;
    const StepInfo* step = FindStep(m_notifier->GetWatchedStep());
    const AlgorithmSingleInputEx* job = step ? step->GetKeptAlgorithmAt(0) : nullptr;
    if (!job) return;
    m_notifier->SetLut(job->GetLut());
    m_notifier->SetDefaultLow(job->GetDefaultValue(0));
    m_notifier->SetDefaultHigh(job->GetDefaultValue2(0));
    m_notifier->SetRangeMin(0);
    m_notifier->SetRangeMax(m_input->GetMaxValue());
    if (m_notifier->SetWindow(step->GetValue(), step->GetValue2())) m_notifier->OnLutWindowChanged();
}

void ImageProcessor::NotifyReset() {
    if (!m_notifier) return;
    m_notifier->SetLut(nullptr);
    m_notifier->OnLutWindowReset();
}

void ImageProcessor::Log(const std::string& text) {
    if (!m_notifier || !IsReady()) return;
    m_notifier->QueueMessage(text);
    m_notifier->FlushMessages();
}

bool ImageProcessor::LogChange(bool done, const std::string& operation, const std::string& success) {
    Log(operation + " " + (done ? success : "failed! (Unable to update the current step)") + "\n");
    return done;
}
