#pragma once

// The steps of one image. The manager runs them in order, each on the output of the one before, and takes
// every change to the right step, which makes that step and those after it out of date. Only these run again.
// Mirrors and turns belong to no step: they act on the finished picture.
//
// Steps and algorithms are named by ProcessingStepId and AlgorithmId. Failure is a false or null, also for a
// step or an algorithm that is not there.

#include "processing/chain/AlgorithmFactoryEx.h"
#include "processing/chain/PostProcessor.h"
#include "processing/filters/ColourFilters.h"

class StepManager {
  public:
    static constexpr int MaxSteps = 8;

    explicit StepManager(int deviceFamily) : m_deviceFamily(deviceFamily) {}
    StepManager(const StepManager&) = delete;
    StepManager& operator=(const StepManager&) = delete;

    int GetDeviceFamily() const { return m_deviceFamily; }
    // The image is borrowed; false for one without pixels.
    bool SetInput(const BDBuffer2D* input);
    bool IsReady() const { return m_input && m_input->IsValid(); }
    // The new number of steps; -1 without an input, and when there is no room.
    int AddStep(int stepId, const AlgoInfoList& entries, bool exclusive, bool keepTreatments);

    // Running.
    bool ApplySteps();
    bool AreAllStepsUpToDate() const;
    // The picture of the last complete run, mirrored and turned; null when there is none.
    const BDBuffer2D* GetOutput();
    // Applies the mirrors and turns that wait: 1 when it did, 0 when there were none, -1 without an image.
    int PostProcess(bool restart);
    // The first step with this or a higher identifier, or all of them.
    void InvalidateStepsFrom(int stepId, bool all);
    // Gives back the memory of the steps with this or a higher identifier, which will have to run again.
    void ReleaseStepOutputs(int stepId);

    // Changes.
    // Without a set the algorithm keeps its values. Enabling one of an exclusive step disables the others.
    // Enabling a rotation turns the picture once more; disabling it does nothing.
    bool SetAlgorithm(int stepId, int algorithmId, bool enabled, const InfosBase* infos);
    // The adjustable value (AdjustableValues.h); the algorithm stays enabled or disabled.
    bool SetAlgorithmValue(int stepId, int algorithmId, int value);
    // The window of an exclusive step that keeps its treatments and has run.
    bool SetStepValues(int stepId, int value, int value2);
    // Only the flag: nothing becomes out of date. Enabling a mirror or a turn adds it.
    bool SetStepAlgorithmEnabled(int stepId, int algorithmId, bool enabled);
    // Mirrors and turns too.
    bool DisableAllAlgorithms();

    // Steps, in the order in which they were added.
    const StepInfoList& GetSteps() const { return m_steps; }
    bool IsEmpty() const { return m_steps.empty(); }
    int GetStepCount() const { return static_cast<int>(m_steps.size()); }
    StepInfo* GetStepAt(int position) const;
    StepInfo* FindStep(int stepId) const;
    int FindStepOfAlgorithm(int algorithmId) const;  // ProcessingStepId::None when no step has it
    bool GetStepValue(int stepId, int& value) const;
    bool GetStepValue2(int stepId, int& value2) const;
    AlgorithmSingleInputEx* GetKeptAlgorithm(int stepId, int index) const;
    PostProcessor& GetPostProcessor() { return m_postProcessor; }

    // Algorithms.
    int GetAlgorithmCount(int stepId) const;            // -1 without the step
    int GetAlgorithmIdAt(int stepId, int index) const;  // 0 without the entry
    bool HasStepAlgorithm(int stepId, int algorithmId) const;
    // For mirrors and turns PostProcessor::GetState.
    bool IsStepAlgorithmEnabled(int stepId, int algorithmId) const;
    static bool HasAdjustableValue(int deviceFamily, int algorithmId);
    bool GetAlgorithmValue(int stepId, int algorithmId, int& value) const;
    bool GetParameterRange(int stepId, int algorithmId, int& minimum, int& maximum) const;
    bool GetAlgorithmValueAndRange(int stepId, int algorithmId, int& value, int& minimum, int& maximum) const;

    // The LUT job that ran last was that of the radiologist mode.
    bool IsRadiologistLutActive() const;
    // With engineOnly: the LUT job that ran last was the engine's. Without: a job of the engine is on offer;
    // its identifier goes to the output.
    bool HasEngineLut(bool engineOnly, int* algorithmId = nullptr) const;

  private:
    bool SetGeometry(int algorithmId, bool enabled);
    void InvalidateFollowingSteps(const StepInfo& step);
    bool ApplyStep(StepInfo& step);
    void LinkCompositeFilters(StepInfo& step, bool link);

    const int m_deviceFamily;
    const BDBuffer2D* m_input = nullptr;
    const BDBuffer2D* m_output = nullptr;  // of the last step
    Algorithm_HueLightnessSaturationFilter m_hlsFilter;
    Algorithm_BrightnessContrastGammaFilter m_bcgFilter;
    StepInfoList m_steps;
    AlgorithmFactoryEx m_factory{m_steps};
    PostProcessor m_postProcessor;
    bool m_postProcessingDue = false;  // the steps ran since the picture was turned
};
