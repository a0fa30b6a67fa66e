#include "processing/chain/StepInfo.h"

#include <algorithm>
#include <utility>

bool IsValidProcessingStepId(int id) {
    return id >= ProcessingStepId::PREPROCESSING && id <= ProcessingStepId::LOGOOVERLAY;
}

StepInfo* FindStep(const StepInfoList& steps, int stepId) {
    const auto found = std::ranges::find(steps, stepId, &StepInfo::GetStepId);
    return found == steps.end() ? nullptr : found->get();
}

StepInfo::StepInfo(int stepId, const AlgoInfoList& algorithms, bool exclusive, bool keepTreatments)
    : m_stepId(stepId), m_exclusive(exclusive), m_keepTreatments(keepTreatments) {
    for (const AlgoInfo& entry : algorithms) {
        m_algorithms.emplace_back(entry.GetDeviceFamily(), entry.GetAlgorithmId(), entry.IsEnabled());
    }
}

bool StepInfo::IsValid() const {
    return IsValidProcessingStepId(m_stepId) &&
           std::ranges::all_of(m_algorithms, IsValidAlgorithmId, &AlgoInfo::GetAlgorithmId);
}

int StepInfo::CountEnabledAlgorithms() const {
    return static_cast<int>(std::ranges::count_if(m_algorithms, &AlgoInfo::IsEnabled));
}

const AlgoInfo* StepInfo::GetAlgorithmAt(int index) const {
    return index >= 0 && index < CountAlgorithms() ? &m_algorithms[index] : nullptr;
}

const AlgoInfo* StepInfo::GetFirstEnabledAlgorithm() const {
    const auto found = std::ranges::find_if(m_algorithms, &AlgoInfo::IsEnabled);
    return found == m_algorithms.end() ? nullptr : &*found;
}

const AlgoInfo* StepInfo::FindAlgorithm(int algorithmId) const {
    const auto found = std::ranges::find(m_algorithms, algorithmId, &AlgoInfo::GetAlgorithmId);
    return found == m_algorithms.end() || !IsValidAlgorithmId(algorithmId) ? nullptr : &*found;
}

AlgoInfo* StepInfo::FindAlgorithm(int algorithmId) {
    return const_cast<AlgoInfo*>(std::as_const(*this).FindAlgorithm(algorithmId));
}

bool StepInfo::IsAlgorithmEnabled(int algorithmId) const {
    const AlgoInfo* entry = FindAlgorithm(algorithmId);
    return entry && entry->IsEnabled();
}

InfosBase* StepInfo::GetAlgorithmInfos(int algorithmId) {
    AlgoInfo* entry = FindAlgorithm(algorithmId);
    return entry ? entry->GetInfos() : nullptr;
}

bool StepInfo::SetAlgorithm(int algorithmId, bool enabled, const InfosBase* infos) {
    AlgoInfo* entry = FindAlgorithm(algorithmId);
    if (!entry) return false;
    entry->SetEnabled(enabled);
    entry->SetInfos(infos);
    return true;
}

bool StepInfo::DisableAll() {
    for (AlgoInfo& entry : m_algorithms) entry.SetEnabled(false);
    return !m_algorithms.empty();
}

bool StepInfo::ClearRegions() {
    for (AlgoInfo& entry : m_algorithms) {
        if (entry.GetInfos()) entry.GetInfos()->ClearList();
    }
    return !m_algorithms.empty();
}

void StepInfo::SetValues(int value, int value2) {
    const AlgoInfo* entry = GetFirstEnabledAlgorithm();
    if (!entry) return;
    m_value = value;
    m_value2 = value2;
    m_pendingFor = entry->GetAlgorithmId();
    m_upToDate = false;
}

bool StepInfo::SetInput(const BDBuffer2D* input) {
    if (!input || !input->IsValid()) return false;
    if (input != m_input) Invalidate();
    m_input = input;
    return true;
}

void StepInfo::Invalidate() {
    m_upToDate = false;
    m_needsFullRun = true;
}

const BDBuffer2D* StepInfo::GetOutput() const {
    if (m_outputShared) return m_input;
    return m_image.IsValid() ? &m_image : nullptr;
}

void StepInfo::FreeOutput() {
    if (!m_image.IsValid()) return;
    m_image.Release();
    Invalidate();
}

AlgorithmSingleInputEx* StepInfo::GetKeptAlgorithmAt(int index) const {
    if (index < 0 || index >= std::ssize(m_keptTreatments)) return nullptr;
    return m_keptTreatments[index].algorithm.get();
}

bool StepInfo::Apply(AlgorithmCreatorInterface* creator) {
    if (m_upToDate) return true;
    if (!IsValid() || !m_input || !m_input->IsValid()) return false;

    m_outputShared = CountEnabledAlgorithms() == 0;
    if (m_outputShared) {
        m_keptTreatments.clear();
        m_image.Release();
    }
    m_upToDate = m_outputShared ||
                 (PrepareOutput() && (m_keepTreatments ? RunChainKeeping(creator) : RunChain(creator)));
    m_needsFullRun = !m_upToDate;
    DropPendingParameter();
    return m_upToDate;
}

bool StepInfo::PrepareOutput() {
    const bool colours = std::ranges::any_of(m_algorithms, [](const AlgoInfo& entry) {
        const int id = entry.GetAlgorithmId();
        return entry.IsEnabled() && id >= AlgorithmId::BLUE1 && id <= AlgorithmId::COLOR2;
    });
    // A colour image keeps its alpha plane.
    const int components = colours ? std::max(m_input->components, 3) : m_input->components;
    const BDBuffer2DInfo format(m_input->width, m_input->height, components, m_input->bits);
    if (m_image.IsValid() && m_image.HasSameFormat(format)) return true;
    m_needsFullRun = true;
    return m_image.Create(format);
}

bool StepInfo::RunChain(AlgorithmCreatorInterface* creator) {
    AlgorithmChainerEx2 chainer(creator);
    for (const AlgoInfo& entry : m_algorithms) {
        if (entry.IsEnabled()) chainer.Add(entry);
    }
    m_keptTreatments.clear();
    const auto outcome = chainer.Run(*m_input, m_image, m_keepTreatments ? &m_keptTreatments : nullptr);
    m_value = outcome.value;
    m_value2 = outcome.value2;
    return outcome.succeeded;
}

bool StepInfo::RunChainKeeping(AlgorithmCreatorInterface* creator) {
    const int value = m_value;
    const int value2 = m_value2;
    const auto canApplyWindow = [this] {
        return m_keptTreatments.size() == 1 && m_keptTreatments[0].entry.GetAlgorithmId() == m_pendingFor;
    };
    const bool prepared = (!m_needsFullRun && canApplyWindow()) || RunChain(creator);
    if (prepared && (!canApplyWindow() || ApplyWindow(value, value2))) return true;
    m_value = 0;
    m_value2 = m_input->GetMaxValue();
    return false;
}

bool StepInfo::ApplyWindow(int value, int value2) {
    AlgorithmSingleInputEx& algorithm = *m_keptTreatments[0].algorithm;
    m_value = algorithm.GetValue(0);
    m_value2 = algorithm.GetValue2(0);
    // A job that works at another depth knows its own window more finely than the image's samples can say it.
    const bool isOwnWindow = value == algorithm.GetDefaultValue(0) && value2 == algorithm.GetDefaultValue2(0);
    if (!(isOwnWindow ? algorithm.ApplyDefaultParameters() : algorithm.SetParameter(value, value2, 0))) {
        // The picture stays as it is, but the algorithm may have stored the pair that it refused.
        algorithm.SetParameter(m_value, m_value2, 0);
        return true;
    }
    m_value = value;
    m_value2 = value2;
    return algorithm.ProcessPrepared();
}
