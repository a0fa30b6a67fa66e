#pragma once

// Creates the algorithms of a chain with an eye on what else is enabled in it.
//
// Pairs: the enhancement filter and some LUT jobs were tuned together, so each is built to suit the other.
//
// Substitution: the user may shift the job of an intra-oral sensor to that of another sensor generation
// (TIMESHIFTINDEX). The filter of that generation comes with it, and so does its order of steps: up to QVT6
// the table is applied before the filter, from QVT7 on after it.

#include "processing/chain/StepInfo.h"

bool IsEnhanceFilter(int algorithmId);

class AlgorithmFactoryEx : public AlgorithmCreatorInterface {
  public:
    // The list is borrowed, and may grow.
    explicit AlgorithmFactoryEx(const StepInfoList& steps) : m_steps(steps) {}

    std::unique_ptr<AlgorithmSingleInputEx> Create(int algorithmId) override;

    // Follows the shift of the enabled LUT job; when that changes, FILTERING and LUTJOBS are out of date. A
    // shift that leads to no generation counts as none.
    void OnAlgorithmChanged();
    bool IsSubstitutionActive() const { return m_substituteLutJob != AlgorithmId::None; }
    bool IsReorderActive() const { return m_reorderActive; }

    // The steps in the order in which they are to run.
    std::vector<StepInfo*> GetStepsInOrder() const;

  private:
    const AlgoInfo* GetEnabledLutJob() const;
    bool IsEnhanceFilterEnabled() const;
    // Null where the plain algorithm is the right one.
    std::unique_ptr<AlgorithmSingleInputEx> CreateFilterFor(int lutJob) const;
    std::unique_ptr<AlgorithmSingleInputEx> CreatePairedJob(int lutJob) const;

    const StepInfoList& m_steps;
    int m_substituteLutJob = AlgorithmId::None;
    bool m_reorderActive = false;
};
