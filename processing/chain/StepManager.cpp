#include "processing/chain/StepManager.h"

#include <algorithm>

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/algorithms/ParameterText.h"
#include "processing/chain/AdjustableValues.h"
#include "processing/engines/ZephaneLut.h"

bool StepManager::SetInput(const BDBuffer2D* input) {
    if (!input || !input->IsValid()) return false;
    m_input = input;
    m_output = nullptr;
    InvalidateStepsFrom(ProcessingStepId::PREPROCESSING, true);
    return true;
}

int StepManager::AddStep(int stepId, const AlgoInfoList& entries, bool exclusive, bool keepTreatments) {
    if (!IsReady() || GetStepCount() >= MaxSteps) return -1;
    m_steps.push_back(std::make_unique<StepInfo>(stepId, entries, exclusive, keepTreatments));
    return GetStepCount();
}

bool StepManager::ApplySteps() {
    if (!IsReady()) return false;
    if (AreAllStepsUpToDate()) return true;

    // The steps may free or replace their images from here on.
    m_output = nullptr;
    m_factory.OnAlgorithmChanged();
    const BDBuffer2D* image = m_input;
    for (StepInfo* step : m_factory.GetStepsInOrder()) {
        if (!step->SetInput(image) || !ApplyStep(*step)) return false;
        image = step->GetOutput();
    }
    m_output = image;
    m_postProcessingDue = true;
    return true;
}

bool StepManager::ApplyStep(StepInfo& step) {
    if (step.IsUpToDate()) return true;
    InvalidateFollowingSteps(step);
    LinkCompositeFilters(step, true);
    const bool applied = step.Apply(&m_factory);
    LinkCompositeFilters(step, false);
    return applied;
}

// A set is linked only while its step runs: a link is copied and compared along with the values, and the
// filter must know exactly the entries that are about to come.
void StepManager::LinkCompositeFilters(StepInfo& step, bool link) {
    for (const AlgoInfo& entry : step.GetAlgorithms()) {
        auto* infos = dynamic_cast<InfosAdjustment*>(step.GetAlgorithmInfos(entry.GetAlgorithmId()));
        if (!infos) continue;
        TrioFilter* filter = &m_bcgFilter;
        if (dynamic_cast<InfosHLS*>(infos)) filter = &m_hlsFilter;
        filter->ResetPart(infos->GetParameters().front());
        filter->Enable(entry.GetAlgorithmId(), entry.IsEnabled());
        infos->SetLinkedFilter(link ? filter : nullptr);
    }
}

bool StepManager::AreAllStepsUpToDate() const { return std::ranges::all_of(m_steps, &StepInfo::IsUpToDate); }

const BDBuffer2D* StepManager::GetOutput() {
    if (m_postProcessor.IsEmpty() || PostProcess(m_postProcessingDue) < 0) return m_output;
    m_postProcessingDue = false;
    return m_postProcessor.GetOutput();
}

int StepManager::PostProcess(bool restart) {
    if (m_postProcessor.IsEmpty() || (!restart && !m_postProcessor.HasPendingOperations())) return 0;
    if (!m_postProcessor.SetInput(m_output ? m_output : m_input)) return -1;
    m_postProcessor.Process(restart);
    return 1;
}

void StepManager::InvalidateStepsFrom(int stepId, bool all) {
    for (const auto& step : m_steps) {
        if (step->GetStepId() < stepId) continue;
        step->Invalidate();
        if (!all) return;
    }
}

void StepManager::InvalidateFollowingSteps(const StepInfo& step) {
    bool follows = false;
    for (StepInfo* other : m_factory.GetStepsInOrder()) {
        if (follows) other->Invalidate();
        follows = follows || other == &step;
    }
}

void StepManager::ReleaseStepOutputs(int stepId) {
    for (const auto& step : m_steps) {
        if (step->GetStepId() < stepId || step->GetOutput() == m_input) continue;
        step->FreeOutput();
        step->Invalidate();
        InvalidateFollowingSteps(*step);
        m_output = nullptr;
    }
}

bool StepManager::SetAlgorithm(int stepId, int algorithmId, bool enabled, const InfosBase* infos) {
    if (algorithmId == AlgorithmId::ENHANCEFILTER && m_deviceFamily >= DeviceFamily::UNKNOWN_SC &&
        m_deviceFamily <= DeviceFamily::KNOWN_SC) {
        algorithmId = AlgorithmId::ENHANCEFILTERQVT6;
    }
    if (!HasStepAlgorithm(stepId, algorithmId)) return false;
    if (IsGeometricOperation(algorithmId)) return SetGeometry(algorithmId, enabled);

    StepInfo& step = *FindStep(stepId);
    if (!step.IsValid()) return false;
    const bool wasEnabled = step.IsAlgorithmEnabled(algorithmId);
    const InfosBase* current = step.GetAlgorithmInfos(algorithmId);
    const bool valuesChange = infos && current && *infos != *current;

    if (enabled && step.IsExclusive()) step.DisableAll();
    step.SetAlgorithm(algorithmId, enabled, infos);
    if (enabled == wasEnabled && !(enabled && valuesChange)) return true;

    m_factory.OnAlgorithmChanged();
    step.Invalidate();
    InvalidateFollowingSteps(step);
    return true;
}

bool StepManager::SetGeometry(int algorithmId, bool enabled) {
    const bool isMirror = algorithmId == AlgorithmId::FLIP_H || algorithmId == AlgorithmId::FLIP_V;
    const bool adds = isMirror ? enabled != m_postProcessor.GetRequestedState(algorithmId) : enabled;
    return !adds || m_postProcessor.AddOperation(algorithmId);
}

bool StepManager::SetAlgorithmValue(int stepId, int algorithmId, int value) {
    const auto adjustable = FindAdjustableValue(m_deviceFamily, algorithmId);
    if (!adjustable || !HasStepAlgorithm(stepId, algorithmId)) return false;
    AlgoInfo changed = *FindStep(stepId)->FindAlgorithm(algorithmId);
    InfosBase* infos = changed.GetInfos();
    return infos && infos->SetByName(ParameterIdToName(adjustable->parameter, {}), FormatIntValue(value)) &&
           SetAlgorithm(stepId, algorithmId, changed.IsEnabled(), infos);
}

bool StepManager::SetStepValues(int stepId, int value, int value2) {
    StepInfo* step = FindStep(stepId);
    if (value < 0 || value2 < 0 || !GetKeptAlgorithm(stepId, 0) || !step->IsExclusive()) return false;
    // A step that has yet to run would find a window of its own.
    if (step->IsUpToDate() && value == step->GetValue() && value2 == step->GetValue2()) return true;
    step->SetValues(value, value2);
    InvalidateFollowingSteps(*step);
    return true;
}

bool StepManager::SetStepAlgorithmEnabled(int stepId, int algorithmId, bool enabled) {
    StepInfo* step = FindStep(stepId);
    if (!step) return false;
    if (enabled && IsGeometricOperation(algorithmId)) return m_postProcessor.AddOperation(algorithmId);
    return step->SetAlgorithm(algorithmId, enabled, nullptr);
}

bool StepManager::DisableAllAlgorithms() {
    if (!IsReady()) return false;
    for (const auto& step : m_steps) {
        if (!step->IsValid()) return false;
        step->DisableAll();
        step->DropPendingParameter();
        step->Invalidate();
    }
    m_postProcessor.Reset();
    return true;
}

StepInfo* StepManager::GetStepAt(int position) const {
    return IsReady() && position >= 0 && position < GetStepCount() ? m_steps[position].get() : nullptr;
}

StepInfo* StepManager::FindStep(int stepId) const {
    return IsReady() && IsValidProcessingStepId(stepId) ? ::FindStep(m_steps, stepId) : nullptr;
}

int StepManager::FindStepOfAlgorithm(int algorithmId) const {
    for (const auto& step : m_steps) {
        if (step->HasAlgorithm(algorithmId)) return step->GetStepId();
    }
    return ProcessingStepId::None;
}

bool StepManager::GetStepValue(int stepId, int& value) const {
    const StepInfo* step = FindStep(stepId);
    if (step) value = step->GetValue();
    return step != nullptr;
}

bool StepManager::GetStepValue2(int stepId, int& value2) const {
    const StepInfo* step = FindStep(stepId);
    if (step) value2 = step->GetValue2();
    return step != nullptr;
}

AlgorithmSingleInputEx* StepManager::GetKeptAlgorithm(int stepId, int index) const {
    const StepInfo* step = FindStep(stepId);
    return step ? step->GetKeptAlgorithmAt(index) : nullptr;
}

int StepManager::GetAlgorithmCount(int stepId) const {
    const StepInfo* step = FindStep(stepId);
    return step ? step->CountAlgorithms() : -1;
}

int StepManager::GetAlgorithmIdAt(int stepId, int index) const {
    const StepInfo* step = FindStep(stepId);
    const AlgoInfo* entry = step ? step->GetAlgorithmAt(index) : nullptr;
    return entry ? entry->GetAlgorithmId() : AlgorithmId::None;
}

bool StepManager::HasStepAlgorithm(int stepId, int algorithmId) const {
    const StepInfo* step = FindStep(stepId);
    return step && step->HasAlgorithm(algorithmId);
}

bool StepManager::IsStepAlgorithmEnabled(int stepId, int algorithmId) const {
    const StepInfo* step = FindStep(stepId);
    if (!step) return false;
    return IsGeometricOperation(algorithmId) ? m_postProcessor.GetState(algorithmId)
                                             : step->IsAlgorithmEnabled(algorithmId);
}

bool StepManager::HasAdjustableValue(int deviceFamily, int algorithmId) {
    return FindAdjustableValue(deviceFamily, algorithmId).has_value();
}

bool StepManager::GetAlgorithmValue(int stepId, int algorithmId, int& value) const {
    StepInfo* step = FindStep(stepId);
    const InfosBase* infos = step ? step->GetAlgorithmInfos(algorithmId) : nullptr;
    if (!infos) return false;
    const auto adjustable = FindAdjustableValue(m_deviceFamily, algorithmId);
    std::string text;
    if (!adjustable || !infos->GetByName(ParameterIdToName(adjustable->parameter, {}), text)) return false;
    value = ParseIntValue(text);
    return true;
}

bool StepManager::GetParameterRange(int stepId, int algorithmId, int& minimum, int& maximum) const {
    const auto adjustable = FindAdjustableValue(m_deviceFamily, algorithmId);
    if (!adjustable || !IsValidProcessingStepId(stepId)) return false;
    minimum = adjustable->minimum;
    maximum = adjustable->maximum;
    return true;
}

bool StepManager::GetAlgorithmValueAndRange(int stepId, int algorithmId, int& value, int& minimum,
                                            int& maximum) const {
    return GetAlgorithmValue(stepId, algorithmId, value) &&
           GetParameterRange(stepId, algorithmId, minimum, maximum);
}

bool StepManager::IsRadiologistLutActive() const {
    const auto* job = dynamic_cast<const AlgorithmLut*>(GetKeptAlgorithm(ProcessingStepId::LUTJOBS, 0));
    return job && job->IsRadiologistLut();
}

bool StepManager::HasEngineLut(bool engineOnly, int* algorithmId) const {
    if (engineOnly) {
        return dynamic_cast<const Algorithm_ZephaneFilter*>(GetKeptAlgorithm(ProcessingStepId::LUTJOBS, 0));
    }
    const StepInfo* step = FindStep(ProcessingStepId::LUTJOBS);
    if (!step) return false;
    for (const AlgoInfo& entry : step->GetAlgorithms()) {
        if (!dynamic_cast<const InfosZephane*>(entry.GetInfos())) continue;
        if (algorithmId) *algorithmId = entry.GetAlgorithmId();
        return true;
    }
    return false;
}
