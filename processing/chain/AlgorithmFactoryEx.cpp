#include "processing/chain/AlgorithmFactoryEx.h"

#include <algorithm>

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/filters/CrioV2Lut.h"
#include "processing/filters/EnhanceFilters.h"
#include "processing/filters/PanoFilters.h"

namespace {

// Presets of the multi-resolution filter, and the depth that it knows.
constexpr int kQvt7Sharpen = 7;
constexpr int kQvt8Sharpen = 8;
constexpr int kCrioEnhance = 11;
constexpr int kMultiResolutionBits = 12;

bool FiltersAfterTable(int lutJob) {
    return lutJob >= AlgorithmId::QVT5PERIO && lutJob <= AlgorithmId::QVT6DEJ;
}

int EnhanceFilterForLutJob(int lutJob) {
    if (!FiltersAfterTable(lutJob)) return AlgorithmId::ENHANCEFILTER;
    return lutJob <= AlgorithmId::QVT5DEJ ? AlgorithmId::ENHANCEFILTERQVT5HR : AlgorithmId::ENHANCEFILTERQVT6;
}

std::unique_ptr<AlgorithmSingleInputEx> CreateMultiResolution(int preset, bool withAdapter) {
    auto filter = std::make_unique<Algorithm_MultiResolutionFilter>(nullptr, preset);
    if (!withAdapter) return filter;
    return std::make_unique<AlgorithmFilterWithAdapter>(nullptr, std::move(filter), kMultiResolutionBits);
}

}  // namespace

bool IsEnhanceFilter(int algorithmId) {
    return algorithmId == AlgorithmId::ENHANCEFILTER || algorithmId == AlgorithmId::ENHANCEFILTEREX ||
           (algorithmId >= AlgorithmId::ENHANCEFILTERQVT5HR && algorithmId <= AlgorithmId::ENHANCEFILTERQVT6);
}

std::unique_ptr<AlgorithmSingleInputEx> AlgorithmFactoryEx::Create(int algorithmId) {
    int id = algorithmId;
    int lutJob = m_substituteLutJob;
    if (IsSubstitutionActive()) {
        if (IsEnhanceFilter(id)) id = EnhanceFilterForLutJob(lutJob);
        if (IsIntraOralLutJob(id)) id = lutJob;
    } else if (const AlgoInfo* enabled = GetEnabledLutJob()) {
        lutJob = enabled->GetAlgorithmId();
    }
    auto algorithm = id == AlgorithmId::ENHANCEFILTER ? CreateFilterFor(lutJob) : CreatePairedJob(id);
    return algorithm ? std::move(algorithm) : CreateAlgorithm(id);
}

std::unique_ptr<AlgorithmSingleInputEx> AlgorithmFactoryEx::CreateFilterFor(int lutJob) const {
    // These jobs enhance by themselves.
    if (IsCrPanoLutJob(lutJob) || IsCrioV2LutJob(lutJob)) {
        return std::make_unique<Algorithm_IdentityFilter>(nullptr);
    }
    if (IsCrioV1LutJob(lutJob)) return CreateMultiResolution(kCrioEnhance, true);
    if (!IsIntraOralLutJob(lutJob) || FiltersAfterTable(lutJob)) return nullptr;

    const StepInfo* filtering = FindStep(m_steps, ProcessingStepId::FILTERING);
    const bool deep =
        filtering && filtering->GetInput() && filtering->GetInput()->bits > kMultiResolutionBits;
    return CreateMultiResolution(IsQvt8LutJob(lutJob) ? kQvt8Sharpen : kQvt7Sharpen, deep);
}

std::unique_ptr<AlgorithmSingleInputEx> AlgorithmFactoryEx::CreatePairedJob(int lutJob) const {
    if (IsCrPanoLutJob(lutJob)) {
        const StepInfo* filtering = FindStep(m_steps, ProcessingStepId::FILTERING);
        if (!filtering || !filtering->IsAlgorithmEnabled(AlgorithmId::ENHANCEFILTER)) return nullptr;
        const int job = LutJobIndex::CRPANOLINEAR_ENHANCED + (lutJob - AlgorithmId::CRPANOLINEAR);
        return std::make_unique<Algorithm_PANOFilter>(nullptr, job);
    }
    if (IsCrioV2LutJob(lutJob)) {
        auto algorithm = CreateAlgorithm(lutJob);
        // In radiologist mode it is another one.
        if (auto* job = dynamic_cast<Algorithm_CRIOV2Filter*>(algorithm.get())) {
            job->SetEnhance(IsEnhanceFilterEnabled());
        }
        return algorithm;
    }
    // The later sensors share the tables of QVT7.
    int generation = 0;
    int mode = 0;
    if ((IsQvt8LutJob(lutJob) || IsQvt9LutJob(lutJob)) && QvtLutJobToSensorIndex(lutJob, generation) &&
        QvtLutJobToMode(lutJob, generation, mode)) {
        return CreateAlgorithm(AlgorithmId::QVT7PERIO + mode);
    }
    return nullptr;
}

const AlgoInfo* AlgorithmFactoryEx::GetEnabledLutJob() const {
    const StepInfo* step = FindStep(m_steps, ProcessingStepId::LUTJOBS);
    return step ? step->GetFirstEnabledAlgorithm() : nullptr;
}

bool AlgorithmFactoryEx::IsEnhanceFilterEnabled() const {
    const StepInfo* step = FindStep(m_steps, ProcessingStepId::FILTERING);
    if (!step) return false;
    const auto found =
        std::ranges::find_if(step->GetAlgorithms(), IsEnhanceFilter, &AlgoInfo::GetAlgorithmId);
    return found != step->GetAlgorithms().end() && found->IsEnabled();
}

void AlgorithmFactoryEx::OnAlgorithmChanged() {
    const AlgoInfo* job = GetEnabledLutJob();
    const InfosBase* infos = job ? job->GetInfos() : nullptr;
    int substitute = AlgorithmId::None;
    const bool shifted = infos && infos->GetType() != 0 &&
                         infos->ShiftLutJob(job->GetAlgorithmId(), infos->GetType(), substitute);
    if (substitute == m_substituteLutJob) return;

    m_substituteLutJob = substitute;
    StepInfo* filtering = FindStep(m_steps, ProcessingStepId::FILTERING);
    m_reorderActive =
        shifted && filtering && FiltersAfterTable(job->GetAlgorithmId()) != FiltersAfterTable(substitute);
    if (filtering) filtering->Invalidate();
    FindStep(m_steps, ProcessingStepId::LUTJOBS)->Invalidate();
}

std::vector<StepInfo*> AlgorithmFactoryEx::GetStepsInOrder() const {
    std::vector<StepInfo*> order;
    for (const auto& step : m_steps) order.push_back(step.get());
    if (m_reorderActive) {
        std::iter_swap(std::ranges::find(order, ProcessingStepId::FILTERING, &StepInfo::GetStepId),
                       std::ranges::find(order, ProcessingStepId::LUTJOBS, &StepInfo::GetStepId));
    }
    return order;
}
