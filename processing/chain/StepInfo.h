#pragma once

// One stage of an image's processing: the algorithms that may run in it, the image that it gets and the image
// that it makes. A step that is up to date does not run again, and one without an enabled algorithm hands its
// input on. A step that keeps its treatments holds on to the algorithm that ran, so that another window costs
// no more than that algorithm's table.
//
// Changes belong to the StepManager, which knows what else they make out of date.

#include <memory>
#include <vector>

#include "processing/chain/AlgorithmChainer.h"

bool IsValidProcessingStepId(int id);

class StepInfo {
  public:
    // The entries get default parameter sets, whatever those of the given ones hold.
    StepInfo(int stepId, const AlgoInfoList& algorithms, bool exclusive, bool keepTreatments);
    // Algorithms and later steps keep the address of the step's image.
    StepInfo(const StepInfo&) = delete;
    StepInfo& operator=(const StepInfo&) = delete;

    int GetStepId() const { return m_stepId; }
    // All identifiers exist.
    bool IsValid() const;
    // One algorithm is enabled at a time.
    bool IsExclusive() const { return m_exclusive; }
    bool KeepsTreatments() const { return m_keepTreatments; }

    // The entries, in the order in which they run. Null and false for one that the step does not have.
    const AlgoInfoList& GetAlgorithms() const { return m_algorithms; }
    int CountAlgorithms() const { return static_cast<int>(m_algorithms.size()); }
    int CountEnabledAlgorithms() const;
    const AlgoInfo* GetAlgorithmAt(int index) const;
    const AlgoInfo* GetFirstEnabledAlgorithm() const;
    const AlgoInfo* FindAlgorithm(int algorithmId) const;
    AlgoInfo* FindAlgorithm(int algorithmId);
    bool HasAlgorithm(int algorithmId) const { return FindAlgorithm(algorithmId) != nullptr; }
    bool IsAlgorithmEnabled(int algorithmId) const;
    InfosBase* GetAlgorithmInfos(int algorithmId);

    // Without a set the entry keeps its values.
    bool SetAlgorithm(int algorithmId, bool enabled, const InfosBase* infos);
    // Both are false for a step without entries. ClearRegions is InfosBase::ClearList for every entry.
    bool DisableAll();
    bool ClearRegions();

    // The window: the pair of the last algorithm that ran, or the one that waits for the next Apply.
    int GetValue() const { return m_value; }
    int GetValue2() const { return m_value2; }
    bool IsParameterPending() const { return m_pendingFor != AlgorithmId::None; }
    // Asks for another window of the algorithm that is enabled now. Apply forgets it when another one is
    // enabled by then, and when the algorithm refuses it.
    void SetValues(int value, int value2);
    void DropPendingParameter() { m_pendingFor = AlgorithmId::None; }

    // The image is borrowed; false for one without pixels.
    bool SetInput(const BDBuffer2D* input);
    bool IsUpToDate() const { return m_upToDate; }
    // The next Apply starts from new algorithms.
    void Invalidate();
    // Without a creator the algorithms come from CreateAlgorithm.
    bool Apply(AlgorithmCreatorInterface* creator);

    const BDBuffer2D* GetInput() const { return m_input; }
    // Null before the first run; the input itself when nothing is enabled.
    const BDBuffer2D* GetOutput() const;
    bool IsOutputShared() const { return m_outputShared; }
    // Gives the memory of the step's own image back.
    void FreeOutput();

    // The algorithms of the last run, if the step keeps them; they last until it runs anew.
    AlgorithmSingleInputEx* GetKeptAlgorithmAt(int index) const;

  private:
    bool PrepareOutput();
    bool RunChain(AlgorithmCreatorInterface* creator);
    bool RunChainKeeping(AlgorithmCreatorInterface* creator);
    bool ApplyWindow(int value, int value2);

    const int m_stepId;
    const bool m_exclusive;
    const bool m_keepTreatments;
    AlgoInfoList m_algorithms;

    const BDBuffer2D* m_input = nullptr;
    BDImage m_image;
    bool m_outputShared = false;
    std::vector<KeptTreatment> m_keptTreatments;

    int m_value = 0;
    int m_value2 = 0;
    int m_pendingFor = AlgorithmId::None;  // the algorithm that has yet to get the window
    bool m_upToDate = false;
    bool m_needsFullRun = true;  // more than the window has changed
};

using StepInfoList = std::vector<std::unique_ptr<StepInfo>>;

// The first step with this identifier, or null.
StepInfo* FindStep(const StepInfoList& steps, int stepId);
